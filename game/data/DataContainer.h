#pragma once

#include <memory>

#include "engine/scene/Component.h"

namespace config {
struct Shop_Config;
}

namespace game {

// All of this stands in for the data of runs and of the player's progress: no run is saved, nobody has been met, and
// what is started is forgotten at once.

struct BattleRoleData {
    bool HasRole = false;  ///< a run is saved and can be continued
    void InitMainLineRole(int heroId) { HasRole = heroId > 0; }
};
struct MainLineData {
    int Advanced = 0;                                        ///< how difficult the run is
    const config::Shop_Config* CurrentShopConfig = nullptr;  ///< the shop or workshop of the present node
    void SetAdvanced(int level) { Advanced = level; }
};
struct HeroData {
    bool IsUnlockedPvp() const { return false; }
};
struct PvpEnemyServerDataManager {
    /// A duel run is saved.
    static bool GetIsInPvpAlready() { return false; }
    /// Begins to load the opponents that come with the game.
    static void GetAllOffLinePvpData() {}
};

struct AchievementManager : engine::FrameworkComponent {
    void Init() {}
};

/// The run that is played and what the player has reached: `CustomGameEntry::Get<DataContainer>()`.
class DataContainer : public engine::FrameworkComponent {
public:
    std::shared_ptr<game::BattleRoleData> BattleRoleData = std::make_shared<game::BattleRoleData>();
    std::shared_ptr<game::MainLineData> MainLineData = std::make_shared<game::MainLineData>();
    std::shared_ptr<game::HeroData> HeroData = std::make_shared<game::HeroData>();

    /// Loads what is saved of ordinary runs, or of duel runs.
    void InitPersistenceData(bool isPvp) { *BattleRoleData = {}, *MainLineData = {}; }
    /// Forgets the saved run of that kind.
    void ResetGameData(bool isPvp) { InitPersistenceData(isPvp); }
};

}  // namespace game
