/*
 * Pins down when flows run, in which order they resume and how they end. A flow runs inside the
 * call up to its first wait and then goes on from app.Frame() or from whoever completes what it
 * awaits. Helper coroutines write into said, so most tests compare that list after a set number of
 * frames. Scopes end whole flows where they wait, while a token ends a single wait and leaves the
 * awaited work alone.
 */
#include "engine/core/Flow.h"

#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/core/Log.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class FlowTest : public testing::Test {
protected:
    Application app{{}};
    std::vector<std::string> said;

    // With zero frames it never waits and speaks inside the call. The word is taken by value
    // because the flow may still need it after the caller's string is gone.
    Task<> Say(std::string word, int frames) {
        for (int i = 0; i < frames; ++i) co_await NextFrame();
        said.push_back(word);
    }
    // The Source is a copy, yet completing the caller's one resumes this flow: copies stand for
    // the same result.
    Task<int> Answer(Source<int> source) {
        const int value = co_await source.Wait();
        co_return value * 2;
    }
    Task<> Fail(int frames) {
        for (int i = 0; i < frames; ++i) co_await NextFrame();
        throw Error("broken");
    }
    // Makes the three ways an await can end visible: "went on", the error's text, or "cancelled".
    Task<> Guarded(Task<> inner) {
        try {
            co_await inner;
            said.push_back("went on");
        } catch (const Error& why) {
            said.push_back(why.what());
        } catch (const Cancelled&) {
            said.push_back("cancelled");
        }
    }
};

// Shows when a flow's local variables are cleaned up, which happens even if the flow is ended in
// the middle of a wait.
struct OnLeave {
    explicit OnLeave(std::vector<std::string>& said, std::string word) : said(said), word(std::move(word)) {}
    ~OnLeave() { said.push_back(word); }
    std::vector<std::string>& said;
    std::string word;
};

}  // namespace

TEST_F(FlowTest, RunsToItsFirstWaitInsideTheCall) {
    Detach(Say("at once", 0));
    EXPECT_THAT(said, ElementsAre("at once"));
    // Begun in the opposite order to the one in which they finish, so the number of frames decides
    // and not the order of starting.
    Detach(Say("b", 2));
    Detach(Say("a", 1));
    app.Frame();
    EXPECT_THAT(said, ElementsAre("at once", "a"));
    app.Frame();
    EXPECT_THAT(said, ElementsAre("at once", "a", "b"));
}

TEST_F(FlowTest, CompletionResumesTheWaiterInsideTheCall) {
    Source<int> source;
    const Task<int> answer = Answer(source);
    EXPECT_FALSE(answer.Done());
    // The flow runs to its end inside Complete, so the result 21 * 2 = 42 is there on the next
    // line without a frame. A second Complete is refused and changes nothing.
    EXPECT_TRUE(source.Complete(21));
    EXPECT_EQ(answer.Result(), 42);
    EXPECT_FALSE(source.Complete(1));
    EXPECT_TRUE(Answer(source).Done()) << "awaiting what has ended takes no frame";
}

TEST_F(FlowTest, ResultsAreCopiedOnlyForThoseWhoShareThem) {
    struct Cards {
        explicit Cards(int* copies) : copies(copies) {}
        Cards(const Cards& other) : copies(other.copies) { ++*copies; }
        // The source is left with a null pointer, so whoever receives an emptied result can be
        // recognised.
        Cards(Cards&& other) noexcept : copies(std::exchange(other.copies, nullptr)) {}
        int* copies;
    };
    int copies = 0;
    const auto draw = [](int frames, int* copies) -> Task<Cards> {
        for (int i = 0; i < frames; ++i) co_await NextFrame();
        co_return Cards(copies);
    };
    const auto take = [](Task<Cards> from) -> Task<> {
        // Awaiting a task that is given away lets the result be moved out, provided nobody else
        // holds that task.
        const Cards cards = co_await std::move(from);
        EXPECT_TRUE(cards.copies);
    };
    Detach(take(draw(0, &copies)));
    Detach(take(draw(1, &copies)));
    app.Frame();
    EXPECT_EQ(copies, 0);

    // Three hold this task: the two flows and the test itself. Each flow must get its own copy,
    // two in all, and the original has to stay intact for the Result calls below.
    const Task<Cards> shared = draw(1, &copies);
    Detach(take(shared));
    Detach(take(shared));
    app.Frame();
    EXPECT_EQ(copies, 2);
    EXPECT_TRUE(shared.Result().copies);
    EXPECT_TRUE(shared.Result().copies) << "it can be asked for again";
}

