/*
 * Plays the start of the game against a local update server, from the launch to the entry into the
 * game or to a dialog. Each test publishes an offer of tables, modules and assets, starts the
 * program in one of its resource modes, and compares the text that it stops with. The fixture
 * keeps the player's folder across several starts, so a test can see what an earlier run left
 * behind. The game itself is replaced by a coroutine that notes its entry and behaves according to
 * the content of one table. That content and one asset show which version is in use.
 */
#include "boot/launch/Launch.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "boot/launch/GameEntryMain.h"
#include "boot/launch/GameModule.h"
#include "boot/launch/LaunchTexts.h"
#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/updates/AssembliesComponent.h"
#include "boot/updates/TableConfigComponent.h"
#include "boot/updates/WholeVersion.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/net/Address.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Remote.h"
#include "support/UpdateServer.h"

using namespace boot;
using engine::Files;
using engine::Program;
using engine::Remote;
using engine::ResourceMode;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using namespace std::string_literals;

namespace {

constexpr const char* Table = "zorv_tbcard";
constexpr const char* Sound = "Assets/Zorv/new.txt";
constexpr const char* Dialog = "UIInitRootForm/Trans_UIDialogForm";

// Asks the table list of the running application where the file lies, so the answer changes with
// the update in use. Without an entry in the list it is "none".
std::string TableInUse() {
    const auto info = GameEntryMain::TableConfig().FindConfigInfoByName(Table + std::string(".bytes"));
    return info ? Files::Read(info->LocalPath()) : "none";
}

/// The game behind the launch: notes with which modules it was entered. Some tables keep it from its menu.
constexpr const char *Unreadable = "unreadable table", *Endless = "endless table";
std::vector<std::vector<std::string>> Entered;
// The table is read first because its content decides how the game behaves. Unreadable throws
// before anything is noted, so GoOn sees no entry and waits for a dialog. Endless is noted as an
// entry but never calls WholeVersion::Keep, like a game that was entered and didn't reach its
// menu. Any other content keeps the version.
engine::Task<> Enter(std::vector<std::string> modules) {
    const std::string table = TableInUse();
    if (table == Unreadable) throw engine::Error("The table can't be read");
    Entered.push_back(std::move(modules));
    if (table != Endless) WholeVersion::Keep();
    co_return;
}
const GameModule Main("HotfixFramework.Runtime", {{"AppMain.Entrance", &Enter}});
const GameModule Business("HotfixBusiness"), Other("Other");

// One new thing of each kind, so an update has to bring together the table list, the module list
// and the assets.
Offer NewerOffer() {
    Offer offer;
    offer.AddTable(Table, "new table");
    offer.AddModule("HotfixBusiness.dll", "HotfixBusiness.dll 2");
    offer.AddAsset(Sound, "new sound");
    return offer;
}

class LaunchTest : public testing::Test {
protected:
    LaunchTest() { Program::SetPersistentFolder(folder); }
    // The connection is a switch outside the application, so a test that unplugged it would leave
    // the next one offline. The application ends before its folder is taken away and deleted.
    ~LaunchTest() override {
        engine::Unplug(false);
        app.reset();
        Program::SetPersistentFolder("");
        Files::Delete(folder);
    }

    // A new server replaces the old one and its record of requests, so Requests() counts from the
    // latest Publish.
    void Publish(const Offer& offer) { server.emplace(offer); }

    /// A new run of the program, until it stands in the game or asks the player something, or ends.
    std::string Start(ResourceMode mode) {
        // The old application ends before the entries are cleared, so nothing from the last run
        // can pass for an entry of this one. The player's folder stays, which makes this a restart
        // and not a new installation.
        app.reset();
        Entered.clear();
        app.emplace(engine::Application::Options{});
        // Mode, language and server address belong to the new application and have to be set
        // before Begin starts the work. Without a published server the address stays as it is.
        GameEntryMain::Resource().mode = mode;
        GameEntryMain::Localization().Language = language;
        if (server) ZorvSettingsUtils::ResourcesArea().InnerResourceSourceUrl = server->Address();
        Launch::Begin();
        return GoOn();
    }
    /// Nobody waits longer than half a minute.
    std::string GoOn() {
        // Runs at most 30 * 60 = 1800 frames, half a minute at 60 a second. An end of the program
        // is looked for first, then an entry into the game, then a dialog. If none comes the
        // result is "stands still", which one test expects.
        for (int i = 0; i < 30 * 60; ++i) {
            if (!app->Frame()) return "ended";
            if (!Entered.empty()) return "game";
            if (Remote::Find(Dialog)) return Remote::Read(std::string(Dialog) + "/TxtM_Content");
        }
        return "stands still";
    }
    std::string Press(const std::string& button) {
        for (int i = 0; i < 60; ++i) app->Frame();  // a button that was just pressed rests for a while
        Remote::Press(std::string(Dialog) + "/" + button);
        // The dialog needs a few frames to go away after the press. Without them GoOn could find
        // the same dialog and return its text as if it were a new one.
        for (int i = 0; i < 3; ++i) {
            if (!app->Frame()) return "ended";
        }
        return GoOn();
    }
    std::string SoundInUse() {
        auto& resources = GameEntryMain::Resource();
        if (!resources.Exists(Sound)) return "none";
        return resources.Need<engine::TextAsset>(Sound)->text;
    }
    int Requests() const { return static_cast<int>(server->Seen().size()); }

