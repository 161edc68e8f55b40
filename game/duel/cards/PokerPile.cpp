#include "game/duel/cards/PokerPile.h"

#include <algorithm>

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "engine/core/Random.h"
#include "game/Game.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/cards/PokerUtil.h"
#include "game/util/TargetSelection.h"

namespace game {

using config::TargetSelectType;

namespace {

template <class Test>
Pokers Those(const Pokers& pokers, Test test) {
    Pokers found;
    std::ranges::copy_if(pokers, std::back_inserter(found), test);
    return found;
}

template <class Test>
Poker* First(const Pokers& pokers, Test test) {
    const auto found = std::ranges::find_if(pokers, test);
    return found == pokers.end() ? nullptr : found->get();
}

}  // namespace

EDeckType PokerPile::GetDeckType() const {
    constexpr EDeckType Types[] = {EDeckType::None, EDeckType::Draw, EDeckType::Draw, EDeckType::Hand,
                                   EDeckType::Hand, EDeckType::Drop, EDeckType::Drop};
    const auto place = static_cast<std::size_t>(m_Name);
    return place < std::size(Types) ? Types[place] : EDeckType::None;
}

CampType PokerPile::GetCampType() const {
    if (GetDeckType() == EDeckType::None) return CampType::None;
    const bool isOwn = m_Name == EDeckName::OwnDraw || m_Name == EDeckName::OwnHand || m_Name == EDeckName::OwnDrop;
    return isOwn ? CampType::Player : CampType::Enemy;
}

Pokers PokerPile::GetPokersByRaceType(config::RaceType raceType) const {
    if (raceType == config::RaceType::None) return m_Pokers;
    return Those(m_Pokers, [&](const auto& card) { return card->MonsterRaceType() == raceType; });
}

Pokers PokerPile::GetPokersNotBack() const {
    return Those(m_Pokers, [](const auto& card) { return !card->IsBack; });
}

bool PokerPile::CanReadAllPokers() const {
    return std::ranges::none_of(m_Pokers, &Poker::IsBack);
}

Pokers PokerPile::GetPokersWithPalmingTag(int count) const {
    Pokers tagged = Those(m_Pokers, [](const auto& card) { return card->ExportPalmingTag; });
    Pokers next = Util::RandomArrElementByCount(std::move(tagged), count);
    for (const auto& card : m_Pokers) {
        if (static_cast<int>(next.size()) >= count) break;
        if (!card->ExportPalmingTag) next.push_back(card);
    }
    return next;
}

Poker* PokerPile::FindPokerByUniqueId(const std::string& uniqueId) const {
    return First(m_Pokers, [&](const auto& card) { return card->UniqueId == uniqueId; });
}

Poker* PokerPile::FindFirstPokerByCardId(int cardId) const {
    return First(m_Pokers, [&](const auto& card) { return card->CardId() == cardId; });
}

Poker* PokerPile::FindFirstPokerByPokerFace(const std::string& pokerFace) const {
    return First(m_Pokers, [&](const auto& card) { return card->PokerFace() == pokerFace; });
}

int PokerPile::GetPokerIndex(const Poker* poker) const {
    const auto found = std::ranges::find(m_Pokers, poker, &std::shared_ptr<Poker>::get);
    return found == m_Pokers.end() ? -1 : static_cast<int>(found - m_Pokers.begin());
}

Pokers PokerPile::PeekPokers(int count, TargetSelectType targetSelectType) const {
    if (targetSelectType == TargetSelectType::Random) return Util::RandomArrElementByCount(m_Pokers, count);
    return {m_Pokers.begin(), m_Pokers.begin() + std::clamp(count, 0, GetCount())};
}

void PokerPile::Insert(int index, std::shared_ptr<Poker> poker) {
    if (!poker) return;
    poker->DestPokerPileName = m_Name;
    m_Pokers.insert(m_Pokers.begin() + std::clamp(index, 0, GetCount()), std::move(poker));
}

void PokerPile::AddPoker(std::shared_ptr<Poker> poker) {
    Insert(GetCount(), std::move(poker));
}

void PokerPile::AddPokers(const Pokers& pokers) {
    for (const auto& card : pokers) AddPoker(card);
}

void PokerPile::SequentialAddPokers(const Pokers& pokers) {
    for (int i = 0; const auto& card : pokers) Insert(i++, card);
}

void PokerPile::SpecifiedAddPokers(const Pokers& pokers, const std::vector<int>& indexs) {
    if (pokers.size() != indexs.size()) return;
    for (std::size_t i = 0; i < pokers.size(); ++i) Insert(indexs[i], pokers[i]);
}

void PokerPile::RandomAddPokers(const Pokers& pokers) {
    engine::Random& chance = engine::RandomOf(engine::RandomStream::General);
    for (const auto& card : pokers) Insert(chance.Range(0, GetCount()), card);
}

void PokerPile::AddPokersByTargetSelectType(TargetSelectType type, const Pokers& pokers,
                                            const std::vector<int>& indexs) {
    switch (type) {
        case TargetSelectType::Sequential:
        case TargetSelectType::First:
            return SequentialAddPokers(pokers);
        case TargetSelectType::Specified:
            return SpecifiedAddPokers(pokers, indexs);
        case TargetSelectType::Last:
            return AddPokers(pokers);
        default:
            return RandomAddPokers(pokers);
    }
}

void PokerPile::InitPokers(const Pokers& pokers) {
    Clear();
    AddPokers(pokers);
}

std::shared_ptr<Poker> PokerPile::Take(Pokers::iterator place) {
    if (place == m_Pokers.end()) return nullptr;
    auto card = std::move(*place);
    m_Pokers.erase(place);
    return card;
}

std::shared_ptr<Poker> PokerPile::PopPoker() {
    return Take(m_Pokers.begin());
}

std::shared_ptr<Poker> PokerPile::PopPoker(const Poker* poker) {
    return Take(std::ranges::find(m_Pokers, poker, &std::shared_ptr<Poker>::get));
}

void PokerPile::Shuffle() {
    PokerUtil::Shuffle(m_Pokers);
}

void PokerPile::RemovePokers(const std::vector<int>& cardIds) {
    for (const int id : cardIds) PopPoker(FindFirstPokerByCardId(id));
    PokerManager::AnnounceCards();
}

void PokerPile::RandomAddNewPokersByPokerIds(const std::vector<int>& cardIds, bool isBack) {
    RandomAddPokers(CreateNewPokersNotAdd(cardIds, isBack, GetCampType()));
    PokerManager::AnnounceCards();
}

void PokerPile::SequentialAddPokersByPokerIds(const std::vector<int>& cardIds, bool isBack) {
    SequentialAddPokers(CreateNewPokersNotAdd(cardIds, isBack, GetCampType()));
    PokerManager::AnnounceCards();
}

Pokers PokerPile::CreateNewPokersNotAdd(const std::vector<int>& cardDataIds, bool isBack, CampType campType) {
    Pokers made;
    for (const auto* row : Tables().TbCard->GetCardDataConfigByCardIds(cardDataIds)) {
        made.push_back(Poker::Create(*row, isBack, campType, ""));
    }
    return made;
}

Pokers PokerPile::Move(PokerPile& from, PokerPile& to, const Pokers& pokers, CampType campType) {
    Pokers moved;
    for (const auto& card : Pokers(pokers)) {  // they may be the pile itself
        if (!from.PopPoker(card.get())) continue;
        card->SrcPokerPileName = from.GetName();
        card->CampType = campType;
        card->IsBack = false;  // only where it lay
        to.AddPoker(card);
        moved.push_back(card);
    }
    return moved;
}

}  // namespace game
