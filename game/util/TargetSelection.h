#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "config/Enums.h"
#include "engine/core/Random.h"
#include "game/base/Observer.h"

namespace game {

/// Candidates for something: all of them cards, or soldiers, or heroes.
using Candidates = std::vector<Observer*>;

namespace Util {

/// The other side of the duel; the enemy's, with an error line, for whoever has no side.
CampType GetOpponentCamp(CampType selfCamp);
/// Whether a duel is running.
bool CheckGameLogic();

/// Those of the candidates that a row means, seen from `skillObserver`: the soldier of a card counts as that card, and
/// the other way round. With `isDry`, chance picks nobody: all who could be picked come back.
Candidates GetArrayByTargetSelectType(Candidates candidates, config::TargetSelectType targetSelectType,
                                      int targetAmount, const Observer* skillObserver, bool isDry = false);

/// Different numbers from `min` up to, but never, `max`, in any order; all of them in theirs when there are fewer.
/// Without `isDifferent` some may come twice.
std::vector<int> ShuffleArithmetic(int targetCount, int min, int max, bool isDifferent);

/// That many by chance, as they were drawn, and the others in their order. All stay in order when there are no more.
template <class T>
std::pair<std::vector<T>, std::vector<T>> RandomArrElementByCountReturnLeft(std::vector<T> left, int count) {
    std::vector<T> picked;
    if (count >= static_cast<int>(left.size())) return {std::move(left), std::move(picked)};
    for (; count > 0; --count) {
        const auto place =
            left.begin() + engine::RandomOf(engine::RandomStream::General).Range(0, static_cast<int>(left.size()));
        picked.push_back(std::move(*place));
        left.erase(place);
    }
    return {std::move(picked), std::move(left)};
}

/// That many, or all, in any order.
template <class T>
std::vector<T> RandomArrElementByCount(std::vector<T> arr, int randomCount) {
    std::vector<T> picked;
    for (const int place : ShuffleArithmetic(std::min<int>(randomCount, static_cast<int>(arr.size())), 0,
                                             static_cast<int>(arr.size()), true)) {
        picked.push_back(arr[static_cast<std::size_t>(place)]);
    }
    return picked;
}

}  // namespace Util

}  // namespace game
