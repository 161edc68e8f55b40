/*
 * Decodes sound files into stereo float samples and mixes the playing voices into the buffer that
 * SDL asks for. Clip::Decode yields a whole clip or, for long stereo files, one whose remainder a
 * worker fills in once Ready is first asked. The methods that change a voice take m_Lock and set
 * flags and a goal volume. Mix, on SDL's audio thread, takes the same lock, moves the volumes to
 * their goals, ends or pauses voices that have become silent, and lets go of those that ended.
 */
#include "engine/sound/Mixer.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstring>
#include <sndfile.hh>
#include <thread>

#include "engine/core/Log.h"

namespace engine {

namespace {

/// Lets the decoder read from memory.
struct Bytes {
    std::string data;
    sf_count_t at = 0;

    static SF_VIRTUAL_IO Access() {
        SF_VIRTUAL_IO io{};
        io.get_filelen = [](void* bytes) { return static_cast<sf_count_t>(The(bytes).data.size()); };
        io.tell = [](void* bytes) { return The(bytes).at; };
        io.seek = [](sf_count_t offset, int whence, void* bytes) {
            const auto size = static_cast<sf_count_t>(The(bytes).data.size());
            const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? The(bytes).at : size;
            return The(bytes).at = std::clamp<sf_count_t>(from + offset, 0, size);
        };
        io.read = [](void* to, sf_count_t count, void* bytes) {
            const sf_count_t size = std::min(count, static_cast<sf_count_t>(The(bytes).data.size()) - The(bytes).at);
            std::memcpy(to, The(bytes).data.data() + The(bytes).at, static_cast<std::size_t>(size));
            The(bytes).at += size;
            return size;
        };
        return io;
    }
    static Bytes& The(void* bytes) { return *static_cast<Bytes*>(bytes); }
};

/// Voices may add up to more than a device can play: such peaks are rounded, since cut ones crackle.
float Rounded(float sample) {
    // Up to 0.7 a sample stays as it is. What lies above is squeezed into the last 0.3, so a sum
    // of 1.0 becomes 0.7 + 0.3 * tanh(1), about 0.93, and no sum passes 1.
    constexpr float Straight = 0.7f, Rest = 1 - Straight;
    const float size = std::abs(sample);
    return size <= Straight ? sample : std::copysign(Straight + Rest * std::tanh((size - Straight) / Rest), sample);
}

}  // namespace

/// What a thread of its own decodes into the clip.
struct Clip::Rest {
    explicit Rest(const std::string& bytes) : source{bytes}, access(Bytes::Access()), file(access, &source) {}

    bool IsPlayable() const {
        return !file.error() && file.samplerate() == SampleRate && file.channels() >= 1 && file.channels() <= 2;
    }
    /// Decodes the next samples; false when there are none.
    bool Decode(std::size_t count) {
        const std::size_t from = ready;
        const auto got = file.read(to + from, static_cast<sf_count_t>(std::min(count, end - from)));
        // Stored after the samples are written, so whoever reads ready finds all samples below it
        // in place. An error counts as nothing decoded.
        ready = from + static_cast<std::size_t>(std::max<sf_count_t>(got, 0));
        return got > 0;
    }

