#include "game/duel/skills/PotionUse.h"

#include <utility>

#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "runtime/sound/SoundManager.h"

namespace game {

void PotionUse::Begin() {
    constexpr int DrinkSound = 20007;
    if (m_Slot < 0) return;
    runtime::SoundManager::PlaySound(DrinkSound);
    Run().PotionData->RemovePotion(std::exchange(m_Slot, -1));
}

}  // namespace game
