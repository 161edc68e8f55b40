/*
 * Runs the task queue of a duel frame by frame and compares what was said, in order. Tasks,
 * waiters and the queue's own events write into one list, which a test empties each time it looks,
 * so an expectation covers just the frames since the last look. Errors are collected apart from
 * that. The cases cover order, waiting from inside and outside a task, failure, timeout, leaving
 * the scene and chains that feed themselves.
 */
#include <gmock/gmock.h>

#include "game/base/IExecutable.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/AppTest.h"
#include "support/DuelScene.h"
#include "support/Logged.h"

using namespace game;
using config::SkillTriggerType;
using engine::Task;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Lets a test hand any coroutine to the queue. The function is called when the task starts, not
// when it is added.
class Work : public GameTaskStartDataBase {
public:
    explicit Work(std::function<Task<>()> work) : m_Work(std::move(work)) {}
    game::ChildTaskHelperType ChildTaskHelperType() const override {
        return ChildTaskHelperType::TestChildGameTaskHelper;
    }
    std::string Cause() const override { return "a test"; }
    Task<> DoGameTask() override { return m_Work(); }

private:
    std::function<Task<>()> m_Work;
};

class TasksTest : public tests::AppTest {
protected:
    TasksTest() {
        CustomGameEntry::Get<runtime::GameConfig>();
        const auto hear = [this](const char* what) {
            return engine::On([this, what](const engine::Value&) { said.push_back(what); });
        };
        GameEntry::Messenger().RegisterEvent(AZorvEventName::EVENT_ON_FIRST_SKILL_RUN, hear("first"));
        GameEntry::Messenger().RegisterEvent(AZorvEventName::EVENT_ON_ALL_SKILL_DONE, hear("all done"));
    }

    /// Says its name, then works for so many frames; 0 is within the frame in which it begins.
    int Add(std::string name, int frames = 0, int priority = 1) {
        // Name and frames are copied into the function, because the task may start long after this
        // call has returned.
        return tasks.AddGameTask(std::make_shared<Work>([=, this] { return Say(name, frames); }), priority);
    }
    int Add(std::function<Task<>()> work) { return tasks.AddGameTask(std::make_shared<Work>(std::move(work))); }
    // The name is taken by value, so it lives in the coroutine and outlasts the waiting. A failure
    // is thrown after the last frame of work.
    Task<> Say(std::string name, int frames) {
        said.push_back(name);
        while (frames--) co_await engine::NextFrame();
        if (name == "fails") throw engine::Error("it rains");
    }
    Task<> Wait(std::string name) {
        co_await tasks.WaitTaskDone();
        said.push_back(name);
    }
    // Two frames are enough for the task that detached it to be over, so by then it waits as an
    // outsider.
    Task<> WaitLater(std::string name) {
        for (int i = 0; i < 2; ++i) co_await engine::NextFrame();
        co_await Wait(name);
    }
    // A task that waits must not wait for the queue, which can't go on before the task itself is
    // over. So "inside" is said before the task that was set off here even starts.
    Task<> SetOffAndWait() {
        Add("what it sets off");
        Detach(WaitLater("left behind"));
        co_await Wait("inside");
    }
    // Both parts need three frames and the test leaves the scene after two, so the detached part
    // and the awaited one are cut off in the middle.
    Task<> WorkInTwo() {
        Detach(Say("beside", 3));
        co_await Say("works", 3);
        said.push_back("never said");
    }
    std::vector<std::string> Said() { return std::exchange(said, {}); }

    GameTaskManager& tasks = CustomGameEntry::Get<GameTaskManager>();
    // The list of problems is declared before the logger that refers to it, so it is built earlier
    // and destroyed later.
    std::vector<std::string> said, problems;
    tests::Logged logged{problems};
};

}  // namespace

TEST_F(TasksTest, OneAfterTheOtherByPriorityThenArrival) {
    Add("a", 2);
    Add("b");
    Frames(1);
    Add("c");
    // The higher number goes first, but it doesn't interrupt: "a" finishes its two frames, then
    // "urgent" overtakes "b" and "c".
    Add("urgent", 0, 2);
    EXPECT_THAT(Said(), ElementsAre("first", "a"));
    Frames(1);
    EXPECT_THAT(Said(), IsEmpty());
    Frames(2);
    EXPECT_THAT(Said(), ElementsAre("urgent"));
    Frames(2);
    EXPECT_THAT(Said(), ElementsAre("b", "c", "all done"));
    EXPECT_TRUE(tasks.IsTaskRunning());  // until it is collected
    // The queue still counts as running, so "first" isn't said again, though "all done" is.
    Add("d");
    Frames(2);
    EXPECT_THAT(Said(), ElementsAre("d", "all done"));
    EXPECT_FALSE(tasks.IsTaskRunning());
}

