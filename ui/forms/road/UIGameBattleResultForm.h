#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "game/road/RunResults.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/forms/road/ExpProgress.h"
#include "ui/forms/road/HeroShow.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// The end of a run, won or lost: what the hero has learned, and what his new level opens. Opened with
/// `game::GameBattleResult`.
class UIGameBattleResultForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Mask;
    engine::Ref<engine::Object> m_Trans_Win, m_Trans_Lose, m_TxtM_CardUnlockTip, Won, Lost, GoOn;
    engine::Ref<engine::Label> LastWord;
    engine::Ref<forms::ExpProgress> m_ExpProgress;
    engine::Ref<toolkit::CommonItemList> m_CardSetUnlockItemList;
    engine::Ref<HeroShow> Hero, Fallen;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    void GoOnEvent();

private:
    void SetIsWin(bool isWin);
    void ShowLastWord(const game::GameBattleResult& end);
    static std::string WhoComesNext(const game::GameBattleResult& end);
    static std::string WhoWon(const game::GameBattleResult& end);
    void ShowUnlocked(game::Util::Items items);
    /// Goes on, too, unless he may still look at what his level has opened.
    void Btn_MaskEvent();

    bool m_IsOver = false;  ///< all is shown: he can go back to the menu
};

}  // namespace forms
