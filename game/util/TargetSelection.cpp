#include "game/util/TargetSelection.h"

#include <numeric>

#include "boot/log/Logger.h"
#include "game/Game.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/Poker.h"

namespace game {

using config::TargetSelectType;

namespace {

bool IsOnTheField(TriggerObserverType kind) {
    return kind == TriggerObserverType::Poker || kind == TriggerObserverType::Soldier;
}

/// Who he is among such candidates: a soldier among cards is his card, a card among soldiers its soldier. Null for
/// heroes.
const Observer* AsOneOf(TriggerObserverType kind, const Observer* who) {
    const auto* card = engine::CastTo<const Poker>(who);
    const auto* soldier = engine::CastTo<const Soldier>(who);
    if (kind == TriggerObserverType::Poker) return soldier && soldier->Data() ? soldier->Data()->Poker.get() : card;
    if (kind == TriggerObserverType::Soldier) return card ? card->Soldier() : soldier;
    return nullptr;
}

Candidates Part(const Candidates& all, std::ptrdiff_t begin, std::ptrdiff_t end) {
    const auto size = static_cast<std::ptrdiff_t>(all.size());
    begin = std::clamp<std::ptrdiff_t>(begin, 0, size);
    return {all.begin() + begin, all.begin() + std::clamp(end, begin, size)};
}

Candidates Newest(const Candidates& soldiers) {
    // Entities are numbered as they come.
    const auto number = [](const Observer* who) { return static_cast<const Soldier*>(who)->Id(); };
    return {*std::ranges::max_element(soldiers, {}, number)};
}

}  // namespace

CampType Util::GetOpponentCamp(CampType selfCamp) {
    if (selfCamp == CampType::Enemy) return CampType::Player;
    if (selfCamp != CampType::Player) {
        boot::Logger::Error("GetOpponentCamp failed, selfCamp: " + engine::NameOf(selfCamp));
    }
    return CampType::Enemy;
}

bool Util::CheckGameLogic() {
    return Duel().CheckValid();
}

Candidates Util::GetArrayByTargetSelectType(Candidates candidates, TargetSelectType targetSelectType, int targetAmount,
                                            const Observer* skillObserver, bool isDry) {
    if (candidates.empty()) return candidates;
    const TriggerObserverType kind = candidates.front()->GetTriggerObserverType();
    const Observer* const self = AsOneOf(kind, skillObserver);
    const auto beside = [&](std::ptrdiff_t begin, std::ptrdiff_t end) {
        // Cards lie with the newest last, soldiers stand with it in front.
        if (kind == TriggerObserverType::Poker) std::ranges::reverse(candidates);
        const auto place = std::ranges::find(candidates, self) - candidates.begin();
        const bool isThere = self && place < static_cast<std::ptrdiff_t>(candidates.size());
        return isThere ? Part(candidates, place + begin, place + end) : Candidates();
    };
    const int neighbours = std::max(targetAmount, 1);

    switch (targetSelectType) {
        case TargetSelectType::Random:
            return isDry ? candidates : RandomArrElementByCount(candidates, targetAmount);
        case TargetSelectType::Sequential:
            return Part(candidates, 0, targetAmount);
        case TargetSelectType::First:
            return Part(candidates, 0, 1);
        case TargetSelectType::Last:
            return {candidates.back()};
        case TargetSelectType::Front:
            return beside(-neighbours, 0);
        case TargetSelectType::Back:
            return beside(1, 1 + neighbours);
        case TargetSelectType::SelfCreatureCard:
            return beside(0, 1);
        case TargetSelectType::NewCreature:
            return kind == TriggerObserverType::Soldier ? Newest(candidates) : Candidates();
        case TargetSelectType::RandomEx:
            // Without a soldier, a card has no others beside it.
            if (!self && skillObserver && IsOnTheField(kind) && IsOnTheField(skillObserver->GetTriggerObserverType())) {
                return {};
            }
            std::erase(candidates, self ? self : skillObserver);
            return isDry ? candidates : RandomArrElementByCount(candidates, targetAmount);
        case TargetSelectType::AllEx:
            std::erase(candidates, skillObserver);
            return candidates;
        default:
            return candidates;
    }
}

std::vector<int> Util::ShuffleArithmetic(int targetCount, int min, int max, bool isDifferent) {
    if (targetCount < 1 || max < 1) return {};
    engine::Random& chance = engine::RandomOf(engine::RandomStream::General);
    std::vector<int> numbers(static_cast<std::size_t>(isDifferent ? std::max(0, max - min) : targetCount));
    if (!isDifferent) {
        std::ranges::generate(numbers, [&] { return chance.Range(min, max); });
        return numbers;
    }
    std::iota(numbers.begin(), numbers.end(), min);
    const int size = static_cast<int>(numbers.size());
    if (size < targetCount) return numbers;
    for (int i = 0; i < targetCount; ++i) {
        std::swap(numbers[static_cast<std::size_t>(i)], numbers[static_cast<std::size_t>(chance.Range(i, size))]);
    }
    numbers.resize(static_cast<std::size_t>(targetCount));
    return numbers;
}

}  // namespace game
