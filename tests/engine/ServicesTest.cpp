/*
 * Checks the services that game code shares: events, pools of records and of objects, values that
 * refer to objects, and random numbers. Fired events wait in a queue and reach their handlers in a
 * later frame, in records borrowed from ReferencePool. The object pool is driven by running frames
 * and reports what it frees through Instance. The random tests compare generators with equal and
 * with different seeds.
 */
#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/core/Random.h"
#include "engine/event/EventComponent.h"
#include "engine/pool/ObjectPoolComponent.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct Landed : Event {
    int card = 0;
    // Puts the whole record back to its defaults, so a reused one carries no card from its last
    // use.
    void Clear() override { *this = {}; }
};
// Derives from Landed to show that events are delivered by their exact type: handlers of Landed do
// not hear it.
struct Lost : Landed {};

struct Watcher : Component {
    std::vector<int> cards;
    std::shared_ptr<Landed> kept;
    void OnLanded(const Value&, const std::shared_ptr<Landed>& event) { cards.push_back(event->card); }
    void OnKeep(const Value&, const std::shared_ptr<Landed>& event) { kept = event; }
};

class EventTest : public testing::Test {
protected:
    void Fire(int card) {
        auto event = ReferencePool::Acquire<Landed>();
        event->card = card;
        events.Fire({}, event);
    }
    // Has to be declared first, since the members below are taken from the running application.
    Application app{{}};
    EventComponent& events = Get<EventComponent>();
    Watcher& watcher = Object::Create("watcher").Add<Watcher>();
};

}  // namespace

TEST_F(EventTest, ArriveAFrameLaterAfterItsResults) {
    events.Subscribe<Landed>(On<&Watcher::OnLanded>(&watcher));
    // The same method on the same object counts as one handler, so the second call changes nothing
    // and each card is noted once.
    events.Subscribe<Landed>(On<&Watcher::OnLanded>(&watcher));
    EXPECT_TRUE(events.IsSubscribed<Landed>(On<&Watcher::OnLanded>(&watcher)));
    events.Subscribe<Landed>(On([&](const Value&, const std::shared_ptr<Landed>& event) {
        watcher.cards.push_back(-event->card);
        if (event->card == 1) Fire(3);
    }));
    // Results run before the events of a frame, so 0 is noted ahead of 1. What is fired during a
    // frame waits for the next one: 2 from here, then 3 from the handler above, in that order.
    app.Results().Post([&] {
        watcher.cards.push_back(0);
        Fire(2);
    });
    Fire(1);
    events.Fire({}, std::make_shared<Lost>());
    EXPECT_THAT(watcher.cards, ElementsAre());
    app.Frame();
    EXPECT_THAT(std::exchange(watcher.cards, {}), ElementsAre(0, 1, -1));
    app.Frame();
    EXPECT_THAT(std::exchange(watcher.cards, {}), ElementsAre(2, -2, 3, -3));
    // A handler built anew from the same method and object equals the subscribed one, so it need
    // not be stored for this.
    events.Unsubscribe<Landed>(On<&Watcher::OnLanded>(&watcher));
    Fire(4);
    app.Frame();
    EXPECT_THAT(watcher.cards, ElementsAre(-4));
}

TEST_F(EventTest, HandlersMayChangeWhileAnEventReachesThem) {
    // Declared before it is assigned because the handler refers to itself in order to unsubscribe.
    EventComponent::HandlerOf<Landed> once;
    once = On([&] {
        watcher.cards.push_back(-1);
        events.Unsubscribe<Landed>(once);
        // Nine handlers join while the event is on its way. They do not hear this event, and the
        // error thrown afterwards does not keep it from the watcher.
        for (int i = 0; i < 9; ++i) events.Subscribe<Landed>(On([&] { watcher.cards.push_back(-2); }));
        throw Error("holds up nobody");
    });
    events.Subscribe<Landed>(once);
    events.Subscribe<Landed>(On<&Watcher::OnLanded>(&watcher));
    Fire(1);
    app.Frame();
    EXPECT_THAT(std::exchange(watcher.cards, {}), ElementsAre(-1, 1));
    Fire(2);
    app.Frame();
    // The nine added handlers and the watcher; the first handler is gone.
    EXPECT_EQ(watcher.cards.size(), 10u);
}

