#pragma once

#include <memory>

#include "engine/scene/Component.h"
#include "game/data/RunData.h"

namespace game {

// What is started is forgotten at once: no run is saved, which stands in for the save of runs and of the player's
// progress.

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
    std::shared_ptr<game::PokerDeckData> PokerDeckData = std::make_shared<game::PokerDeckData>();
    std::shared_ptr<game::RemainsData> RemainsData = std::make_shared<game::RemainsData>();
    std::shared_ptr<game::PotionData> PotionData = std::make_shared<game::PotionData>();
    std::shared_ptr<game::RoleSkillData> RoleSkillData = std::make_shared<game::RoleSkillData>();
    std::shared_ptr<game::BossSkillData> BossSkillData = std::make_shared<game::BossSkillData>();

    /// Loads what is saved of ordinary runs, or of duel runs.
    void InitPersistenceData(bool isPvp) { *BattleRoleData = {}, *MainLineData = {}; }
    /// Forgets the saved run of that kind.
    void ResetGameData(bool isPvp) { InitPersistenceData(isPvp); }
};

}  // namespace game
