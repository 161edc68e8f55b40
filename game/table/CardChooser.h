#pragma once

#include <memory>

#include "engine/core/Flow.h"
#include "engine/core/HandlerList.h"
#include "engine/data/Enum.h"
#include "game/duel/cards/Poker.h"

namespace game {

class CardTable;
class SkillBase;

/// Where the player chooses, and how his choice ends.
///
/// | place      | offered                                       | ends                                            |
/// |------------|-----------------------------------------------|-------------------------------------------------|
/// | Picker     | cards of hands, as copies                     | when it is complete                             |
/// | Peek       | the same; he chooses among those face down,   | when it is complete and he has had time to look |
/// |            | which turn over                               |                                                 |
/// | Hand       | his hand                                      | when it is complete and confirmed               |
/// | LeftOver   | cards that were left out of this duel         | when it is complete and confirmed               |
/// | BattleDeck | the cards of this duel; he needn't choose any | when it is confirmed                            |
ENUM(EChoicePlace, Picker, Peek, Hand, LeftOver, BattleDeck);

/// A question to the player: which of these cards?
class CardChoice {
public:
    /// `skill` is what asks, if a skill does.
    CardChoice(EChoicePlace place, Pokers cards, int amount, std::shared_ptr<game::SkillBase> skill = nullptr)
        : Place(place), Cards(std::move(cards)), Amount(amount), Skill(std::move(skill)) {}

    const EChoicePlace Place;
    const Pokers Cards;
    const int Amount;
    const std::shared_ptr<game::SkillBase> Skill;

    bool IsAllowed(const Poker& card) const;
    /// As many as asked for, or as there are.
    bool IsComplete() const;
    /// In the order of choice.
    const Pokers& Chosen() const { return m_Chosen; }
    /// Takes a card, or puts it back. One too many drops the one that was chosen first. What he has peeked at stays.
    void Press(const Poker& card);
    void PutAllBack() { m_Chosen.clear(); }

private:
    Pokers m_Chosen;
};

/// Asks the player to choose cards. Whoever plays, a person, a bot or a test, sees the open question and answers it by
/// the same presses.
class CardChooser {
public:
    explicit CardChooser(CardTable& table) : m_Table(table) {}

    /// The cards in the order of choice. None when there was nothing to choose from, he has taken back what asks, or
    /// the duel has ended. It takes a frame at least; a second question waits for the end of the first.
    engine::Task<Pokers> Choose(CardChoice question);

    // For whoever plays
    /// A question lies open from now on.
    engine::HandlerList<void(const CardChoice& question)> Asked;
    /// Null when there is none.
    const CardChoice* Question() const;
    void Press(const Poker& card);
    /// False, and nothing happens, as long as cards are missing.
    bool Confirm();
    void PutAllBack();
    /// Whether he can still leave the ability that asks unused.
    bool CanTakeBack() const;
    void TakeBack();

    /// The duel is over: nobody answers any more.
    void Clear();

private:
    struct Open;

    engine::Task<> Ask(std::shared_ptr<Open> open);
    void Changed();

    CardTable& m_Table;
    std::weak_ptr<Open> m_Open;  // whoever asks holds it
};

}  // namespace game
