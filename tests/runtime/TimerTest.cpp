/*
 * Drives the TimerComponent frame by frame and checks when callbacks run, in which order, and what
 * is left of a timer afterwards. Say makes callbacks that add a word to said, so most tests
 * compare one list of words. Time is the app's own and moves on only with Frame; a frame takes
 * about 17 ms, which is why times are checked with some tolerance. Later tests cover waits built
 * on timers, the tokens that cancel them, and timers that end with a scope or a component.
 */
#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "runtime/time/TimerComponent.h"

using namespace engine;
using namespace runtime;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class TimerTest : public testing::Test {
protected:
    TimerTest() { app.Frame(); }

    /// A callback that notes its name and the milliseconds since the test began.
    TimerComponent::Callback Say(std::string word) {
        return On([this, word = std::move(word)] { said.push_back(word); });
    }
    // Whole frames only, so it may run up to one frame longer than asked.
    void RunFor(std::int64_t milliseconds) {
        const std::int64_t end = TimerTimeUtility::Now() + milliseconds;
        while (TimerTimeUtility::Now() < end) app.Frame();
    }
    // The limit of 10,000 frames lets a timer that never calls fail its test instead of hanging
    // it.
    int FramesUntil(const std::function<bool()>& condition) {
        int frames = 0;
        while (!condition() && frames < 10'000) {
            app.Frame();
            ++frames;
        }
        return frames;
    }

    // Comes first, since the timers are fetched from the running app.
    Application app{{}};
    TimerComponent& timers = Get<TimerComponent>();
    std::vector<std::string> said;
    std::vector<std::string> log;
    // Listening lasts as long as this handle. It is declared after log and so goes before it;
    // otherwise a late message could be written to a list that is gone.
    std::shared_ptr<void> listening = Log::Listen([this](LogChannel, const std::string& text) { log.push_back(text); });
};

}  // namespace

// a and b share a due time and keep the order they were made in; c was made first but is due
// later. A negative time is logged and called in the next frame, and a frame timer is gone after
// its single call.
TEST_F(TimerTest, FireByDueTimeThenInOrderOfTheirMaking) {
    timers.AddOnceTimer(40, Say("c"));
    timers.AddOnceTimer(20, Say("a"));
    timers.AddOnceTimer(20, Say("b"));
    timers.AddOnceTimer(-5, Say("late"));
    const int id = timers.AddFrameTimer(Say("frame"));
    EXPECT_THAT(log, ElementsAre("new once time too small: -5"));
    app.Frame();
    EXPECT_THAT(said, ElementsAre("late", "frame"));
    EXPECT_FALSE(timers.IsExistTimer(id));
    RunFor(60);
    EXPECT_THAT(said, ElementsAre("late", "frame", "a", "b", "c"));
}

TEST_F(TimerTest, CallbacksMayChangeAllTimers) {
    // Captured by reference: the first callback runs when all four hold their real ids.
    int second = -1, third = -1, repeated = -1, moved = -1;
    timers.AddOnceTimer(10, On([&] {
                            said.push_back("first");
                            timers.CancelTimer(second);
                            timers.PauseTimer(third);
                            timers.ChangeTime(moved, 100, false);
                            timers.PauseTimer(repeated);
                            timers.ResumeTimer(repeated);
                            timers.AddOnceTimer(0, Say("added"));
                        }));
    second = timers.AddOnceTimer(10, Say("cancelled"));
    third = timers.AddOnceTimer(10, Say("paused"));
    moved = timers.AddOnceTimer(10, Say("moved"));
    repeated = timers.AddRepeatedTimer(10, 2, Say("repeated"));
    // All timers are due after 10 ms and so fall into this one frame. What the first callback does
    // to the others takes effect at once: one is cancelled, one paused, one moved. "repeated" was
    // paused and resumed and is still called.
    app.Frame();
    EXPECT_THAT(said, ElementsAre("first", "repeated"));
    // A timer added inside a callback waits for the next frame, even with a time of 0.
    app.Frame();
    EXPECT_THAT(said, ElementsAre("first", "repeated", "added", "repeated"));
    RunFor(100);
    EXPECT_THAT(said, ElementsAre("first", "repeated", "added", "repeated", "moved"));
    // Paused isn't removed: it still exists long after its 10 ms.
    EXPECT_TRUE(timers.IsExistTimer(third));
}

