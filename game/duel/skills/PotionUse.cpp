#include "game/duel/skills/PotionUse.h"

#include <utility>

#include "game/data/DataContainer.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/sound/SoundManager.h"

namespace game {

void PotionUse::Begin() {
    constexpr int DrinkSound = 20007;
    if (m_Slot < 0) return;
    runtime::SoundManager::PlaySound(DrinkSound);
    runtime::CustomGameEntry::Get<DataContainer>().PotionData->RemovePotion(std::exchange(m_Slot, -1));
}

}  // namespace game
