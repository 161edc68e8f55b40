#pragma once

namespace game {

/// Exchanges runs with other players. Does nothing yet: it stands in for their uploads, and for the opponents that come
/// with the game.
struct PvpEnemyServerDataManager {
    /// A duel run is saved.
    static bool GetIsInPvpAlready() { return false; }
    /// Begins to load the opponents that come with the game.
    static void GetAllOffLinePvpData() {}
};

}  // namespace game
