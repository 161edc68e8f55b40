/*
 * Plays sounds by serial id within named groups, from the request through loading to the end. Play
 * adds an entry to m_Sounds, and Begin later receives the clip, or null, from the resource
 * component, a caller's loader or a clip still in memory. Begin finds room in the group or drops
 * the sound, then hands a Voice to the Mixer. Step ends entries by the unscaled clock and not by
 * asking the Mixer, so sounds also end in a run without a device.
 */
#include "engine/sound/SoundComponent.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"

namespace engine {

namespace {

/// A clip as an asset: what the resource component keeps and shares.
struct SoundAsset : Shared {
    explicit SoundAsset(std::shared_ptr<const Clip> clip) : clip(std::move(clip)) {}
    std::shared_ptr<const Clip> clip;
};

/// How far from the middle of the stage a sound is all at one side, in world units.
constexpr float HalfStage = 9.6f;

/// Sounds that a run without a device remembers.
constexpr std::size_t MostHeard = 1000;

/// The end of the last frame: what begins in a frame lasts through all of it.
Clock::Nanoseconds LastFrame() {
    const Clock& clock = Application::The().Clock();
    return clock.Now(TimeKind::Unscaled) - std::llround(clock.Delta(TimeKind::Unscaled) * 1e9);
}

}  // namespace

// m_Sounds owns these through unique_ptr, so a pointer to one outlives changes to the vector, but
// not its own removal. source and group point into m_Clips and m_Groups, whose entries have to
// stay in place as long as a sound names them.
struct SoundComponent::Playing {
    int serialId;
    Clips::value_type* source;
    const Groups::value_type* group;
    SoundParameters parameters;
    Ref<Object> place;
    Value data;
    std::shared_ptr<Voice> voice;  // none while it loads
    bool loading = true, paused = false;
    /// Its end, in unscaled time; while it is paused, how far away that is.
    Clock::Nanoseconds end = Clock::Never;

