/*
 * Runs the real launch up to the point where the game takes over, with two small procedures
 * standing in for the game's own. They exercise the messenger, timers, requests and coroutines
 * together, and end by quitting with a computed exit code. Start builds a fresh application for
 * each run while the log is collected by the fixture, so runs can be compared. Other tests stop
 * partway to look at groups, camera, language, a failing start, data holders and system messages.
 */
#include "runtime/entry/GameEntry.h"

#include <gmock/gmock.h>

#include "boot/forms/UIExtension.h"
#include "boot/launch/Launch.h"
#include "boot/platform/CrossPlatformComponent.h"
#include "boot/procedures/ProcedureSplash.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/fsm/ProcedureComponent.h"
#include "engine/net/HttpClient.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Remote.h"
#include "engine/ui/UIComponent.h"
#include "runtime/constants/ConstantUI.h"
#include "runtime/entry/DataRepository.h"
#include "runtime/entry/GameProcedures.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/scene/CameraComponent.h"
#include "runtime/time/TimerComponent.h"

using namespace runtime;
using engine::Log;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

// Both ids have the same number on purpose; their types send them to separate tables, so a
// question never arrives as a tick.
constexpr boot::EventId Asked{0x7001};
constexpr boot::EventIdNotReturn Ticked{0x7001};

// The frame number in front makes a comparison of logs a comparison of timing too.
void Say(const std::string& what) {
    const auto& clock = engine::Application::The().Clock();
    Log::Write(engine::LogLevel::Info, std::to_string(clock.Frame()) + " " + what);
}

/// Two procedures that use what the game's will use. The first one's flow is awaited by the second.
struct ProcedureNext : boot::ProcedureBase {
    // Static, because ProcedurePreload has to hand over its flow without holding the ProcedureNext
    // object.
    static inline engine::Task<int> before;

    void OnEnter(const engine::FsmPtr& fsm) override {
        ProcedureBase::OnEnter(fsm);
        engine::Detach(Finish());
    }
    // Waits for the flow begun in ProcedurePreload and uses its result as the exit code, which
    // lets the test check the whole chain by one number.
    engine::Task<> Finish() {
        const int answer = co_await before;
        Say("the first procedure left " + std::to_string(answer));
        engine::Application::The().Quit(answer);
    }
};

struct ProcedurePreload : boot::ProcedureBase {
    void OnEnter(const engine::FsmPtr& fsm) override {
        ProcedureBase::OnEnter(fsm);
        auto& bus = GameEntry::Messenger();
        bus.RegisterEvent(Asked, engine::On<&ProcedurePreload::Answer>(this));
        bus.RegisterEventNotReturn(Ticked, engine::On<&ProcedurePreload::Hear>(this));
        // The count rises before the event is sent, so Hear sees 3 at the third tick and changes
        // the procedure. That is at about 3 x 50 = 150, well before the timer of 400 in Work ends.
        GameEntry::Timer().AddRepeatedTimer(
            50, 3, engine::On(this, [this] { GameEntry::Messenger().SendEventNotReturn(Ticked, ++m_Ticks); }));
        // Stored before the third tick can change the procedure, since ProcedureNext awaits it as
        // soon as it is entered.
        ProcedureNext::before = Work();
    }
    engine::Value Answer(const engine::Value& question) { return question.As<int>() * 2; }
    void Hear(const engine::Value& tick) {
        Say("tick " + std::to_string(tick.As<int>()));
        if (m_Ticks == 3) ProcedureOwner()->ChangeState<ProcedureNext>();
    }
    // Outlives the stay in its procedure: by the time the event is sent, ProcedureNext has been
    // entered, and Answer must still be registered. It returns 21 * 2 = 42.
    engine::Task<int> Work() {
        engine::HttpRequest request = engine::HttpRequest::Get("file:///missing");
        const engine::HttpAnswer answer = co_await engine::Ask(std::move(request));
        // The outcome is just logged as 0 or 1, so the flow goes on whether or not the request
        // succeeded.
        Say("a file: " + std::to_string(answer.Ok()));
        co_await GameEntry::Timer().OnceTimerAsync(400);
        const auto answers = GameEntry::Messenger().SendEvent(Asked, 21);
        co_return answers->front().As<int>();
    }
    int m_Ticks = 0;
};

