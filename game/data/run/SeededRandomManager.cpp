/*
 * Chooses between two random streams, the run's own in duels and the general one elsewhere, and
 * looks after the seed of the first. Only draws from the run's stream set m_HasDrawn, and a new
 * seed clears it.
 */
#include "game/data/run/SeededRandomManager.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/flow/SceneManager.h"

namespace game {

using engine::RandomStream;

static engine::Random& Own() {
    return engine::RandomOf(RandomStream::Run);
}

engine::Random& SeededRandomManager::Present() {
    if (!Scenes().InnerPvp()) return engine::RandomOf(RandomStream::General);
    m_HasDrawn = true;
    return Own();
}

int SeededRandomManager::Seed() const {
    return static_cast<int>(Own().Seed());
}

void SeededRandomManager::SetSeed(int seed) {
    Own().SetSeed(static_cast<std::uint32_t>(seed));
    m_HasDrawn = false;
}

int SeededRandomManager::SetSeedByTime() {
    SetSeed(static_cast<int>(engine::Application::The().Clock().UnixMilliseconds()));
    return Seed();
}

int SeededRandomManager::SetNextSeed() {
    // Without a draw since the last seed nothing moves, so asking twice in a row gives the same
    // seed.
    if (m_HasDrawn) SetSeed(static_cast<int>(std::max(1u, Own().Next())));  // 0 is none
    return Seed();
}

void SeededRandomManager::Reload() {
    const int saved = Run().PersistenceData.RandomSeed;
    if (saved) {
        SetSeed(saved);
    } else {
        SetSeedByTime();
    }
}

}  // namespace game
