#include "game/data/run/ComposePokerData.h"

#include "config/ConfigComponent.h"
#include "config/tables/CardTables.h"
#include "config/tables/MonsterTables.h"
#include "runtime/entry/GameEntry.h"

namespace game {

ComposePokerData::ComposePokerData(const ComposePokerPersistenceData& saved) : Model(saved) {
    const auto& tables = *runtime::GameEntry::Config().Tables;
    // Rows of an earlier load would stand in the way of these.
    tables.TbCard->ClearAllComposeConfig();
    tables.TbMonster->ClearComposeConfig();
    for (const ComposePokerSerData& merged : ComposePokerSerDataList) {
        if (merged.CardData) {
            tables.TbCard->LoginLoadComposeData(std::make_shared<config::CardDataProperty>(*merged.CardData));
        }
        if (merged.MonsterSerData && merged.MonsterSerData->MonsterData) {
            const auto& creature = *merged.MonsterSerData->MonsterData;
            tables.TbMonster->LoginLoadComposeData(std::make_shared<config::MonsterDataProperty>(creature));
        }
    }
}

const ComposePokerSerData* ComposePokerData::GetComposePoker(const std::string& localizationId) const {
    const auto found = std::ranges::find(ComposePokerSerDataList, localizationId, &ComposePokerSerData::LocalizationId);
    return found == ComposePokerSerDataList.end() ? nullptr : &*found;
}

void ComposePokerData::ClearOneGameTempComposePoker() {
    const auto& tables = *runtime::GameEntry::Config().Tables;
    tables.TbCard->ClearOneGameTempComposeCardData();
    tables.TbMonster->ClearOnGameTempComposeMonsterData();
}

void ComposePokerData::SyncData() {
    ComposePokerPersistenceData own = *this;
    std::erase_if(own.ComposePokerSerDataList, &ComposePokerSerData::isEnemy);
    Root().ComposePokerPersistenceData = std::move(own);
}

}  // namespace game
