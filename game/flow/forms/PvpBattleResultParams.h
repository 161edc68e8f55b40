#pragma once

#include "config/rows/PvpRows.h"
#include "engine/core/Value.h"

namespace game {

/// What the form that ends a duel with another player, `EUIFormId::UIPvpBattleResultForm`, is opened with.
struct PvpBattleResultParams : engine::Shared {
    bool IsWin;
    /// What the match brings; null when it was the last one of the run.
    const config::PvpMainLine_Config* PvpMainLineConfig;

    PvpBattleResultParams(bool isWin, const config::PvpMainLine_Config* row) : IsWin(isWin), PvpMainLineConfig(row) {}
};

}  // namespace game
