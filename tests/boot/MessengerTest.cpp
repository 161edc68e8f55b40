/*
 * Exercises MessengerComponent: registering, removing and sending events, with and without
 * results. Listeners append their names to the fixture's said, so its content shows who was called
 * and in which order. SendEvent collects what the handlers return, gives an empty optional when
 * nobody listens, and releases its payload to the pool; SendEventNotReturn works on a separate
 * table and leaves the payload alone. Handlers are bound to an owner and stop being called once
 * that owner is destroyed.
 */
#include <gmock/gmock.h>

#include "boot/events/MessengerInfo.h"
#include "boot/launch/GameEntryMain.h"
#include "boot/log/ZorvLogHelper.h"
#include "engine/core/Flow.h"

using namespace boot;
using engine::On;
using engine::Value;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr EventId Drawn{0x50001};
// Has the same number as Drawn on purpose: the type of the id picks the table, so the two must not
// meet.
constexpr EventIdNotReturn Silent{0x50001};

struct Listener : engine::Component {
    std::vector<std::string>* said = nullptr;
    std::string name;

    Value OnDrawn(const Value& sender) {
        said->push_back(name);
        return name;
    }
    void OnSilent() { said->push_back(name + " silent"); }
    // The two failing handlers differ in the exception type: InvalidOperation is logged and the
    // send goes on, a plain Error leaves SendEvent.
    Value OnBroken(const Value&) { throw engine::InvalidOperation("no cards"); }
    Value OnFatal(const Value&) { throw engine::Error("worse"); }
    // Takes its argument by value, since the coroutine resumes in a later frame, when a reference
    // into the finished send could dangle.
    engine::Task<> OnFlow(Value sender) {
        co_await engine::NextFrame();
        said->push_back(name + " later");
    }
};

class MessengerTest : public testing::Test {
protected:
    Listener& Make(std::string name) {
        Listener& made = engine::Object::Create(name).Add<Listener>();
        made.said = &said;
        // The name is moved last, after Create has used it.
        made.name = std::move(name);
        return made;
    }
    std::vector<std::string> Send() {
        said.clear();
        bus.SendEvent(Drawn);
        return said;
    }

    // Members are built in this order: the application before the messenger is fetched from it,
    // and said before Make stores its address in a and b.
    engine::Application app{{}};
    MessengerComponent& bus = engine::Get<MessengerComponent>();
    std::vector<std::string> said;
    Listener &a = Make("a"), &b = Make("b");
};

}  // namespace

TEST_F(MessengerTest, CallsInOrderAndCollectsResults) {
    EXPECT_FALSE(bus.SendEvent(Drawn)) << "nobody listens";
    bus.RegisterEvent(Drawn, On<&Listener::OnDrawn>(&a));
    bus.RegisterEvent(Drawn, On<&Listener::OnDrawn>(&b));
    EXPECT_THAT(bus.SendEvent(Drawn).value(), ElementsAre(Value("a"), Value("b")));
    EXPECT_FALSE(bus.SendEventNotReturn(Silent)) << "the other table of the same number";

    bus.RegisterEventNotReturn(Silent, On<&Listener::OnSilent>(&b));
    said.clear();
    // A handler returning void still counts and contributes one empty Value.
    EXPECT_THAT(bus.SendEventNotReturn(Silent).value(), ElementsAre(Value()));
    EXPECT_THAT(said, ElementsAre("b silent"));
}

TEST_F(MessengerTest, RemovesOnlyWhatEquals) {
    bus.RegisterEvent(Drawn, On<&Listener::OnDrawn>(&a));
    // Two handlers are equal only if both object and method match, so neither of these removals
    // touches a's OnDrawn.
    bus.UnRegisterEvent(Drawn, On<&Listener::OnDrawn>(&b));
    bus.UnRegisterEvent(Drawn, On<&Listener::OnBroken>(&a));
    EXPECT_THAT(Send(), ElementsAre("a")) << "somebody else's removal takes nothing away";
    bus.RegisterEvent(Drawn, On<&Listener::OnDrawn>(&b));
    bus.RegisterEvent(Drawn, On<&Listener::OnDrawn>(&a));
    EXPECT_THAT(Send(), ElementsAre("a", "b", "a"));
    // From a, b, a the removal takes the last entry and leaves a, b. Taking the first would leave
    // b, a.
    bus.UnRegisterEvent(Drawn, On<&Listener::OnDrawn>(&a));
    EXPECT_THAT(Send(), ElementsAre("a", "b")) << "the last of two equal ones goes";
    bus.UnRegisterEvent(Drawn, On<&Listener::OnDrawn>(&a));
    bus.UnRegisterEvent(Drawn, On<&Listener::OnDrawn>(&b));
    EXPECT_FALSE(bus.SendEvent(Drawn));
}

TEST_F(MessengerTest, ASendWalksASnapshot) {
    engine::Handler<Value(const Value&)> once;
    // The handler captures once by reference because it has to pass itself to UnRegisterEvent, and
    // it is complete only after this assignment.
    once = On([&] {
        said.push_back("once");
        bus.UnRegisterEvent(Drawn, once);
        bus.UnRegisterEvent(Drawn, On<&Listener::OnDrawn>(&a));
        bus.RegisterEvent(Drawn, On<&Listener::OnDrawn>(&b));
    });
    bus.RegisterEvent(Drawn, once);
    bus.RegisterEvent(Drawn, On<&Listener::OnDrawn>(&a));
    // The first send still calls a, although once has just removed it, and skips b, which was
    // added meanwhile. By the second send the table holds b alone.
    EXPECT_THAT(Send(), ElementsAre("once", "a")) << "removed ones still run, added ones wait";
    EXPECT_THAT(Send(), ElementsAre("b"));
}

