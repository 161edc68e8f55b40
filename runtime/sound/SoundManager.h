#pragma once

#include <map>
#include <string>

#include "engine/core/Value.h"
#include "engine/scene/Component.h"

namespace engine {
class Object;
struct UIFormOpened;
}  // namespace engine

namespace runtime {

/// Plays the game's effects and music with the volumes that the player has set, and the sounds of buttons and pop-ups.
class SoundManager : public engine::FrameworkComponent {
public:
    /// The serial id, or 0 when nothing plays: there is no such sound, or it began less than a tenth of a second ago.
    /// Effects become higher and shorter with the game's speed. A sound with an entity comes from where that is.
    static int PlaySound(int soundId, engine::Object* bindingEntity = nullptr, const engine::Value& userData = {});

    void PlayMusic(int musicId);
    /// Heard at once. The player's settings stay as they are.
    void ChangeMusicVolume(float volume);
    void ChangeSoundEffectVolume(float volume);
    /// Of the music only.
    void SetMute(bool isMute);

    void Created() override;

private:
    engine::Value OnButtonSound(const engine::Value& sender);
    void OnUIFormOpened(const engine::Value& sender, const std::shared_ptr<engine::UIFormOpened>& event);

    struct Played {
        std::string asset;
        int priority;
        double time;  // when it began last, in unscaled seconds
    };
    std::map<int, Played> m_Played;  // by the ids of sounds
};

}  // namespace runtime
