#include "game/table/CardEffectsManager.h"

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "game/duel/cards/PokerManager.h"

namespace game {

engine::Task<> CardEffectsManager::DoEffect(CardEffectData cardEffectData) {
    boot::Logger::Debug<CardEffectsManager>(fmt::format("effect {}", cardEffectData.EffectId));
    PokerManager::AnnounceCards();
    co_return;
}

}  // namespace game
