#include "boot/Launch.h"

#include <gmock/gmock.h>

#include <atomic>

#include "boot/AssembliesComponent.h"
#include "boot/GameEntryMain.h"
#include "boot/GameModule.h"
#include "boot/TableConfigComponent.h"
#include "boot/VersionInfo.h"
#include "boot/ZorvSettingsUtils.h"
#include "engine/assets/ResourceUpdates.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"
#include "engine/files/Program.h"
#include "engine/net/Address.h"
#include "engine/ui/Remote.h"
#include "support/TestServer.h"

using namespace boot;
using engine::Files;
using engine::Program;
using engine::Remote;
using engine::ResourceMode;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

constexpr const char* Table = "zorv_tbcard";
constexpr const char* Sound = "Assets/Zorv/new.txt";
constexpr const char* Dialog = "UIInitRootForm/Trans_UIDialogForm";

/// The game behind the launch: notes with which modules it was entered.
std::vector<std::vector<std::string>> Entered;
engine::Task<> Enter(std::vector<std::string> modules) {
    Entered.push_back(std::move(modules));
    co_return;
}
const GameModule Main("HotfixFramework.Runtime", {{"AppMain.Entrance", &Enter}});
const GameModule Business("HotfixBusiness"), Other("Other");

/// What a server offers: at first just what the package has.
struct Offer {
    std::string table = "new table", sound = "new sound", module = "HotfixBusiness.dll 2";
    std::string configs, modules, resources, version;
    TestServer::Files files;
    /// Answers a request in another way; the count is that of earlier requests for the same path.
    std::function<std::optional<TestServer::Answer>(const std::string& path, int count)> trouble;

    static std::string Packaged(const std::string& path) { return Files::Read(Program::ReadOnlyFolder() + "/" + path); }

    explicit Offer(bool isNewer) {
        configs = Packaged("TableConfig/ConfigVersion.xml");
        modules = Packaged("TolvaneAssemblies/AssembliesVersion.dat");
        resources = R"({"Version": 3, "Groups": {"BaseAssets": []}})";
        if (isNewer) {
            configs = "<Root version='new'><FileVersion name='zorv_tbcard.bytes' file='zorv_tbcard.bytes' hashCode='" +
                      Hash(table) + "' size='3' nameWithoutExtension='zorv_tbcard' extension='.bytes'/></Root>";
            files["/TableConfig/Datas/zorv_tbcard." + Hash(table) + ".bytes"] = table;
            const std::string packed = engine::Pack(module);
            modules = R"([{"Name": "HotfixBusiness.dll", "GroupName": "BaseAssets", "HashCode": 5, "CompressedHashCode": )" +
                      Hash(packed) + R"(, "CompressedLength": 24}])" + AssemblyFileData::GetSeparator() + "[]";
            files["/TolvaneAssemblies/HotfixBusiness.dll.5.bytes"] = packed;
            resources = R"({"Version": 4, "Groups": {"BaseAssets": [{"Name": "Assets/Zorv/new.txt", "Length": 9, "HashCode": )" +
                        Hash(sound) + "}]}}";
            files["/Assets/Zorv/new." + Hash(sound) + ".txt"] = sound;
        }
    }
    static std::string Hash(const std::string& bytes) { return std::to_string(engine::Crc32(bytes)); }

    /// Everything under its path on the server.
    TestServer::Files All() const {
        TestServer::Files all = files;
        const std::string packed = engine::Pack(resources);
        VersionInfo info;
        info.LatestGameVersion = "9.9";
        info.InternalResourceVersion = static_cast<int>(engine::Json::Parse(resources)["Version"].AsInt());
        info.VersionListLength = static_cast<int>(resources.size());
        info.VersionListHashCode = engine::Crc32(resources);
        info.VersionListZipLength = static_cast<int>(packed.size());
        info.VersionListZipHashCode = engine::Crc32(packed);
        all["/TableConfig/ConfigVersion.xml"] = configs;
        all["/TolvaneAssemblies/AssembliesVersion.dat"] = modules;
        all["/ResourceVersion.txt"] = version.empty() ? engine::ToJson(info).Write() : version;
        all["/" + engine::ResourceUpdates::PackedListPath(info.VersionListZipHashCode)] = packed;
        return all;
    }
};

class LaunchTest : public testing::Test {
protected:
    LaunchTest() { Program::SetPersistentFolder(folder); }
    ~LaunchTest() override {
        engine::Unplug(false);
        app.reset();
        Program::SetPersistentFolder("");
        Files::Delete(folder);
    }

