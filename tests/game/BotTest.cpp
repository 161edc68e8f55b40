// A bot plays whole duels, and whatever they log is compared.
#include <gmock/gmock.h>

#include <regex>

#include "bots/Bot.h"
#include "bots/Duels.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "support/TableTrace.h"

using namespace game;
using testing::IsEmpty;

namespace {

class BotTest : public testing::Test {
protected:
    using Log = std::vector<std::string>;

    BotTest() {
        engine::Log::SetSink([this](engine::LogLevel level, const std::string& line) {
            // Entities are numbered through.
            static const std::regex number("\\(\\d+\\)");
            log.push_back(std::regex_replace(line, number, ""));
            if (level >= engine::LogLevel::Error) errors.push_back(line);
        });
    }
    ~BotTest() override { engine::Log::SetSink({}); }

    /// What it logs, up to that many frames after its beginning.
    Log Play(int number, int frames) {
        duels.SetUp(number);
        log.clear();
        const tests::Bot bot;
        const engine::Task<> duel = Begin();
        for (int i = 0; i < frames; ++i) app.Frame();
        return std::exchange(log, {});
    }
    engine::Task<> Begin() {
        tests::DuelScene& scene = duels.Scene();
        co_await scene.Phases().OpeningPhase();
        scene.Duel().StartFsm();
    }

    engine::Application app{{}};
    tests::Duels duels{7};
    Log log, errors;
};

TEST_F(BotTest, EveryDuelFindsItsEnd) {
    for (int number = 0; number < 2 * static_cast<int>(duels.EnemyCount()); ++number) {
        EXPECT_TRUE(duels.Play(number).isOver) << duels.NameOf(number);
        EXPECT_THAT(std::exchange(errors, {}), IsEmpty()) << duels.NameOf(number);
    }
}

TEST_F(BotTest, TheSameChanceGivesTheSameDuelWithAndWithoutAScreen) {
    constexpr int frames = 20'000;
    const Log first = Play(3, frames);
    EXPECT_GT(first.size(), 100);
    EXPECT_EQ(Play(3, frames), first);
    const auto screen = tests::TableTrace::Begin();
    EXPECT_EQ(Play(3, frames), first);
    EXPECT_THAT(screen->Lines(), testing::Not(IsEmpty()));
}

TEST_F(BotTest, ADuelThatIsLeftAtAnyMomentLeavesNothingBehind) {
    constexpr int frames = 1'000;
    const Log expected = Play(0, frames);
    engine::Random moments(1);
    for (int i = 1; i <= 100; ++i) {
        const int moment = moments.Range(0, 4'000);
        Play(i, moment);
        ASSERT_EQ(Play(0, frames), expected) << duels.NameOf(i) << ", left after " << moment << " frames";
    }
    EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