    const std::string folder = std::string(std::getenv("TEST_TMPDIR")) + "/player";
    engine::Language language = engine::Language::ChineseSimplified;
    std::optional<UpdateServer> server;
    std::optional<engine::Application> app;
};

}  // namespace

TEST_F(LaunchTest, TheInstalledProgramAsksNoServer) {
    // The server does have something newer, so a count of 0 requests at the end shows that nobody
    // asked, not that there was nothing to fetch.
    Publish(NewerOffer());
    for (const ResourceMode mode : {ResourceMode::Package, ResourceMode::Editor}) {
        EXPECT_EQ(Start(mode), "game");
        EXPECT_THAT(Entered.front(), ElementsAre("HotfixBusiness", "HotfixFramework.Runtime"));
        app->Frame();
        // Start stops at the first entry, and one more frame brings the second.
        EXPECT_EQ(Entered.size(), 2u) << "the game is entered in each frame until it takes over";
    }
    EXPECT_EQ(Requests(), 0);
}

TEST_F(LaunchTest, AnInstallationThatLacksSomethingSaysSo) {
    // The copy of the installation lies in the player's folder, so the fixture deletes it too. Its
    // lists can be damaged without touching the real data.
    const std::string whole = Program::DataFolder(), broken = folder + "/installed";
    const std::string lists[] = {"/Package/TableConfig/ConfigVersion.xml",
                                 "/Package/TolvaneAssemblies/AssembliesVersion.dat"};
    for (const char* part : {"/Package", "/Resources", "/art", "/fonts", "/ui"}) {
        std::filesystem::create_directories(broken + part);
        std::filesystem::copy(whole + part, broken + part, std::filesystem::copy_options::recursive);
    }
    Program::SetDataFolder(broken);
    struct Case {
        const char *tables, *modules, *end;  // null: as it was built, empty: missing
    };
    // A missing list of tables stops the launch, a missing list of modules doesn't. An empty array
    // in the latter's place is read and then refused.
    for (const Case& each : {
             Case{nullptr, nullptr, "game"},
             Case{"", nullptr, "The package has no TableConfig/ConfigVersion.xml"},
             Case{"<Root version='1'><Fi", nullptr, "解析配置文件出错"},
             Case{nullptr, "", "game"},
             Case{nullptr, "[]", "The resolved format is not correct. Please reset build assets."},
         }) {
        const char* instead[] = {each.tables, each.modules};
        for (int i = 0; i < 2; ++i) {
            // Both lists are written anew for each case, so the damage of the case before is
            // undone. In the third case, for example, the tables get the broken XML and the
            // modules their original text.
            Files::Delete(broken + lists[i]);
            const std::string text = instead[i] ? instead[i] : Files::Read(whole + lists[i]);
            if (!text.empty()) Files::Write(broken + lists[i], text);
        }
        const std::string end = Start(ResourceMode::Package);
        EXPECT_THAT(end, HasSubstr(each.end));
        if (end == "game") continue;
        EXPECT_EQ(Press("Btn_Sure"), "ended");
    }
    // The application ends before the data folder goes back to the usual one, so it never runs
    // with a folder that changes under it.
    app.reset();
    Program::SetDataFolder("");
}