// Built during static initialisation, which makes both procedures known before any test starts the
// launch.
const GameProcedures<ProcedurePreload, ProcedureNext> Known;

int Entrances = 0;
const GameEntry::AtEntrance Count([] { ++Entrances; });

class GameStartTest : public testing::Test {
protected:
    GameStartTest() {
        listening = Log::Listen([this](engine::LogChannel, const std::string& text) { log.push_back(text); });
    }

    void Start() {
        // The old application goes before the log is cleared; otherwise the messages of its
        // shutdown would open the next run's log.
        app.reset();
        log.clear();
        app.emplace(engine::Application::Options{});
        boot::Launch::Begin();
    }
    // Tells whether the game's procedures have been added, not which one is current.
    bool IsInGame() { return GameEntry::Procedure().GetProcedure<ProcedurePreload>(); }

    // The order of these members matters. They are destroyed from the last to the first, so the
    // application can still log while it closes, and the listener is gone before the list it
    // writes to.
    std::vector<std::string> log;
    std::shared_ptr<void> listening;
    std::optional<engine::Application> app;
};

struct Coins : engine::Shared {};

}  // namespace

TEST_F(GameStartTest, TheWholeStartRepeatsItselfToTheLine) {
    std::vector<std::string> first;
    for (int run = 0; run < 3; ++run) {
        Start();
        // Frame returns false once the application has quit, so 300 is just a limit for a run that
        // hangs.
        for (int i = 0; i < 300 && app->Frame(); ++i) {
        }
        EXPECT_EQ(app->ExitCode(), 42);
        EXPECT_THAT(log, Contains(HasSubstr("tick 3")));
        if (run == 0) first = log;
        // The first run is compared with itself; the next two must match it in every line, frame
        // numbers included.
        EXPECT_EQ(log, first);
    }
}

TEST_F(GameStartTest, TheGameTakesOverOnce) {
    Start();
    Entrances = 0;
    ASSERT_TRUE(app->FrameUntil([&] { return IsInGame(); }, 100));
    // Some more frames give a second takeover the chance to show as another Customs object.
    for (int i = 0; i < 5; ++i) app->Frame();
    EXPECT_GE(Entrances, 1);
    int customs = 0;
    for (const auto& child : app->Framework().Children()) customs += child->Name() == "Customs";
    EXPECT_EQ(customs, 1);
    EXPECT_TRUE(GameEntry::AddressableRes());
    EXPECT_TRUE(GameEntry::Procedure().GetProcedure<boot::ProcedureSplash>()) << "the launch's are among them";
    for (const ConstantUI::UIGroup& group : ConstantUI::UIGroups) {
        EXPECT_TRUE(GameEntry::UI().HasUIGroup(engine::NameOf(group.Name)));
    }
    EXPECT_THAT(GameEntry::GetHotfixAssemblys(), ElementsAre("HotfixBusiness", "HotfixFramework.Runtime"));
    EXPECT_THROW(GameEntry::ResetProcedure("HotfixBusiness.Procedure.None"), engine::Error);
    EXPECT_TRUE(IsInGame()) << "a wrong name changes nothing";

    // The stage ends where the forms' table begins, on every screen.
    const engine::Camera& stage = *GameEntry::Camera().MainCamera();
    for (const auto& [width, height] : {std::pair(1920, 1080), {1280, 800}, {1024, 768}, {2400, 1080}, {3840, 1080}}) {
        engine::Get<engine::Screen>().SetSize(width, height);
        // The camera follows the new size during a frame, so one has to pass before measuring.
        app->Frame();
        // The smaller ratio decides: 1024x768 gives 1024 / 1920 = 0.533 and so about 166, while
        // 3840x1080 is limited by its height, 1080 / 810 = 1.333, and gives 416.
        const float table = 312 * std::min(width / 1920.0f, height / 810.0f);
        EXPECT_NEAR(stage.ToScreen({0, runtime::CameraComponent::StageEdge, 0}).y, table, 0.5) << width;
        const engine::Rect seen = runtime::CameraComponent::Sight();
        // The upper left corner of what is seen must fall on x = 0 and y = height, as screen y
        // grows upwards.
        EXPECT_NEAR(stage.ToScreen({seen.x, seen.y + seen.height, 0}).x, 0, 0.5) << width;
        EXPECT_NEAR(stage.ToScreen({seen.x, seen.y + seen.height, 0}).y, height, 0.5) << width;
    }
}

