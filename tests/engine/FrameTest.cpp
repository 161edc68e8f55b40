/*
 * Fixes the order of work inside one frame and the rules for objects and components between
 * frames: when hooks run, who is stepped, how sleepers wake, and what happens when things are
 * destroyed or fail. Walkers report their hooks through the pointer Said, which a test has to aim
 * at a living list before it adds one. Counters only count steps, which turns questions of timing
 * into sums. Time here moves by a 60th of a second per frame, so the tests can state exact numbers
 * of frames.
 */
#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/core/Flow.h"
#include "engine/core/Log.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Points to the list of the running test. It has to be set before a Walker is added, as that
// already makes it speak.
std::vector<std::string>* Said;

struct Walker : Component {
    explicit Walker(std::string name) : name(std::move(name)) {}
    std::string name;
    void Say(const char* what) { Said->push_back(name + " " + what); }

    void Created() override { Say("created"); }
    void Enabled() override { Say("enabled"); }
    void Started() override { Say("started"); }
    void Step() override { Say("step"); }
    void LateStep() override { Say("late"); }
    void Disabled() override { Say("disabled"); }
    void Destroyed() override { Say("destroyed"); }
};

// Counts both kinds of step: Step comes once a frame while it is awake, FixedStep about 50 times
// per second of game time.
struct Counter : FrameworkComponent {
    int steps = 0, fixed = 0;
    void Step() override { ++steps; }
    void FixedStep() override { ++fixed; }
};

/// Does something as it ends, by its hook or by its destructor.
struct AtEnd : Component {
    explicit AtEnd(
        std::function<void()> hook, std::function<void()> last = [] {})
        : hook(std::move(hook)), last(std::move(last)) {}
    // Runs later than the Destroyed hook, when the component itself is being freed. Tests use the
    // two to interfere at different moments.
    ~AtEnd() override { last(); }
    void Destroyed() override { hook(); }
    std::function<void()> hook, last;
};

}  // namespace

// Runs its tests twice, headless and not, because the order within a frame must be the same in
// both.
class FrameTest : public testing::TestWithParam<bool> {
protected:
    FrameTest() { Said = &said; }
    std::vector<std::string> said;
};

TEST_P(FrameTest, KeepsItsOrder) {
    Application app({.headless = GetParam()});
    std::vector<std::shared_ptr<void>> work;
    // Registered from last to first, so the order found below can only come from the phases and
    // not from the order of registering.
    for (const Phase phase :
         {Phase::End, Phase::Draw, Phase::Layout, Phase::Pointer, Phase::Tweens, Phase::Machines, Phase::Input}) {
        work.push_back(app.During(phase, [this, phase] { said.push_back(NameOf(phase)); }));
    }
    Object::Create("walker").Add<Walker>("walker");
    const auto flow = [](std::vector<std::string>* said) -> Task<> {
        co_await NextFrame();
        said->push_back("flow");
    };
    Detach(flow(&said));
    app.Results().Post([this] { said.push_back("result"); });
    // Drops "created" and "enabled", which the Walker says as soon as it is added. Its "started"
    // waits for the frame and so is part of the list below.
    said.clear();
    app.Frame();
    EXPECT_THAT(said, ElementsAre("input", "result", "walker started", "walker step", "machines", "flow", "tweens",
                                  "pointer", "walker late", "layout", "draw", "end"));
}