TEST_F(FlowTest, DelaysLastAsLongAsTheirClockSays) {
    struct Case {
        TimeKind kind;
        float speed;
        int milliseconds, frames;
    };
    // A frame lasts a 60th of a second, so 500 ms take 30 frames. At speed 3 game time passes
    // three times as fast and 10 are enough, while unscaled and real time ignore the speed. Zero
    // milliseconds do not wait at all, and 1 ms is rounded up to a whole frame.
    for (const Case& each :
         {Case{TimeKind::Game, 1, 500, 30}, Case{TimeKind::Game, 3, 500, 10}, Case{TimeKind::Unscaled, 3, 500, 30},
          Case{TimeKind::Real, 0, 100, 6}, Case{TimeKind::Game, 1, 0, 0}, Case{TimeKind::Game, 1, 1, 1}}) {
        app.Clock().SetSpeed(each.speed);
        const auto wait = [](int ms, TimeKind kind) -> Task<> { co_await Delay(ms, kind); };
        const Task<> task = wait(each.milliseconds, each.kind);
        int frames = 0;
        while (!task.Done()) {
            app.Frame();
            ++frames;
        }
        EXPECT_EQ(frames, each.frames) << each.milliseconds << " ms at speed " << each.speed;
    }
}

TEST_F(FlowTest, WhoeverIsDueInTheSameFrameGoesOnInTheOrderInWhichHeBegan) {
    const auto say = [this](std::string word, std::function<flow::FrameWait()> wait) {
        // The list comes as a parameter and not as a capture: captures live in the lambda, which
        // is gone when say returns, while parameters live on in the flow.
        const auto after = [](std::string word, auto wait, std::vector<std::string>* said) -> Task<> {
            co_await wait();
            said->push_back(word);
        };
        Detach(after(std::move(word), std::move(wait), &said));
    };
    const auto third = [this] { return Until([this] { return app.Clock().Frame() == 3; }); };
    // All six are due in frame 3, at 50 ms: 40 and 45 ms are more than two frames, and 20 ms begun
    // after the first frame ends between the second and the third. Neither the clock nor the exact
    // time due changes the order.
    say("game time", [] { return Delay(50); });
    say("a condition", third);
    say("frame time", [] { return Delay(40, TimeKind::Unscaled); });
    say("less game time", [] { return Delay(45); });
    app.Frame();
    say("begun later", third);
    say("and last", [] { return Delay(20); });
    app.Frame();
    EXPECT_THAT(said, ElementsAre());
    app.Frame();
    EXPECT_THAT(said,
                ElementsAre("game time", "a condition", "frame time", "less game time", "begun later", "and last"));
}

TEST_F(FlowTest, ErrorsReachTheAwaiterOrTheLog) {
    // Fails before any wait, so the error must reach the awaiter even though the task has already
    // ended when it is awaited.
    Detach(Guarded(Fail(0)));
    Detach(Guarded(Fail(1)));
    std::vector<std::string> log;
    const auto listening = Log::Listen([&](LogChannel, const std::string& text) { log.push_back(text); });
    // Nobody awaits this one, so its error can only go to the log.
    Detach(Fail(1));
    app.Frame();
    EXPECT_THAT(said, ElementsAre("broken", "broken"));
    EXPECT_THAT(log, ElementsAre(testing::HasSubstr("broken")));
}

TEST_F(FlowTest, AllEndWaitsForTheLastAndFailsWithTheFirstInTheList) {
    // The failing task ends in frame 2 and the slowest in frame 3. AllEnd still waits for the
    // slowest before it fails; AllOrFirstError has failed a frame earlier.
    const Task<> all = AllEnd({Say("a", 3), Fail(2), Say("b", 1)});
    const Task<> first = AllOrFirstError({Say("c", 3), Fail(2), Say("d", 1)});
    app.Frame();
    app.Frame();
    EXPECT_TRUE(first.Failed());
    EXPECT_FALSE(all.Done());
    app.Frame();
    EXPECT_TRUE(all.Failed());
    EXPECT_THROW(all.Result(), Error);
    EXPECT_THROW(first.Result(), Error);
}

