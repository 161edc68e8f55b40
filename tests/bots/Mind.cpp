#include "bots/Mind.h"

#include <algorithm>
#include <numeric>

namespace tests {

namespace {

using Does = Ability::Does;

/// How much he minds what he would lose. The other side may spill too: with this he wins most duels.
constexpr float Caution = 0.25f;

int Worth(const Sight::Card& card) {
    return card.strength + card.points;
}

int StrengthOf(const Sight::Cards& cards) {
    return std::accumulate(cards.begin(), cards.end(), 0,
                           [](int sum, const auto& card) { return sum + card.strength; });
}

/// What one more card is worth on average: what it adds if it fits, less what is lost if it doesn't.
float WorthOfDrawing(const Sight& sees) {
    const Sight::Cards& cards = sees.next.empty() ? sees.stock : sees.next;
    if (cards.empty()) return 0;
    const std::size_t possible = sees.next.empty() ? cards.size() : 1;
    float sum = 0;
    for (std::size_t i = 0; i < possible; ++i) {
        const int more = sees.PointsWith(cards[i]) - sees.own.points;
        if (sees.own.points + more > sees.own.limit) {
            // Who spills loses his whole line, and the other one strikes without a fight.
            sum -= static_cast<float>(StrengthOf(sees.own.hand) + sees.own.points / 2) * Caution;
        } else {
            // An ace that steps down takes as much from its soldier.
            sum += static_cast<float>(cards[i].strength + more + std::min(0, more - cards[i].points));
        }
    }
    return sum / static_cast<float>(possible);
}

std::size_t EnemyCards(const Sight& sees) {
    return sees.enemy.hand.size() + static_cast<std::size_t>(sees.enemy.hidden);
}

bool Rescues(const Sight& sees, const Ability& ability) {
    const int tooMany = sees.own.points - sees.own.limit;
    if (ability.does == Does::Counts) return -ability.amount >= tooMany;
    return ability.does == Does::Discards &&
           std::ranges::any_of(sees.own.hand, [&](const auto& card) { return card.points >= tooMany; });
}

bool IsWorthwhile(const Sight& sees, const Sight::Usable& usable, float risk) {
    const Ability& ability = usable.ability;
    // Potions don't come back: they wait for a fight that matters.
    const bool matters = !usable.isPotion || sees.enemy.hp > 15 || sees.own.hp * 2 < sees.own.maxHp;
    switch (ability.does) {
        case Does::Helps:
            return matters;
        case Does::Counts:
            // A fuller glass, once no other card shall come.
            return ability.amount > 0 && sees.own.points + ability.amount <= sees.own.limit &&
                   WorthOfDrawing(sees) <= 0;
        case Does::Discards:
            return false;
        case Does::Robs:
            return matters && EnemyCards(sees) > 2;
        case Does::Looks:
            return sees.next.empty() && risk > 0.1f && risk < 0.9f;
        case Does::Draws:
            return risk < 0.2f;
        case Does::Heals:
            return sees.own.maxHp - sees.own.hp >= ability.amount;
        case Does::Hurts:
            return matters || ability.amount >= sees.enemy.hp;
        case Does::HurtsAll:
            return EnemyCards(sees) > sees.own.hand.size();
    }
    return false;
}

}  // namespace

int Sight::PointsWith(const Card& card) const {
    const int low = own.points + card.points;
    if (card.isAce && low + 10 <= own.limit) return low + 10;
    // An ace that counts 11 may step down.
    const bool hasEleven = std::ranges::any_of(own.hand, &Card::isAce) &&
                           own.points > std::accumulate(own.hand.begin(), own.hand.end(), 0,
                                                        [](int sum, const auto& one) { return sum + one.points; });
    return low > own.limit && hasEleven ? low - 10 : low;
}

float Mind::Risk(const Sight& sees) {
    const auto isTooMuch = [&](const Sight::Card& card) { return sees.PointsWith(card) > sees.own.limit; };
    if (!sees.next.empty()) return isTooMuch(sees.next.front()) ? 1 : 0;
    if (sees.stock.empty()) return 0;
    return static_cast<float>(std::ranges::count_if(sees.stock, isTooMuch)) / static_cast<float>(sees.stock.size());
}

Move Mind::Decide(const Sight& sees) {
    using enum Move::Kind;
    const auto use = [&](auto wants) {
        const auto found = std::ranges::find_if(sees.usable, wants);
        return found == sees.usable.end() ? -1 : static_cast<int>(found - sees.usable.begin());
    };
    if (sees.IsBust()) {
        const int rescue = use([&](const auto& usable) { return Rescues(sees, usable.ability); });
        return rescue < 0 ? Move{Stand} : Move{Use, rescue};
    }
    const float risk = Risk(sees);
    const int help = use([&](const auto& usable) { return IsWorthwhile(sees, usable, risk); });
    if (help >= 0) return {Use, help};

    if (sees.canPalm && risk > 0.25f) {
        // What lies up the sleeve is no risk. It is kept while any card would do.
        int best = -1, most = 2;
        for (int place = 0; const Sight::Card& card : sees.sleeve) {
            const int points = sees.PointsWith(card), worth = points <= sees.own.limit ? points - sees.own.points : 0;
            if (worth > most) best = place, most = worth;
            ++place;
        }
        if (best >= 0) return {Palm, best};
    }
    return {sees.canDraw && !sees.stock.empty() && WorthOfDrawing(sees) > 0 ? Draw : Stand};
}

std::vector<std::size_t> Mind::Choose(const Question& question) {
    std::vector<std::size_t> places;
    for (std::size_t place = 0; place < question.cards.size(); ++place) {
        if (question.cards[place].isAllowed) places.push_back(place);
    }
    const auto card = [&](std::size_t place) -> const Question::Card& { return question.cards[place]; };
    const auto prefers = [&](auto rank) {
        std::ranges::stable_sort(places, std::ranges::greater(), [&](std::size_t place) { return rank(card(place)); });
    };
    const Ability& why = question.why;
    if (why.does == Does::Counts) {
        // Too many points are his own; else fewer are for the other one.
        const bool forOwn = why.amount > 0 || question.tooMany > 0;
        prefers([&](const auto& one) { return (one.isOwn == forOwn ? 100 : 0) + one.points; });
    } else if (question.tooMany > 0) {
        // The weakest of those that are enough
        prefers([&](const auto& one) { return (one.points >= question.tooMany ? 100 : 0) - Worth(one); });
    } else if (question.wants != Question::Wants::AnyCards) {
        const int sign = question.wants == Question::Wants::BestCards ? 1 : -1;
        prefers([&](const auto& one) { return sign * Worth(one); });
    }
    if (question.isOptional && !places.empty()) {
        // Only what is much worse than the others
        int sum = 0;
        for (const auto& one : question.cards) sum += Worth(one);
        const int all = static_cast<int>(question.cards.size());
        std::erase_if(places, [&](std::size_t place) { return Worth(card(place)) * all * 3 > sum * 2; });
    }
    places.resize(std::min(places.size(), static_cast<std::size_t>(std::max(question.amount, 0))));
    return places;
}

}  // namespace tests
