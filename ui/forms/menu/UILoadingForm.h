#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Picture.h"

namespace forms {

/// The background of a loading screen that another form shows. The launch screens have a whole one of their own.
class UILoadingForm : public engine::Component {
public:
    engine::Ref<engine::Picture> m_Img_bg;
};

}  // namespace forms
