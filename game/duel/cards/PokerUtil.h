#pragma once

#include <utility>
#include <vector>

#include "engine/core/Random.h"
#include "game/duel/cards/Poker.h"

namespace game {

struct PokerUtil {
    /// In the tutorial, every order stays as it is.
    template <class T>
    static void Shuffle(std::vector<T>& list) {
        if (IsTutorial()) return;
        for (T& element : list) {
            const int other = engine::RandomOf(engine::RandomStream::General).Range(0, static_cast<int>(list.size()));
            std::swap(element, list[static_cast<std::size_t>(other)]);
        }
    }

    /// The pile that a row means by whose and where, seen from that side; `None` when there is no such pile.
    static EDeckName ConvertConfigToEDeckName(config::TargetType targetType, config::TargetRangeType targetRangeType,
                                              CampType campType);
    static CampType GetCampTypeByTargetType(config::TargetType targetType, CampType campType);

private:
    static bool IsTutorial();
};

}  // namespace game