TEST_F(LaunchTest, FetchesWhatIsNewerOnceAndKeepsIt) {
    Publish(Offer());
    EXPECT_EQ(Start(ResourceMode::Updatable), "game") << "nothing is newer";
    // Remembered because a rejected update has to fall back to exactly this content.
    const std::string packaged = TableInUse();

    Publish(NewerOffer());
    EXPECT_THAT(Start(ResourceMode::Updatable), HasSubstr("更新文件大小1.04 KB"));
    EXPECT_EQ(Press("Btn_Sure"), "game");
    EXPECT_EQ(TableInUse(), "new table");
    EXPECT_EQ(SoundInUse(), "new sound");

    // The same offer on a new server: the count starts at 0, and reaching the game without a
    // question shows that the files from the last run were recognized.
    Publish(NewerOffer());
    EXPECT_EQ(Start(ResourceMode::Updatable), "game") << "all is here";
    EXPECT_EQ(SoundInUse(), "new sound");
    EXPECT_EQ(Requests(), 3) << "only the lists";

    engine::Unplug(true);
    EXPECT_EQ(Start(ResourceMode::Updatable), "game");
    EXPECT_EQ(TableInUse(), "new table");
    EXPECT_EQ(SoundInUse(), "new sound");
    EXPECT_EQ(Requests(), 3);

    // All of it or nothing: a table could name an asset that isn't there.
    const std::string fetched = GameEntryMain::TableConfig().FindConfigInfoByName("zorv_tbcard.bytes")->LocalPath();
    // One fetched table is damaged while the connection is still unplugged, so it can't be fetched
    // again. The sound file is intact, yet it must disappear with the table.
    Files::Write(fetched, "damaged");
    EXPECT_EQ(Start(ResourceMode::Updatable), "game");
    EXPECT_EQ(TableInUse(), packaged);
    EXPECT_EQ(SoundInUse(), "none");

    // With the old content back the update counts again, so the fallback neither deleted its files
    // nor ruled it out for good.
    Files::Write(fetched, "new table");
    EXPECT_EQ(Start(ResourceMode::Updatable), "game");
    EXPECT_EQ(TableInUse(), "new table");
    const std::string whole = folder + "/Updates/WholeVersion.json";
    std::string text = Files::Read(whole);
    // The record of the update holds the version of the program that fetched it. Putting 0.0.1 in
    // its place makes the files belong to another program, and the packaged ones are used though
    // nothing else changed.
    text.replace(text.find(Program::Version()), Program::Version().size(), "0.0.1");
    Files::Write(whole, text);
    EXPECT_EQ(Start(ResourceMode::Updatable), "game");
    EXPECT_EQ(TableInUse(), packaged) << "the program that fetched them was another one";
}

TEST_F(LaunchTest, AnUpdateThatComesToNoEndChangesNothing) {
    Publish(NewerOffer());
    Start(ResourceMode::Updatable);
    EXPECT_EQ(Press("Btn_Sure"), "game");
    // The files of the first update, kept to check at the end that the second one clears them
    // away.
    const auto first = Files::List(folder + "/Updates/Files");

    Offer second;
    second.AddTable(Table, "newest table");
    second.AddAsset(Sound, "newest sound");
    second.AddAsset("Assets/Zorv/more.txt", "more");
    // Makes the server answer 500 to paths that begin with the given text and leaves the others
    // alone. It changes the offer, so it has to be called before Publish.
    const auto trouble = [&second](const char* where) {
        second.trouble = [where](const std::string& path, int) -> std::optional<TestServer::Answer> {
            if (path.starts_with(where)) return TestServer::Answer{.status = 500};
            return std::nullopt;
        };
    };
    // The first three break the update at different points: the version, the list, and one asset
    // among others that arrive. No path begins with "cancelled", so there the server works and the
    // player declines instead.
    for (const char* where : {"/ResourceVersion.txt", "/ResourceList", "/Assets/Zorv/more", "cancelled"}) {
        trouble(where);
        Publish(second);
        std::string end = Start(ResourceMode::Updatable);
        // The s makes this a comparison of text; two plain literals would be compared by address.
        if (end.starts_with("更新文件大小")) end = Press(where == "cancelled"s ? "Btn_Cancel" : "Btn_Sure");
        EXPECT_NE(end, "game");
        // Unplugged, the next start can use nothing but what is on the disk. It must find the
        // first update whole, even where parts of the second were already fetched.
        engine::Unplug(true);
        EXPECT_EQ(Start(ResourceMode::Updatable), "game");
        EXPECT_EQ(TableInUse(), "new table") << where;
        EXPECT_EQ(SoundInUse(), "new sound") << where;
        engine::Unplug(false);
    }

    // No path begins with "nowhere", so this time the update succeeds, on top of whatever the
    // failed attempts left.
    trouble("nowhere");
    Publish(second);
    Start(ResourceMode::Updatable);
    EXPECT_EQ(Press("Btn_Sure"), "game");
    for (const bool unplugged : {false, true}) {
        engine::Unplug(unplugged);
        EXPECT_EQ(Start(ResourceMode::Updatable), "game");
        EXPECT_EQ(TableInUse(), "newest table");
        EXPECT_EQ(SoundInUse(), "newest sound");
    }
    for (const std::string& file : first) EXPECT_FALSE(Files::Exists(file)) << "nobody needs the older version";
}

