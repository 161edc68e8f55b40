#pragma once

#include <vector>

namespace tests {

/// What the text of an ability promises, as far as it helps to decide when to use it.
struct Ability {
    enum class Does {
        Helps,     ///< whatever else is good for him
        Counts,    ///< one card counts so much more, or less
        Discards,  ///< one card
        Robs,      ///< the other side of a card
        Looks,     ///< at what comes next
        Draws,     ///< a card
        Heals,
        Hurts,     ///< the other hero
        HurtsAll,  ///< every soldier, his own too
    };
    Does does{};
    int amount = 0;
};

/// A duel as a player sees it on his turn, in plain values: whoever decides by them can't know more than he.
struct Sight {
    struct Card {
        int points = 0;  ///< an ace's lower ones
        bool isAce = false;
        int strength = 0;  ///< of its soldier: half of attack and hit points
    };
    using Cards = std::vector<Card>;
    struct Side {
        Cards hand;  ///< without what lies face down
        int hidden = 0;
        int points = 0, limit = 0;
        int hp = 0, maxHp = 0;
    };
    struct Usable {
        Ability ability;
        int which = 0;  ///< for whoever uses it
        bool isPotion = false;
    };

    Side own, enemy;
    /// What he may draw, in no order, and what he has been shown of it, in order.
    Cards stock, next;
    Cards sleeve;
    bool canDraw = false, canPalm = false;
    std::vector<Usable> usable;

    bool IsBust() const { return own.points > own.limit; }
    /// What the hand would count with that card, too.
    int PointsWith(const Card& card) const;
};

/// A question to him: which of these cards? And why, if an ability asks.
struct Question {
    struct Card : Sight::Card {
        bool isOwn = true;
        bool isAllowed = true;
    };
    enum class Wants { BestCards, WorstCards, AnyCards };
    std::vector<Card> cards;
    int amount = 0;
    bool isOptional = false;
    Wants wants{};
    Ability why;
    int tooMany = 0;  ///< points that his hand has too many
};

}  // namespace tests