TEST_F(FlowTest, AScopeEndsItsFlowsWhereTheyWait) {
    Scope outer, inner;
    const auto nested = [](std::vector<std::string>* said) -> Task<> {
        OnLeave leave(*said, "inner left");
        co_await Delay(1000);
        said->push_back("never");
    };
    const auto awaits = [](Task<> task, std::vector<std::string>* said) -> Task<> {
        OnLeave leave(*said, "outer left");
        co_await task;
        said->push_back("never");
    };
    Task<> within;
    {
        Scope::Use use(inner);
        // Both flows begin while inner is in use and so belong to it. Guarded starts outside and
        // is not ended with them; it sees the task it awaits cancelled.
        within = awaits(nested(&said), &said);
    }
    Detach(Guarded(within));
    app.Frame();
    inner.End();
    // The innermost flow is cleaned up first, then the one that awaited it, and only then does the
    // waiter outside hear of it.
    EXPECT_THAT(said, ElementsAre("inner left", "outer left", "cancelled"));
    EXPECT_EQ(app.Results().Pending(), 0u);
}

TEST_F(FlowTest, WhatIsInsideAReleasedScopeEndsWithTheOneAround) {
    Scope outer;
    std::unique_ptr<Scope> inner;
    {
        const Scope::Use inOuter(outer);
        Scope middle;
        const Scope::Use inMiddle(middle);
        inner = std::make_unique<Scope>();
        // Middle is about to go, but inner lives on. Releasing hands inner over to outer instead
        // of ending it.
        middle.Release();
    }
    {
        const Scope::Use inInner(*inner);
        // Outer counts as current although inner is the one in use, because inner now lies in it.
        EXPECT_TRUE(outer.IsCurrent());
        Detach(Say("never", 1));
    }
    outer.End();
    EXPECT_TRUE(inner->Ended());
    app.Frame();
    EXPECT_THAT(said, ElementsAre());
}

TEST_F(FlowTest, AFlowThatEndsItsOwnScopeStopsAtItsNextWait) {
    auto scope = std::make_unique<Scope>();
    const auto suicide = [](std::unique_ptr<Scope>* scope, std::vector<std::string>* said) -> Task<> {
        OnLeave leave(*said, "left");
        co_await NextFrame();
        // Ends the scope of the flow that is running this very line. A running flow cannot be
        // stopped midway, so it goes on to its next co_await and is cleaned up there.
        scope->reset();
        said->push_back("still here");
        co_await NextFrame();
        said->push_back("never");
    };
    {
        Scope::Use use(*scope);
        Detach(suicide(&scope, &said));
    }
    for (int i = 0; i < 3; ++i) app.Frame();
    EXPECT_THAT(said, ElementsAre("still here", "left"));
}

TEST_F(FlowTest, ATokenEndsOneWaitAlone) {
    CancelSource stop;
    const Task<> work = Say("work done", 3);
    const auto limited = [](Task<> work, CancelToken token) -> Task<> { co_await work.Until(token); };
    Detach(Guarded(limited(work, stop.Token())));
    app.Frame();
    // Fires in the first of the three frames of work. The waiter is told inside this call, while
    // the work still finishes two frames later.
    stop.Fire();
    EXPECT_THAT(said, ElementsAre("cancelled"));
    app.Frame();
    app.Frame();
    EXPECT_THAT(said, ElementsAre("cancelled", "work done"));
    // The token has already fired, so the wait is cancelled inside the call, without a frame.
    Detach(Guarded(limited(Say("late", 1), stop.Token())));
    EXPECT_EQ(said.back(), "cancelled");
}

TEST_F(FlowTest, ConditionsAreAskedOnceAFrameAndMayFail) {
    int asked = 0;
    const auto wait = [](int* asked) -> Task<> {
        std::function<bool()> third = [asked] { return ++*asked == 3; };
        co_await Until(std::move(third));
    };
    const Task<> task = wait(&asked);
    // The condition is first asked in the next frame, not at the moment of waiting, so a true one
    // also costs a frame.
    EXPECT_EQ(asked, 0);
    app.Frame();
    app.Frame();
    EXPECT_FALSE(task.Done());
    app.Frame();
    EXPECT_TRUE(task.Done());
    const auto fails = []() -> Task<> {
        std::function<bool()> bad = []() -> bool { throw Error("broken"); };
        co_await Until(std::move(bad));
    };
    // An error thrown by the condition comes out of the co_await, where the flow can catch it, and
    // not out of app.Frame().
    Detach(Guarded(fails()));
    app.Frame();
    EXPECT_THAT(said, ElementsAre("broken"));
}