TEST_F(LaunchTest, AnUpdateWithoutAWayToTheMenuGivesWayToTheLastOneThatHadIt) {
    // Publishes an offer with the given table, accepts the question and returns what the launch
    // comes to.
    const auto update = [this](const char* table) {
        Offer offer = NewerOffer();
        offer.AddTable(Table, table);
        Publish(offer);
        EXPECT_THAT(Start(ResourceMode::Updatable), HasSubstr("更新文件大小"));
        return Press("Btn_Sure");
    };
    Publish(Offer());
    Start(ResourceMode::Updatable);
    // Two rounds, because the version to fall back to differs: in the first it is the packaged
    // table, in the second the update called "new table" that the first round ended with.
    for (std::string last = TableInUse(); const char* next : {"new table", "newest table"}) {
        // An update that throws on entry is given up at once: the next start already uses the last
        // good one.
        EXPECT_THAT(update(Unreadable), HasSubstr("更新无法使用"));
        EXPECT_EQ(Start(ResourceMode::Updatable), "game");
        EXPECT_EQ(TableInUse(), last) << "starting it again helps";

        EXPECT_EQ(update(Endless), "game");
        // The entry within update was the first start with this table, so these are the second and
        // third. All three pass without Keep being called, and the table stays in use.
        for (int starts = 2; starts <= 3; ++starts) {
            EXPECT_EQ(Start(ResourceMode::Updatable), "game");
            EXPECT_EQ(TableInUse(), Endless) << "perhaps the player only closed the window";
        }
        // From the fourth start on the last good version is back. The server still offers the
        // endless table, yet the launch neither asks about it nor takes it again, online or not.
        for (const bool unplugged : {false, true, false}) {
            engine::Unplug(unplugged);
            EXPECT_EQ(Start(ResourceMode::Updatable), "game");
            EXPECT_EQ(TableInUse(), last);
        }
        EXPECT_EQ(update(next), "game");
        EXPECT_EQ(TableInUse(), next);
        last = next;
    }
}

TEST_F(LaunchTest, OnlyTheBaseGroupIsFetchedAndMissed) {
    Offer offer = NewerOffer();
    offer.AddModule("Other.dll", "Other.dll 2");
    const std::string group = R"("GroupName":"BaseAssets")";
    // Moves the first module entry that names the base group into another group. The launch still
    // has to reach the game, with and without a connection, so no file outside the base group may
    // be required.
    offer.modules.replace(offer.modules.find(group), group.size(), R"("GroupName":"Extra")");
    Publish(offer);
    Start(ResourceMode::Updatable);
    EXPECT_EQ(Press("Btn_Sure"), "game");
    engine::Unplug(true);
    EXPECT_EQ(Start(ResourceMode::Updatable), "game");
    EXPECT_EQ(TableInUse(), "new table");
    EXPECT_EQ(SoundInUse(), "new sound");
}

TEST_F(LaunchTest, StartsWithoutAConnectionFromTheFirstTime) {
    // No server was published and the player's folder holds no update, so the game can only come
    // from the package.
    engine::Unplug(true);
    EXPECT_EQ(Start(ResourceMode::Updatable), "game");
    EXPECT_THAT(TableInUse(), Not("none"));
}