TEST_F(EventTest, WhoKeepsARecordOwnsItToo) {
    events.Subscribe<Landed>(On<&Watcher::OnKeep>(&watcher));
    Fire(1);
    app.Frame();
    // Takes the record over, so that the pool cannot reuse it for the second event while the test
    // holds it.
    const auto kept = std::exchange(watcher.kept, nullptr);
    Fire(2);
    app.Frame();
    EXPECT_EQ(kept->card, 1);
    EXPECT_EQ(watcher.kept->card, 2);
    Fire(3);
    // The event is already queued, but its handler goes with the object. The watcher must not be
    // touched from here on.
    watcher.Owner().Destroy();
    app.Frame();
    EXPECT_EQ(kept->card, 1);
}

TEST(ValueTest, FindsSharedAndTrackedObjectsByTheirInterfaces) {
    struct Observer {
        virtual ~Observer() = default;
    };
    struct Card : Shared, Observer {};
    struct Soldier : Tracked, Observer {};
    const auto card = std::make_shared<Card>();
    auto soldier = std::make_unique<Soldier>();
    // Observer is unrelated to Tracked, so the reference has to remember the object as well as the
    // interface.
    const Ref<Observer> seen = Ref<Soldier>(soldier.get()).As<Observer>();
    const Value shared = card, tracked = seen;
    EXPECT_EQ(shared.Find<Observer>(), card.get());
    EXPECT_EQ(shared.Find<Soldier>(), nullptr);
    EXPECT_EQ(tracked.Find<Observer>(), soldier.get());
    EXPECT_EQ(tracked, Value(soldier.get()));
    EXPECT_EQ(seen.As<Soldier>(), soldier.get());
    // The object stays in memory, yet references made before this call become empty, just as if it
    // had been destroyed.
    soldier->Renew();
    EXPECT_FALSE(seen || tracked) << "also when another life has begun in it";
}

TEST(ReferencePoolTest, GivesClearedRecordsThatNobodyHolds) {
    auto first = ReferencePool::Acquire<Landed>();
    first->card = 5;
    const Landed* place = first.get();
    ReferencePool::Release(first);
    ReferencePool::Release(first);
    EXPECT_EQ(first->card, 0);
    // The record can be handed out again once the test lets go of it.
    first.reset();
    const auto again = ReferencePool::Acquire<Landed>(), other = ReferencePool::Acquire<Landed>();
    EXPECT_EQ(again.get(), place);
    EXPECT_NE(other, again) << "a second release must not hand it out twice";
}

namespace {

// Points at the list of the running test, because Release has no other way to reach it.
std::vector<std::string>* Freed;

struct Instance : PooledObject {
    static std::shared_ptr<Instance> Create(std::string name, Value target) {
        auto made = ReferencePool::Acquire<Instance>();
        made->Initialize(std::move(name), std::move(target));
        return made;
    }
    // The suffix tells objects freed when the pool shuts down from those freed while it runs.
    void Release(bool isShutdown) override { Freed->push_back(Name() + (isShutdown ? " at the end" : "")); }
};

}  // namespace