TEST_F(GameStartTest, TheLaunchSpeaksThePlayersLanguage) {
    Start();
    EXPECT_EQ(GameEntry::Localization().Language, engine::Language::ChineseSimplified);
    GameConfig::SettingData::SetLanguage(static_cast<int>(engine::Language::English));
    // The language is taken from the saved settings at the start, so the change needs a new one to
    // be seen.
    Start();
    EXPECT_EQ(GameEntry::Localization().Language, engine::Language::English);
    // Settings outlast the application, so the default is put back for the tests that follow.
    GameConfig::SettingData::SetLanguage(static_cast<int>(engine::Language::ChineseSimplified));
}

TEST_F(GameStartTest, AGameThatCantStartSaysSoAndEnds) {
    Start();
    // Replaces the loader of one needed asset by one that yields nothing. It has to happen after
    // Start, when the index exists, and before the frames that load the asset.
    GameEntry::Resource().Index().Add("Assets/Zorv/AssetsHotfix/BaseAssets/Core/Customs.prefab",
                                      [] { return std::shared_ptr<engine::Shared>(); });
    const std::string dialog = "UIInitRootForm/Trans_UIDialogForm";
    ASSERT_TRUE(app->FrameUntil([&] { return engine::Remote::Find(dialog); }, 100));
    EXPECT_THAT(engine::Remote::Read(dialog + "/TxtM_Content"), HasSubstr("Customs.prefab' is empty"));
    for (int i = 0; i < 20; ++i) app->Frame();
    engine::Remote::Press(dialog + "/Btn_Cancel");
    EXPECT_TRUE(app->FrameUntil([&] { return app->HasQuit(); }, 10));
}

TEST_F(GameStartTest, HoldersOfServerDataAreSharedByTheirKeys) {
    app.emplace(engine::Application::Options{});
    struct Gems : engine::Shared {};
    // Two keys name the same type, and both must lead to a single holder rather than one each.
    DataRepository::SetChildMaps(
        {DataRepository::ChildData::Of<Coins>("_main"), DataRepository::ChildData::Of<Coins>("main")});
    auto& data = engine::Get<DataRepository>();
    ASSERT_TRUE(data.GetDataInstance<Coins>());
    EXPECT_EQ(data.GetDataInstanceByFuncName("_main").get(), data.GetDataInstance<Coins>());
    EXPECT_EQ(data.GetDataInstanceByFuncName("main").get(), data.GetDataInstance<Coins>());
    EXPECT_EQ(data.GetDataInstanceByFuncName("cost"), nullptr);
    // A type that was never registered gives null and a line in the log asking for its
    // registration.
    EXPECT_EQ(data.GetDataInstance<Gems>(), nullptr);
    EXPECT_THAT(log, Contains(HasSubstr("请先在ChildDataMap注册")));
    // The table is static and would otherwise be carried into later tests.
    DataRepository::SetChildMaps({});
}

TEST_F(GameStartTest, MessagesOfTheSystemGoToTheBus) {
    app.emplace(engine::Application::Options{});
    std::string heard;
    GameEntry::Messenger().RegisterEvent(boot::EventNameMain::EVENT_NATIVE_CALL_HOLMAR,
                                         engine::On([&heard](const engine::Value& text) {
                                             heard = text.As<std::string>();
                                             return engine::Value();
                                         }));
    GameEntry::CrossPlatform<boot::CrossPlatformComponent>().NativeCallHolmar("{}");
    EXPECT_EQ(heard, "{}");
    // An empty list and a number in place of the path are ignored without opening anything.
    boot::CrossPlatformRoute::openMapFromNative({});
    boot::CrossPlatformRoute::openMapFromNative({3});
    EXPECT_THAT(log, Not(Contains(HasSubstr("opening map"))));
    boot::CrossPlatformRoute::openMapFromNative({"a/b"});
    EXPECT_THAT(log, Contains(HasSubstr("opening map from path: a/b")));
}