TEST_F(TimerTest, AFailingCallbackHoldsUpNoOther) {
    // The second callback is given the time left in each frame. It runs before the due one, so its
    // error is logged first.
    timers.AddOnceTimer(10, On([] { throw Error("broken"); }), On([](std::int64_t) { throw Error("also broken"); }));
    timers.AddOnceTimer(10, Say("went on"));
    const Task<bool> waits = timers.OnceTimerAsync(10);
    app.Frame();
    EXPECT_THAT(said, ElementsAre("went on"));
    EXPECT_TRUE(waits.Done());
    EXPECT_THAT(log, ElementsAre(HasSubstr("also broken"), HasSubstr("broken")));
}

TEST_F(TimerTest, ARepeatedTimerEndsWithItsLastCall) {
    int id = -1;
    std::vector<bool> exists;
    timers.AddRepeatedTimer(id, 1, 3, On([&] { exists.push_back(timers.IsExistTimer(id)); }));
    const int endless = timers.AddRepeatedTimer(1, 0, Say("tick"));
    for (int i = 0; i < 10; ++i) app.Frame();
    // The timer is already gone during its last call, so a callback can ask whether more will
    // follow.
    EXPECT_THAT(exists, ElementsAre(true, true, false));
    // A count of 0 means endless. There is one call per frame, although about 17 periods of 1 ms
    // fit into it.
    EXPECT_EQ(said.size(), 10u);
    timers.CancelTimer(endless);
    app.Frame();
    EXPECT_EQ(said.size(), 10u);
}

TEST_F(TimerTest, PausesAndChangesMoveTheDueTime) {
    struct Case {
        const char* what;
        std::function<void(int id)> change;
        std::int64_t first, second;  // when a repeated timer of 1000 ms calls
    };
    // Each change comes 300 ms after the start. Paused for 5 s: 300 + 5000 + the remaining 700 =
    // 6000. ChangeTime adds 500: with false only this period grows, 1500 and then 1500 + 1000 =
    // 2500; with true each does, 1500 and 3000. Changed while paused, the longer period stays even
    // with false.
    for (const Case& each : {
             Case{"left alone", [](int) {}, 1000, 2000},
             Case{"paused for 5 s",
                  [&](int id) {
                      timers.PauseTimer(id);
                      RunFor(5000);
                      timers.ResumeTimer(id);
                  },
                  6000, 7000},
             Case{"this period", [&](int id) { timers.ChangeTime(id, 500, false); }, 1500, 2500},
             Case{"all periods", [&](int id) { timers.ChangeTime(id, 500, true); }, 1500, 3000},
             Case{"while paused",
                  [&](int id) {
                      timers.PauseTimer(id);
                      timers.ChangeTime(id, 500, false);
                      timers.ResumeTimer(id);
                  },
                  1500, 3000},
         }) {
        std::vector<std::int64_t> calls;
        const std::int64_t start = TimerTimeUtility::Now();
        // The callback writes to a local list, so the timer must have made its second and last
        // call before this round ends.
        const int id = timers.AddRepeatedTimer(1000, 2, On([&] { calls.push_back(TimerTimeUtility::Now() - start); }));
        RunFor(300);
        each.change(id);
        FramesUntil([&] { return calls.size() == 2; });
        ASSERT_EQ(calls.size(), 2u) << each.what;
        EXPECT_NEAR(static_cast<double>(calls[0]), static_cast<double>(each.first), 20) << each.what;
        EXPECT_NEAR(static_cast<double>(calls[1]), static_cast<double>(each.second), 40) << each.what;
    }
}

