#include "game/duel/cards/PokerManager.h"

#include <algorithm>
#include <cstdlib>

#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "config/ConfigComponent.h"
#include "config/tables/CardTables.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerUtil.h"
#include "game/duel/events/TriggerEventArgs.h"
#include "game/duel/events/TriggerManager.h"
#include "game/util/TargetSelection.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using boot::Logger;
using config::SkillTriggerType;
using config::TargetRangeType;
using config::TargetSelectType;
using config::TargetType;
using engine::Task;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

constexpr int High = 11, Low = 1;  // what an ace counts

const Pokers NoCards;

GameLogic& Duel() {
    return CustomGameEntry::Get<GameLogic>();
}

float Share(int part, int whole) {
    return whole < 1 ? 0 : std::clamp(static_cast<float>(part) / static_cast<float>(whole), 0.f, 1.f);
}

}  // namespace

void PokerManager::Created() {
    GameEntry::Event().Subscribe<TriggerEventArgs>(engine::On<&PokerManager::OnTriggerEvent>(this));
}

PokerPileInfo* PokerManager::GetPokerPileInfo(CampType campType) const {
    return campType == CampType::Player ? PlayerPokerPileInfo.get() : EnemyPokerPileInfo.get();
}

void PokerManager::InitPlayerPokerPile() {
    PlayerPokerPileInfo = nullptr;
    PlayerPokerPileInfo = std::make_unique<PokerPileInfo>(CampType::Player, false);
    GameEntry::Messenger().SendEventNotReturn(AZorvEventName::EVENT_ON_OUT_BATTLE_POKER_LOAD);
}

void PokerManager::EnterBattleInitPlayerPokerPile() {
    PlayerPokerPileInfo = nullptr;
    PlayerPokerPileInfo = std::make_unique<PokerPileInfo>(CampType::Player, true);
    _playerBattleDeckPokerDatas.clear();
    _playerLeftPokerDatas = CustomGameEntry::Get<DataContainer>().PokerDeckData->Pokers;
}

void PokerManager::InitEnemyPokerPile() {
    EnemyPokerPileInfo = nullptr;
    EnemyPokerPileInfo = std::make_unique<PokerPileInfo>(CampType::Enemy, true);
}

void PokerManager::Reset() {
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        const PokerPileInfo* info = GetPokerPileInfo(side);
        if (!info || !info->DrawPile) continue;
        for (const auto* pile :
             {&info->DrawPile, &info->HandPile, &info->DiscardPile, &info->PalmingPile, &info->RemovePile}) {
            (*pile)->Clear();
        }
    }
}

void PokerManager::OnTriggerEvent(const engine::Value&, const std::shared_ptr<TriggerEventArgs>& args) {
    if (args->TriggerType != SkillTriggerType::OnPokerToSoldier) return;
    // The fight begins: nothing stays hidden.
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        for (const auto& card : GetAllBattlePokersByCamp(side)) card->IsBack = false;
        for (const auto& card : GetHandPokersByCampType(side)) card->IsBack = false;
    }
}

// Moves

void PokerManager::Announce(boot::EventId event, const PokerPile& from, const PokerPile& to,
                            const Pokers& cards) const {
    auto info = engine::ReferencePool::Acquire<boot::MessengerInfo>();
    info->param1 = from.GetName();
    info->param2 = to.GetName();
    info->param3 = std::make_shared<engine::Boxed<Pokers>>(cards);
    GameEntry::Messenger().SendEvent(event, info);
}

Pokers PokerManager::Moved(PokerPile& from, PokerPile& to, Pokers moved) const {
    Announce(AZorvEventName::EVENT_DID_CARD_MOVE, from, to, moved);
    if (from.GetCount() == 0) Announce(AZorvEventName::EVENT_CARD_ZERO, from, to, {});
    return moved;
}

Pokers PokerManager::SendPoker(PokerPile& from, PokerPile& to, CampType campType, int count, bool withPalmingTag) {
    Announce(AZorvEventName::EVENT_WILL_CARD_MOVE, from, to, from.GetPokersWithPalmingTag(count));
    return Moved(from, to, PokerPile::Move(from, to, count, campType, withPalmingTag));
}

