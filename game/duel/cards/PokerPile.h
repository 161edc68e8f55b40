#pragma once

#include <vector>

#include "config/Enums.h"
#include "game/duel/cards/Poker.h"

namespace game {

ENUM(EDeckType, None, Draw, Hand, Drop, Palming);

/// Cards on a pile, the top one first. Whatever is put here knows that it lies here.
class PokerPile {
public:
    explicit PokerPile(EDeckName name) : m_Name(name) {}
    PokerPile(const PokerPile&) = delete;

    EDeckName GetName() const { return m_Name; }
    // `None` for sleeves and for what is out of play
    EDeckType GetDeckType() const;
    CampType GetCampType() const;

    int GetCount() const { return static_cast<int>(m_Pokers.size()); }
    const Pokers& GetPokers() const { return m_Pokers; }
    /// All of them for `None`.
    Pokers GetPokersByRaceType(config::RaceType raceType) const;
    Pokers GetPokersNotBack() const;
    bool CanReadAllPokers() const;
    /// Who would go up the sleeve: tagged cards first, by chance, then the top ones.
    Pokers GetPokersWithPalmingTag(int count) const;
    Poker* FindPokerByUniqueId(const std::string& uniqueId) const;
    Poker* FindFirstPokerByCardId(int cardId) const;
    Poker* FindFirstPokerByPokerFace(const std::string& pokerFace) const;
    /// -1 when it lies elsewhere.
    int GetPokerIndex(const Poker* poker) const;
    /// The top ones, or with `Random` any. They stay where they are.
    Pokers PeekPokers(int count, config::TargetSelectType targetSelectType = config::TargetSelectType::First) const;

    /// At the bottom.
    void AddPoker(std::shared_ptr<Poker> poker);
    void AddPokers(const Pokers& pokers);
    /// On top, in this order.
    void SequentialAddPokers(const Pokers& pokers);
    /// Each at its index, one after the other; indices beyond the pile are its bottom.
    void SpecifiedAddPokers(const Pokers& pokers, const std::vector<int>& indexs);
    /// Anywhere but at the very bottom.
    void RandomAddPokers(const Pokers& pokers);
    void AddPokersByTargetSelectType(config::TargetSelectType type, const Pokers& pokers,
                                     const std::vector<int>& indexs = {});
    void InitPokers(const Pokers& pokers);

    // Null when there is none
    std::shared_ptr<Poker> PopPoker();
    std::shared_ptr<Poker> PopPoker(const Poker* poker);
    void Clear() { m_Pokers.clear(); }
    /// In the tutorial the order stays.
    void Shuffle();

    // These change the pile and tell the screen.
    void RemovePokers(const std::vector<int>& cardIds);
    void RandomAddNewPokersByPokerIds(const std::vector<int>& cardIds, bool isBack);
    void SequentialAddPokersByPokerIds(const std::vector<int>& cardIds, bool isBack);

    /// Cards that no deck has. Unknown ids are left out, with an error line.
    static Pokers CreateNewPokersNotAdd(const std::vector<int>& cardDataIds, bool isBack, CampType campType);
    /// These cards, one after the other, to the bottom of another pile, which may belong to the other side. The result
    /// is what moved: cards that aren't here stay where they are.
    static Pokers Move(PokerPile& from, PokerPile& to, const Pokers& pokers, CampType campType);

private:
    void Insert(int index, std::shared_ptr<Poker> poker);
    std::shared_ptr<Poker> Take(Pokers::iterator place);

    Pokers m_Pokers;
    EDeckName m_Name;
};

}  // namespace game
