#include "game/data/records/PvpRecords.h"

namespace game {

void PvpUploadData::Init(const PersistenceData& persistenceData) {
    BattleRoleDataPersistenceData = persistenceData.BattleRoleDataPersistenceData;
    PokerPersistenceData = persistenceData.PokerPersistenceData;
    RemainsPersistenceData = persistenceData.RemainsPersistenceData;
    RoleSkillPersistenceData = persistenceData.RoleSkillPersistenceData;
    PotionPersistenceData = persistenceData.PotionPersistenceData;
    GameBuffPersistenceData = persistenceData.GameBuffPersistenceData;
    ComposePokerPersistenceData = persistenceData.ComposePokerPersistenceData;
    BossSkillPersistenceData = persistenceData.BossSkillPersistenceData;
}

std::shared_ptr<PersistenceData> PvpUploadData::GetPersistenceData() const {
    const auto part = [](const auto& sent) {
        if (!sent) throw engine::Error("a part is missing");
        return *sent;
    };
    auto run = std::make_shared<PersistenceData>();
    run->BattleRoleDataPersistenceData = part(BattleRoleDataPersistenceData);
    run->PokerPersistenceData = part(PokerPersistenceData);
    run->RemainsPersistenceData = part(RemainsPersistenceData);
    run->RoleSkillPersistenceData = part(RoleSkillPersistenceData);
    run->PotionPersistenceData = part(PotionPersistenceData);
    run->GameBuffPersistenceData = part(GameBuffPersistenceData);
    run->ComposePokerPersistenceData = part(ComposePokerPersistenceData);
    run->BossSkillPersistenceData = part(BossSkillPersistenceData);
    return run;
}

}  // namespace game
