#pragma once

#include "engine/core/Value.h"

namespace game {

/// What the form that tells what a won fight brings, `EUIFormId::UIBattleResultForm`, is opened with.
class BattleResultFormData : public engine::Shared {
public:
    int MainLineId;  ///< the stop; in duels with other players a row of `TBPvpMainLine`
    bool IsBossLevel;

    BattleResultFormData(int mainLineId, bool isBossLevel) : MainLineId(mainLineId), IsBossLevel(isBossLevel) {}
};

}  // namespace game
