#pragma once

#include "runtime/constants/BusinessConstants.h"
#include "runtime/saves/LocalDataSaveUtil.h"

namespace game {

/// Exchanges runs with other players. Does nothing yet: it stands in for their uploads, and for the opponents that come
/// with the game.
struct PvpEnemyServerDataManager {
    /// A duel run is saved.
    static bool GetIsInPvpAlready() { return false; }
    /// There is a save of duel runs, whether one is under way or not.
    static bool IsPvpLocalDataExist() {
        using namespace runtime;
        return LocalDataSaveUtil::DataExist(BusinessConstants::Common::PvpGamePersistenceData);
    }
    /// Begins to load the opponents that come with the game.
    static void GetAllOffLinePvpData() {}
};

}  // namespace game
