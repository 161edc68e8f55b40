// A bot plays whole duels, and whatever they log is compared.
#include <gmock/gmock.h>

#include <regex>

#include "bots/Bot.h"
#include "bots/Duels.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/Game.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/TableTrace.h"

using namespace game;
using testing::IsEmpty;
using tests::Ability;
using tests::Mind;
using tests::Move;
using tests::Sight;

namespace {

TEST(MindTest, WeighsTheNextCardAgainstWhatItMayCost) {
    using enum Move::Kind;
    using Does = Ability::Does;
    // A 1 becomes an ace, every other number a plain card of that many points.
    const auto cards = [](const std::vector<int>& points) {
        Sight::Cards made;
        for (const int each : points) made.push_back({each, each == 1, each});
        return made;
    };
    // Ten is there four times, so 4 of 13 draws bring it. With 18 points and a limit of 21 only 1,
    // 2 and 3 fit, which is 3 of 13, so he stands. With 11 points even a ten fits.
    const std::vector<int> all{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 10, 10, 10};
    // The abilities are tried close to the limit: 10, 8 and 6 make 24, and 3 less is exactly 21,
    // so it is used. 10, 8 and 7 make 25, and 22 would still be too much. The sleeve's 5 brings 16
    // to 21, but at 7 points no draw can hurt, so it is saved.
    const struct {
        const char* what;
        std::vector<int> hand, stock, next, sleeve;
        Ability ability;
        Move::Kind expected;
    } cases[] = {
        {"nothing can go wrong", {5, 6}, all, {}, {}, {}, Draw},
        {"most cards are too much", {10, 8}, all, {}, {}, {}, Stand},
        {"only small cards are left", {10, 8}, {1, 2, 3}, {}, {}, {}, Draw},
        {"he has seen that it fits", {10, 8}, all, {3}, {}, {}, Draw},
        {"he has seen that it doesn't", {5, 7}, all, {10}, {}, {}, Stand},
        {"a full glass", {10, 1}, all, {}, {}, {}, Stand},
        {"his sleeve holds what fits", {10, 6}, all, {}, {5}, {}, Palm},
        {"his sleeve can wait", {3, 4}, all, {}, {5}, {}, Draw},
        {"too many points", {10, 8, 6}, all, {}, {}, {}, Stand},
        {"a card may count less", {10, 8, 6}, all, {}, {}, {Does::Counts, -3}, Use},
        {"not enough less", {10, 8, 7}, all, {}, {}, {Does::Counts, -3}, Stand},
        {"a card may go", {10, 8, 6}, all, {}, {}, {Does::Discards, 1}, Use},
        {"he may look before he draws", {9, 6}, all, {}, {}, {Does::Looks, 2}, Use},
    };
    for (const auto& one : cases) {
        Sight sees;
        sees.own.hand = cards(one.hand);
        sees.own.limit = 21;
        // An ace counts 11 here and is never lowered to 1. The only hand with an ace is 10 and 1,
        // which makes 21.
        for (const Sight::Card& card : sees.own.hand) sees.own.points += card.isAce ? 11 : card.points;
        sees.stock = cards(one.stock);
        sees.next = cards(one.next);
        sees.sleeve = cards(one.sleeve);
        // Must follow the points and the limit, as being bust depends on them.
        sees.canDraw = !sees.IsBust();
        sees.canPalm = sees.canDraw && !one.sleeve.empty();
        if (one.ability.does != Does::Helps) sees.usable.push_back({one.ability, 0, false});
        EXPECT_EQ(Mind::Decide(sees).kind, one.expected) << one.what;
    }
}

class BotTest : public testing::Test {
protected:
    using Log = std::vector<std::string>;

    // The numbers in brackets are cut from `log`, because they differ between two runs of the same
    // duel. `errors` keeps the whole line, so that a failure can be traced to its entity.
    BotTest() {
        engine::Log::SetSink([this](engine::LogLevel level, const std::string& line) {
            // Entities are numbered through.
            static const std::regex number("\\(\\d+\\)");
            log.push_back(std::regex_replace(line, number, ""));
            if (level >= engine::LogLevel::Error) errors.push_back(line);
        });
    }
    // The sink writes into `log` and `errors`, which are destroyed before the duels and the
    // application. It has to go first, or a line logged during their end would reach dead vectors.
    // The level is restored for tests that raised it.
    ~BotTest() override {
        engine::Log::SetSink({});
        engine::Log::SetLevel(engine::LogLevel::Debug);
    }

