#pragma once

#include "boot/forms/LoadingOneData.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace forms {

/// Something is under way: a turning sign and a text. Opened with `boot::LoadingOneData`, which says whether the player
/// may close it.
class UILoadingOneForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Back;
    engine::Ref<engine::Picture> m_Img_Rot;
    engine::Ref<engine::Label> m_TxtM_Des;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

private:
    void Btn_BackEvent();

    std::shared_ptr<boot::LoadingOneData> _data;
    bool _isCanClose = false;
};

}  // namespace forms
