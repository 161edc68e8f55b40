#pragma once

#include <memory>
#include <optional>

#include "game/data/records/ComposeRecords.h"
#include "game/data/records/GameBuffRecords.h"
#include "game/data/records/ProgressRecords.h"
#include "game/data/records/RunRecords.h"

namespace game {

struct PersistenceData;

/// Another player's run, to duel with: `PvpEnemyData`.
struct PvpEnemyPersistenceData {
    RECORD(PvpEnemyPersistenceData);
    FIELD(int, UUID);  ///< 0: nobody
    FIELD(int, WinCount);
    FIELD(int, LoseCount);
    FIELD(std::string, UserInfo);                       ///< how he is called
    FIELD(std::shared_ptr<PersistenceData>, GameData);  ///< his save; whoever shares it doesn't change it
};

/// All that is saved, a record for each model. There are two of them: one for runs, one for duels with other players.
struct PersistenceData {
    RECORD(PersistenceData);
    FIELD(game::MainLinePersistenceData, MainLinePersistenceData);
    FIELD(int, RandomSeed);  ///< of the run's own chance, `SeededRandomManager`; 0: none yet
    FIELD(game::BattleRoleDataPersistenceData, BattleRoleDataPersistenceData);
    FIELD(game::HandbookUnlockPersistenceData, HandbookUnlockPersistenceData);
    FIELD(game::PokerPersistenceData, PokerPersistenceData);
    FIELD(game::RemainsPersistenceData, RemainsPersistenceData);
    FIELD(game::RoleSkillPersistenceData, RoleSkillPersistenceData);
    FIELD(game::PotionPersistenceData, PotionPersistenceData);
    FIELD(game::ItemConfigPersistenceData, ItemConfigPersistenceData);
    FIELD(game::GameBuffPersistenceData, GameBuffPersistenceData);
    FIELD(game::HeroPersistenceData, HeroPersistenceData);
    FIELD(game::ComposePokerPersistenceData, ComposePokerPersistenceData);
    FIELD(std::optional<game::PvpEnemyPersistenceData>, PvpEnemyPersistenceData, game::PvpEnemyPersistenceData());
    FIELD(game::CardSetUnlockPersistenceData, CardSetUnlockPersistenceData);
    FIELD(game::BossSkillPersistenceData, BossSkillPersistenceData);

    /// Empties what belongs to the run. The player's progress stays, and so does the seed.
    void ResetGameData();
    /// From here on the run's chance follows a new seed, so that a run which is taken up again goes on as it would
    /// have.
    void SaveSeed();
};

}  // namespace game
