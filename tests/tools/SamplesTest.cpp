// What the samples do, on their own stage.
#include <gmock/gmock.h>

#include <asio.hpp>
#include <set>

#include "boot/util/ZorvWebRequestAgentHelper.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/files/SettingComponent.h"
#include "engine/ui/Remote.h"
#include "engine/ui/UIComponent.h"
#include "engine/window/Input.h"
#include "online/sockets/NetConnectorComponent.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "support/LoadedGame.h"
#include "support/TestServer.h"
#include "tools/samples/UISamplesForm.h"

using namespace engine;
using namespace tools;
using runtime::GameEntry;
using testing::AnyOf;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

namespace {

class SamplesTest : public tests::AppTest {
protected:
    // The form takes some frames to open, so it is waited for, for up to 100 of them, before a
    // test uses it.
    SamplesTest() {
        tests::LoadGame();
        UISamplesForm::Open();
        app.FrameUntil([] { return Remote::Find("UISamplesForm"); }, 100);
        Frames(5);
    }

    void Press(const std::string& button) {
        Remote::Press("UISamplesForm/" + button);
        Frames(5);
    }
    // Looks the form up anew each time, so it can be used just as long as the form is open.
    UISamplesForm& Form() { return *Remote::Find("UISamplesForm")->Get<UISamplesForm>(); }
    template <class T>
    T& OnStage() {
        return *Form().Stage()->GetInChildren<T>(true);
    }
    // Counts lines, not occurrences: a line that has the text twice counts once.
    int Logged(const std::string& text) {
        return static_cast<int>(
            std::ranges::count_if(log, [&](const auto& line) { return line.find(text) != line.npos; }));
    }

    std::vector<std::string> log;
    // Declared after the log, so it is destroyed before it and can't write into a vector that is
    // gone. It listens before the constructor's body runs, so messages from loading the game are
    // in the log too.
    std::shared_ptr<void> listening = Log::Listen([this](auto, const std::string& text) { log.push_back(text); });
};

}  // namespace

TEST_F(SamplesTest, WebRequestsAreAskedInAllWays) {
    Press("Get");
    EXPECT_TRUE(Form().Web->m_Requests.empty()) << "nobody said whom to ask";
    TestServer server([](const TestServer::Request& request) {
        // GET succeeds and POST fails, so both outcomes turn up in the log.
        return TestServer::Answer{.status = request.method == "POST" ? 404 : 200, .body = "hello"};
    });
    GameEntry::Setting().SetText(HttpRequestDemo::AddressKey, server.Address("/"));
    GameEntry::Setting().SetText(HttpRequestDemo::WordKey, "cards");
    GameEntry::WebRequest().AddAgent<boot::ZorvWebRequestAgentHelper>();
    Frames(30);  // the button's cool-down
    Press("Get");
    Press("Post");
    // Get sends three requests and Post two, which are the 3 successes and 2 failures below.
    EXPECT_EQ(Form().Web->m_Requests.size(), 5u);
    // A sixth request that isn't the sample's own. It succeeds, but the sample must not report it,
    // so the successes stay at 3.
    const int other = GameEntry::WebRequest().AddWebRequest(server.Address("/"));
    app.FrameUntil([&] { return server.Seen().size() == 6; }, 200);
    // The server has seen the requests before the game has the answers, so a few more frames are
    // needed.
    Frames(5);
    EXPECT_EQ(Logged("success."), 3);
    EXPECT_EQ(Logged("failed: "), 2);
    EXPECT_EQ(Logged("Request #" + std::to_string(other)), 0);
    const auto seen = server.Seen();
    EXPECT_TRUE(std::ranges::any_of(seen, [](const auto& one) { return one.query == "name=cards&value=yes"; }));
    EXPECT_TRUE(std::ranges::any_of(seen, [](const auto& one) { return one.body == "name=cards&value=yes"; }));
}

TEST_F(SamplesTest, ASocketLogsInAndHearsWhoItIs) {
    runtime::CustomGameEntry::Get<online::NetConnectorComponent>();
    asio::io_context io;
    // Port 0 lets the system choose a free one, which the sample is then told through its setting.
    asio::ip::tcp::acceptor door(io, {asio::ip::address_v4::loopback(), 0});
    GameEntry::Setting().SetText(SocketConnectDemo::PortKey, std::to_string(door.local_endpoint().port()));
    GameEntry::Setting().SetText(SocketConnectDemo::CredentialKey, "ann");
    Press("Connect");
    // This waits until somebody connects, so the button has to be pressed before it.
    asio::ip::tcp::socket server = door.accept();
    Frames(5);
    Press("LogIn");
    // Whom he logs in as comes back in the same field.
    std::array<char, 200> request{};
    const std::size_t length = server.read_some(asio::buffer(request));
    // The test plays the server by sending the same bytes back, and the sample reads the name out
    // of them.
    asio::write(server, asio::buffer(request, length));
    app.FrameUntil([&] { return Logged("Socket: ann") > 0; }, 1000);
    EXPECT_EQ(Logged("Socket: ann"), 1);
}