    // Whether end is a moment that Step may compare with the clock: a loading sound has none yet,
    // a paused one holds a span, and a loop has no end of its own.
    bool Runs() const { return !loading && !paused && !parameters.loop; }
};

SoundComponent::SoundComponent() : m_Mixer(std::make_unique<Mixer>(!Application::The().IsHeadless())) {
    Get<ResourceComponent>().Register<SoundAsset>({".mp3", ".wav"}, {".ogg"}, [](const AssetSource& source) {
        auto clip = Read(source.path, source.Bytes());
        if (!clip) throw Error("it is no sound of 44,100 Hz");
        return std::make_shared<SoundAsset>(std::move(clip));
    });
    for (const char* group : {"Music", "Sound", "UISound", "uiSFX"}) AddGroup(group);
}

SoundComponent::~SoundComponent() = default;

std::shared_ptr<const Clip> SoundComponent::Read(const std::string& name, const std::string& bytes) {
    // Without a device the length is enough, since entries end by the clock and nobody mixes
    // samples.
    return Application::The().IsHeadless() ? Clip::Measure(name, bytes) : Clip::Decode(name, bytes);
}

bool SoundComponent::AddGroup(const std::string& name, int voices) {
    // A group that exists already keeps its voices and volume, and the answer is false.
    return m_Groups.emplace(name, Group{voices}).second;
}

float SoundComponent::Volume(const std::string& group) const {
    const auto found = m_Groups.find(group);
    return found == m_Groups.end() ? 0 : found->second.volume;
}

bool SoundComponent::IsMuted(const std::string& group) const {
    const auto found = m_Groups.find(group);
    return found == m_Groups.end() || found->second.muted;
}

void SoundComponent::SetVolume(const std::string& group, float volume) {
    if (!HasGroup(group)) return;
    m_Groups[group].volume = std::clamp(volume, 0.0f, 1.0f);
    RefreshGroup(group);
}

void SoundComponent::Mute(const std::string& group, bool mute) {
    if (!HasGroup(group)) return;
    m_Groups[group].muted = mute;
    RefreshGroup(group);
}

void SoundComponent::RefreshGroup(const std::string& name) {
    for (const auto& sound : m_Sounds) {
        if (sound->voice && sound->group->first == name) m_Mixer->SetVolume(*sound->voice, Loudness(*sound));
    }
}

float SoundComponent::Loudness(const Playing& sound) const {
    const Group& group = sound.group->second;
    // A group at 0.5 with a sound at 0.8 gives 0.4. Muting gives 0 but doesn't stop the sound,
    // which goes on unheard and is further along when it is heard again.
    return group.muted ? 0 : group.volume * sound.parameters.volume;
}

int SoundComponent::Play(const std::string& path, const std::string& group, int loadPriority,
                         const SoundParameters& parameters, Object* place, Value data) {
    const Playing* added = Add(path, group, parameters, place, std::move(data));
    if (!added) return 0;
    // The id is copied because Begin may remove the entry. The callbacks carry just the id, too: a
    // sound that was stopped meanwhile is simply no longer found.
    const int serialId = added->serialId;
    if (BeginSoon(*added)) return serialId;
    ResourceComponent::Callbacks callbacks;
    callbacks.success = [serialId](const std::string&, const std::shared_ptr<Shared>& loaded, const Value&) {
        const auto* sound = CastTo<SoundAsset>(loaded.get());
        engine::Get<SoundComponent>().Begin(serialId, sound ? sound->clip : nullptr, "it is no sound");
        // The voice holds the clip; the asset may go with the next sweep.
        engine::Get<ResourceComponent>().Unload(loaded);
    };
    callbacks.failure = [serialId](const std::string&, LoadStatus, const std::string& message, const Value&) {
        engine::Get<SoundComponent>().Begin(serialId, nullptr, message);
    };
    engine::Get<ResourceComponent>().Load(path, std::move(callbacks), {}, loadPriority, &typeid(SoundAsset));
    return serialId;
}

int SoundComponent::Play(const std::string& path, const std::string& group, const ClipLoader& loader,
                         const SoundParameters& parameters, Value data) {
    const Playing* added = Add(path, group, parameters, nullptr, std::move(data));
    if (!added) return 0;
    const int serialId = added->serialId;
    if (BeginSoon(*added)) return serialId;
    loader(path, [self = Ref<SoundComponent>(this), serialId](const std::shared_ptr<const Clip>& clip,
                                                              const std::string& message) {
        if (self) self->Begin(serialId, clip, message);
    });
    return serialId;
}

const SoundComponent::Playing* SoundComponent::Add(const std::string& path, const std::string& group,
                                                   const SoundParameters& parameters, Object* place, Value data) {
    const auto known = m_Groups.find(group);
    if (known == m_Groups.end()) {
        Log::Write(LogLevel::Warning, "There is no sound group '" + group + "'");
        return nullptr;
    }
    auto& sound = *m_Sounds.emplace_back(std::make_unique<Playing>());
    sound.serialId = ++m_LastSerialId;
    sound.source = &*m_Clips.try_emplace(path).first;
    sound.group = &*known;
    sound.parameters = parameters;
    sound.place = place;
    sound.data = std::move(data);
    return &sound;
}

bool SoundComponent::BeginSoon(const Playing& sound) {
    // m_Clips doesn't keep clips alive, so this fails once the last holder has let go, and the
    // sound has to be loaded. The posted task holds the clip until Begin has it.
    auto clip = sound.source->second.lock();
    if (!clip) return false;
    Application::The().Results().Post([serialId = sound.serialId, clip = std::move(clip)] {
        engine::Get<SoundComponent>().Begin(serialId, clip, "");
    });
    return true;
}

void SoundComponent::Begin(int serialId, const std::shared_ptr<const Clip>& clip, const std::string& message) {
    Playing* sound = Find(serialId);
    if (!sound) return;  // stopped while it was loading
    const std::string& path = sound->source->first;
    // The event takes what it needs before the entry is erased. After that sound points at
    // nothing, so callers of drop return at once; path stays valid, being a key in m_Clips.
    const auto drop = [&](const std::string& why) {
        auto event = ReferencePool::Acquire<SoundFailed>();
        event->serialId = serialId;
        event->path = path;
        event->message = why;
        event->data = sound->data;
        std::erase_if(m_Sounds, [&](const auto& each) { return each.get() == sound; });
        engine::Get<EventComponent>().Fire(this, event);
    };
    if (!clip) {
        Log::Write(LogLevel::Warning, "Can't play '" + path + "': " + message);
        return drop(message);
    }
    sound->source->second = clip;
    // Paused sounds count as busy, stopped ones that still fade don't. With two voices at
    // priorities 0 and 5, a new sound of 3 stops the 0, while a new one of 0 is dropped, since
    // equal priority doesn't win. Among equally low ones the oldest goes.
    const auto isBusy = [&](const auto& other) { return other->voice && other->group == sound->group; };
    if (std::ranges::count_if(m_Sounds, isBusy) >= sound->group->second.voices) {
        auto busy = m_Sounds | std::views::filter(isBusy);
        const Playing& lowest =
            **std::ranges::min_element(busy, {}, [](const auto& each) { return each->parameters.priority; });
        if (lowest.parameters.priority >= sound->parameters.priority) return drop("all voices are busy");
        Stop(lowest.serialId);
    }
    sound->loading = false;
    // A clip of 3 s at pitch 2 lasts 1.5 s, and the floor of 0.01 prevents a division by zero. A
    // sound that was paused while loading stores this span alone, and Resume adds the moment.
    const double seconds = clip->Seconds() / std::max(sound->parameters.pitch, 0.01f);
    // A microsecond less, since the lengths of frames are rounded.
    sound->end = static_cast<Clock::Nanoseconds>(seconds * 1e9) - 1'000 + (sound->paused ? 0 : LastFrame());
    // Step may be asleep until some later end and has to run to take this one in.
    SetIdle(false);
    // Filled in before the mixer gets it, because the audio thread reads the voice from then on.
    sound->voice = std::make_shared<Voice>();
    sound->voice->clip = clip;
    sound->voice->loops = sound->parameters.loop;
    sound->voice->pitch = sound->parameters.pitch;
    if (sound->place) {
        // An object at x 4.8 gives 0.5, and a blend of 0.5 halves that to 0.25. It is worked out
        // once, as the sound begins.
        const float x = sound->place->WorldPosition().x / HalfStage;
        sound->voice->pan = std::clamp(x, -1.0f, 1.0f) * sound->parameters.spatialBlend;
    }
    m_Mixer->Play(sound->voice, Loudness(*sound), sound->parameters.fadeIn);
    if (sound->paused) m_Mixer->Pause(*sound->voice, 0);
    if (Application::The().IsHeadless()) {
        if (m_Heard.size() == MostHeard) m_Heard.pop_front();
        m_Heard.push_back({Application::The().Clock().Time(TimeKind::Unscaled), path, sound->group->first});
    }
    if (!engine::Get<EventComponent>().IsKnown<SoundStarted>()) return;
    auto event = ReferencePool::Acquire<SoundStarted>();
    event->serialId = serialId;
    event->path = path;
    event->data = sound->data;
    engine::Get<EventComponent>().Fire(this, event);
}

SoundComponent::Playing* SoundComponent::Find(int serialId) const {
    const auto found = std::ranges::find(m_Sounds, serialId, [](const auto& sound) { return sound->serialId; });
    return found == m_Sounds.end() ? nullptr : found->get();
}

void SoundComponent::Stop(int serialId, float fadeOutSeconds) {
    if (const Playing* sound = Find(serialId)) {
        // The mixer shares the voice and fades it to its end after the entry has gone. A sound
        // still loading has no voice; Begin won't find its id and does nothing.
        if (sound->voice) m_Mixer->Stop(*sound->voice, fadeOutSeconds);
        std::erase_if(m_Sounds, [&](const auto& each) { return each.get() == sound; });
    }
}

void SoundComponent::Pause(int serialId, float fadeOutSeconds) {
    Playing* sound = Find(serialId);
    if (!sound || sound->paused) return;
    sound->paused = true;
    // The end turns from a moment into a span: 10 s with the last frame at 4 s leaves 6 s, and
    // resuming at 20 s makes it 26 s. For a sound still loading, Begin settles it instead.
    if (!sound->loading) sound->end -= LastFrame();
    if (sound->voice) m_Mixer->Pause(*sound->voice, fadeOutSeconds);
}

void SoundComponent::Resume(int serialId, float fadeInSeconds) {
    Playing* sound = Find(serialId);
    if (!sound || !sound->paused) return;
    sound->paused = false;
    if (!sound->loading) sound->end += LastFrame();
    SetIdle(false);
    if (sound->voice) m_Mixer->Resume(*sound->voice, Loudness(*sound), fadeInSeconds);
}

void SoundComponent::StopAllLoaded(float fadeOutSeconds) {
    for (const auto& sound : m_Sounds) {
        if (sound->voice) m_Mixer->Stop(*sound->voice, fadeOutSeconds);
    }
    std::erase_if(m_Sounds, [](const auto& sound) { return !sound->loading; });
}

void SoundComponent::StopAllLoading() {
    // The loads themselves go on; Begin ignores what they bring, as the ids are gone.
    std::erase_if(m_Sounds, [](const auto& sound) { return sound->loading; });
}

bool SoundComponent::IsLoading(int serialId) const {
    const Playing* sound = Find(serialId);
    return sound && sound->loading;
}

bool SoundComponent::IsPlaying(int serialId) const {
    const Playing* sound = Find(serialId);
    // A paused sound counts as playing, too.
    return sound && !sound->loading;
}

void SoundComponent::Step() {
    const Clock::Nanoseconds now = Application::The().Clock().Now(TimeKind::Unscaled);
    // The mixer isn't told, since a voice that doesn't loop comes to its end by itself.
    std::erase_if(m_Sounds, [now](const auto& sound) { return sound->Runs() && sound->end <= now; });
    Clock::Nanoseconds next = Clock::Never;
    for (const auto& sound : m_Sounds) {
        if (sound->Runs()) next = std::min(next, sound->end);
    }
    // With no sound running, next stays Never, and it is Begin or Resume that wakes the component
    // again.
    SleepUntil(next);
}

}  // namespace engine
