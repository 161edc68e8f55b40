#include "boot/log/Logger.h"
#include "game/Game.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/duel/cards/PokerManager.h"
#include "game/table/CardTable.h"
#include "game/table/effects/CardEffect.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using engine::Task;
using runtime::CustomGameEntry;

namespace {

Task<> FlyAway(Pokers cards, EffectTarget to) {
    auto& table = Table();
    if (to.Range != config::TargetRangeType::Hand) {
        co_await table.PlayerHand.ToPile(cards, to.Pile->GetName(), 1000, true);
        co_return;
    }
    std::vector<Task<>> flights;
    for (const auto& card : cards) {
        if (const CardPtr lies = table.PlayerHand.Find(*card)) flights.push_back(table.HandOf(to.Side).TakeOver(lies));
    }
    co_await engine::AllEnd(std::move(flights));
}

Task<Pokers> InsertPicked(CardEffect effect) {
    const Pokers none;
    if (effect.Owner != CampType::Player) {
        boot::Logger::Debug("InsertEffect:===InsertCards campType is Enemy");
        co_return none;
    }
    auto& table = Table();
    const EffectTarget to = effect.Target2;
    const CardChoice question(EChoicePlace::Hand, table.PlayerHand.GetPokers(), to.Amount, effect.SkillBase);
    const Pokers picked = co_await table.Chooser.Choose(question);
    if (picked.empty()) co_return none;
    co_await FlyAway(picked, to);
    auto& cards = Cards();
    cards.PushPoker(*cards.GetPokerPileInfo(effect.Owner)->HandPile, *to.Pile, picked, to.Side);
    auto& soldiers = CustomGameEntry::Get<SoldierManager>();
    co_await soldiers.RemoveEntitiesWithAnimationByPokers(picked);
    if (to.Range != config::TargetRangeType::Hand) co_return picked;
    for (const auto& card : picked) {
        card->IsInsert = true;
        if (!card->Card) continue;
        card->Card->BanDrag = true;  // until it is his turn again, as with all others
        const engine::Vector3 place = table.Pictures().SoldierPlace(*card->Card);
        co_await soldiers.SpawnEntity(card, place);
    }
    co_return picked;
}

}  // namespace

Task<Pokers> InsertEffect(CardEffect effect) {
    const Pokers none;
    const EffectTarget to = effect.Target2;
    if (!to.Pile) co_return none;
    if (effect.Row.TargetType1 != config::TargetType::None) {
        const Pokers picked = co_await InsertPicked(effect);
        co_return picked;
    }
    const std::vector<int> ids(static_cast<std::size_t>(std::max(to.Amount, 0)), effect.Row.CardId);
    const Pokers cards = PokerPile::CreateNewPokersNotAdd(ids, false, to.Side);
    if (!cards.empty()) co_await BringNewCards(cards, to);
    co_return cards;
}

}  // namespace game
