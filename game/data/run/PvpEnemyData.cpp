#include "game/data/run/PvpEnemyData.h"

#include "config/ConfigComponent.h"
#include "config/tables/CardTables.h"
#include "runtime/entry/GameEntry.h"

namespace game {

std::vector<PokerLocalizationData> PvpEnemyData::EnemyPokerDeckDatas() const {
    if (!GameData) return {};
    std::vector<PokerLocalizationData> cards = GameData->PokerPersistenceData.SinglePokerDeckDatas;
    const auto& known = *runtime::GameEntry::Config().Tables->TbCard;
    std::erase_if(cards, [&](const PokerLocalizationData& card) { return !known.GetOrDefault(card.PokerId); });
    return cards;
}

}  // namespace game
