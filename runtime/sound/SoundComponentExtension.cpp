/*
 * Plays sounds by table row or from files, and makes a sound group when it is first needed. Music
 * differs from the rest in that its serial id is kept in `MusicState`, beside the sound component:
 * each start stops the piece before and stores its own id, on which stopping, pausing and resuming
 * then work. Mute and volume go to the group first and then into the settings. They refuse a group
 * that doesn't exist, where playing would add it.
 */
#include "runtime/sound/SoundComponentExtension.h"

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/ConfigComponent.h"
#include "config/tables/RuleTables.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/files/SettingComponent.h"
#include "engine/net/HttpClient.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/Constant.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/util/StringUtils.h"

namespace runtime {

namespace {

using Sounds = SoundComponentExtension::Sounds;
using Constant::AssetPriority;
using Constant::SoundGroup;

constexpr int Voices = 5;
// In seconds, for the old piece going out as well as the new one coming in, so the two overlap.
constexpr float m_FadeVolumeDuration = 2;

/// What is remembered beside the sound component, as long as that.
struct MusicState : engine::Component {
    // The serial id is 0 while there is nothing to stop. The other is an id of the sound table;
    // stopping doesn't clear it, and music from files doesn't set it.
    int m_MusicSerialId = 0, _currentPlayMusicId = 0;
};

MusicState& StateOf(Sounds& sounds) {
    return sounds.Owner().GetOrAdd<MusicState>();
}

engine::SoundParameters ParametersOf(const config::Sounds_Config& row) {
    engine::SoundParameters parameters;
    parameters.priority = StringUtils::ToInt(row.SoundPriority);
    // Only exactly 1 loops; any other number in the row plays once.
    parameters.loop = row.Loop == 1;
    parameters.volume = row.SoundVolume;
    parameters.spatialBlend = static_cast<float>(row.SpatialBlend);
    return parameters;
}

// Fetches the file through the HTTP client by its local address. `path` and `done` are copied into
// the handler, as the answer may come after this has returned. `done` gets either a clip and an
// empty text, or null and the reason: the request's error, or that the bytes can't be read as a
// sound.
void LoadFile(const std::string& path, const Sounds::ClipDone& done) {
    engine::HttpRequest request = engine::HttpRequest::Get(engine::Program::AddressOf(path));
    engine::Get<engine::HttpClient>().Send(std::move(request), [=](const engine::HttpAnswer& answer) {
        if (!answer.Ok()) return done(nullptr, answer.error);
        const auto clip = Sounds::Read(engine::Files::NameOf(path), answer.bytes);
        done(clip, clip ? "" : "it is no sound");
    });
}

int PlayFile(Sounds& sounds, const std::string& group, const std::string& path, int priority, bool loop, float volume,
             float fadeInSeconds, const engine::Value& userData) {
    MusicState& state = StateOf(sounds);
    const bool isMusic = group == SoundGroup::Music;
    // Must come before the new id is stored: `StopMusic` stops whatever the state names, and would
    // otherwise end the new piece. The same seconds serve as fade-out of the old one.
    if (isMusic) SoundComponentExtension::StopMusic(sounds, fadeInSeconds);
    SoundComponentExtension::NeedGroup(sounds, group);
    // There is no row for a file, so the caller's values fill these in, and the fields not set
    // here keep their defaults.
    engine::SoundParameters parameters;
    parameters.priority = priority;
    parameters.loop = loop;
    parameters.volume = volume;
    parameters.fadeIn = fadeInSeconds;
    const int serialId = sounds.Play(path, group, LoadFile, parameters, userData);
    // An effect leaves the stored id alone, or `StopMusic` would stop the effect and let the music
    // go on.
    if (isMusic) state.m_MusicSerialId = serialId;
    return serialId;
}

bool HasGroup(const Sounds& sounds, const std::string& name) {
    // An empty name never reaches the sound component, and gets a warning of its own.
    if (!name.empty() && sounds.HasGroup(name)) return true;
    boot::Logger::Warning(name.empty() ? "Sound group is invalid." : "Sound group '" + name + "' is invalid.");
    return false;
}

std::string Key(const char* form, const std::string& group) {
    // The form is known only at run time, hence `fmt::runtime`. The group takes the place of the
    // braces: "A.{}" and "B" make "A.B".
    return fmt::format(fmt::runtime(form), group);
}

}  // namespace

const config::Sounds_Config* SoundComponentExtension::FindRow(int soundId, const char* what) {
    const auto* config = engine::Find<config::ConfigComponent>();
    // A missing component, tables that aren't loaded and an unknown id all end the same way: null
    // and one warning.
    const auto* row = config && config->Tables ? config->Tables->TbSounds_Config->GetOrDefault(soundId) : nullptr;
    if (!row) boot::Logger::Warning(fmt::format("Can not load {} '{}' from data table.", what, soundId));
    return row;
}

void SoundComponentExtension::NeedGroup(Sounds& sounds, const std::string& soundGroupName) {
    // May be called before every sound: a group that is there keeps its volume and its mute.
    if (!sounds.HasGroup(soundGroupName)) sounds.AddGroup(soundGroupName, Voices);
}

int SoundComponentExtension::PlayMusic(Sounds& sounds, int musicId, const engine::Value& userData) {
    const auto* row = FindRow(musicId);
    // Checked before anything is changed, so an unknown id leaves the present music playing and
    // its ids as they are.
    if (!row) return 0;
    MusicState& state = StateOf(sounds);
    state._currentPlayMusicId = musicId;
    NeedGroup(sounds, SoundGroup::Music);
    // Clears the stored serial id, so it has to stand before `Play` sets the new one.
    StopMusic(sounds, m_FadeVolumeDuration);
    engine::SoundParameters parameters = ParametersOf(*row);
    parameters.fadeIn = m_FadeVolumeDuration;
    state.m_MusicSerialId = sounds.Play(AssetUtility::Sound::GetMusicAsset(row->GroupName, row->SoundName),
                                        SoundGroup::Music, AssetPriority::MusicAsset, parameters, nullptr, userData);
    return state.m_MusicSerialId;
}

int SoundComponentExtension::PlaySound(Sounds& sounds, int soundId, engine::Object* bindingEntity,
                                       const engine::Value& userData) {
    const auto* row = FindRow(soundId);
    if (!row) return 0;
    NeedGroup(sounds, SoundGroup::Sound);
    // The serial id is only returned, not remembered: whoever wants to end this sound early must
    // keep it for `StopSound`.
    return sounds.Play(AssetUtility::Sound::GetSoundAsset(row->GroupName, row->SoundName), SoundGroup::Sound,
                       AssetPriority::SoundAsset, ParametersOf(*row), bindingEntity, userData);
}

int SoundComponentExtension::PlayUISound(Sounds& sounds, int uiSoundId, const engine::Value& userData) {
    // The second argument changes only the wording of the warning.
    const auto* row = FindRow(uiSoundId, "UI sound");
    if (!row) return 0;
    NeedGroup(sounds, SoundGroup::UISound);
    return sounds.Play(AssetUtility::Sound::GetUISoundAsset(row->GroupName, row->SoundName), SoundGroup::UISound,
                       AssetPriority::UISoundAsset, ParametersOf(*row), nullptr, userData);
}

int SoundComponentExtension::PlayMusicFile(Sounds& sounds, const std::string& soundAssetName, float volume,
                                           float fadeInSeconds, const engine::Value& userData) {
    return PlayFile(sounds, SoundGroup::Music, soundAssetName, 128, true, volume, fadeInSeconds, userData);
}

int SoundComponentExtension::PlayMusicFile1(Sounds& sounds, const std::string& soundAssetName, float volume,
                                            float fadeInSeconds, const engine::Value& userData) {
    // Once the piece has run out, its serial id stays in the state until the next `StopMusic` or
    // the next start of music.
    return PlayFile(sounds, SoundGroup::Music, soundAssetName, 0, false, volume, fadeInSeconds, userData);
}

int SoundComponentExtension::PlaySoundFile(Sounds& sounds, const std::string& soundAssetName, float volume,
                                           float fadeInSeconds, const engine::Value& userData) {
    return PlayFile(sounds, SoundGroup::Sound, soundAssetName, 100, false, volume, fadeInSeconds, userData);
}

void SoundComponentExtension::StopMusic(Sounds& sounds, float fadeInSeconds) {
    // The id is taken out and set to 0 in one go, so a second call passes 0 instead of stopping
    // the same sound again. The seconds are those of the fade-out here, whatever the parameter's
    // name.
    sounds.Stop(std::exchange(StateOf(sounds).m_MusicSerialId, 0), fadeInSeconds);
}

void SoundComponentExtension::StopSound(Sounds& sounds, int serialId, float fadeOutSeconds) {
    sounds.Stop(serialId, fadeOutSeconds);
}

void SoundComponentExtension::PauseMusic(Sounds& sounds, float fadeInSeconds) {
    // The id stays in the state, as `ResumeMusic` needs it to find the same piece.
    sounds.Pause(StateOf(sounds).m_MusicSerialId, fadeInSeconds);
}

void SoundComponentExtension::ResumeMusic(Sounds& sounds, float fadeInSeconds) {
    sounds.Resume(StateOf(sounds).m_MusicSerialId, fadeInSeconds);
}

bool SoundComponentExtension::IsMuted(Sounds& sounds, const std::string& soundGroupName) {
    // Merely asking about an unknown group writes the warning, too; the sound component isn't
    // asked then.
    return !HasGroup(sounds, soundGroupName) || sounds.IsMuted(soundGroupName);
}

void SoundComponentExtension::Mute(Sounds& sounds, const std::string& soundGroupName, bool mute) {
    if (!HasGroup(sounds, soundGroupName)) return;
    // The group changes before the setting is written, and an unknown group leaves no key behind.
    // The settings are saved at once.
    sounds.Mute(soundGroupName, mute);
    GameEntry::Setting().SetBool(Key(Constant::Setting::SoundGroupMuted, soundGroupName), mute);
    GameEntry::Setting().Save();
}

float SoundComponentExtension::GetVolume(Sounds& sounds, const std::string& soundGroupName) {
    return HasGroup(sounds, soundGroupName) ? sounds.Volume(soundGroupName) : 0;
}

void SoundComponentExtension::SetVolume(Sounds& sounds, const std::string& soundGroupName, float volume) {
    if (!HasGroup(sounds, soundGroupName)) return;
    sounds.SetVolume(soundGroupName, volume);
    GameEntry::Setting().SetFloat(Key(Constant::Setting::SoundGroupVolume, soundGroupName), volume);
    // Unlike `Mute`, this doesn't call `Save` itself, which matters when a slider sends many
    // values in a row.
    GameEntry::Setting().SaveSoon();
}

int SoundComponentExtension::CurrentPlayMusicId(Sounds& sounds) {
    // Still names the last piece after `StopMusic`, so it doesn't tell whether music is playing.
    return StateOf(sounds)._currentPlayMusicId;
}

}  // namespace runtime
