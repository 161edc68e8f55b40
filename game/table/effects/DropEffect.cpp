#include "boot/log/Logger.h"
#include "game/Game.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/duel/cards/PokerManager.h"
#include "game/table/CardTable.h"
#include "game/table/effects/CardEffect.h"
#include "game/util/TargetSelection.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using config::TargetSelectType;
using engine::Task;
using runtime::CustomGameEntry;

namespace {

/// The card whose ability it is, or its soldier's.
Pokers Self(const ObserverRef& who) {
    if (!who) return {};
    if (auto* card = who.As<Poker>()) return {card->shared_from_this()};
    const auto* soldier = who.As<Soldier>();
    if (soldier && soldier->Data()) return {soldier->Data()->Poker};
    boot::Logger::Error<PokerManager>("DropEffect DoEffect: Unsupported TriggerObserverType: " +
                                      engine::NameOf(who->GetTriggerObserverType()));
    return {};
}

Task<Pokers> Choose(CardEffect effect) {
    auto& table = Table();
    const EffectTarget from = effect.Target2;
    const Pokers seen = table.HandOf(from.Side).GetPokers();
    switch (from.Select) {
        case TargetSelectType::All:
            co_return seen;
        case TargetSelectType::Self:
            co_return Self(effect.SkillObserver);
        case TargetSelectType::Random:
            co_return Util::RandomArrElementByCount(seen, from.Amount);
        case TargetSelectType::Specified:
            break;
        default:
            co_return Pokers();
    }
    // The player doesn't choose for the enemy what that one throws away.
    if (effect.Owner == CampType::Enemy && from.Side == CampType::Enemy) {
        co_return Util::RandomArrElementByCount(seen, from.Amount);
    }
    const CardChoice question(EChoicePlace::Picker, from.Pile->GetPokers(), from.Amount, effect.SkillBase);
    const Pokers picked = co_await table.Chooser.Choose(question);
    co_return picked;
}

}  // namespace

Task<Pokers> DropEffect(CardEffect effect) {
    Pokers dropped;
    const EffectTarget from = effect.Target2;
    if (!from.Pile || from.Range != config::TargetRangeType::Hand) co_return dropped;
    dropped = co_await Choose(effect);
    if (dropped.empty()) co_return dropped;
    auto& table = Table();
    auto& soldiers = CustomGameEntry::Get<SoldierManager>();
    PokerPileInfo& piles = *Cards().GetPokerPileInfo(from.Side);
    const EDeckName pile = piles.DiscardPile->GetName();
    // One that drops itself when it is drawn still lies in the show area.
    std::vector<Task<>> all{table.HandOf(from.Side).ToPile(dropped, pile, 1000, true),
                            table.ShowArea.ToPile(dropped, pile, 1000, true),
                            soldiers.RemoveEntitiesWithAnimationByPokers(dropped)};
    co_await engine::AllEnd(std::move(all));
    piles.HandToDiscard(dropped);
    // Who was only just coming has still found his card in the hand.
    co_await soldiers.RemoveEntitiesWithAnimationByPokers(dropped);
    co_return dropped;
}

}  // namespace game
