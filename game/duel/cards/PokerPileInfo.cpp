#include "game/duel/cards/PokerPileInfo.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/ConfigComponent.h"
#include "config/tables/CardTables.h"
#include "game/buff/BuffManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/cards/PokerUtil.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using boot::Logger;
using config::TargetRangeType;
using engine::Task;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

constexpr int PileCount = 5;

PokerManager& Cards() {
    return CustomGameEntry::Get<PokerManager>();
}

}  // namespace

PokerPileInfo::PokerPileInfo(game::CampType campType, bool hasPiles) : CampType(campType) {
    CreatePokers();
    if (!hasPiles) return;
    const bool isEnemy = campType == game::CampType::Enemy;
    const auto pile = [&](EDeckName own, EDeckName enemy) {
        return std::make_unique<PokerPile>(isEnemy ? enemy : own);
    };
    DrawPile = pile(EDeckName::OwnDraw, EDeckName::EnemyDraw);
    HandPile = pile(EDeckName::OwnHand, EDeckName::EnemyHand);
    DiscardPile = pile(EDeckName::OwnDrop, EDeckName::EnemyDrop);
    PalmingPile = pile(EDeckName::OwnPalming, EDeckName::EnemyPalming);
    RemovePile = pile(EDeckName::OwnRemove, EDeckName::EnemyRemove);
    DrawPile->AddPokers(Pokers);
}

PokerPileInfo::~PokerPileInfo() {
    // What the managers know of these cards would wait for moments that never come.
    auto* skills = engine::Find<SkillManager>();
    auto* buffs = engine::Find<BuffManager>();
    const auto forget = [&](const game::Pokers& cards) {
        for (const auto& card : cards) {
            if (skills) skills->RemoveSkillBySkillObserver(card.get());
            if (buffs) buffs->RemoveBuffByBuffOwner(card.get());
        }
    };
    forget(Pokers);
    for (int i = 0; i < PileCount; ++i) {
        if (const PokerPile* pile = Piles(i)) forget(pile->GetPokers());
    }
}

PokerPile* PokerPileInfo::Piles(int index) const {
    const PokerPile* const piles[PileCount] = {DrawPile.get(), HandPile.get(), DiscardPile.get(), PalmingPile.get(),
                                               RemovePile.get()};
    return const_cast<PokerPile*>(piles[index]);
}

void PokerPileInfo::CreatePokers() {
    auto& run = CustomGameEntry::Get<DataContainer>();
    if (CampType == game::CampType::Player) {
        for (const auto& entry : run.PokerDeckData->Pokers) {
            const auto* row = GameEntry::Config().Tables->TbCard->GetOrDefault(entry->PokerId);
            if (row) Pokers.push_back(Poker::Create(*row, false, CampType, entry->PokerLocalizationId));
        }
    } else {
        for (int i = 0; const auto* row : run.MainLineData->EnemyCardDataConfigs()) {
            const std::string id = run.MainLineData->GetEnemyCardLocalizationIdByIndex(i++);
            Pokers.push_back(Poker::Create(*row, false, CampType, id));
        }
    }
    PokerUtil::Shuffle(Pokers);
}

PokerPile* PokerPileInfo::GetPokerPileByTargetRangeType(TargetRangeType range) const {
    switch (range) {
        case TargetRangeType::None:
            return nullptr;
        case TargetRangeType::Hand:
            return HandPile.get();
        case TargetRangeType::Draw:
            return DrawPile.get();
        case TargetRangeType::Drop:
            return DiscardPile.get();
        case TargetRangeType::Palming:
            return PalmingPile.get();
        case TargetRangeType::Remove:
            return RemovePile.get();
        default:
            Logger::Error<PokerManager>("GetPokerPileByTargetRangeType not found targetRangeType:" +
                                        engine::NameOf(range));
            return nullptr;
    }
}

PokerPile* PokerPileInfo::GetPokerPileByName(EDeckName name) const {
    for (int i = 0; i < PileCount; ++i) {
        if (PokerPile* pile = Piles(i); pile && pile->GetName() == name) return pile;
    }
    return nullptr;
}

std::shared_ptr<Poker> PokerPileInfo::FindByLocalizationId(const std::string& pokerLocalizationId) const {
    const auto found = std::ranges::find(Pokers, pokerLocalizationId, &Poker::PokerLocalizationId);
    return found == Pokers.end() ? nullptr : *found;
}

std::shared_ptr<Poker> PokerPileInfo::AddPokerByPokerDeckData(const PokerLocalizationData& data,
                                                              TargetRangeType range) {
    const auto* row = GameEntry::Config().Tables->TbCard->GetOrDefault(data.PokerId);
    if (!row) {
        Logger::Error<PokerManager>(fmt::format(
            "AddPokerByPokerDeckData cardDataConfig is null !! pokerLocalizationData.PokerId:{}", data.PokerId));
        return nullptr;
    }
    if (FindByLocalizationId(data.PokerLocalizationId)) {
        Logger::Error<PokerManager>("加的牌已经有了！！！！ pokerLocalizationData.PokerLocalizationId:" +
                                    data.PokerLocalizationId);
        return nullptr;
    }
    const auto card = Poker::Create(*row, false, game::CampType::Player, data.PokerLocalizationId);
    Pokers.push_back(card);
    if (PokerPile* pile = GetPokerPileByTargetRangeType(range)) {
        pile->RandomAddPokers({card});
        PokerManager::AnnounceCards();
    }
    return card;
}

void PokerPileInfo::RemovePokerByPokerLocalizationId(const std::string& id) {
    const auto found = std::ranges::find(Pokers, id, &Poker::PokerLocalizationId);
    if (found != Pokers.end()) Pokers.erase(found);
}

void PokerPileInfo::Remove(const std::shared_ptr<Poker>& card) {
    if (!RemovePile) return;
    for (int i = 0; i < PileCount; ++i) Piles(i)->PopPoker(card.get());
    RemovePile->AddPoker(card);
}

Pokers PokerPileInfo::HandToDiscard(const game::Pokers& dropPokers) {
    return Cards().PushPoker(*HandPile, *DiscardPile, dropPokers, CampType);
}

Pokers PokerPileInfo::DrawToHand(int count) {
    return Cards().SendPoker(*DrawPile, *HandPile, CampType, count, false);
}

Pokers PokerPileInfo::DrawToPalming(int count) {
    return Cards().SendPoker(*DrawPile, *PalmingPile, CampType, count, true);
}

Pokers PokerPileInfo::PalmingToHand(const Poker& palmingCard) {
    return Cards().SendPokerByCardId(*PalmingPile, *HandPile, CampType, palmingCard.CardId());
}

Task<> PokerPileInfo::DiscardToDraw(std::function<Task<>()> shuffleFunc) {
    if (DrawPile->GetCount() > 0 || DiscardPile->GetCount() == 0) co_return;
    if (shuffleFunc) co_await shuffleFunc();
    co_await Cards().Shuffle(*DiscardPile, *DrawPile, CampType);
}

}  // namespace game