TEST_F(SamplesTest, ControlsAreFoundByTheirIndex) {
    EXPECT_TRUE(Remote::Find("UISamplesForm/Img_Test1"));
    Press("Btn_Test2");
    // Find doesn't return what is hidden. The button hides the image and shows it again, and the
    // text counts both presses.
    EXPECT_FALSE(Remote::Find("UISamplesForm/Img_Test1"));
    Press("Btn_Test2");
    EXPECT_TRUE(Remote::Find("UISamplesForm/Img_Test1"));
    EXPECT_EQ(Remote::Read("UISamplesForm/Txt_Test3"), "点击了按钮2次");
}

TEST_F(SamplesTest, OnlyWhatBeginsOnTheStageIsADrag) {
    auto& input = Get<Input>();
    // A reference, so each check below reads the current value.
    const bool& canmove = Form().Drag->canmove;
    Remote::Hold("UISamplesForm/Mix");
    Frames(3);
    EXPECT_FALSE(canmove);
    Remote::Release();
    Frames(3);
    // A place on the stage with no control on it; a press that begins on the button above is no
    // drag.
    const Vector2 sky{960, 700};
    input.PressPointer(sky);
    Frames(3);
    EXPECT_TRUE(canmove);
    input.ReleasePointer(sky);
    Frames(3);
    EXPECT_FALSE(canmove);
}

TEST_F(SamplesTest, NumbersFlyWhereTheMouseIsPressed) {
    auto& input = Get<Input>();
    const auto numbers = [&] {
        const auto all = OnStage<tools::Test>().Owner().GetAllInChildren<game::DamageNumber>();
        return all.size();
    };
    const Vector2 sky{960, 700};
    input.PressPointer(sky, PointerButton::Right);
    Frames(38);
    // At 0.06 s for each number, 7 to 10 of them stand for 0.42 to 0.6 s of holding the button.
    EXPECT_GE(numbers(), 7u);
    EXPECT_LE(numbers(), 10u) << "one in 0.06 s";
    input.ReleasePointer(sky, PointerButton::Right);
    Frames(80);
    // The old numbers have to be gone, or they would be counted in the next check.
    ASSERT_EQ(numbers(), 0u);
    input.PressPointer(sky);
    input.PressPointer(sky, PointerButton::Right);
    Frames(15);
    EXPECT_EQ(numbers(), 1u) << "the left one holds off the right one";
}

TEST_F(SamplesTest, AFigureTakesEachPartFromOneOfTwo) {
    auto& random = OnStage<HolmarRandomTest>();
    const auto one = random.first->Sources(), other = random.second->Sources();
    std::set<std::vector<std::string>> mixes;
    for (int i = 0; i < 20; ++i) {
        Press("Mix");
        std::vector<std::string> mix;
        const auto made = random.Dressed()->Sources();
        // Stops the test if the counts differ, because the loop uses the same index for both
        // figures.
        ASSERT_EQ(made.size(), one.size());
        for (std::size_t part = 0; part < made.size(); ++part) {
            EXPECT_THAT(made[part].texture, AnyOf(one[part].texture, other[part].texture));
            mix.push_back(made[part].texture);
        }
        mixes.insert(mix);
    }
    // The set drops equal mixes: of 20 more than 5 must differ, so the parts can't all come from
    // one figure together.
    EXPECT_GT(mixes.size(), 5u);
}

TEST_F(SamplesTest, IconsAreTakenOfAllFigures) {
    Press("TakeIcons");
    app.FrameUntil([&] { return Logged("所有图片加载完毕") > 0; }, 200);
    const std::string folder = Program::PersistentFolder() + "/Icons/";
    for (const char* name : {"Unit001", "Unit002", "Unit003"}) {
        EXPECT_EQ(Image::Measure(Files::Read(folder + name + ".png")).width, 256) << name;
    }
    auto& photographer = OnStage<CameraPicTest>();
    // An empty path is refused before anything is saved.
    photographer.CreateCameraCaptureAndSaveLocal(8, 8, "", "nowhere");
    EXPECT_EQ(Logged("Invalid save path."), 1);
    // Here a file that was saved above is given as the folder. Nothing can be written below it, so
    // the error of saving is logged.
    photographer.CreateCameraCaptureAndSaveLocal(8, 8, folder + "Unit001.png", "inside a file");
    EXPECT_EQ(Logged("Error saving image: "), 1);
}

TEST_F(SamplesTest, TheGameIsThereAgainAfterwards) {
    // Taken before going back, since the form can't be found afterwards. The reference turns false
    // once the stage is destroyed.
    const Ref<Object> stage(Form().Stage());
    auto* panel = runtime::UIExtension::GetUIGroupRootTransform(runtime::EUIGroupName::Panel);
    EXPECT_EQ(CanvasGroup::Above(*panel).opacity, 0);
    Press("Btn_Back");
    EXPECT_FALSE(stage);
    EXPECT_EQ(CanvasGroup::Above(*panel).opacity, 1);
    // The log reaches back to the loading of the game, so this covers the whole test.
    EXPECT_EQ(Logged("ERROR"), 0);
}
