#pragma once

#include "config/rows/HeroRows.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// Who plays the next run, and how hard it shall be. "Start" forgets the run before.
class UIHeroSelectForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<toolkit::CommonItemList> m_ItemList_HeroList;
    engine::Ref<engine::Label> m_TxtM_SelectedHeroName, m_TxtM_SelectedHeroDes, m_TxtM_Advance, m_TxtM_AdvanceDes;
    engine::Ref<engine::Object> m_AdvanceGo, m_Img_Check;
    engine::Ref<engine::CanvasGroup> Level;
    engine::Ref<engine::Button> m_Btn_Advance, m_Btn_AdvanceLeft, m_Btn_AdvanceRight, m_Btn_Back, m_Btn_Start;
    engine::Ref<toolkit::HandleKeysConfigList> m_HandleKeysConfigList;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    void Refresh();
    void SetSelectedHeroData(const config::IHeroConfig& heroData);

private:
    void ShowInNewLanguage() override { Refresh(); }
    void RefreshAdvance();
    void SetAdvance(int level);
    void Btn_AdvanceEvent();
    void Btn_AdvanceLeftEvent();
    void Btn_AdvanceRightEvent();
    void Btn_BackEvent();
    /// Asks first, if another run would be lost.
    void Btn_StartEvent();
    void SetOut();

    /// Found again when the form is opened anew: it lasts as long as the program, the form only until the next scene.
    struct Choice : engine::FrameworkComponent {
        const config::IHeroConfig* _selectedHeroData = nullptr;
        bool _isUseAdvanced = false;
        int _maxAdvancedForCurrentHero = 0, _advancedForCurrentHero = 0;
    };
    engine::Ref<Choice> m_Choice;
};

}  // namespace forms