TEST_F(LaunchTest, ShowsHowFarTheDownloadIsAndCanBeClosedMeanwhile) {
    Offer offer;
    // The three sizes make 6000 bytes, which the question shows as 5.86 KB.
    for (const int size : {1000, 2000, 3000}) {
        offer.AddAsset("Assets/Zorv/" + std::to_string(size) + ".txt", std::string(size, 'x'));
    }
    offer.trouble = [](const std::string& path, int) -> std::optional<TestServer::Answer> {
        if (!path.starts_with("/Assets")) return std::nullopt;
        // The size is read back from the path. std::stoi stops at the first character that isn't a
        // digit, so "1000.txt" gives 1000.
        const int size = std::stoi(path.substr(std::string("/Assets/Zorv/").size()));
        // The small files come after 1 and 2 seconds, the last after 9. That yields the texts
        // below: 1000 bytes in the first second, then 3000 in all (2.93 KB) at 2000 a second (1.95
        // KB), then a pause at 0.
        return TestServer::Answer{.body = std::string(size, 'x'), .afterMilliseconds = size < 3000 ? size : 9000};
    };
    Publish(offer);
    EXPECT_THAT(Start(ResourceMode::Updatable), HasSubstr("5.86 KB"));
    for (int i = 0; i < 60; ++i) app->Frame();
    // Pressed directly, because Press would run on to the next dialog or the game and skip the
    // states in between.
    Remote::Press(std::string(Dialog) + "/Btn_Sure");
    const std::string tip = "UIInitRootForm/TxtM_Tips";
    for (const char* expected :
         {"1000 Bytes/5.86 KB  当前下载速度每秒1000 Bytes", "2.93 KB/5.86 KB  当前下载速度每秒1.95 KB",
          "2.93 KB/5.86 KB  当前下载速度每秒0 Bytes"}) {
        EXPECT_TRUE(app->FrameUntil([&] { return Remote::Find(tip) && Remote::Read(tip).starts_with(expected); }, 130))
            << expected;
    }
    // Quitting in the middle of the download has to end the program with code 0 and without
    // entering the game.
    app->Quit();
    EXPECT_FALSE(app->Frame());
    EXPECT_EQ(app->ExitCode(), 0);
    EXPECT_TRUE(Entered.empty());
}

TEST_F(LaunchTest, AServerThatIsGoneIsToldSoonHoweverManyFilesAreMissing) {
    Offer offer;
    for (int i = 0; i < 50; ++i) offer.AddAsset("Assets/Zorv/" + std::to_string(i) + ".txt", "x");
    // An empty body where one byte was promised, so each asset counts as failed although the
    // server answers.
    offer.trouble = [](const std::string& path, int) -> std::optional<TestServer::Answer> {
        if (path.starts_with("/Assets")) return TestServer::Answer{.body = ""};
        return std::nullopt;
    };
    Publish(offer);
    Start(ResourceMode::Updatable);
    const int lists = Requests();
    // The measured time includes the 60 frames that Press waits before it touches the button.
    const double begun = app->Clock().Time();
    EXPECT_THAT(Press("Btn_Sure"), HasSubstr("当前网络不可用"));
    EXPECT_NEAR(app->Clock().Time() - begun, 6, 1) << "three pauses, in which a short gap in the connection may pass";
    // Further frames with the dialog open would reveal downloads that are still being tried.
    // Twelve requests for 50 missing files show that the launch gives up early and doesn't work
    // through them all.
    for (int i = 0; i < 200; ++i) app->Frame();
    EXPECT_EQ(Requests() - lists, 3 * 4) << "nothing goes on behind the dialog";
}

TEST_F(LaunchTest, SpeaksEnglishToo) {
    // Set before Start, which hands it to the new application.
    language = engine::Language::English;
    Publish(NewerOffer());
    EXPECT_THAT(Start(ResourceMode::Updatable), HasSubstr("an update of 1.04 KB"));
    const auto texts = ZorvSettingsUtils::GetSingletonAssetsByResources<LaunchTexts>("Settings/LaunchTexts");
    for (const auto& [chinese, english] : texts->English) {
        // A translation needs as many placeholders as its original, or values would be lost or
        // missing when the text is filled in.
        EXPECT_EQ(std::ranges::count(chinese, '{'), std::ranges::count(english, '{')) << english;
    }
}