TEST_F(MessengerTest, HandlersEndWithTheirOwner) {
    bus.RegisterEvent(Drawn, On([&] { b.Owner().Destroy(); }));
    bus.RegisterEvent(Drawn, On<&Listener::OnDrawn>(&b));
    bus.RegisterEvent(Drawn, On(&b, [&] { said.push_back("a function of b"); }));
    bus.RegisterEvent(Drawn, On<&Listener::OnDrawn>(&a));
    // The snapshot keeps entries but not dead owners: the first handler destroys b, so both
    // handlers tied to b are passed over and a still runs.
    EXPECT_THAT(Send(), ElementsAre("a")) << "one that ends during the send is not called";
    a.Owner().Destroy();
    // What remains is the first handler, which names no owner; its empty Value is the single
    // result.
    EXPECT_EQ(bus.SendEvent(Drawn)->size(), 1u);
}

TEST_F(MessengerTest, EventsThatNobodySendsForgetWhoIsGone) {
    const auto held = std::make_shared<int>();
    for (int i = 0; i < 100; ++i) {
        Listener& guest = Make("guest");
        // Each handler holds a copy of held, so the use count tells how many are still stored. No
        // event is sent, hence registering itself must drop handlers of dead owners, or the count
        // would reach 101.
        bus.RegisterEvent(Drawn, On(&guest, [held] {}));
        guest.Owner().Destroy();
    }
    EXPECT_LT(held.use_count(), 10);
}

TEST_F(MessengerTest, FailuresStayWithTheirHandlerOrLeaveTheSend) {
    std::vector<std::string> log;
    const auto listening =
        engine::Log::Listen([&](engine::LogChannel, const std::string& text) { log.push_back(text); });
    bus.RegisterEvent(Drawn, On<&Listener::OnBroken>(&a));
    bus.RegisterEvent(Drawn, On<&Listener::OnDrawn>(&b));
    // The failed handler leaves no gap in the results; only b's value is there.
    EXPECT_THAT(bus.SendEvent(Drawn).value(), ElementsAre(Value("b")));
    EXPECT_THAT(log, ElementsAre(HasSubstr("Failed OnBroken  Error : no cards")));

    auto info = engine::ReferencePool::Acquire<MessengerInfo>();
    info->intParam1 = 7;
    bus.RegisterEvent(EventId{1}, On<&Listener::OnFatal>(&a));
    bus.RegisterEvent(EventId{1}, On<&Listener::OnDrawn>(&b));
    said.clear();
    EXPECT_THROW(bus.SendEvent(EventId{1}, info), engine::Error);
    // b comes after the handler that threw, so it was never reached.
    EXPECT_THAT(said, ElementsAre());
    EXPECT_EQ(info->intParam1, 7) << "the payload is not released";
}

TEST_F(MessengerTest, PayloadsGoBackToThePoolOnlyAfterASendWithResults) {
    auto info = engine::ReferencePool::Acquire<MessengerInfo>();
    const MessengerInfo* record = info.get();
    info->stringParam5 = "kept";
    bus.SendEventNotReturn(Silent, info);
    bus.RegisterEventNotReturn(Silent, On([](const Value& sender) { EXPECT_TRUE(sender.Is<MessengerInfo>()); }));
    bus.SendEventNotReturn(Silent, info);
    // Neither send without results cleared the record, be it with or without a listener.
    EXPECT_EQ(info->stringParam5, "kept");
    // Even with nobody listening SendEvent releases the payload, which resets its fields. info
    // still refers to the record, so the pool must not hand it out again.
    EXPECT_FALSE(bus.SendEvent(Drawn, info));
    EXPECT_EQ(info->stringParam5, "");
    EXPECT_NE(engine::ReferencePool::Acquire<MessengerInfo>().get(), record) << "somebody still holds it";
    info = engine::ReferencePool::Acquire<MessengerInfo>();
    record = info.get();
    // Exchange gives away the last reference, so this time the record can be reused and the next
    // Acquire returns the same address.
    bus.SendEvent(Drawn, std::exchange(info, nullptr));
    EXPECT_EQ(engine::ReferencePool::Acquire<MessengerInfo>().get(), record);
}

TEST_F(MessengerTest, FlowsOfAHandlerOutliveTheSendersScopeButNotTheirOwner) {
    bus.RegisterEvent(Drawn, On<&Listener::OnFlow>(&a));
    bus.RegisterEvent(Drawn, On<&Listener::OnFlow>(&b));
    {
        // The sender's scope ends before the frame that resumes the coroutines. Had they been tied
        // to it, a would not write "a later"; b stays silent because its owner is destroyed first.
        engine::Scope sender;
        const engine::Scope::Use inside(sender);
        bus.SendEvent(Drawn);
    }
    b.Owner().Destroy();
    app.Frame();
    EXPECT_THAT(said, ElementsAre("a later"));
}
