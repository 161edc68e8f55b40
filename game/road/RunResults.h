#pragma once

#include <optional>
#include <string>

#include "config/rows/HeroRows.h"
#include "config/rows/PvpRows.h"
#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "game/util/LootRolls.h"

/// How runs and their duels have ended, for the forms that tell it. These keep what they tell: the run may be gone by
/// then.
namespace game {

/// What `EUIFormId::UIGameBattleResultForm` is opened with, at the end of a run.
struct GameBattleResult : engine::Shared {
    bool IsWin;
    const config::IHeroConfig* Hero;
    std::string Enemy;        ///< the last one; empty where there was none
    int Place;                ///< where that was
    int Exp;                  ///< that the hero had before
    int Gained;               ///< in this run
    int Difficulty = 0;       ///< that this win has opened; 0 for none
    bool WasHardest = false;  ///< there is no more difficult show than this one
    Util::Items Opened = {};  ///< all that is in the packs which his level opens now

    /// Of the present run.
    explicit GameBattleResult(bool isWin);
};

/// What `EUIFormId::UIPvpBattleResultForm` is opened with, after a duel with another player.
struct PvpBattleResultParams : engine::Shared {
    bool IsWin;
    /// What the match brings; null when it was the last one of the run.
    const config::PvpMainLine_Config* PvpMainLineConfig;
    const config::IHeroConfig* Hero;
    int Wins, Lives;                 ///< so far
    int Cups;                        ///< that the player had before this run
    std::optional<int> Gained = {};  ///< by how many cups he has more, or less: the run is over
    engine::Source<> Seen = {};      ///< he goes on: what follows takes the form's place

    /// Of the present run.
    PvpBattleResultParams(bool isWin, const config::PvpMainLine_Config* row);
};

}  // namespace game
