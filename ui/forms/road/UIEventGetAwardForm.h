#pragma once

#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// What an event or a dialogue gave the hero, or took from him. It shows `game::EventGetAwardFormData` and changes
/// nothing.
class UIEventGetAwardForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Close;
    engine::Ref<toolkit::CommonItemList> m_ItemList_AwardList, m_ItemList_PotionOrRemains;
    engine::Ref<engine::Object> awardLightEffectGo;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
};

}  // namespace forms
