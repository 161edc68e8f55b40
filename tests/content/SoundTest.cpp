#include <gmock/gmock.h>

#include <cmath>

#include "content/compilers/sound/Score.h"
#include "content/compilers/sound/Synthesiser.h"
#include "engine/core/Error.h"
#include "engine/files/Files.h"

using engine::Error;
using namespace sounds;
using testing::HasSubstr;

namespace {

std::string File(const std::string& name, const std::string& text) {
    const std::string path = testing::TempDir() + "/" + name;
    engine::Files::Write(path, text);
    return path;
}

}  // namespace

TEST(SoundTest, BadRecipesAndScoresAreNamedByTheirLine) {
    const std::string head = "form A\npart tune clarinet\n[A]\nchords | G | C |\n";
    const std::pair<std::string, std::string> effects[] = {{"20001 click\n", ":1: "},
                                                           {"20001 click -20\n  wood 800 rign 2\n", ":2: no such word"},
                                                           {"  wood 800\n", ":1: a layer without"}};
    for (const auto& [text, why] : effects) {
        const std::string path = File("effects.txt", text);
        EXPECT_THAT([&] { ReadEffects(path); }, testing::ThrowsMessage<Error>(HasSubstr(why))) << text;
    }
    const std::pair<std::string, std::string> scores[] = {{"part tune kazoo\n", ":1: there is no instrument kazoo"},
                                                          {head + "tune | h5 | c |\n", "part tune: h5 is no note"},
                                                          {head + "tune | (a b | c |\n", "a bracket stays open"},
                                                          {head + "flute | a |\n", "section A: there is no part"},
                                                          {"form B\n", "section B: it is not written"}};
    for (const auto& [text, why] : scores) {
        const std::string path = File("tune.txt", text);
        EXPECT_THAT([&] { Score{path}; }, testing::ThrowsMessage<Error>(HasSubstr(why))) << text;
    }
}

TEST(SoundTest, AnEffectIsTheSameEachTimeAndAsLoudAsAsked) {
    const auto effects =
        ReadEffects(File("effects.txt", "1 knock -22 room .1\n  wood 620,930 gap .05\n  paper 900 loose .3\n"));
    const Samples once = Render(effects[0]), again = Render(effects[0]);
    EXPECT_EQ(once, again);
    EXPECT_NEAR(LoudestMoment(once), -22, 1);
    EXPECT_LT(std::abs(once.back()), 0.001);
}

TEST(SoundTest, ALoopHasNoSeam) {
    // A tone whose period doesn't fit the loop, rendered twice and a little more.
    std::vector<Samples> rendering(2);
    for (auto& channel : rendering) {
        for (int i = 0; i < SampleRate * 5; ++i) channel.push_back(0.3 * std::sin(i * 0.0213));
    }
    const auto loop = CutLoop(rendering, 2, 2, -20);
    ASSERT_EQ(loop[0].size(), 2u * SampleRate);
    double largest = 0;
    for (std::size_t i = 1; i < loop[0].size(); ++i) largest = std::max(largest, std::abs(loop[0][i] - loop[0][i - 1]));
    EXPECT_LE(std::abs(loop[0][0] - loop[0].back()), largest * 1.5);
}
