#include "game/road/AwardChooseFormParams.h"

#include "game/road/Belongings.h"

namespace game {

Deal AwardChooseFormParams::Take(int index) {
    if (index < 0 || index >= std::ssize(ItemConfigs) || IsTaken(index) || HasAll()) return Deal::NoneLeft;
    const Deal deal = game::Take(*ItemConfigs[static_cast<std::size_t>(index)]);
    if (deal != Deal::Done) return deal;
    m_Taken.insert(index);
    if (HasAll() && ItemConfigsQueue.empty()) m_Over.Complete();
    return deal;
}

bool AwardChooseFormParams::GoOn() {
    if (ItemConfigsQueue.empty()) {
        m_Over.Complete();
        return false;
    }
    ItemConfigs = std::move(ItemConfigsQueue.front());
    ItemConfigsQueue.pop();
    m_Taken.clear();
    return true;
}

}  // namespace game