TEST_F(TasksTest, WhoWaitsOutsideWaitsForAll) {
    // What a task left behind is outside once the task is over.
    Detach(Wait("nothing to do"));
    EXPECT_THAT(Said(), IsEmpty());  // what was raised in this frame may still come
    Frames(2);
    EXPECT_THAT(Said(), ElementsAre("nothing to do"));

    Add([this] { return SetOffAndWait(); });
    Detach(Wait("outside"));
    Frames(1);
    EXPECT_THAT(Said(), ElementsAre("first", "inside"));
    // Added while others already wait outside, and still they wait for it. "left behind" began
    // waiting later than "outside" and is told after it.
    Add("more", 4);
    Frames(4);
    EXPECT_THAT(Said(), ElementsAre("what it sets off", "more"));
    Frames(6);
    EXPECT_THAT(Said(), ElementsAre("all done", "outside", "left behind"));
}

TEST_F(TasksTest, FailuresAndDelaysHoldUpNobody) {
    std::vector<int> begun, succeeded, failed;
    const auto note = [](std::vector<int>& list) {
        return engine::On([&list](const GameTask& task) { list.push_back(task.SerialId); });
    };
    tasks.GameTaskStart.Add(note(begun));
    tasks.GameTaskSuccess.Add(note(succeeded));
    tasks.GameTaskFailure.Add(note(failed));
    const int fails = Add("fails", 1);
    // The serial ids are consecutive, so this task is expected as the failed one plus one. It runs
    // although the task before it threw.
    Add("next");
    Frames(4);
    EXPECT_THAT(Said(), ElementsAre("first", "fails", "next", "all done"));
    EXPECT_THAT(std::exchange(problems, {}),
                ElementsAre(testing::AllOf(HasSubstr("serial id '" + std::to_string(fails) + "'"),
                                           HasSubstr("TestChildGameTaskHelper"), HasSubstr("it rains"))));
    EXPECT_THAT(begun, ElementsAre(fails, fails + 1));
    EXPECT_THAT(succeeded, ElementsAre(fails + 1));
    EXPECT_THAT(failed, ElementsAre(fails));

    // The limit is fixed when a task is added, so raising it afterwards doesn't help the sleeper.
    // He survives 50 frames, the 600 paused ones don't count, and he is cut within the next 20.
    tasks.Timeout = 1;
    Add("sleeps", 1'000'000);
    tasks.Timeout = 100;  // is for new ones
    Frames(50);
    EXPECT_THAT(problems, IsEmpty());
    {
        // The player picks a card, and takes his time.
        const auto pause = tasks.Pause();
        Frames(600);
        EXPECT_THAT(problems, IsEmpty());
    }
    Frames(20);
    EXPECT_THAT(std::exchange(problems, {}), ElementsAre(HasSubstr("Timeout")));
    EXPECT_THAT(Said(), ElementsAre("first", "sleeps"));  // and not that all is done
    EXPECT_FALSE(tasks.IsTaskRunning());
}

TEST_F(TasksTest, AllEndsWithTheScene) {
    tasks.OnEnterScene();
    Add([this] { return WorkInTwo(); });
    Add("waits");
    Detach(Wait("outside"));
    Frames(2);
    // Leaving stops the running task in both its parts and drops the waiting one, while the
    // outside waiter is released. The nine frames after it would be enough for the rest to be
    // heard if it still ran.
    tasks.OnLeaveScene();
    Frames(9);
    EXPECT_THAT(Said(), ElementsAre("first", "beside", "works", "outside"));
    tasks.OnEnterScene();
    Add("new");
    Frames(1);
    EXPECT_THAT(Said(), ElementsAre("first", "new", "all done"));
}

TEST_F(TasksTest, AChainWithoutEndIsCut) {
    // The first skill gives the echo when the fight starts. The second answers each echo with
    // another one, so the chain would feed itself forever.
    tests::DuelScene duel(R"(
[TbBuff]
9001:echo  like=_own_hero like=_heal FixedChange=1
[TbSkill: TriggerId]
9001:shout     fight_starts                               SkillTypeEnums=RolePassiveSkill Buffs=[echo]
9002:mountain  {TriggerType=OnGetBuff TriggerBuff=echo}   SkillTypeEnums=RolePassiveSkill Buffs=[echo]
)");
    duel.Begin();
    CustomGameEntry::Get<SkillManager>().InitSkill(SkillConfigType::GameSkill, {9001, 9002}, &duel.Hero(), false);
    // The same loop runs once through the queue and once at once, and each way has to be cut at
    // the same length. The message tells them apart by counting tasks or abilities.
    for (const bool atOnce : {false, true}) {
        CustomGameEntry::GameConfig()._userDieImmediately = atOnce;
        problems.clear();
        duel.Raise(SkillTriggerType::OnBattleStart);
        EXPECT_THAT(problems,
                    ElementsAre(HasSubstr(std::to_string(LongestChain) + (atOnce ? " abilities" : " tasks"))));
        EXPECT_FALSE(tasks.IsTaskRunning());
    }
}
