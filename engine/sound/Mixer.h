#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace engine {

/// All sounds have this many samples a second.
constexpr int SampleRate = 44100;

/// A sound, ready to be played by any number of voices at once. Of long ones only the beginning is decoded when they
/// are loaded, the rest while they play.
struct Clip {
    std::string name;
    std::vector<float> samples;  // left, right, left, right …

    Clip();
    ~Clip();
    double Seconds() const { return m_Measured ? m_Measured : static_cast<double>(samples.size()) / 2 / SampleRate; }
    /// How many samples can be heard by now. Whoever asks will want the others, too. For one thread.
    std::size_t Ready() const;
    /// Decodes the bytes of a file of any common kind. Null when they are none.
    static std::shared_ptr<const Clip> Decode(const std::string& name, const std::string& bytes);
    /// The same without any samples: it only has its length, which stands in the file's head.
    static std::shared_ptr<const Clip> Measure(const std::string& name, const std::string& bytes);

private:
    double m_Measured = 0;
    struct Rest;
    std::unique_ptr<Rest> m_Rest;  // none when all are there
};

/// One sound that plays. The mixer's thread reads it, so it is changed only through the mixer.
struct Voice {
    std::shared_ptr<const Clip> clip;
    bool loops = false;
    float pitch = 1;
    float pan = 0;  // -1 left, 1 right

    // The mixer's own
    double at = 0;
    float volume = 0, goal = 0, step = 0;
    bool paused = false, pausesWhenSilent = false, endsWhenSilent = false, ended = false;
};

/// Adds up the voices and hands them to the sound device, which asks from a thread of its own.
///
/// Loops have no seam, a pitch of 2 plays twice as fast, and volumes glide so that nothing cracks. Without a device
/// nothing is heard and nobody moves the voices; the length of a sound is that of its clip all the same.
class Mixer {
public:
    explicit Mixer(bool withDevice);
    ~Mixer();
    Mixer(const Mixer&) = delete;

    void Play(const std::shared_ptr<Voice>& voice, float volume, float fadeInSeconds);
    void SetVolume(Voice& voice, float volume, float seconds = 0.02f);
    void Stop(Voice& voice, float fadeOutSeconds);
    void Pause(Voice& voice, float fadeOutSeconds);
    void Resume(Voice& voice, float volume, float fadeInSeconds);

    /// Writes the next samples, left and right in turn, as the device asks for them.
    void Mix(float* samples, int frames);

private:
    void Glide(Voice& voice, float volume, float seconds);

    std::mutex m_Lock;
    std::vector<std::shared_ptr<Voice>> m_Voices;
    std::uint32_t m_Device = 0;
};

}  // namespace engine
