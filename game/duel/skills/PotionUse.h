#pragma once

#include "engine/core/Value.h"

namespace game {

/// The hero drinks what is in that slot. It travels with the abilities of the potion, and when the first of them
/// begins, the slot becomes empty. One that never begins leaves the potion there.
class PotionUse : public engine::Shared {
public:
    explicit PotionUse(int slot) : m_Slot(slot) {}

    void Begin();

private:
    int m_Slot;  // -1 once it is empty: another potion may be there
};

}  // namespace game