INSTANTIATE_TEST_SUITE_P(Both, FrameTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Headless" : "RealTime"; });

TEST(ResultsTest, NothingCompletesInsideTheCallThatStartsIt) {
    Application app({});
    std::vector<int> order;
    app.Results().Post([&] {
        order.push_back(1);
        // Posted while results are being delivered, so it waits for the next frame. Without that
        // rule, a result that posts another could keep a frame from ending.
        app.Results().Post([&] { order.push_back(4); });
    });
    // Not yet due in the first frame, so it is overtaken by the one posted after it. In the second
    // frame it still comes before the one posted from inside.
    app.Results().Post([&] { order.push_back(3); }, 20);
    app.Results().Post([&] { order.push_back(2); });
    app.Frame();
    EXPECT_THAT(order, ElementsAre(1, 2));
    app.Frame();
    EXPECT_THAT(order, ElementsAre(1, 2, 3, 4));
}

TEST(ObjectTest, HooksFollowTheTree) {
    Application app({});
    std::vector<std::string> said;
    Said = &said;
    Object& parent = Object::Create("parent");
    Object& child = Object::Create("child", &parent);
    parent.SetActive(false);
    const Ref<Walker> walker = &child.Add<Walker>("w");
    app.Frame();
    EXPECT_THAT(said, ElementsAre()) << "an inactive object's components wait";
    parent.SetActive(true);
    parent.SetActive(false);
    parent.SetActive(true);
    // "created" comes only once, at the first activation, and the rest follows the parent's
    // switching. No frame has run since, so nothing has started or stepped.
    EXPECT_THAT(said, ElementsAre("w created", "w enabled", "w disabled", "w enabled"));
    said.clear();
    const Ref<Object> handle = &child;
    parent.Destroy();
    // The hooks run inside Destroy, with "disabled" first, and both handles are empty right after
    // it, without waiting for a frame.
    EXPECT_THAT(said, ElementsAre("w disabled", "w destroyed"));
    EXPECT_FALSE(handle);
    EXPECT_FALSE(walker);
    EXPECT_EQ(Object::FindInScenes("parent"), nullptr);
}

TEST(ObjectTest, SleepersWakeInTime) {
    Application app({});
    auto& counter = Get<Counter>();
    // Counts only the steps taken in these frames, so one check does not depend on those before
    // it.
    const auto stepsIn = [&](int frames) {
        const int before = counter.steps;
        for (int i = 0; i < frames; ++i) app.Frame();
        return counter.steps - before;
    };
    EXPECT_EQ(stepsIn(3), 3);
    // 0.49 seconds are 29.4 frames: 29 pass without a step, and the 30th is the first with one.
    counter.Sleep(0.49f);
    EXPECT_EQ(stepsIn(29), 0);
    EXPECT_EQ(stepsIn(3), 3);
    counter.Sleep(100);
    EXPECT_EQ(stepsIn(3), 0);
    // A new Sleep replaces the one still running, even to wake sooner. 0.09 seconds are 5.4
    // frames, so five stay quiet.
    counter.Sleep(0.09f);  // earlier than it meant to
    EXPECT_EQ(stepsIn(5), 0);
    EXPECT_EQ(stepsIn(3), 3);
    counter.SetIdle(true);
    EXPECT_EQ(stepsIn(3), 0);
    // Results are delivered before components step, so waking here still counts for the same
    // frame.
    app.Results().Post([&] { counter.SetIdle(false); });
    EXPECT_EQ(stepsIn(3), 3) << "in the very frame in which it is woken";

    // Sleeps by game time, so the 100 frames at speed 0 do not count: 20 before and 9 after make
    // the 29 quiet ones.
    counter.Sleep(0.49f, TimeKind::Game);
    EXPECT_EQ(stepsIn(20), 0);
    app.Clock().SetSpeed(0);
    EXPECT_EQ(stepsIn(100), 0) << "the game stands still, and its time with it";
    app.Clock().SetSpeed(1);
    EXPECT_EQ(stepsIn(9), 0);
    EXPECT_EQ(stepsIn(3), 3);
    // The sleep runs out after 30 of the 60 frames it is switched off. Being enabled again must
    // not start the wait anew.
    counter.Sleep(0.49f);
    counter.SetEnabled(false);
    EXPECT_EQ(stepsIn(60), 0);
    counter.SetEnabled(true);
    EXPECT_EQ(stepsIn(3), 3) << "its time came while it was off";
}

TEST(ObjectTest, WhoRestedWhileTheGameStoodStillGoesOnWithIt) {
    Application app({});
    auto& counter = Get<Counter>();
    app.Frame();
    app.Clock().SetSpeed(0);
    // Switched off and on again while game time stands still, with a frame in each state, to see
    // that it is not left out once time moves on.
    for (const bool enabled : {false, true}) {
        counter.SetEnabled(enabled);
        app.Frame();
    }
    app.Clock().SetSpeed(1);
    const int steps = counter.steps, fixed = counter.fixed;
    for (int i = 0; i < 60; ++i) app.Frame();
    EXPECT_EQ(counter.steps - steps, 60);
    // 60 frames are one second, which holds 50 fixed steps of 20 ms. One more or less is allowed,
    // as it depends on where the second begins.
    EXPECT_NEAR(counter.fixed - fixed, 50, 1);
}

TEST(ObjectTest, WhoWakesAtHisEndTakesNoMoreSteps) {
    struct Restless : Component {
        explicit Restless(int& steps) : steps(steps) {}
        void Step() override { ++steps; }
        // Asks to be stepped again while it is being destroyed. If it were put back on the list of
        // those to step, the list would point to freed memory.
        void Destroyed() override { SetIdle(false); }
        int& steps;
    };
    Application app({});
    int steps = 0;
    const auto add = [&]() -> Restless& { return Object::Create("").Add<Restless>(steps); };
    Restless& gone = add();
    gone.SetIdle(true);
    app.Frame();
    gone.Owner().Destroy();
    app.Frame();
    constexpr int Others = 1000;  // one of them gets its memory
    for (int i = 0; i < Others; ++i) add();
    app.Frame();
    // Exactly one step for each. A leftover entry for the destroyed one would show as an extra
    // step once a new component lies at its address.
    EXPECT_EQ(steps, Others);
}

TEST(ObjectTest, FindsWhatIsOnItNow) {
    struct Second : Walker {
        using Walker::Walker;
    };
    // Declared before the app and so destroyed after it; a Walker that still speaks while the app
    // ends finds the list in place.
    std::vector<std::string> said;
    Said = &said;
    Application app({});
    Object& object = Object::Create("object");
    // Asked before anything is added, so that a remembered "not there" would show as an error
    // further down.
    EXPECT_EQ(object.Get<Walker>(), nullptr);
    EXPECT_EQ(object.Get<Second>(), nullptr);
    Walker& first = object.Add<Walker>("w");
    Second& second = object.Add<Second>("s");
    // Second is a Walker as well, so both would fit here, and the one added first is found.
    EXPECT_EQ(object.Get<Walker>(), &first);
    EXPECT_EQ(object.Get<Second>(), &second);
}

TEST(ObjectTest, KeepsItsPlaceWhenItChangesItsParent) {
    Application app({});
    Object& a = Object::Create("a");
    Object& b = Object::Create("b");
    a.SetPosition({10, 5});
    a.SetScale({2, 2, 1});
    b.SetPosition({-3, 0});
    b.SetEuler({0, 0, 90});
    Object& child = Object::Create("child", &a);
    child.SetPosition({1, 1});
    child.SetParent(&b);
    // Below a, which lies at (10, 5) and is twice as large, the child's (1, 1) means (12, 7) in
    // the world. It must stay there, still twice as large and unturned, although b is moved and
    // turned by 90 degrees.
    EXPECT_NEAR(child.WorldPosition().x, 12, 1e-4);
    EXPECT_NEAR(child.WorldPosition().y, 7, 1e-4);
    EXPECT_NEAR(child.World().x.x, 2, 1e-4);
    EXPECT_NEAR(child.World().x.y, 0, 1e-4);
    EXPECT_EQ(Object::FindInScenes("b/child"), &child);
}

TEST(ObjectTest, IsSeenAsBeforeBelowAnyOtherParent) {
    Application app({});
    Object &plain = Object::Create("plain"), &mirrored = Object::Create("mirrored"), &over = Object::Create("over");
    mirrored.SetScale({-2, 2, 2});
    over.SetEuler({0, 180, 30});
    // Tries all nine pairs, including a parent with itself. The parents are as large along one
    // axis as along the others, because a turned child below an unevenly stretched parent would be
    // skewed, which position, rotation and scale cannot express.
    for (Object* from : {&plain, &mirrored, &over}) {
        for (Object* to : {&plain, &mirrored, &over}) {
            Object& child = Object::Create("child", from);
            child.SetPosition({1, 2, 3});
            child.SetEuler({10, 20, 30});
            child.SetScale({1, -2, 3});
            const Affine before = child.World();
            child.SetParent(to);
            const Affine now = child.World();
            // Compares the three axes and the place, which together are all of the transform, so a
            // wrong turn or a lost mirroring shows too.
            for (const Vector3 off : {now.x - before.x, now.y - before.y, now.z - before.z, now.place - before.place}) {
                EXPECT_LT(off.Length(), 1e-4) << from->Name() << " to " << to->Name();
            }
        }
    }

    Object& grows = Object::Create("grows", &over);
    // At scale zero all axes in the world are zero and no direction can be read from them. The
    // turn has to be worked out from the rotations instead, which shows once the scale is back at
    // 1.
    grows.SetScale({0, 0, 0});
    grows.SetParent(&plain);
    grows.SetScale({1, 1, 1});
    EXPECT_LT((grows.World().x - over.World().x).Length(), 1e-4) << "turned as it was before it could be seen";

    Object& spawned = Object::Create("spawned");
    // Four zeros are no rotation and would stay zero however often they were multiplied, so they
    // are replaced by the one that turns nothing.
    spawned.SetRotation({0, 0, 0, 0});
    EXPECT_EQ(spawned.Rotation(), Quaternion{}) << "upright, and can be turned from there";
}

TEST(ObjectTest, WhatIsBeingDestroyedCantBeRescued) {
    Application app({});
    Object &parent = Object::Create("parent"), &child = Object::Create("child", &parent), &other = Object::Create("b");
    // Runs in the middle of the parent's destruction and tries both directions: to move the child
    // out and to bring another object in. Neither takes effect, so the child goes and the other
    // one stays at the top.
    parent.Add<AtEnd>([&] {
        child.SetParent(nullptr);
        other.SetParent(&parent);
    });
    parent.Destroy();
    app.Frame();
    EXPECT_THAT(app.Root().Children(), ElementsAre(testing::Pointer(&other)));
}

TEST(ApplicationTest, DestructorsMayDestroyMore) {
    Application app({});
    std::vector<Ref<Object>> others;
    for (int i = 0; i < 10; ++i) others.emplace_back(&Object::Create("other"));
    const auto destroy = [others] {
        for (const auto& each : others) each->Destroy();
    };
    Object& owner = Object::Create("owner");
    // Ten more objects are destroyed while the owner is being freed, so the list of what has to go
    // changes while it is worked through. One frame must still clear them all.
    owner.Add<AtEnd>([] {}, destroy);
    owner.Destroy();
    app.Frame();
    EXPECT_TRUE(app.Root().Children().empty());
}

TEST(ApplicationTest, AnErrorStaysWithTheOneWhoMadeIt) {
    Application app({});
    std::vector<std::string> log;
    const auto listening = Log::Listen([&](LogChannel, const std::string& text) { log.push_back(text); });
    int calls = 0;
    const auto fails = app.During(Phase::Animators, [] { throw Error("broken"); });
    const auto next = app.During(Phase::Animators, [&] { ++calls; });
    const auto later = app.During(Phase::Draw, [&] { ++calls; });
    app.Frame();
    app.Frame();
    // Two frames with two working callbacks each. The failing one stops neither its neighbour in
    // the same phase nor a later phase, and it is called again in the next frame, hence two
    // entries in the log.
    EXPECT_EQ(calls, 4);
    EXPECT_THAT(log, ElementsAre(HasSubstr("'animators': broken"), HasSubstr("broken")));
}

TEST(ApplicationTest, NobodyGoesOnWithWhatTheEndOfTheProgramEnds) {
    struct Form : FrameworkComponent {
        Source<> closed;
        // Completing would normally resume the waiter inside this call. While the program ends,
        // the result is still stored, but the flow is not allowed to go on.
        void Quitting() override { closed.Complete(); }
    };
    Application app{{}};
    bool goesOn = false;
    // The lambda is a temporary and gone after this statement. That does no harm because it
    // captures nothing: the flow holds the task as a parameter, and goesOn lives as long as the
    // test.
    Detach([](Task<> closed, bool& goesOn) -> Task<> {
        co_await closed;
        goesOn = true;
    }(Get<Form>().closed.Wait(), goesOn));
    app.Quit();
    EXPECT_TRUE(Get<Form>().closed.Done());
    EXPECT_FALSE(goesOn);
}

TEST(ApplicationTest, AFrameCantRunInsideAnother) {
    Application app({});
    int refused = 0;
    const auto impatient = [](Application* app, int* refused) -> Task<> {
        co_await NextFrame();
        for (const auto& run : {std::function<void()>([app] { app->Frame(); }),
                                std::function<void()>([app] { app->FrameUntil([] { return false; }); })}) {
            try {
                run();
            } catch (const InvalidOperation&) {
                ++*refused;
            }
        }
        co_await NextFrame();
        ++*refused;
    };
    for (int i = 0; i < 2; ++i) Detach(impatient(&app, &refused));
    app.Frame();
    // Two flows try two ways each, which makes 4. The next frame adds one more for each flow and
    // so shows that the refusals did not upset the frame.
    EXPECT_EQ(refused, 4);
    app.Frame();
    EXPECT_EQ(refused, 6) << "all goes on afterwards";
}

TEST(ApplicationTest, AnHourOfWaitingFlowsIsShort) {
    Application app({});
    Counter& counter = Get<Counter>();
    const auto sleeper = [](int seconds) -> Task<> {
        // Never ends by itself; it is still waiting when the test is over and goes with the app.
        for (;;) co_await Delay(seconds * 1000);
    };
    // These wake fewer than 19,000 times in the hour, while asking all 100 in each of the 216,000
    // frames would take 21.6 million looks.
    for (int i = 1; i <= 100; ++i) Detach(sleeper(i));
    for (int i = 0; i < 60 * 3600; ++i) app.Frame();
    // Exactly an hour in nanoseconds, although a 60th of a second is no whole number of them: the
    // clock must not add up rounding errors. The fixed steps match it too, 3600 * 50 = 180,000.
    EXPECT_EQ(app.Clock().Now(TimeKind::Game), 3600'000'000'000);
    EXPECT_EQ(counter.steps, 216'000);
    EXPECT_EQ(counter.fixed, 180'000);
    EXPECT_EQ(&counter, Find<Counter>());
}
