#pragma once

#include <memory>

#include "game/road/Deal.h"
#include "game/road/RunResults.h"

/// How runs begin and end, on the road and in the duel mode.
namespace game::Runs {

/// A hero sets out, as difficult as that. The run before is forgotten. `NotNow` while he is locked.
Deal Start(int heroId, int level);

/// The run is over: its hero has learned from it, and it is gone. Won, it opens what comes next.
std::shared_ptr<GameBattleResult> End(bool isWin);

// The duel mode
void StartDuels(int heroId);
/// Whatever run was under way doesn't count.
void ForgetDuels();
/// That match is over and the run goes on: its purse is his.
std::shared_ptr<PvpBattleResultParams> EndMatch(bool isWin, const config::PvpMainLine_Config* match);
/// The run is over: the player has its cups, and it is gone.
std::shared_ptr<PvpBattleResultParams> EndDuels(bool isWin);

}  // namespace game::Runs
