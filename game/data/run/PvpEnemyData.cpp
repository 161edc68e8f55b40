/*
 * Takes over the opponent's saved run when a duel's save is loaded and hands it on to the rest of
 * the game. The constructor has the run checked first, then fills the enemy table, and last passes
 * on merged cards and lasting buffs. The getters all read through one function that also answers
 * when there is no opponent.
 */
#include "game/data/run/PvpEnemyData.h"

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/PvpTables.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/data/run/SnapshotCheck.h"
#include "game/data/run/TestToolsData.h"
#include "game/util/ConfigBranches.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using boot::Logger;
using runtime::GameEntry;

PvpEnemyData::PvpEnemyData(PvpEnemyPersistenceData saved) : Model(std::move(saved)) {
    auto& data = Run();
    if (!data.IsPvp()) {
        static_cast<PvpEnemyPersistenceData&>(*this) = {};
        return;
    }
    try {
        if (UUID != 0) CheckSnapshot(*this);
    } catch (const engine::Error& why) {
        Logger::Warning(std::string("The saved opponent can't be fought: ") + why.what());
        static_cast<PvpEnemyPersistenceData&>(*this) = {};
    }
    // This runs for nobody too, because it also clears the row of an earlier opponent.
    ConvertEnemyDataAndAddToTable();
    data.ComposePokerData->AddNewPvpEnemyComposePoker(EnemyComposePokerDataList());
    data.GameBuffData->AddAddNewPvpEnemyBuffData(EnemyGameBuffDatas(), UUID);
}

const PersistenceData& PvpEnemyData::Save() const {
    // The getters return references, so an empty record that lives as long as the program stands
    // in for a missing run.
    static const PersistenceData nobody;
    return GameData ? *GameData : nobody;
}

void PvpEnemyData::ConvertEnemyDataAndAddToTable() const {
    Tables().TbEnemy->ClearPvpConfig();
    if (UUID == 0) return;
    // Neither this row nor the next is tested for null: with a UUID other than 0, CheckSnapshot
    // has required both.
    const auto* hero = Hero_ConfigBranch::Instance().GetOrDefault(EnemyBattleRoleData().HeroId);
    const auto* draws = Tables().TBPvpEnemy->Get(WinCount, LoseCount);
    const std::vector<int>& skills = EnemyBossSkills();
    auto row = std::make_shared<config::EnemyPvpDataProperty>();
    row->Id = UUID;
    row->HeroName = GameEntry::Localization().GetString(hero->NameId);
    row->InitHp = hero->InitHp;
    row->InitMoney = EnemyBattleRoleData().Gold;
    row->InitPoint = hero->InitPoint;
    row->StopPoint = draws->StopPoint;
    row->DummyRatio = draws->DummyRatio;
    row->CharImg = hero->ResourceName;
    row->CardImg = hero->CardImg;
    // The row has room for two skills; 0 fills a missing one.
    row->Skill1 = !skills.empty() ? skills[0] : 0;
    row->Skill2 = skills.size() > 1 ? skills[1] : 0;
    row->PhantomId = hero->PhantomId;
    Tables().TbEnemy->AddPvpEnemyData(std::move(row));
}

std::vector<int> PvpEnemyData::EnemyRemainsIds() const {
    const std::vector<int> wished = TestToolsData::GetRemainsDicByCamp(CampType::Enemy);
    return wished.empty() ? Save().RemainsPersistenceData.Remains : wished;
}

}  // namespace game
