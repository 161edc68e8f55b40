#pragma once

#include "engine/core/Application.h"
#include "engine/sound/SoundComponent.h"
#include "runtime/sound/SoundManager.h"

namespace runtime {

/// A sound that is heard for as long as this exists, and no longer than the flow that holds it, however that ends.
class LastingSound {
public:
    explicit LastingSound(int soundId) : m_Playing(SoundManager::PlaySound(soundId)) {}
    ~LastingSound() {
        if (auto* sounds = engine::Find<engine::SoundComponent>()) sounds->Stop(m_Playing);
    }
    LastingSound(const LastingSound&) = delete;

private:
    int m_Playing;
};

}  // namespace runtime