    void Publish(Offer offer) {
        auto files = std::make_shared<TestServer::Files>(offer.All());
        auto asked = std::make_shared<std::map<std::string, int>>();
        auto lock = std::make_shared<std::mutex>();
        server.emplace([=, trouble = offer.trouble](const TestServer::Request& request) -> TestServer::Answer {
            const std::scoped_lock hold(*lock);
            const std::string root = "/Default0/Linux", path = request.path.substr(root.size());
            const int count = (*asked)[path]++;
            if (const auto answer = trouble ? trouble(path, count) : std::nullopt) return *answer;
            const auto found = files->find(path);
            if (found == files->end()) return {.status = 404};
            return {.body = found->second};
        });
    }

    /// A new run of the program, until it stands in the game or asks the player something, or ends.
    std::string Start(ResourceMode mode) {
        app.reset();
        Entered.clear();
        app.emplace(engine::Application::Options{});
        GameEntryMain::Resource().mode = mode;
        if (server) ZorvSettingsUtils::ResourcesArea().InnerResourceSourceUrl = server->Address();
        Launch::Begin();
        return GoOn();
    }
    std::string GoOn() {
        for (int i = 0; i < 400; ++i) {
            if (!app->Frame()) return "ended";
            if (!Entered.empty()) return "game";
            if (Remote::Find(Dialog)) return Remote::Read(std::string(Dialog) + "/TxtM_Content");
        }
        return "stands still";
    }
    std::string Press(const std::string& button) {
        for (int i = 0; i < 60; ++i) app->Frame();  // a button that was just pressed rests for a while
        Remote::Press(std::string(Dialog) + "/" + button);
        for (int i = 0; i < 3; ++i) {
            if (!app->Frame()) return "ended";
        }
        return GoOn();
    }
    static std::string TableInUse() {
        const auto info = GameEntryMain::TableConfig().FindConfigInfoByName(Table + std::string(".bytes"));
        return info ? Files::Read(info->LocalPath()) : "none";
    }
    std::string SoundInUse() {
        auto& resources = GameEntryMain::Resource();
        if (!resources.Exists(Sound)) return "none";
        return resources.Need<engine::TextAsset>(Sound)->text;
    }
    int Requests() const { return static_cast<int>(server->Seen().size()); }

    const std::string folder = std::string(std::getenv("TEST_TMPDIR")) + "/player";
    std::optional<TestServer> server;
    std::optional<engine::Application> app;
};

}  // namespace

TEST_F(LaunchTest, TheInstalledProgramAsksNoServer) {
    Publish(Offer(true));
    for (const ResourceMode mode : {ResourceMode::Package, ResourceMode::Editor}) {
        EXPECT_EQ(Start(mode), "game");
        EXPECT_THAT(Entered.front(), ElementsAre("HotfixBusiness", "HotfixFramework.Runtime"));
        app->Frame();
        EXPECT_EQ(Entered.size(), 2u) << "the game is entered in each frame until it takes over";
    }
    EXPECT_EQ(Requests(), 0);
}

TEST_F(LaunchTest, FetchesWhatIsNewerOnceAndKeepsIt) {
    Publish(Offer(false));
    EXPECT_EQ(Start(ResourceMode::Updatable), "game") << "nothing is newer";
    const std::string packaged = TableInUse();

    Publish(Offer(true));
    EXPECT_THAT(Start(ResourceMode::Updatable), HasSubstr("更新文件大小3.03 KB"));
    EXPECT_EQ(Press("Btn_Sure"), "game");
    EXPECT_EQ(TableInUse(), "new table");
    EXPECT_EQ(SoundInUse(), "new sound");

    Publish(Offer(true));
    EXPECT_EQ(Start(ResourceMode::Updatable), "game") << "all is here";
    EXPECT_EQ(SoundInUse(), "new sound");
    EXPECT_EQ(Requests(), 3) << "only the lists";

    engine::Unplug(true);
    EXPECT_EQ(Start(ResourceMode::Updatable), "game");
    EXPECT_EQ(TableInUse(), "new table");
    EXPECT_EQ(SoundInUse(), "new sound");
    EXPECT_EQ(Requests(), 3);

    Files::Write(folder + "/TableConfig/Datas/zorv_tbcard.bytes", "damaged");
    EXPECT_EQ(Start(ResourceMode::Updatable), "game");
    EXPECT_EQ(TableInUse(), packaged);
}

TEST_F(LaunchTest, StartsWithoutAConnectionFromTheFirstTime) {
    engine::Unplug(true);
    EXPECT_EQ(Start(ResourceMode::Updatable), "game");
    EXPECT_THAT(TableInUse(), Not("none"));
}

TEST_F(LaunchTest, ARefusedUpdateEndsTheProgram) {
    Publish(Offer(true));
    Start(ResourceMode::Updatable);
    EXPECT_EQ(Press("Btn_Cancel"), "ended");
}