Pokers PokerManager::SendPokerByCardId(PokerPile& from, PokerPile& to, CampType campType, int cardId) {
    Pokers wanted;
    if (Poker* card = from.FindFirstPokerByCardId(cardId)) wanted.push_back(card->shared_from_this());
    Announce(AZorvEventName::EVENT_WILL_CARD_MOVE, from, to, wanted);
    return Moved(from, to, PokerPile::Move(from, to, wanted, campType));
}

Pokers PokerManager::PushPoker(PokerPile& from, PokerPile& to, const Pokers& pokers, CampType campType) {
    if (from.GetCount() == 0 || pokers.empty()) {
        Logger::Warning<PokerManager>("没有牌可以移动");
        return {};
    }
    return Moved(from, to, PokerPile::Move(from, to, pokers, campType));
}

Pokers PokerManager::Draw(PokerPile& from, PokerPile& to, int amount, CampType campType,
                          TargetSelectType targetSelectType) {
    return PushPoker(from, to, from.PeekPokers(amount, targetSelectType), campType);
}

Task<> PokerManager::Shuffle(PokerPile& from, PokerPile& to, CampType campType) {
    PushPoker(from, to, from.GetPokers(), campType);
    to.Shuffle();
    auto& heroes = CustomGameEntry::Get<PlayerEntityManager>();
    if (campType == CampType::Player || campType == CampType::Enemy) {
        co_await TriggerManager::FireAndWait(SkillTriggerType::OnCharShuffle, heroes.GetPlayerRole(campType));
    }
    // That cards are left over, and the player isn't asked whether they join, stands in for the form that asks him.
}

// Who is where

const Pokers& PokerManager::GetAllBattlePokersByCamp(CampType campType) const {
    const PokerPileInfo* info = GetPokerPileInfo(campType);
    return info ? info->Pokers : NoCards;
}

Poker* PokerManager::GetPokerByObserverUniqueID(const std::string& observerUniqueID) const {
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        for (const auto& card : GetAllBattlePokersByCamp(side)) {
            if (!card->PokerLocalizationId.empty() && card->TriggerObserverUniqueID() == observerUniqueID) {
                return card.get();
            }
        }
    }
    return nullptr;
}

PokerPile* PokerManager::GetPokerPileByCampType(TargetType targetType, TargetRangeType targetRangeType,
                                                CampType campType) const {
    const EDeckName name = PokerUtil::ConvertConfigToEDeckName(targetType, targetRangeType, campType);
    if (name == EDeckName::None) return nullptr;
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        const PokerPileInfo* info = GetPokerPileInfo(side);
        if (PokerPile* pile = info ? info->GetPokerPileByName(name) : nullptr) return pile;
    }
    return nullptr;
}

Pokers PokerManager::GetPokersByCampType(TargetType targetType, TargetRangeType targetRangeType,
                                         CampType campType) const {
    Pokers found;
    const auto add = [&](TargetType whose, CampType seenFrom) {
        const PokerPile* pile = GetPokerPileByCampType(whose, targetRangeType, seenFrom);
        if (pile) found.insert(found.end(), pile->GetPokers().begin(), pile->GetPokers().end());
    };
    if (targetType == TargetType::Own || targetType == TargetType::Enemy) {
        add(targetType, campType);
    } else if (targetType == TargetType::Both || targetType == TargetType::All) {
        add(TargetType::Own, CampType::Player);
        add(TargetType::Own, CampType::Enemy);
    }
    return found;
}

const Pokers& PokerManager::GetHandPokersByCampType(CampType campType) const {
    const PokerPileInfo* info = GetPokerPileInfo(campType);
    return info && info->HandPile ? info->HandPile->GetPokers() : NoCards;
}

std::string PokerManager::GetPokerBackByCamp(CampType campType) const {
    const auto& run = CustomGameEntry::Get<DataContainer>();
    if (const auto* enemy = run.MainLineData->EnemyConfig(); enemy && campType == CampType::Enemy)
        return enemy->CardImg;
    const auto* hero = run.BattleRoleData->HeroDataConfig;
    return hero && campType == CampType::Player ? hero->CardImg : "PokerBack_1";
}

// Points

