#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/data/records/PersistenceData.h"

/// Runs on their way between players.
namespace game {

/// What others get of a run. It is sent as a text of JSON, with all eight parts.
struct PvpUploadData {
    RECORD(PvpUploadData);
    FIELD(std::optional<game::BattleRoleDataPersistenceData>, BattleRoleDataPersistenceData);
    FIELD(std::optional<game::PokerPersistenceData>, PokerPersistenceData);
    FIELD(std::optional<game::RemainsPersistenceData>, RemainsPersistenceData);
    FIELD(std::optional<game::RoleSkillPersistenceData>, RoleSkillPersistenceData);
    FIELD(std::optional<game::PotionPersistenceData>, PotionPersistenceData);
    FIELD(std::optional<game::GameBuffPersistenceData>, GameBuffPersistenceData);
    FIELD(std::optional<game::ComposePokerPersistenceData>, ComposePokerPersistenceData);
    FIELD(std::optional<game::BossSkillPersistenceData>, BossSkillPersistenceData);

    void Init(const PersistenceData& persistenceData);
    /// As a save. Throws when a part is missing.
    std::shared_ptr<PersistenceData> GetPersistenceData() const;
};

/// A run to duel with, as the server answers it.
struct GameServerData {
    RECORD(GameServerData);
    FIELD(std::int64_t, id);
    FIELD(std::int64_t, user_id);
    // How often it had won and lost
    FIELD(int, win_num);
    FIELD(int, draw_num);
    FIELD(int, lose_num);
    FIELD(std::int64_t, game_id);
    FIELD(std::string, user_info);  ///< how he is called
    FIELD(std::optional<PvpUploadData>, user_data);
};

/// The same as the game brings it along.
struct OffLineGameServerData {
    RECORD(OffLineGameServerData);
    FIELD(std::int64_t, id);
    FIELD(std::int64_t, user_id);
    FIELD(int, win_num);
    FIELD(int, draw_num);
    FIELD(int, lose_num);
    FIELD(std::int64_t, game_id);
    FIELD(std::string, user_data);  ///< as text
};

}  // namespace game