    // The order matters: file reads through access from source, so both come before it, and worker
    // comes last so that its destructor stops and joins the thread while the others still exist.
    Bytes source;
    SF_VIRTUAL_IO access;
    SndfileHandle file;
    float* to = nullptr;
    std::size_t end = 0;
    std::atomic<std::size_t> ready = 0;
    std::jthread worker;
};

Clip::Clip() = default;
Clip::~Clip() = default;

std::size_t Clip::Ready() const {
    if (!m_Rest) return samples.size();
    // The worker starts with the first question, so a long clip costs no further decoding until
    // somebody wants it. It goes in portions of 44,100 samples, half a second of stereo, and looks
    // for a stop request between them.
    if (!m_Rest->worker.joinable()) {
        m_Rest->worker = std::jthread([rest = m_Rest.get()](const std::stop_token& stop) {
            while (!stop.stop_requested() && rest->Decode(SampleRate)) {
            }
            rest->ready = rest->end;  // a file that was cut off ends in silence
        });
    }
    return m_Rest->ready;
}

std::shared_ptr<const Clip> Clip::Decode(const std::string& name, const std::string& bytes) {
    auto rest = std::make_unique<Rest>(bytes);
    if (!rest->IsPlayable()) return {};
    const int channels = rest->file.channels();
    const auto count = static_cast<std::size_t>(rest->file.frames() * channels);
    auto clip = std::make_shared<Clip>();
    clip->name = name;
    clip->samples.resize(count);
    rest->to = clip->samples.data();
    rest->end = count;
    // One second of stereo, 88,200 samples. A stereo file of more than 352,800, four seconds, is
    // long; mono is decoded whole, as it is doubled into a new vector below.
    constexpr std::size_t beginning = 2 * SampleRate;
    const bool isLong = channels == 2 && count > 4 * beginning;
    if (!rest->Decode(isLong ? beginning : count)) return {};
    if (isLong) {
        clip->m_Rest = std::move(rest);
        return clip;
    }
    // The head may promise more than the file holds, so the length becomes what was really
    // decoded.
    clip->samples.resize(rest->ready);
    if (channels == 1) {
        std::vector<float> both;
        both.reserve(clip->samples.size() * 2);
        for (const float sample : clip->samples) both.insert(both.end(), 2, sample);
        clip->samples = std::move(both);
    }
    return clip;
}

std::shared_ptr<const Clip> Clip::Measure(const std::string& name, const std::string& bytes) {
    const Rest rest(bytes);
    if (!rest.IsPlayable()) return {};
    auto clip = std::make_shared<Clip>();
    clip->name = name;
    clip->m_Measured = static_cast<double>(rest.file.frames()) / SampleRate;
    return clip;
}

Mixer::Mixer(bool withDevice) {
    if (!withDevice) return;
    SDL_AudioSpec wanted{};
    wanted.freq = SampleRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.userdata = this;
    // The length comes in bytes and a frame takes 8, two floats of 4, so 1024 frames arrive as
    // 8192 bytes.
    wanted.callback = [](void* mixer, Uint8* bytes, int length) {
        static_cast<Mixer*>(mixer)->Mix(reinterpret_cast<float*>(bytes), length / static_cast<int>(2 * sizeof(float)));
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) m_Device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (m_Device)
        SDL_PauseAudioDevice(m_Device, 0);
    else
        Log::Write(LogLevel::Warning, std::string("There is no sound: ") + SDL_GetError());
}

Mixer::~Mixer() {
    if (m_Device) SDL_CloseAudioDevice(m_Device);
}

/// The way from silence to full volume takes the given time, so a fade that is turned round takes no longer than it
/// had.
void Mixer::Glide(Voice& voice, float volume, float seconds) {
    voice.goal = volume;
    // The step is per frame: from 0 to 1 in 0.02 s it is 1/882. The lower bounds keep it above
    // zero and turn a time of 0 into one frame. The caller holds m_Lock.
    voice.step = std::max(std::abs(volume - voice.volume), 0.01f) / std::max(seconds * SampleRate, 1.0f);
}

void Mixer::Play(const std::shared_ptr<Voice>& voice, float volume, float fadeInSeconds) {
    const std::scoped_lock hold(m_Lock);
    if (fadeInSeconds <= 0) voice->volume = volume;
    Glide(*voice, volume, fadeInSeconds);
    // Without a device nobody moves the voices to their end, so those that nobody else holds go here.
    if (!m_Device) std::erase_if(m_Voices, [](const auto& other) { return other.use_count() == 1; });
    m_Voices.push_back(voice);
}

void Mixer::SetVolume(Voice& voice, float volume, float seconds) {
    const std::scoped_lock hold(m_Lock);
    // A voice that fades out to end or to pause keeps its goal of 0; a new volume could keep it
    // from becoming silent.
    if (!voice.endsWhenSilent && !voice.pausesWhenSilent) Glide(voice, volume, seconds);
}

void Mixer::Stop(Voice& voice, float fadeOutSeconds) {
    const std::scoped_lock hold(m_Lock);
    voice.endsWhenSilent = true;
    // Mix passes over paused voices, so this one would never reach silence and has to end at once.
    if (voice.paused) voice.ended = true;
    Glide(voice, 0, std::max(fadeOutSeconds, 0.01f));
}

void Mixer::Pause(Voice& voice, float fadeOutSeconds) {
    const std::scoped_lock hold(m_Lock);
    voice.pausesWhenSilent = true;
    Glide(voice, 0, std::max(fadeOutSeconds, 0.01f));
}

void Mixer::Resume(Voice& voice, float volume, float fadeInSeconds) {
    const std::scoped_lock hold(m_Lock);
    voice.paused = voice.pausesWhenSilent = false;
    Glide(voice, volume, std::max(fadeInSeconds, 0.01f));
}

void Mixer::Mix(float* samples, int frames) {
    std::fill_n(samples, frames * 2, 0.0f);
    const std::scoped_lock hold(m_Lock);
    for (const auto& voice : m_Voices) {
        Voice& v = *voice;
        const std::vector<float>& clip = v.clip->samples;
        const std::size_t length = clip.size() / 2, ready = v.clip->Ready() / 2;
        // Panning weakens just the far side: 0.5 gives left 0.5 and right 1.
        const float left = std::min(1.0f, 1 - v.pan), right = std::min(1.0f, 1 + v.pan);
        for (int i = 0; i < frames && !v.paused && !v.ended; ++i) {
            v.volume = v.volume < v.goal ? std::min(v.goal, v.volume + v.step) : std::max(v.goal, v.volume - v.step);
            const auto here = static_cast<std::size_t>(v.at);
            // The last frame of a loop blends into the first, which hides the seam; otherwise it
            // blends with itself.
            const std::size_t next = here + 1 < length ? here + 1 : v.loops ? 0 : here;
            if (std::max(here, next) >= ready) break;  // it waits for its decoder
            // At 2.25, three quarters of frame 2 and one quarter of frame 3 are added.
            const auto part = static_cast<float>(v.at - static_cast<double>(here));
            samples[2 * i] += (clip[2 * here] * (1 - part) + clip[2 * next] * part) * v.volume * left;
            samples[2 * i + 1] += (clip[2 * here + 1] * (1 - part) + clip[2 * next + 1] * part) * v.volume * right;
            v.at += v.pitch;
            if (v.at >= static_cast<double>(length)) {
                if (v.loops)
                    v.at = std::fmod(v.at, static_cast<double>(length));
                else
                    v.ended = true;
            }
            // The min and max above land exactly on the goal, so comparing with 0 works. With
            // neither flag set, as in a muted group, the voice plays on unheard.
            if (v.volume == 0 && v.goal == 0) {
                v.ended = v.ended || v.endsWhenSilent;
                v.paused = v.pausesWhenSilent;
            }
        }
    }
    std::erase_if(m_Voices, [](const auto& voice) { return voice->ended; });
    for (int i = 0; i < frames * 2; ++i) samples[i] = Rounded(samples[i]);
}

}  // namespace engine
