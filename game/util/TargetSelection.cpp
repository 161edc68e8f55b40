#include "game/util/TargetSelection.h"

#include <numeric>

#include "boot/log/Logger.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/Poker.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using config::TargetSelectType;

namespace {

/// What of `who` is among such candidates: a card for his soldier, a soldier for his card, else himself.
const Observer* AsOneOf(const Observer* who, TriggerObserverType kind) {
    if (!who || who->GetTriggerObserverType() == kind) return who;
    if (kind == TriggerObserverType::Poker) {
        const auto* soldier = dynamic_cast<const Soldier*>(who);
        return soldier && soldier->Data() ? soldier->Data()->Poker.get() : nullptr;
    }
    if (kind == TriggerObserverType::Soldier) {
        const auto* card = dynamic_cast<const Poker*>(who);
        return card ? card->Soldier() : nullptr;
    }
    return nullptr;
}

bool IsOnTheField(const Observer& who) {
    return who.GetTriggerObserverType() == TriggerObserverType::Poker ||
           who.GetTriggerObserverType() == TriggerObserverType::Soldier;
}

Candidates Part(const Candidates& all, std::ptrdiff_t begin, std::ptrdiff_t end) {
    const auto size = static_cast<std::ptrdiff_t>(all.size());
    begin = std::clamp<std::ptrdiff_t>(begin, 0, size);
    return {all.begin() + begin, all.begin() + std::clamp(end, begin, size)};
}

Candidates Newest(const Candidates& soldiers) {
    const auto age = [](const Observer* who) {
        const auto* soldier = dynamic_cast<const Soldier*>(who);
        return soldier && soldier->Data() ? std::pair(soldier->Data()->SoldierSpawnIndex, soldier->Data()->Id())
                                          : std::pair(0, 0);
    };
    if (!dynamic_cast<const Soldier*>(soldiers.front())) return {};
    return {*std::ranges::max_element(soldiers, {}, age)};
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
    return runtime::CustomGameEntry::Get<GameLogic>().CheckValid();
}

Candidates Util::GetArrayByTargetSelectType(Candidates candidates, TargetSelectType targetSelectType, int targetAmount,
                                            const Observer* skillObserver, bool isDry) {
    if (candidates.empty()) return candidates;
    const Observer& first = *candidates.front();
    const TriggerObserverType kind = first.GetTriggerObserverType();
    const auto own = [&] {
        // Cards lie with the newest last, soldiers stand with it in front.
        if (kind == TriggerObserverType::Poker) std::ranges::reverse(candidates);
        const Observer* wanted = IsOnTheField(first) ? AsOneOf(skillObserver, kind) : nullptr;
        const auto found = std::ranges::find(candidates, wanted);
        return wanted && found != candidates.end() ? found - candidates.begin() : -1;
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
        case TargetSelectType::Front: {
            const auto place = own();
            return place < 0 ? Candidates() : Part(candidates, place - neighbours, place);
        }
        case TargetSelectType::Back: {
            const auto place = own();
            return place < 0 ? Candidates() : Part(candidates, place + 1, place + 1 + neighbours);
        }
        case TargetSelectType::SelfCreatureCard: {
            const auto place = own();
            return place < 0 ? Candidates() : Part(candidates, place, place + 1);
        }
        case TargetSelectType::NewCreature:
            return Newest(candidates);
        case TargetSelectType::RandomEx: {
            const Observer* leaves = skillObserver;
            if (leaves && IsOnTheField(*leaves) && IsOnTheField(first) && !(leaves = AsOneOf(leaves, kind))) return {};
            std::erase(candidates, leaves);
            return isDry ? candidates : RandomArrElementByCount(candidates, targetAmount);
        }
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
