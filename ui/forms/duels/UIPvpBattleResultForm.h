#pragma once

#include <optional>

#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "game/road/RunResults.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/forms/duels/AddAndReduceList.h"
#include "ui/forms/duels/CupProgress.h"
#include "ui/forms/road/HeroShow.h"

namespace forms {

/// How a duel with another player has ended: cups and lives of this run, and what the match has brought. After the last
/// one, the cups go to the ladder. A click goes on when all is told. Opened with `game::PvpBattleResultParams`.
class UIPvpBattleResultForm : public runtime::UIFixBaseForm {
public:
    enum class EPVPBattleResultStatus { SingleWin, SingleLose, TotalWin, TotalLose };

    engine::Ref<engine::Button> m_Btn_Mask;
    engine::Ref<engine::Object> m_Trans_Victor, m_Trans_Lose, m_Trans_PassAll, m_Trans_LoseAll, m_Trans_Award;
    engine::Ref<engine::Object> m_CupParent, GoOn;
    engine::Ref<engine::Label> m_TxtM_Gold, m_TxtM_Diamond, m_TxtM_Lost, m_TxtM_Costume;
    engine::Ref<AddAndReduceList> _cupList, _hpList;
    engine::Ref<CupProgress> _cupProgress;
    engine::Ref<HeroShow> Hero;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void Btn_MaskEvent();

private:
    static EPVPBattleResultStatus GetStatus(const game::PvpBattleResultParams& result);
    void ShowAward(const config::PvpMainLine_Config* match);
    /// How many cups he has won, and at the end of the run, by how many the ladder grows.
    engine::Task<> Tell(int won, std::optional<int> total);
    engine::Task<> PlayTotalResultAnimation(int won, int cups);
    /// The one that the ladder has opened by so many cups, if any.
    void ShowNewCostume(int cups);

    bool _isAnimating = false;
};

}  // namespace forms
