#pragma once

#include <string>

#include "engine/sound/SoundComponent.h"

namespace config {
struct Sounds_Config;
}

namespace runtime {

/// Music, effects and sounds of the screens by their ids in the sound table, and volumes that the device remembers:
///
///     SoundComponentExtension::PlayMusic(GameEntry::Sound(), BusinessConstants::SoundId::Shop);
///
/// Effects of the game go through `SoundManager`, which knows the player's settings. A result is the sound's serial id,
/// or 0 when nothing plays; an id without a row is a warning in the log. One piece of music plays at a time.
class SoundComponentExtension {
public:
    using Sounds = engine::SoundComponent;

    static int PlayMusic(Sounds& sounds, int musicId, const engine::Value& userData = {});
    static int PlaySound(Sounds& sounds, int soundId, engine::Object* bindingEntity = nullptr,
                         const engine::Value& userData = {});
    static int PlayUISound(Sounds& sounds, int uiSoundId, const engine::Value& userData = {});

    // Files of the device, which are no assets: music that goes on or is played once, and a sound
    static int PlayMusicFile(Sounds& sounds, const std::string& soundAssetName, float volume = 1,
                             float fadeInSeconds = 0, const engine::Value& userData = {});
    static int PlayMusicFile1(Sounds& sounds, const std::string& soundAssetName, float volume = 1,
                              float fadeInSeconds = 0, const engine::Value& userData = {});
    static int PlaySoundFile(Sounds& sounds, const std::string& soundAssetName, float volume = 1,
                             float fadeInSeconds = 0, const engine::Value& userData = {});

    static void StopMusic(Sounds& sounds, float fadeInSeconds);
    static void StopSound(Sounds& sounds, int serialId, float fadeOutSeconds);
    // Without effect while no music plays
    static void PauseMusic(Sounds& sounds, float fadeInSeconds);
    static void ResumeMusic(Sounds& sounds, float fadeInSeconds);

    // A group that doesn't exist is muted and has no volume; changing it is a warning in the log.
    static bool IsMuted(Sounds& sounds, const std::string& soundGroupName);
    static void Mute(Sounds& sounds, const std::string& soundGroupName, bool mute);
    static float GetVolume(Sounds& sounds, const std::string& soundGroupName);
    static void SetVolume(Sounds& sounds, const std::string& soundGroupName, float volume);

    /// The id of the music that was started last by its id; 0 before the first.
    static int CurrentPlayMusicId(Sounds& sounds);

    /// The sound's row. Null, with that warning, when there is none.
    static const config::Sounds_Config* FindRow(int soundId, const char* what = "sound");
    static void NeedGroup(Sounds& sounds, const std::string& soundGroupName);
};

}  // namespace runtime
