/*
 * Checks that work queued from any thread runs on the main thread, within a frame and in the order
 * it was queued. The tests queue functions and tasks, play single frames and look at what has run.
 * Errors take one of two ways: to whoever awaits the work, or to the log.
 */
#include <gmock/gmock.h>

#include <chrono>
#include <thread>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "runtime/time/MainThreadDispatcherComponent.h"

using namespace engine;
using namespace runtime;
using testing::ElementsAre;

namespace {

// Notes 4 in the frame that starts it and 5 in the next. The list must outlive the task.
Task<> TwoFrames(std::vector<int>* order) {
    order->push_back(4);
    co_await NextFrame();
    order->push_back(5);
}

}  // namespace

TEST(DispatcherTest, RunsWhatOtherThreadsQueueInOrder) {
    Application app({});
    // The dispatcher isn't made by asking for its instance; Get has to create it first.
    EXPECT_FALSE(MainThreadDispatcherComponent::Exists());
    EXPECT_THROW(MainThreadDispatcherComponent::Instance(), Error);
    Get<MainThreadDispatcherComponent>();
    auto& dispatcher = MainThreadDispatcherComponent::Instance();
    std::vector<int> order;
    std::vector<std::thread::id> threads;
    std::thread([&] {
        dispatcher.Enqueue([&] {
            order.push_back(1);
            threads.push_back(std::this_thread::get_id());
            // Queued by work that is already running: it goes behind 2 and still runs in this
            // frame.
            dispatcher.Enqueue([&] { order.push_back(3); });
        });
        dispatcher.Enqueue([&] { order.push_back(2); });
    }).join();
    // The thread has been joined, so everything is queued, but nothing runs before a frame.
    EXPECT_THAT(order, ElementsAre());
    app.Frame();
    EXPECT_THAT(order, ElementsAre(1, 2, 3));
    EXPECT_THAT(threads, ElementsAre(std::this_thread::get_id()));
    dispatcher.Enqueue([&order] { return TwoFrames(&order); });
    app.Frame();
    EXPECT_EQ(order.back(), 4);
    app.Frame();
    EXPECT_EQ(order.back(), 5);
}

TEST(DispatcherTest, WorkThatAFrameWaitedForIsDoneInThatFrame) {
    Application app({});
    auto& dispatcher = Get<MainThreadDispatcherComponent>();
    app.Frame();
    int ran = 0;
    const auto queue = [&] { dispatcher.Enqueue([&] { ++ran; }); };
    // Begin is called in the capture, on the main thread, so the frame below already knows of work
    // to wait for. The thread queues once itself, and Finish gets the same function to queue once
    // more; both must have run when that frame ends, which makes two.
    std::jthread thread([&, work = app.Results().Begin()] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        queue();
        work->Finish(queue);
    });
    app.Frame();
    EXPECT_EQ(ran, 2);
}

TEST(DispatcherTest, ErrorsReachTheAwaiterOrTheLog) {
    Application app({});
    auto& dispatcher = Get<MainThreadDispatcherComponent>();
    bool ran = false;
    const auto failed = dispatcher.EnqueueAsync([] { throw Error("broken"); });
    dispatcher.Enqueue([] { throw Error("logged"); });
    const auto fine = dispatcher.EnqueueAsync([&] { ran = true; });
    // Both waits begin before the frame in which the work runs and fails.
    const Task<> failing = failed.Wait(), finishing = fine.Wait();
    std::vector<std::string> log;
    const auto listening = Log::Listen([&](LogChannel, const std::string& text) { log.push_back(text); });
    app.Frame();
    EXPECT_TRUE(ran);
    EXPECT_TRUE(finishing.Done());
    EXPECT_THROW(failing.Result(), Error);
    // One entry only: "broken" went to its awaiter and isn't logged as well.
    EXPECT_THAT(log, ElementsAre(testing::HasSubstr("logged")));
}
