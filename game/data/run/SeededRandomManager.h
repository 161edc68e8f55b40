#pragma once

#include "engine/core/Random.h"
#include "engine/scene/Component.h"

namespace game {

/// The chance of what a run finds and what merges become: `CustomGameEntry::Get<SeededRandomManager>()`.
///
/// In duels with other players it follows a seed that is saved with the run, so that nobody gets other wares by coming
/// back. Elsewhere it is the game's general chance.
class SeededRandomManager : public engine::FrameworkComponent {
public:
    /// From `min` up to, but never, `max`.
    int Range(int min, int max) { return Present().Range(min, max); }
    float Range(float min, float max) { return Present().Range(min, max); }

    int Seed() const;
    void SetSeed(int seed);
    /// A seed of the clock's.
    int SetSeedByTime();
    /// One that follows from all that was drawn; the present one if nothing was.
    int SetNextSeed();
    /// That of the save that is loaded; without one, the clock's.
    void Reload();

    void Created() override { Reload(); }

private:
    engine::Random& Present();

    bool m_HasDrawn = false;  ///< since it has its seed
};

}  // namespace game