TEST(ObjectPoolTest, ServesAndTidiesUp) {
    std::vector<std::string> freed;
    Freed = &freed;
    {
        // The inner block ends the application while freed still exists, as the pools release
        // their remaining objects into it then.
        Application app({});
        auto& pools = Get<ObjectPoolComponent>();
        auto& single = pools.CreateSingleSpawn<Instance>("single", {.autoReleaseInterval = 1, .capacity = 3});
        auto& multi = pools.CreateMultiSpawn<Instance>("multi", {.autoReleaseInterval = 1, .expireTime = 2});
        EXPECT_THROW(pools.CreateMultiSpawn<Instance>("multi"), InvalidOperation);
        const auto pass = [&](int seconds) {
            // Counts 60 frames to a second and adds two to get past the limit: 3 seconds are 182
            // frames.
            for (int i = 0; i < seconds * 60 + 2; ++i) app.Frame();
        };

        // True registers the object as already in use, so nobody else gets it until it is given
        // back by its target.
        single.Register(Instance::Create("card", 1), true);
        EXPECT_FALSE(single.Spawn("card")) << "one user at a time";
        single.Unspawn(1);
        EXPECT_THROW(single.Unspawn(1), InvalidOperation);
        EXPECT_EQ(single.Spawn("card")->Target(), Value(1));
        EXPECT_FALSE(single.Spawn("other"));

        multi.Register(Instance::Create("icons", 2), false);
        EXPECT_TRUE(multi.Spawn("icons") && multi.Spawn("icons"));
        multi.Unspawn(2);
        // Longer than the expire time of 2, but one of the two users has not given it back.
        pass(3);
        EXPECT_THAT(freed, ElementsAre()) << "somebody uses it";
        multi.Unspawn(2);
        // The time runs from the last return: after 1 second the object is still there, after 2
        // more it has expired.
        pass(1);
        EXPECT_TRUE(multi.CanSpawn("icons"));
        pass(2);
        EXPECT_THAT(std::exchange(freed, {}), ElementsAre("icons"));

        for (int i = 10; i < 14; ++i) single.Register(Instance::Create("free" + std::to_string(i), i), false);
        pass(1);
        // With the card in use the pool holds five objects and has room for three, so two free
        // ones must go. The card itself is not touched.
        EXPECT_THAT(std::exchange(freed, {}), ElementsAre("free10", "free11")) << "beyond the capacity, oldest first";
        pools.ReleaseAllUnused();
        EXPECT_THAT(std::exchange(freed, {}), ElementsAre("free12", "free13"));

        Object& broken = Object::Create("broken");
        single.Register(Instance::Create("broken", &broken), true);
        // The target dies while its object counts as in use. Such an object is no longer handed
        // out and may be freed without having been returned.
        broken.Destroy();
        app.Frame();
        EXPECT_FALSE(single.Spawn("broken"));
        pools.ReleaseAllUnused();
        EXPECT_THAT(std::exchange(freed, {}), ElementsAre("broken")) << "nobody can give it back any more";
    }
    EXPECT_THAT(freed, ElementsAre("card at the end"));
}

TEST(RandomTest, RepeatsAndStaysInRange) {
    Random a(7), b(7), other(8);
    const auto draw = [](Random& random) {
        return std::vector{random.Range(0, 1000), random.Range(0, 1000), random.Range(-5, 5)};
    };
    EXPECT_EQ(draw(a), draw(b));
    EXPECT_NE(a.Next(), other.Next());
    int hits[6] = {};
    for (int i = 0; i < 60'000; ++i) {
        ++hits[a.Range(0, 6)];
        const float length = a.InsideDisc().Length();
        ASSERT_LE(length, 1.0001f);
        // The upper bound is the next float after 4, so 4 is the one value the range contains.
        const float between = a.Range(4.0f, 4.0000005f);
        ASSERT_EQ(between, 4.0f) << "the upper end never comes";
    }
    // 60,000 draws over six values give about 10,000 for each. The seed is fixed, so the result
    // does not change between runs.
    for (const int each : hits) EXPECT_NEAR(each, 10'000, 500);
    EXPECT_EQ(a.Range(3, 3), 3);
    // The distance between these bounds does not fit into an int.
    EXPECT_NO_FATAL_FAILURE(a.Range(INT32_MIN, INT32_MAX));
}

TEST(RandomTest, StreamsDoNotDisturbEachOther) {
    const auto play = [](bool pictures) {
        Application app({.seed = 5});
        std::vector<int> drawn;
        for (int i = 0; i < 5; ++i) {
            // Draws from another stream in between; the numbers of the general stream must not
            // shift because of it.
            if (pictures) RandomOf(RandomStream::Pictures).Next();
            drawn.push_back(RandomOf(RandomStream::General).Range(0, 1000));
        }
        return drawn;
    };
    EXPECT_EQ(play(false), play(true));
}