PokerManager::Count PokerManager::CountPoints(CampType campType, const Pokers& pokers, bool withBack) const {
    Count count;
    if (!Duel().CheckValid()) return count;
    const auto& cards = GameEntry::Config().Tables->TbCard;
    for (const auto& card : pokers) {
        if (card->IsBack && !withBack) continue;
        if (card->IsAce() && !Duel().GameInBattle()) {
            if (cards->HasCardSetAce(card->CardDataConfig())) {
                count.aces.push_back(card);
                continue;
            }
            Logger::Error<PokerManager>(fmt::format("卡牌：{}(卡包： {})没有对应的A点数牌，请检查卡包配置",
                                                    card->CardId(), card->CardDataConfig()->CardSet));
        }
        count.total += card->ExportCardPoint();
    }

    const int limit = GetMaxPointByCamp(campType == CampType::Player ? campType : CampType::Enemy);
    for (const auto& ace : count.aces) {
        const int bonus = ace->ExportCardPoint() - ace->CardPoint();
        if (count.total + bonus + High <= limit) {
            count.total += bonus + High;
            ++count.elevens;
        } else if (count.total + bonus + Low > limit && count.elevens > 0) {
            count.total += bonus + Low - (High - Low);  // one before steps down
            --count.elevens;
        } else {
            count.total += bonus + Low;
        }
    }
    return count;
}

int PokerManager::GetCardPointByPokers(CampType campType, const Pokers& pokers, bool withBack) const {
    return CountPoints(campType, pokers, withBack).total;
}

int PokerManager::GetCurrentCardPointByCamp(CampType campType) const {
    return GetCardPointByPokers(campType, GetHandPokersByCampType(campType), true);
}

int PokerManager::GetCardPointDifference() const {
    return std::abs(GetCurrentCardPointByCamp(CampType::Player) - GetCurrentCardPointByCamp(CampType::Enemy));
}

int PokerManager::GetMaxPointByCamp(CampType campType) const {
    const bool isSide = campType == CampType::Player || campType == CampType::Enemy;
    const LogicEntityBase* side = isSide ? Duel().GetEntityBase(campType) : nullptr;
    return side ? side->MaxCardPoint() : DefaultMaxPoint;
}

bool PokerManager::IsReachMaxPoint(CampType campType) const {
    return Duel().CheckValid() && GetCurrentCardPointByCamp(campType) == GetMaxPointByCamp(campType);
}

bool PokerManager::NextDrawIsBoom(CampType campType) const {
    const PokerPileInfo* info = GetPokerPileInfo(campType);
    if (!info || !info->DrawPile) return false;
    Pokers hand = info->HandPile->GetPokers();
    std::ranges::copy(info->DrawPile->PeekPokers(1), std::back_inserter(hand));
    return GetCardPointByPokers(campType, hand, true) > GetMaxPointByCamp(campType);
}

CardPointResultType PokerManager::GetPlayerCardPointResultType() const {
    const auto points = [&](CampType side) { return IsBoom(side) ? 0 : GetCurrentCardPointByCamp(side); };
    const int player = points(CampType::Player), enemy = points(CampType::Enemy);
    if (player == enemy) return CardPointResultType::Darw;
    return player > enemy ? CardPointResultType::Win : CardPointResultType::Lose;
}

bool PokerManager::TryGetPointProgress(CampType campType, float& progress) const {
    const int largest = std::max(GetMaxPointByCamp(CampType::Player), GetMaxPointByCamp(CampType::Enemy));
    progress = GetMaxPointByCamp(campType) > 0 ? Share(GetCurrentCardPointByCamp(campType), largest) : 0;
    return IsBoom(campType);
}

float PokerManager::GetPointCompareProgress(CampType& campType, bool& isDraw) const {
    campType = CampType::None;
    isDraw = false;
    if (!Duel().CheckValid()) return 0;
    const bool playerIsBoom = IsBoom(CampType::Player), enemyIsBoom = IsBoom(CampType::Enemy);
    if (playerIsBoom && enemyIsBoom) return 0;
    const int ahead = GetCurrentCardPointByCamp(CampType::Player) - GetCurrentCardPointByCamp(CampType::Enemy);
    if (playerIsBoom || enemyIsBoom) {
        float progress = 0;
        campType = playerIsBoom ? CampType::Enemy : CampType::Player;
        TryGetPointProgress(campType, progress);
        return progress;
    }
    isDraw = ahead == 0;
    if (isDraw) return 0;
    campType = ahead > 0 ? CampType::Player : CampType::Enemy;
    return Share(std::abs(ahead), GetMaxPointByCamp(campType));
}

