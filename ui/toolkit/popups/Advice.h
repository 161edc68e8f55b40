#pragma once

#include "engine/scene/Object.h"

namespace toolkit {

/// The notice on the front screens. Its button (click="OnShowAdviceDetail") opens the whole text.
class Advice : public engine::Component {
public:
    engine::Ref<engine::Object> m_ContentGo;

    void OnShowAdviceDetail();
    void HideUI() { m_ContentGo->SetActive(false); }
};

}  // namespace toolkit
