#pragma once

#include "bots/Sight.h"

namespace tests {

struct Move {
    enum class Kind { Stand, Draw, Palm, Use };
    Kind kind = Kind::Stand;
    int which = 0;  ///< the place of what he uses, or of the card in his sleeve
};

/// How a sensible player thinks. He weighs what the next card may bring against what spilling would cost, saves a
/// spilled hand if he can, and uses what he has before he draws.
struct Mind {
    static Move Decide(const Sight& sees);
    /// The places of the cards that he chooses.
    static std::vector<std::size_t> Choose(const Question& question);
    /// How likely the next card is too much.
    static float Risk(const Sight& sees);
};

}  // namespace tests