TEST_F(LaunchTest, TheQuestionIsAnsweredByButtonsKeysAndGamepads) {
    Publish(NewerOffer());
    Start(ResourceMode::Updatable);
    EXPECT_EQ(Press("Btn_Cancel"), "ended");

    const auto wait = [this](int frames) {
        while (frames--) app->Frame();
    };
    Start(ResourceMode::Updatable);
    // The key comes as soon as the dialog is found and must be ignored. After about 25 frames the
    // same key quits.
    Remote::PressKey(engine::Key::Escape);
    wait(5);
    EXPECT_FALSE(app->HasQuit()) << "whoever pressed it hasn't read the question";
    wait(20);
    Remote::PressKey(engine::Key::Escape);
    EXPECT_TRUE(app->FrameUntil([&] { return app->HasQuit(); }, 5));
    Start(ResourceMode::Updatable);
    // Waits out the same rest before the gamepad's button, which accepts the question.
    wait(25);
    engine::Get<engine::Input>().PressPad(engine::PadButton::A);
    // Lets the dialog go away, so GoOn doesn't stop at it again.
    wait(2);
    EXPECT_EQ(GoOn(), "game");
}

TEST_F(LaunchTest, EachTroubleEndsInTheGameOrInADialogThatQuits) {
    // The silent answer takes an hour, far longer than GoOn waits, so the launch's own time limit
    // has to end the request.
    const TestServer::Answer missing{.status = 404}, page{.body = "<html>Please log in</html>"},
        silent{.afterMilliseconds = 3'600'000};
    // Here times says how many requests for the path get the bad answer before the right one
    // comes, and 99 means that it never comes. The last field is how often the launch should ask
    // in all.
    struct Case {
        const char* path;
        int times;
        TestServer::Answer answer;
        const char* end;
        int requests;  // for that path
    };
    // The cases hold pointers into these two strings, so they have to outlive the loop. They end
    // at the dot to match whatever the server puts after it.
    const std::string table = "/TableConfig/Datas/zorv_tbcard.", sound = "/Assets/Zorv/new.";
    // Version lists are asked for seven times, listed files four times and the resource list once.
    // So six misses of the table list still lead to the game at the seventh request, and three cut
    // tables ("new tabl", 8 bytes of 9) at the fourth.
    for (const Case& each : {
             Case{"/TableConfig/ConfigVersion.xml", 6, missing, "game", 7},
             Case{"/TableConfig/ConfigVersion.xml", 99, missing, "连不上服务器", 7},
             Case{"/TableConfig/ConfigVersion.xml", 99, silent, "服务器半天没有回应", 7},
             Case{"/TableConfig/ConfigVersion.xml", 99, page, "下载失败！请检查网络并重启游戏！！", 7},
             Case{"/TolvaneAssemblies/AssembliesVersion.dat", 99, page, "下载失败！请检查网络并重启游戏！！", 7},
             Case{"/TolvaneAssemblies/AssembliesVersion.dat", 99, {.body = "[]"}, "服务器的回答没法用", 7},
             Case{"/ResourceVersion.txt", 99, page, "下载失败！请检查网络并重启游戏！！", 7},
             Case{"/ResourceVersion.txt", 99, {.body = ""}, "服务器的回答没法用", 7},
             Case{"/ResourceList.", 99, silent, "对比版本号错误: '服务器半天没有回应'", 1},
             Case{"/ResourceList.", 99, page, "对比版本号错误: '服务器的回答没法用'", 1},
             Case{table.c_str(), 3, {.body = "new tabl"}, "game", 4},
             Case{table.c_str(), 99, {.body = "new tabl"}, "当前网络不可用", 4},
             Case{table.c_str(), 99, silent, "当前网络不可用", 4},
             Case{table.c_str(), 99, missing, "当前资源路径不存在", 4},
             Case{sound.c_str(), 99, missing, "当前资源路径不存在", 4},
             Case{"/TolvaneAssemblies/HotfixBusiness", 99, {.body = ""}, "当前网络不可用", 4},
         }) {
        SCOPED_TRACE(std::string(each.path) + " " + std::to_string(each.times) + " " + each.answer.body);
        // Each case begins without any earlier update, which could otherwise supply the files.
        Files::Delete(folder);
        Offer offer = NewerOffer();
        offer.trouble = [each](const std::string& path, int count) {
            // The count begins at 0, so with times = 3 the requests 0, 1 and 2 go wrong and the
            // fourth is answered properly.
            return path.starts_with(each.path) && count < each.times ? std::optional(each.answer) : std::nullopt;
        };
        Publish(offer);
        std::string end = Start(ResourceMode::Updatable);
        if (end.starts_with("更新文件大小")) end = Press("Btn_Sure");
        EXPECT_THAT(end, HasSubstr(each.end));
        EXPECT_EQ(std::ranges::count_if(server->Seen(),
                                        [&](const TestServer::Request& request) {
                                            return request.path.find(each.path) != std::string::npos;
                                        }),
                  each.requests);
        if (end == "game") continue;
        // In the dialogs after seven requests it is Btn_Cancel that ends the program, in the
        // others Btn_Sure.
        EXPECT_EQ(Press(each.requests == 7 ? "Btn_Cancel" : "Btn_Sure"), "ended");
        engine::Unplug(true);
        EXPECT_EQ(Start(ResourceMode::Updatable), "game") << "what stopped the launch must not spoil the next one";
        EXPECT_THAT(TableInUse(), Not("none"));
        engine::Unplug(false);
    }
}

