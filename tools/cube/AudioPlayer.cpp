/*
 * Plays one clip at a time through the game's sound component, as music or as a sound. Play stores
 * the serial number it gets, and Stop and IsPlaying use it to find the clip again; 0 means that
 * there is none.
 */
#include "tools/cube/AudioPlayer.h"

#include <utility>

#include "engine/ui/Parts.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/constants/Constant.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/sound/SoundComponentExtension.h"

namespace cube {

using runtime::AssetUtility;
using runtime::GameEntry;
namespace Constant = runtime::Constant;

// Makes the three fields available to layouts under these names.
static const engine::Part<AudioPlayer> Known("AudioPlayer", [](auto& part) {
    part("clip", &AudioPlayer::clip)("loop", &AudioPlayer::loop)("isMusic", &AudioPlayer::isMusic);
});

void AudioPlayer::Play() {
    // Comes before the check for an empty clip, so playing nothing still ends what was playing.
    Stop();
    if (clip.empty()) return;
    const std::string from = runtime::BusinessConstants::AssetGroupName::BusinessAssets;
    const char* group = isMusic ? Constant::SoundGroup::Music : Constant::SoundGroup::Sound;
    runtime::SoundComponentExtension::NeedGroup(GameEntry::Sound(), group);
    engine::SoundParameters parameters;
    parameters.loop = loop;
    m_SerialId = GameEntry::Sound().Play(
        isMusic ? AssetUtility::Sound::GetMusicAsset(from, clip) : AssetUtility::Sound::GetSoundAsset(from, clip),
        group, isMusic ? Constant::AssetPriority::MusicAsset : Constant::AssetPriority::SoundAsset, parameters);
}

void AudioPlayer::Stop() {
    // The number is cleared as it is read, so a second Stop does nothing.
    if (const int playing = std::exchange(m_SerialId, 0)) GameEntry::Sound().Stop(playing);
}

bool AudioPlayer::IsPlaying() const {
    // A clip that is still loading counts as playing.
    return m_SerialId && (GameEntry::Sound().IsLoading(m_SerialId) || GameEntry::Sound().IsPlaying(m_SerialId));
}

}  // namespace cube