    /// What it logs, up to that many frames after its beginning.
    Log Play(int number, int frames) {
        duels.SetUp(number);
        // What the setup logs isn't part of the duel.
        log.clear();
        const tests::Bot bot;
        // Held until the end of Play, so a duel that is still opening is dropped there. The log is
        // handed out before that happens, and lines from the dropping are cleared by the next
        // Play.
        const engine::Task<> duel = Begin();
        for (int i = 0; i < frames; ++i) app.Frame();
        return std::exchange(log, {});
    }
    // The state machine starts only once the opening is through, which takes frames. If the task
    // is dropped earlier, it never starts.
    engine::Task<> Begin() {
        tests::DuelScene& scene = duels.Scene();
        co_await scene.Phases().OpeningPhase();
        Duel().StartFsm();
    }

    engine::Application app{{}};
    tests::Duels duels{7};
    Log log, errors;
};

/// In parts that can be played side by side.
class ManyDuelsTest : public BotTest, public testing::WithParamInterface<int> {
public:
    // Also the step of the loop below: part 0 plays duels 0, 6, 12 and so on, part 1 plays 1, 7,
    // 13. Together they play each duel once.
    static constexpr int Parts = 6;
};

/// The wild ones are held to the `Truths`, too.
TEST_P(ManyDuelsTest, FindTheirEnd) {
    engine::Log::SetLevel(engine::LogLevel::Error);  // all that they say takes longer than the duels
    const int enemies = static_cast<int>(duels.EnemyCount());
    const struct {
        bool isWild, isAtOnce;
        int count;
    } kinds[] = {{false, false, 2 * enemies}, {false, true, enemies}, {true, false, 300}};
    for (const auto& [isWild, isAtOnce, count] : kinds) {
        runtime::CustomGameEntry::GameConfig()._userDieImmediately = isAtOnce;
        for (int number = GetParam(); number < count; number += Parts) {
            EXPECT_TRUE(duels.Play(number, isWild).isOver) << duels.NameOf(number);
            // Emptied after each duel, so that the next one isn't blamed for these errors.
            EXPECT_THAT(std::exchange(errors, {}), IsEmpty()) << duels.NameOf(number);
        }
    }
}
INSTANTIATE_TEST_SUITE_P(Part, ManyDuelsTest, testing::Range(0, ManyDuelsTest::Parts));

TEST_F(BotTest, TheSameChanceGivesTheSameDuelWithAndWithoutAScreen) {
    constexpr int frames = 20'000;
    const Log first = Play(3, frames);
    // Two empty logs would be equal as well, so the first must show that a duel took place.
    EXPECT_GT(first.size(), 100);
    EXPECT_EQ(Play(3, frames), first);
    const auto screen = tests::TableTrace::Begin();
    EXPECT_EQ(Play(3, frames), first);
    // Proves that the third duel really was drawn. Otherwise it would only repeat the second.
    EXPECT_THAT(screen->Lines(), testing::Not(IsEmpty()));
}

TEST_F(BotTest, ADuelThatIsLeftAtAnyMomentLeavesNothingBehind) {
    // Fixed steps go on from duel to duel, so something may come some frames earlier or later.
    constexpr int frames = 1'000, shift = 3;
    Play(0, frames);  // the first duel also waits for what it loads
    const Log expected = Play(0, frames + shift);
    // The logs of 1003 and 997 frames are the bounds. A later duel of 1000 frames must match the
    // start of the longer one and have at least as many lines as the shorter.
    const std::size_t least = Play(0, frames - shift).size();
    // A fixed seed, so that a failure comes back with the same moments.
    engine::Random moments(1);
    for (int i = 1; i <= 100; ++i) {
        const int moment = moments.Range(0, 4'000);
        Play(i, moment);
        const Log next = Play(0, frames);
        SCOPED_TRACE(fmt::format("{}, left after {} frames", duels.NameOf(i), moment));
        // The comparison stops at the first difference. If it reaches the end of `next`, the whole
        // log is a beginning of `expected`. Otherwise both lines are shown, or "nothing" if `next`
        // has run past the end.
        const auto [was, should] = std::ranges::mismatch(next, expected);
        ASSERT_TRUE(was == next.end()) << *was << "\ninstead of\n" << (should == expected.end() ? "nothing" : *should);
        ASSERT_GE(next.size(), least);
    }
    EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
