#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/event/EventComponent.h"
#include "engine/scene/Component.h"
#include "engine/sound/Mixer.h"

namespace engine {

class Object;

struct SoundParameters {
    int priority = 0;
    bool loop = false;
    float volume = 1;  ///< within the group
    float fadeIn = 0;  ///< seconds
    float spatialBlend = 0;
    float pitch = 1;
};

/// A sound began to play, or could not be loaded.
struct SoundStarted : Event {
    int serialId = 0;
    std::string path;
    Value data;
    void Clear() override { *this = {}; }
};
struct SoundFailed : Event {
    int serialId = 0;
    std::string path, message;
    Value data;
    void Clear() override { *this = {}; }
};

/// Plays sounds in named groups. A group has so many voices, a volume and a mute switch; heard is group × own volume.
///
/// With all voices busy, the one of the lowest priority gives way if the new sound's is higher; else the new sound is
/// not played. All times are unscaled, and lengths come from the clips, so a run without a device behaves the same; it
/// can be asked afterwards what would have been heard.
class SoundComponent : public FrameworkComponent {
public:
    /// Brings a clip in a later frame: the clip, or null and a message.
    using ClipDone = std::function<void(std::shared_ptr<const Clip>, const std::string& message)>;
    using ClipLoader = std::function<void(const std::string& path, ClipDone done)>;

    /// From the bytes of a file of any common kind; null when they are none. Where no device is open, a clip only has
    /// its length.
    static std::shared_ptr<const Clip> Read(const std::string& name, const std::string& bytes);

    SoundComponent();
    ~SoundComponent() override;

    bool HasGroup(const std::string& name) const { return m_Groups.contains(name); }
    /// False when there is one of that name.
    bool AddGroup(const std::string& name, int voices = 5);
    /// The volume of an unknown group is 0, and it is muted; setting them does nothing.
    float Volume(const std::string& group) const;
    void SetVolume(const std::string& group, float volume);
    bool IsMuted(const std::string& group) const;
    void Mute(const std::string& group, bool mute);

    /// Loads the asset and plays it. The number names this sound from now on; 0 when there is no such group.
    /// A sound with a place moves to the left or right with it, as far as its spatial blend says.
    int Play(const std::string& path, const std::string& group, int loadPriority, const SoundParameters& parameters,
             Object* place = nullptr, Value data = {});
    /// The same with a loader of its own, for files that are no assets.
    int Play(const std::string& path, const std::string& group, const ClipLoader& loader,
             const SoundParameters& parameters, Value data = {});

    void Stop(int serialId, float fadeOutSeconds = 0);
    void Pause(int serialId, float fadeOutSeconds = 0);
    void Resume(int serialId, float fadeInSeconds = 0);
    void StopAllLoaded(float fadeOutSeconds = 0);
    void StopAllLoading();
    bool IsLoading(int serialId) const;
    bool IsPlaying(int serialId) const;

    struct Moment {
        double time;  // unscaled, in seconds
        std::string path, group;
    };
    /// The last thousand sounds, in order; kept without a device only.
    const std::deque<Moment>& Heard() const { return m_Heard; }

    void Step() override;

private:
    struct Playing;
    struct Group {
        int voices = 5;
        float volume = 1;
        bool muted = false;
    };
    using Groups = std::map<std::string, Group>;

    /// Its serial id; 0 when there is no such group.
    int Add(const std::string& group, const SoundParameters& parameters, Object* place, Value data);
    void Begin(int serialId, const std::string& path, const std::shared_ptr<const Clip>& clip,
               const std::string& message);
    float Loudness(const Playing& sound) const;
    void RefreshGroup(const std::string& name);
    Playing* Find(int serialId) const;

    std::unique_ptr<Mixer> m_Mixer;
    Groups m_Groups;
    std::vector<std::unique_ptr<Playing>> m_Sounds;  // loading and playing, oldest first
    std::deque<Moment> m_Heard;
    int m_LastSerialId = 0;
};

}  // namespace engine
