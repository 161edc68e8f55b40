#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace engine {

/// A sound that any number of voices can play at once.
///
/// It is decoded when a device first plays it, on a thread of its own: a song holds nobody up, and a run without sound
/// decodes nothing.
class Clip {
public:
    /// From the bytes of a file of any common kind. Null when they are none.
    static std::shared_ptr<const Clip> Open(std::string bytes);
    /// Left, right, left, right … at 44,100 a second.
    explicit Clip(std::vector<float> samples);
    ~Clip();
    Clip(const Clip&) = delete;

    /// Pairs of samples.
    std::size_t Length() const { return m_Length; }
    double Seconds() const { return static_cast<double>(m_Length) / 44100; }

    /// Begins to decode it, unless that was done before. Only for the main thread.
    void Prepare() const;
    /// How many pairs of samples can be read by now.
    std::size_t Ready() const { return m_Ready.load(std::memory_order_acquire); }
    const float* Samples() const { return m_Samples.data(); }

private:
    Clip(std::string bytes, std::size_t length) : m_Length(length), m_Bytes(std::move(bytes)) {}
    void Decode() const;

    std::size_t m_Length;
    const std::string m_Bytes;
    mutable std::vector<float> m_Samples;
    mutable std::atomic<std::size_t> m_Ready = 0;
    mutable std::atomic<bool> m_Ends = false;
    mutable std::thread m_Decoder;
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