TEST_F(LaunchTest, AFullDiskIsNotToldAsANetworkTrouble) {
    Publish(NewerOffer());
    std::filesystem::create_directories(folder + "/Updates/TableConfig");
    // On Linux, writing to /dev/full fails as if the disk had no space left. The link stands where
    // the download of the table list writes its partial file, so the very first list already meets
    // the error.
    std::filesystem::create_symlink("/dev/full", folder + "/Updates/TableConfig/ConfigVersion.xml.part");
    constexpr const char* Advice = "游戏的文件夹写不进去，请检查磁盘空间和权限。";
    EXPECT_EQ(Start(ResourceMode::Updatable), Advice);

    // A plain file in place of the folder makes it impossible to create anything below it. The
    // lists still arrive, so this trouble shows only after the question is accepted, with the same
    // advice.
    Files::Write(folder + "/Updates/Files", "a file where the folder should be");
    EXPECT_THAT(Start(ResourceMode::Updatable), HasSubstr("更新文件大小"));
    EXPECT_EQ(Press("Btn_Sure"), Advice);
}

TEST_F(LaunchTest, RefusesListsThatNameFilesElsewhere) {
    // Two names climb out of the folder, one of them only after a harmless start, and the third
    // has a backslash, which separates folders on some systems.
    for (const char* name : {"../evil", "a/../../../evil", "a\\b"}) {
        Offer tables = NewerOffer(), modules = NewerOffer(), assets = NewerOffer();
        tables.configs =
            "<Root version='new'><FileVersion name='x' file='x' hashCode='1' size='1' nameWithoutExtension='" +
            std::string(name) + "' extension='.bytes'/></Root>";
        modules.AddModule(name, "module");
        assets.AddAsset(name, "asset");
        // Each offer has the bad name in a different list. The launch must stop before it asks
        // about an update, so nothing of that name is fetched.
        for (const Offer& offer : {tables, modules, assets}) {
            Publish(offer);
            const std::string end = Start(ResourceMode::Updatable);
            EXPECT_TRUE(end.starts_with("下载失败") || end.starts_with("对比版本号错误")) << name << ": " << end;
        }
    }
}

TEST_F(LaunchTest, NoListedNameReachesThePlayersFiles) {
    // Names of files that the game itself keeps in the player's folder, now offered as assets.
    const std::string own[] = {"Settings.json", "DataType/HeroData_1.PersistenceData", "Updates/WholeVersion.json"};
    Offer offer;
    for (const std::string& name : own) {
        Files::Write(folder + "/" + name, "the player's");
        offer.AddAsset(name, "the server's");
    }
    Publish(offer);
    Start(ResourceMode::Updatable);
    EXPECT_EQ(Press("Btn_Sure"), "game");
    EXPECT_EQ(GameEntryMain::Resource().Need<engine::TextAsset>(own[0])->text, "the server's") << "as an asset";
    // Compared with the server's text and not with the player's, because the launch writes
    // WholeVersion.json itself after an update.
    for (const std::string& name : own) EXPECT_NE(Files::Read(folder + "/" + name), "the server's") << name;
}