TEST_F(LaunchTest, EachTroubleEndsInTheGameOrInADialogThatQuits) {
    const TestServer::Answer missing{.status = 404}, page{.body = "<html>Please log in</html>"};
    struct Case {
        const char* path;
        int times;
        TestServer::Answer answer;
        const char* end;
        int requests;  // for that path
    };
    const std::string table = "/TableConfig/Datas/zorv_tbcard.", sound = "/Assets/Zorv/new.";
    for (const Case& each : {
             Case{"/TableConfig/ConfigVersion.xml", 6, missing, "game", 7},
             Case{"/TableConfig/ConfigVersion.xml", 99, missing, "HTTP/1.1 404 Not Found", 7},
             Case{"/TableConfig/ConfigVersion.xml", 99, page, "下载失败！请检查网络并重启游戏！！", 7},
             Case{"/TolvaneAssemblies/AssembliesVersion.dat", 99, page, "下载失败！请检查网络并重启游戏！！", 7},
             Case{"/TolvaneAssemblies/AssembliesVersion.dat", 99, {.body = "[]"}, "The file arrived damaged", 7},
             Case{"/ResourceVersion.txt", 99, page, "下载失败！请检查网络并重启游戏！！", 7},
             Case{"/ResourceVersion.txt", 99, {.body = ""}, "Received no data in response", 7},
             Case{"/ResourceList.", 99, page, "对比版本号错误: 'The file arrived damaged'", 1},
             Case{table.c_str(), 3, {.body = "new tabl"}, "game", 4},
             Case{table.c_str(), 99, {.body = "new tabl"}, "当前网络不可用", 4},
             Case{table.c_str(), 99, missing, "当前资源路径不存在", 4},
             Case{sound.c_str(), 99, missing, "当前资源路径不存在", 4},
             Case{"/TolvaneAssemblies/HotfixBusiness", 99, {.body = ""}, "当前网络不可用", 4},
         }) {
        SCOPED_TRACE(std::string(each.path) + " " + std::to_string(each.times) + " " + each.answer.body);
        Files::Delete(folder);
        Offer offer(true);
        offer.trouble = [each](const std::string& path, int count) {
            return path.starts_with(each.path) && count < each.times ? std::optional(each.answer) : std::nullopt;
        };
        Publish(std::move(offer));
        std::string end = Start(ResourceMode::Updatable);
        if (end.starts_with("更新文件大小")) end = Press("Btn_Sure");
        EXPECT_THAT(end, HasSubstr(each.end));
        EXPECT_EQ(std::ranges::count_if(server->Seen(), [&](const TestServer::Request& request) {
                      return request.path.find(each.path) != std::string::npos;
                  }),
                  each.requests);
        if (end == "game") continue;
        EXPECT_EQ(Press(each.requests == 7 ? "Btn_Cancel" : "Btn_Sure"), "ended");
        engine::Unplug(true);
        EXPECT_EQ(Start(ResourceMode::Updatable), "game") << "what stopped the launch must not spoil the next one";
        EXPECT_THAT(TableInUse(), Not("none"));
        engine::Unplug(false);
    }
}

TEST_F(LaunchTest, RefusesListsThatNameFilesElsewhere) {
    for (const char* name : {"../evil", "a/../../../evil", "a\\b"}) {
        Offer offer(true);
        offer.configs = "<Root version='new'><FileVersion name='x' file='x' hashCode='1' size='1' nameWithoutExtension='" +
                        std::string(name) + "' extension='.bytes'/></Root>";
        Publish(offer);
        EXPECT_THAT(Start(ResourceMode::Updatable), HasSubstr("下载失败")) << name;
    }
}

TEST_F(LaunchTest, AProgramThatIsTooOldGoesNoFurther) {
    Offer offer(false);
    offer.version = R"({"ForceUpdateGame": true, "LatestGameVersion": "9.9"})";
    Publish(offer);
    EXPECT_EQ(Start(ResourceMode::Updatable), "游戏发布新版本啦，请更新游戏！");
    EXPECT_EQ(Press("Btn_Sure"), "stands still") << "the player reads the page of the new one";
    EXPECT_EQ(Start(ResourceMode::Updatable), "游戏发布新版本啦，请更新游戏！");
    EXPECT_EQ(Press("Btn_Cancel"), "ended");

    offer.version = R"({"ForceUpdateGame": true, "LatestGameVersion": ")" + Program::Version() + "\"}";
    Publish(offer);
    EXPECT_THAT(Start(ResourceMode::Updatable), HasSubstr("对比版本号错误")) << "it has no list of the assets";
}
