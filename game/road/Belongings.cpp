#include "game/road/Belongings.h"

#include <algorithm>
#include <set>

#include "game/Game.h"
#include "game/data/DataContainer.h"

namespace game {

using config::ItemType;

Deal CanTake(const config::Item_Config& item) {
    const DataContainer& run = Run();
    switch (item.ItemType) {
        case ItemType::Potion:
            return run.PotionData->IsMaxPotion() ? Deal::PocketsAreFull : Deal::Done;
        case ItemType::Remains:
            return run.RemainsData->HasRemains(item.ReferenceId1) ? Deal::HasItAlready : Deal::Done;
        case ItemType::Skill:
            if (run.BossSkillData->HasSkill(item.ReferenceId1)) return Deal::HasItAlready;
            return run.BossSkillData->IsFull() ? Deal::NoneLeft : Deal::Done;
        default:
            return Deal::Done;
    }
}

Deal Take(const config::Item_Config& item, config::TargetRangeType pile) {
    const Deal deal = CanTake(item);
    if (deal == Deal::Done) Run().AddItemByItemConfigs({&item}, pile);
    return deal;
}

void TakePurse(int gold, int diamonds) {
    Detach(Hero().AddGold(gold, ResourceChangeType::MainLineAdd));
    Hero().AddDiamond(diamonds, ResourceChangeType::MainLineAdd);
}

Deal GiveUp(ItemType type, const std::vector<int>& which) {
    const bool isPotion = type == ItemType::Potion;
    const auto& slots = Run().PotionData->PotionIds();
    const auto relics = Run().RemainsData->GetCanRemoveRemains();
    const auto isHis = [&](int one) {
        if (!isPotion) return std::ranges::count(relics, one, &config::Remains_Config::Id) > 0;
        return one >= 0 && one < std::ssize(slots) && slots[static_cast<std::size_t>(one)] != 0;
    };
    const std::set<int> all(which.begin(), which.end());
    if (all.size() != which.size() || !std::ranges::all_of(all, isHis)) return Deal::TooLittleToPay;
    for (const int one : which) {
        isPotion ? Run().PotionData->RemovePotion(one) : Run().RemainsData->RemoveRemains(one);
    }
    return Deal::Done;
}

}  // namespace game
