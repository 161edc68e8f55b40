/*
 * Checks how ZorvSettingsUtils reads settings files and answers questions about download
 * addresses, hot update modules and servers. The fixture writes small settings assets into a
 * folder of its own and points Program at it, with Android as the platform. The getters hand out
 * references to the loaded settings, so a change made through one shows in later calls. The last
 * test leaves the fixture out and reads the settings that come with the program.
 */
#include <gmock/gmock.h>

#include "boot/launch/ZorvSettingsUtils.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"

using namespace boot;
using engine::Files;
using engine::Program;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class SettingsUtilsTest : public testing::Test {
protected:
    SettingsUtilsTest() {
        Files::Write(folder + "/Resources/Settings/ZorvGlobalSettings.asset", R"({"type": "ZorvGlobalSettings"})");
        // The group of b.dll differs from the others only in its letter case, which shows that
        // groups are matched exactly.
        Files::Write(folder + "/Resources/Settings/ZorvTolvaneSettings.asset", R"({"type": "ZorvTolvaneSettings",
            "HotUpdateAssemblies": [{"AssetGroupName": "BaseAssets", "Assembly": "a.dll"},
                                    {"AssetGroupName": "baseassets", "Assembly": "b.dll"},
                                    {"AssetGroupName": "BaseAssets", "Assembly": "c.dll"}]})");
        Program::SetDataFolder(folder);
        Program::SetPlatform("Android");
    }
    // Data folder and platform are static in Program and would reach into later tests if they
    // stayed set.
    ~SettingsUtilsTest() override {
        Program::SetDataFolder("");
        Program::SetPlatform("");
        Files::Delete(folder);
    }
    engine::Application app{{}};
    const std::string folder = Program::PersistentFolder() + "/settings";
};

}  // namespace

TEST_F(SettingsUtilsTest, AddressesOfRemoteFiles) {
    ResourcesArea& area = ZorvSettingsUtils::ResourcesArea();
    area.InnerResourceSourceUrl = "https://inner";
    area.ExtraResourceSourceUrl = "https://extra/";
    area.FormalResourceSourceUrl = "https://formal";
    struct Case {
        ServerTypeEnum server;
        const char *type, *code, *file, *address;
    };
    for (const Case& each : {
             Case{ServerTypeEnum::Intranet, "Default", "0", "a.txt", "https://inner/Default0/Android/a.txt"},
             Case{ServerTypeEnum::None, "", "", "b\\a.txt", "https://inner/Android/b/a.txt"},
             Case{ServerTypeEnum::Extranet, "Default", "0", "a.txt", "https://extra/Default0/Android/a.txt"},
             Case{ServerTypeEnum::Formal, "", "7", "", "https://formal/7/Android"},
         }) {
        area.ServerType = each.server;
        area.ResAdminType = each.type;
        area.ResAdminCode = each.code;
        EXPECT_EQ(ZorvSettingsUtils::GetResDownLoadPath(each.file), each.address);
    }
    Program::SetPlatform("Toaster");
    // A platform the utility doesn't know throws rather than giving an address without a platform
    // folder.
    EXPECT_THROW(ZorvSettingsUtils::GetResDownLoadPath("a"), engine::Error);
}

TEST_F(SettingsUtilsTest, ModulesOfAGroup) {
    using Utils = ZorvSettingsUtils;
    EXPECT_THAT(Utils::GetHotUpdateAssemblies("BaseAssets"), ElementsAre("a.dll", "c.dll"));
    Utils::AddOrRemoveHotUpdateAssemblies(true, "BaseAssets", "b.dll");
    Utils::AddOrRemoveHotUpdateAssemblies(false, "", "c.dll");
    // The new list replaces the old modules, but a.dll keeps its group. d.dll wasn't known before
    // and lands in the empty group, while b.dll and c.dll are gone from BaseAssets.
    Utils::SetTolvaneHotUpdateAssemblies({"d.dll", "a.dll"});
    EXPECT_THAT(Utils::GetHotUpdateAssemblies("BaseAssets"), ElementsAre("a.dll"));
    EXPECT_THAT(Utils::GetHotUpdateAssemblies(""), ElementsAre("d.dll"));
    // The asset written by the fixture doesn't set this name, so the value is the default.
    EXPECT_EQ(Utils::ZorvTolvaneSettings().LogicMainDllName, "HotfixFramework.Runtime.dll");
}

TEST_F(SettingsUtilsTest, ServersOfAChannel) {
    using Utils = ZorvSettingsUtils;
    EXPECT_EQ(Utils::GetServerPort(), 0) << "no channel is in use";
    Utils::AddServerChannel("10.0.0.1", 1, "one", false, "main");
    // The server exists, but it was added without being put in use, so the channel has no address
    // to give yet.
    EXPECT_EQ(Utils::GetServerIp("main"), "");
    Utils::AddServerChannel("10.0.0.2", 2, "two", true, "main");
    // A server of the same name is updated in place: "one" gets a new address and "two" stays in
    // use.
    Utils::AddServerChannel("10.0.0.3", 3, "one", false, "main");
    Utils::SetCurUseServerChannel("main");
    EXPECT_EQ(Utils::GetServerIp(), "10.0.0.2");
    // The flag is false, yet "two" was already in use and remains so; only its address and port
    // change.
    Utils::AddServerChannel("10.0.0.4", 4, "two", false, "main");
    EXPECT_EQ(Utils::GetServerPort(), 4);

    auto& channels = Utils::ZorvGlobalSettings().ServerChannelInfos;
    ASSERT_EQ(channels.size(), 1u);
    // This channel also answers to "main" but names a server that its empty list lacks, so the
    // search has to go on to the next one.
    channels.insert(channels.begin(), {"main", "none of these", std::vector<ServerIpAndPort>()});
    EXPECT_EQ(Utils::GetServerPort(), 4) << "a later channel of the same name counts";
    // A channel may come without a server list at all. Adding to it creates the list, and this
    // first server is in use although the flag is false.
    channels.insert(channels.begin(), {"new", "", std::nullopt});
    Utils::AddServerChannel("10.0.0.5", 5, "five", false, "new");
    EXPECT_EQ(Utils::GetServerPort("new"), 5);
}

TEST_F(SettingsUtilsTest, MissingSettingsAreSaidAndAskedForAgain) {
    // The failure must not be remembered: once the file exists and its folder is indexed, the same
    // call succeeds. The file gives only a type, so AtlasFolder shows its default.
    EXPECT_THROW(ZorvSettingsUtils::ZorvPathConfig(), engine::Error);
    const std::string file = folder + "/Resources/Settings/ZorvPathSetting.asset";
    Files::Write(file, R"({"type": "ZorvPathSetting"})");
    engine::Get<engine::ResourceComponent>().Index().AddFolder(folder);
    EXPECT_EQ(ZorvSettingsUtils::ZorvPathConfig().AtlasFolder, "Assets/Zorv/Atlas/");
}

TEST(ShippedSettingsTest, NameTheGamesModules) {
    engine::Application app({});
    const std::string group = ZorvSettingsUtils::ZorvGlobalSettings().BaseAssetsRootName;
    const auto modules = ZorvSettingsUtils::GetHotUpdateAssemblies(group);
    EXPECT_THAT(modules, testing::Contains(ZorvSettingsUtils::ZorvTolvaneSettings().LogicMainDllName));
    EXPECT_THAT(ZorvSettingsUtils::GetResDownLoadPath("a"), testing::StartsWith("https://"));
    EXPECT_FALSE(ZorvSettingsUtils::ZorvPathConfig().AtlasFolder.empty());
}