TEST_F(TimerTest, UnknownIdsAreReportedAndChangeNothing) {
    timers.PauseTimer(-1);
    timers.ResumeTimer(-1);
    timers.ChangeTime(-1, 5, true);
    EXPECT_THAT(log, testing::Each("Timer不存在 ID:-1"));
    // Each would also hold for an empty log, so the count is checked as well.
    EXPECT_EQ(log.size(), 3u);
    timers.CancelTimer(-1);
}

TEST_F(TimerTest, AWaitEndsByItsTimeOrByItsToken) {
    // A wait of 0 is over without a frame.
    EXPECT_TRUE(timers.OnceTimerAsync(0).Result());
    const auto token = std::make_shared<CancellationToken>();
    const Task<bool> stopped = timers.OnceTimerAsync(1000, token), passed = timers.OnceTimerAsync(100, token);
    RunFor(200);
    ASSERT_TRUE(passed.Done());
    EXPECT_TRUE(passed.Result());
    EXPECT_FALSE(stopped.Done());
    // Ends the wait within the call, with false; the one that had already passed keeps its true.
    token->Cancel();
    ASSERT_TRUE(stopped.Done());
    EXPECT_FALSE(stopped.Result());
    EXPECT_FALSE(timers.OnceTimerAsync(1000, token).Result()) << "a fired token ends a wait at once";
}

// Cancelling a token does nothing while nobody waits on it, and so does CancelAfter when it is
// called then. Only the second CancelAfter finds a wait, and it fires at 300 ms: at 400 ms the
// wait of 500 ms is over with false.
TEST_F(TimerTest, ATokenWithoutActionsNeverFires) {
    const auto token = std::make_shared<CancellationToken>();
    token->Cancel();
    Detach(token->CancelAfter(100));
    const Task<bool> waits = timers.OnceTimerAsync(500, token);
    Detach(token->CancelAfter(300));
    RunFor(200);
    EXPECT_FALSE(waits.Done());
    RunFor(200);
    ASSERT_TRUE(waits.Done());
    EXPECT_FALSE(waits.Result());
}

TEST_F(TimerTest, AFlowThatEndsLeavesNoTimerBehind) {
    const auto token = std::make_shared<CancellationToken>();
    Scope scope;
    // Ids count up by one, so the wait below gets before + 1.
    const int before = timers.AddOnceTimer(0, {});
    {
        const Scope::Use inside(scope);
        Detach(timers.OnceTimerAsync(1000, token));
    }
    EXPECT_TRUE(timers.IsExistTimer(before + 1));
    scope.End();
    EXPECT_FALSE(timers.IsExistTimer(before + 1));
    token->Cancel();
    // The ended flow has also left the token, which has nothing to call and so doesn't fire.
    EXPECT_FALSE(token->HasFired());
}

TEST_F(TimerTest, CallbacksAndWhatTheyStartEndWithTheirOwner) {
    struct Tip : Component {
        explicit Tip(std::vector<std::string>& said) : said(said) {}
        void Show() { Detach(Fade()); }
        void Tell(std::int64_t left) { said.push_back(std::to_string(left)); }
        Task<> Fade() {
            said.push_back("shown");
            co_await Delay(50);
            said.push_back("faded");
        }
        std::vector<std::string>& said;
    };
    Object& object = Object::Create("tip");
    Tip& tip = object.Add<Tip>(said);
    timers.AddOnceTimer(10, On<&Tip::Show>(&tip));
    const int repeated = timers.AddRepeatedTimer(100, 0, On<&Tip::Show>(&tip), On<&Tip::Tell>(&tip));
    app.Frame();
    // After one frame of about 17 ms, 100 - 17 = 83 ms are left, told before the due timer shows
    // the tip.
    ASSERT_THAT(said, ElementsAre("83", "shown"));
    object.Destroy();
    // Long enough for "faded" after 50 ms and the next "shown" after 100 ms, had they outlived the
    // object.
    RunFor(300);
    EXPECT_EQ(said.size(), 2u);
    EXPECT_FALSE(timers.IsExistTimer(repeated)) << "nobody hears it any more";
}
