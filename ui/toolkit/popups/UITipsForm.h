#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace toolkit {

/// A short message that floats up and closes itself. Opened with `UIExtension::OpenTips`; several may be open.
class UITipsForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Picture> m_Img_bg;
    engine::Ref<engine::Label> m_TxtM_Content;
    /// Where the message begins.
    engine::Vector3 _commonInitPos;

    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;
};

}  // namespace toolkit