void PokerManager::ValueAces() {
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        const Count count = CountPoints(side, GetHandPokersByCampType(side), true);
        int elevens = count.elevens;
        for (auto ace = count.aces.rbegin(); ace != count.aces.rend(); ++ace) {
            (*ace)->SetAceConfig(elevens-- > 0 ? High : Low);
        }
    }
}

void PokerManager::AnnounceCards() {
    CustomGameEntry::Get<PokerManager>().ValueAces();
    GameEntry::Messenger().SendEvent(AZorvEventName::EVENT_CARD_EFFECTS_REFRESH_UI);
}

// The deck of this duel

Pokers PokerManager::CardsOf(const Entries& entries) const {
    Pokers cards;
    if (!PlayerPokerPileInfo) return cards;
    for (const auto& entry : entries) {
        if (auto card = PlayerPokerPileInfo->FindByLocalizationId(entry->PokerLocalizationId)) cards.push_back(card);
    }
    std::ranges::stable_sort(cards, {}, [](const auto& card) { return card->CardPoint(); });
    PokerUtil::Shuffle(cards);
    return cards;
}

void PokerManager::InitRandomPokerToBattleAndLeft(int count) {
    if (count >= static_cast<int>(_playerLeftPokerDatas.size())) {
        std::ranges::move(_playerLeftPokerDatas, std::back_inserter(_playerBattleDeckPokerDatas));
        _playerLeftPokerDatas.clear();
        return;
    }
    std::tie(_playerBattleDeckPokerDatas, _playerLeftPokerDatas) =
        Util::RandomArrElementByCountReturnLeft(_playerLeftPokerDatas, count);
    SetPlayerDrawPileToBattleDeckPokers();
}

void PokerManager::SetPlayerDrawPileToBattleDeckPokers() {
    PokerPile& pile = *PlayerPokerPileInfo->DrawPile;
    pile.Clear();
    pile.RandomAddPokers(CardsOf(_playerBattleDeckPokerDatas));
    AnnounceCards();
}

PokerManager::Entries PokerManager::RandomExchangeLeftPokerBySelectIndex(const std::vector<int>& selectIndex) {
    Entries came;
    const int left = static_cast<int>(_playerLeftPokerDatas.size());
    const std::vector<int> drawn = Util::ShuffleArithmetic(static_cast<int>(selectIndex.size()), 0, left, true);
    for (std::size_t i = 0; i < std::min(selectIndex.size(), drawn.size()); ++i) {
        const int place = selectIndex[i];
        if (place < 0 || place >= static_cast<int>(_playerBattleDeckPokerDatas.size())) continue;
        auto& comes = _playerLeftPokerDatas[static_cast<std::size_t>(drawn[i])];
        came.push_back(comes);
        std::swap(_playerBattleDeckPokerDatas[static_cast<std::size_t>(place)], comes);
    }
    return came;
}

std::vector<int> PokerManager::GetIndexFormLeftPoker(int count) const {
    return Util::ShuffleArithmetic(count, 0, static_cast<int>(_playerLeftPokerDatas.size()), true);
}

void PokerManager::Left2BattleAndInsertToDrawPile(std::vector<int> indexs) {
    if (indexs.empty()) return;
    std::ranges::sort(indexs, std::greater());
    Entries joining;
    for (const int index : indexs) {
        if (index < 0 || index >= static_cast<int>(_playerLeftPokerDatas.size())) continue;
        joining.push_back(_playerLeftPokerDatas[static_cast<std::size_t>(index)]);
        _playerLeftPokerDatas.erase(_playerLeftPokerDatas.begin() + index);
    }
    std::ranges::copy(joining, std::back_inserter(_playerBattleDeckPokerDatas));
    PlayerPokerPileInfo->DrawPile->RandomAddPokers(CardsOf(joining));
    AnnounceCards();
}

}  // namespace game
