#include "game/table/effects/CardEffect.h"

#include "game/Game.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/cards/PokerUtil.h"
#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using engine::Task;
using runtime::CustomGameEntry;

namespace {

Task<> ShowCard(std::shared_ptr<Poker>) {
    PokerManager::AnnounceCards();
    co_return;
}

}  // namespace

EffectTarget::EffectTarget(const config::TargetSpec& spec, CampType owner)
    : Side(PokerUtil::GetCampTypeByTargetType(spec.Type, owner)),
      Range(spec.Range),
      Pile(Cards().GetPokerPileByCampType(spec.Type, spec.Range, owner)),
      Amount(spec.Amount),
      Select(spec.Select) {}

Task<> BringNewCards(Pokers cards, EffectTarget to) {
    const bool isForHand = to.Range == config::TargetRangeType::Hand;
    CardItemDatas items;
    for (const auto& card : cards) {
        card->IsInsert = true;
        items.push_back({card, EDeckName::None, &ShowCard, isForHand ? EAfterShow::ToHand : EAfterShow::Stays});
    }
    to.Pile->AddPokersByTargetSelectType(to.Select, cards);
    auto& table = Table();
    co_await table.ShowArea.Spawn(std::move(items));
    if (isForHand) {
        const bool inFight = Duel().GameInBattle();
        if (inFight) co_await CustomGameEntry::Get<SoldierManager>().CallSoldierUpdateLayout(to.Side);
        co_return;
    }
    co_await table.Rest(500);
    co_await table.ShowArea.ToPile(cards, to.Pile->GetName(), 600, true);
}

}  // namespace game