TEST_F(LaunchTest, LoadsModulesAndTheirMetadata) {
    Offer offer;
    offer.AddModule("Merged.dll", "0123456789abcdefghij");
    // Fills the last empty array of the module list with named ranges of Merged.dll. Both ends are
    // included: 0 to 9 is "0123456789" and 10 to 19 is "abcdefghij". The range "long" ends at 20,
    // one past the last of the 20 bytes.
    offer.modules.replace(offer.modules.rfind("[]"), 2, R"([{"Name": "a", "StartPosition": 0, "EndPosition": 9},
        {"Name": "b", "StartPosition": 10, "EndPosition": 19}, {"Name": "long", "StartPosition": 10, "EndPosition": 20}])");
    Publish(offer);

    // Drives a load to its end and turns it into one text, either the modules with their bytes or
    // the message of the error, so that all cases can be compared alike.
    const auto outcome = [this](engine::Task<AssembliesComponent::Modules> load) -> std::string {
        EXPECT_TRUE(app->FrameUntil([&load] { return load.Done(); }, 20));
        try {
            std::string all;
            for (const auto& [name, bytes] : load.Result()) all += name + ": " + bytes + "\n";
            return all;
        } catch (const engine::Error& why) {
            return why.what();
        }
    };
    struct Case {
        ResourceMode mode;
        bool isMetadata;
        std::vector<std::string> settings;  // the modules that these name
        std::string outcome;
    };
    const std::string version = Program::Version();
    const ResourceMode packaged = ResourceMode::Package, downloaded = ResourceMode::Updatable;
    // Names that no list knows are skipped without an error, and the results come in the order of
    // the settings, as "b" before "a" shows.
    for (const Case& each : {
             Case{packaged, false, {}, ""},
             Case{packaged,
                  false,
                  {"HotfixFramework.Runtime.dll", "unlisted", "HotfixBusiness.dll"},
                  "HotfixFramework.Runtime.dll: HotfixFramework.Runtime.dll " + version +
                      "\nHotfixBusiness.dll: HotfixBusiness.dll " + version + "\n"},
             Case{packaged, true, {}, ""},
             Case{packaged, true, {"a"}, "File not find! 文件名为Merged.dll"},
             Case{downloaded, false, {"Merged.dll"}, "Merged.dll: 0123456789abcdefghij\n"},
             Case{downloaded, true, {"b", "unlisted", "a"}, "b: abcdefghij\na: 0123456789\n"},
             Case{downloaded, true, {"a", "long"}, "Merged.dll has no such bytes for long"},
         }) {
        // Only the first start in the updatable mode has something to ask; the later ones find the
        // update on the disk.
        if (Start(each.mode) != "game") {
            EXPECT_EQ(Press("Btn_Sure"), "game");
        }
        auto& settings = ZorvSettingsUtils::ZorvTolvaneSettings();
        auto& modules = GameEntryMain::Assemblies();
        // Both settings get the same names, and the case decides which of the two loads reads
        // them.
        settings.HotUpdateAssemblies.clear();
        for (const std::string& name : each.settings) settings.HotUpdateAssemblies.push_back({"BaseAssets", name});
        settings.AOTMetaAssemblies = each.settings;
        EXPECT_EQ(outcome(each.isMetadata ? modules.LoadMetadataForAOTAssembly()
                                          : modules.LoadHotUpdateAssembliesByGroupName("BaseAssets")),
                  each.outcome);
    }
    // The list still names the file after it is deleted, so the load fails at reading it. The
    // message has to carry the local address as well as the reason.
    Files::Delete(GameEntryMain::Assemblies().FindAssemblyInfoByName("Merged.dll")->LocalPath());
    EXPECT_THAT(outcome(GameEntryMain::Assemblies().LoadMetadataForAOTAssembly()),
                AllOf(HasSubstr("Load assembly 'file://"), HasSubstr("404 Not Found")));
}

TEST_F(LaunchTest, AProgramThatIsTooOldGoesNoFurther) {
    Offer offer;
    // The version file demands a newer program, so the launch stops at a dialog instead of
    // offering an update.
    offer.version = R"({"ForceUpdateGame": true, "LatestGameVersion": "9.9"})";
    Publish(offer);
    EXPECT_EQ(Start(ResourceMode::Updatable), "游戏发布新版本啦，请更新游戏！");
    // After Btn_Sure the program neither quits nor asks again nor enters the game, so GoOn runs
    // through all its frames.
    EXPECT_EQ(Press("Btn_Sure"), "stands still") << "the player reads the page of the new one";
    EXPECT_EQ(Start(ResourceMode::Updatable), "游戏发布新版本啦，请更新游戏！");
    EXPECT_EQ(Press("Btn_Cancel"), "ended");

    // The demand names the version that is already running, so it no longer stops the launch. It
    // goes on to compare the assets and fails there.
    offer.version = R"({"ForceUpdateGame": true, "LatestGameVersion": ")" + Program::Version() + "\"}";
    Publish(offer);
    EXPECT_THAT(Start(ResourceMode::Updatable), HasSubstr("对比版本号错误")) << "it has no list of the assets";
}
