#include <gmock/gmock.h>

#include <cmath>
#include <thread>

#include "content/compilers/sound/Wave.h"
#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/sound/SoundComponent.h"

using namespace engine;
using testing::HasSubstr;

namespace {

std::shared_ptr<Clip> Tone(double seconds) {
    auto clip = std::make_shared<Clip>();
    for (int i = 0; i < seconds * SampleRate; ++i) {
        clip->samples.insert(clip->samples.end(), 2, static_cast<float>(std::sin(i * 0.02)) * 0.5f);
    }
    return clip;
}

}  // namespace

TEST(SoundTest, VoicesLoopFadeAndEnd) {
    Mixer mixer(false);
    std::vector<float> out(2 * SampleRate / 10);  // a tenth of a second
    const auto heard = [&] {
        mixer.Mix(out.data(), SampleRate / 10);
        return *std::ranges::max_element(out);
    };
    const auto once = std::make_shared<Voice>(), loop = std::make_shared<Voice>();
    once->clip = loop->clip = Tone(0.15);
    loop->loops = true;
    mixer.Play(once, 1, 0);
    EXPECT_NEAR(heard(), 0.5, 0.01);
    heard();
    EXPECT_TRUE(once->ended);
    mixer.Play(loop, 1, 0.2f);
    EXPECT_NEAR(heard(), 0.25, 0.03) << "half way up";
    heard();
    EXPECT_NEAR(heard(), 0.5, 0.01) << "beyond its length";
    mixer.Pause(*loop, 0.01f);
    heard();
    EXPECT_EQ(heard(), 0);
    mixer.Resume(*loop, 1, 0.01f);
    EXPECT_NEAR(heard(), 0.5, 0.01);
    mixer.Stop(*loop, 0.05f);
    heard();
    EXPECT_TRUE(loop->ended);

    std::vector<std::shared_ptr<Voice>> many(3);
    for (auto& voice : many) {
        voice = std::make_shared<Voice>();
        voice->clip = once->clip;
        mixer.Play(voice, 1, 0);
    }
    EXPECT_LT(heard(), 1) << "peaks that add up are rounded, not cut";
}

TEST(SoundTest, LongPiecesAreDecodedWhileTheyPlay) {
    sounds::Samples left(9 * SampleRate);
    for (std::size_t i = 0; i < left.size(); ++i) left[i] = 0.5 * std::sin(static_cast<double>(i) * 0.001);
    const std::string path = testing::TempDir() + "/long.wav";
    sounds::SaveSound(path, {left, left});
    const auto voice = std::make_shared<Voice>();
    voice->clip = Clip::Decode(path, Files::Read(path));
    ASSERT_TRUE(voice->clip);
    EXPECT_EQ(voice->clip->Seconds(), 9);

    Mixer mixer(false);
    mixer.Play(voice, 1, 0);
    std::vector<float> out(2 * SampleRate);
    for (int second = 0; second < 9; ++second) {
        const std::size_t from = std::size_t(second) * SampleRate;
        while (voice->clip->Ready() < std::min(2 * (from + SampleRate + 1), 2 * left.size())) std::this_thread::yield();
        mixer.Mix(out.data(), SampleRate);
        for (const int i : {0, SampleRate / 2, SampleRate - 1}) {
            EXPECT_NEAR(out[2 * i], left[from + i], 0.001) << second << " " << i;
        }
    }
    EXPECT_TRUE(voice->ended);
}

TEST(SoundTest, TheLowestPriorityGivesWay) {
    Application app({});
    auto& sounds = Get<SoundComponent>();
    sounds.AddGroup("Two", 2);
    const SoundComponent::ClipLoader loader = [&](const std::string&, const SoundComponent::ClipDone& done) {
        app.Results().Post([done] { done(Tone(0.5), ""); });
    };
    const auto play = [&](int priority) {
        const int id = sounds.Play("tone", "Two", loader, {.priority = priority});
        app.Frame();
        return id;
    };
    const int low = play(1), high = play(5);
    EXPECT_TRUE(sounds.IsPlaying(low));
    const int refused = play(1);
    EXPECT_FALSE(sounds.IsPlaying(refused));
    const int middle = play(3);
    EXPECT_FALSE(sounds.IsPlaying(low));
    EXPECT_TRUE(sounds.IsPlaying(high) && sounds.IsPlaying(middle));
    for (int i = 0; i < 30; ++i) app.Frame();
    EXPECT_FALSE(sounds.IsPlaying(high)) << "it is over after its half second";
    EXPECT_EQ(sounds.Heard().size(), 3u);
    EXPECT_EQ(sounds.Play("tone", "Nobody", loader, {}), 0);
}

TEST(SoundTest, ALongRunRemembersItsLastSounds) {
    Application app({});
    auto& sounds = Get<SoundComponent>();
    const SoundComponent::ClipLoader loader = [](const std::string&, const SoundComponent::ClipDone& done) {
        done(Tone(0.01), "");
    };
    for (int i = 1; i <= 1200; ++i) sounds.Stop(sounds.Play(std::to_string(i), "Sound", loader, {}));
    EXPECT_EQ(sounds.Heard().size(), 1000u);
    EXPECT_EQ(sounds.Heard().front().path, "201");
    EXPECT_EQ(sounds.Heard().back().path, "1200");
}
