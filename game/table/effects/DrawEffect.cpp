#include "game/Game.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/table/CardTable.h"
#include "game/table/MainLinePhaseManager.h"
#include "game/table/effects/CardEffect.h"

namespace game {

using engine::Task;

Task<Pokers> DrawEffect(CardEffect effect) {
    const EffectTarget from = effect.Target1, to = effect.Target2;
    Pokers drawn;
    if (!from.Pile || !to.Pile) co_return drawn;
    if (from.Pile->GetName() == EDeckName::OwnDraw) co_await Duel().player->CheckShuffleAnim();
    drawn = Cards().Draw(*from.Pile, *to.Pile, to.Amount, to.Side, to.Select);
    CardItemDatas items;
    for (const auto& card : drawn) items.push_back({card, from.Pile->GetName(), &MainLinePhaseManager::ShowDrawnCard});
    auto& table = Table();
    const CampType whose = to.Pile->GetCampType();
    if (whose == CampType::Player) {
        if (!drawn.empty()) co_await table.ShowArea.Spawn(std::move(items));
        co_await Duel().player->CheckShuffleAnim();
    } else if (whose == CampType::Enemy && !drawn.empty()) {
        co_await table.EnemyHand.Spawn(std::move(items));
    }
    co_return drawn;
}

}  // namespace game
