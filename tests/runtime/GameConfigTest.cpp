/*
 * Checks the player's settings through their whole life: the values of a first start, what is kept
 * across restarts, and how a stored record with bad values is mended. Setters write to a file
 * through LocalDataSaveUtil, and a restart replaces the application so that the next getter has to
 * go by that file. The last test covers GameConfig itself, with the names it builds from the
 * shop's type and the program's version.
 */
#include "runtime/saves/GameConfig.h"

#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/saves/LocalDataSaveUtil.h"

using namespace runtime;
using engine::Files;
using testing::ElementsAre;
using Settings = GameConfig::SettingData;

namespace {

class SettingDataTest : public testing::Test {
protected:
    // The body runs before the members are destroyed, so the application still exists while the
    // data is deleted.
    ~SettingDataTest() override { LocalDataSaveUtil::DeleteAllData(); }

    void Restart() {
        // The old application has to be gone before the new one is built; a plain assignment would
        // construct the second while the first still lives.
        app.reset();
        app = std::make_unique<engine::Application>(engine::Application::Options{});
    }
    void Store(const std::string& json) {
        // Saving a default record first lets the store note the type of this key. The value file
        // is then overwritten with the given text, and the restart makes the settings read it.
        LocalDataSaveUtil::SetData("SettingData", Settings::SerializableData());
        Files::Write(path, ObjectStream::Write(json));
        Restart();
    }

    std::unique_ptr<engine::Application> app = std::make_unique<engine::Application>(engine::Application::Options{});
    const std::string path = engine::Program::PersistentFolder() + "/DataType/SettingData.SerializableData";
};

struct Shop : StorePlatform {
    runtime::ClientType type = runtime::ClientType::Steam;
    runtime::ClientType GetClientType() override { return type; }
    std::string AppId() const override { return "7"; }
    bool InChina() const override { return false; }
    void ApplicationQuit() override {}
};

}  // namespace

TEST_F(SettingDataTest, TheFirstRunFindsSettingsAndKeepsThem) {
    EXPECT_EQ(Settings::Music(), 0.5f);
    EXPECT_EQ(Settings::PictureQuality(), PictureQualityEnum::Middle);
    // Reading alone was enough to create the file, as no setter has been called. Enums are stored
    // as numbers, so Middle appears as 1.
    EXPECT_EQ(ObjectStream::ReadText(Files::Read(path)),
              R"({"Music":0.5,"SoundEffect":0.5,"PictureQuality":1,"IsVibrateOn":true,"IsFullScreen":true,)"
              R"("Language":8,"ResolutionWidth":1920,"ResolutionHeight":1080,"FinishedGuideIdList":[],)"
              R"("IsTutorIsFinished":false,"IsTutorOpenComposeFinished":false,"IsAlreadyLanguage":false,)"
              R"("BattleSpeed":1})");
}

TEST_F(SettingDataTest, ChangesOutliveTheProgram) {
    Settings::SetMusic(0.3f);
    Settings::SetLanguage(14);
    Settings::SetPictureQuality(PictureQualityEnum::High);
    Settings::SetInBattleSpeed(2);
    // The second 3 is dropped and the order of first completion is kept, which leaves 3, 1.
    for (const int id : {3, 1, 3}) Settings::SaveGuide(id);
    Restart();
    EXPECT_EQ(Settings::Music(), 0.3f);
    EXPECT_EQ(Settings::Language(), 14);
    EXPECT_EQ(Settings::PictureQuality(), PictureQualityEnum::High);
    EXPECT_EQ(Settings::InBattleSpeed(), 2);
    EXPECT_THAT(Settings::FinishedGuideIdList(), ElementsAre(3, 1));

    // With the file gone, any write would show by bringing it back. Setting the value already held
    // must not do so.
    Files::Delete(path);
    Settings::SetMusic(0.3f);
    EXPECT_FALSE(Files::Exists(path)) << "nothing changed";
    // This writes the whole record from memory, so the language survives although its file had
    // been deleted.
    Settings::ClearGuideAndSave();
    Restart();
    EXPECT_TRUE(Settings::FinishedGuideIdList().empty());
    EXPECT_EQ(Settings::Language(), 14);
}

TEST_F(SettingDataTest, OneBadValueCostsNothingElse) {
    // It starts with a comma because the bad value is put in front of it to complete the object.
    const std::string rest =
        R"(,"SoundEffect":0.2,"BattleSpeed":2,"FinishedGuideIdList":[3],"IsTutorIsFinished":true})";
    const struct {
        const char* bad;
        // True where the value can't be read as its type at all, like a text for a number or a
        // number too large for an int. A readable value that is merely out of range is corrected
        // without being told.
        bool isTold;
    } cases[] = {{R"("Music":1.5)", false},         {R"("Music":1e300)", false},
                 {R"("Music":"loud")", true},       {R"("Language":9)", false},
                 {R"("ResolutionWidth":0)", false}, {R"("ResolutionHeight":99999999999)", true},
                 {R"("PictureQuality":76)", false}};
    for (const auto& [bad, isTold] : cases) {
        SCOPED_TRACE(bad);
        Store("{" + std::string(bad) + rest);
        // The second start shows that the corrected settings hold and that the damage isn't told
        // again.
        for (int start = 1; start <= 2; ++start) {
            EXPECT_TRUE(Settings::IsTutorIsFinished());
            EXPECT_THAT(Settings::FinishedGuideIdList(), ElementsAre(3));
            EXPECT_EQ(Settings::SoundEffect(), 0.2f);
            EXPECT_EQ(Settings::InBattleSpeed(), 2);
            // A stored record without a usable Music ends at 1, not at the 0.5 of a first start.
            // The excessive 1.5 and 1e300 end at 1 as well.
            EXPECT_EQ(Settings::Music(), 1);
            EXPECT_EQ(Settings::Language(), 8);
            EXPECT_EQ(Settings::ResolutionWidth(), 1920);
            EXPECT_LE(Settings::PictureQuality(), PictureQualityEnum::High);
            EXPECT_EQ(LocalDataSaveUtil::TakeDamaged().size(), start == 1 && isTold ? 1 : 0);
            Restart();
        }
        EXPECT_EQ(Files::Exists(path + ".damaged"), isTold);
        Files::Delete(path + ".damaged");
    }

    // JSON that breaks off can't be mended field by field, so the whole record counts as damaged.
    Store(R"({"Music":)");
    EXPECT_EQ(Settings::Music(), 0.5f) << "as at the first start";
    Files::Delete(path + ".damaged");
    LocalDataSaveUtil::TakeDamaged();
}

TEST_F(SettingDataTest, TheSystemsLanguageCountsUntilThePlayerChooses) {
    using engine::Program;
    // French has no entry of its own here and gets the same number as English.
    for (const auto& [system, number] : {std::pair{"fr", 14}, std::pair{"zh", 8}, std::pair{"en", 14}}) {
        Program::SetSystemLanguage(system);
        Restart();
        EXPECT_EQ(Settings::Language(), number) << system;
    }
    Settings::SetLanguage(8);
    // This flag makes the stored number win: the system language is still "en" from the loop,
    // which would otherwise give 14.
    Settings::SetIsAlreadyLanguage(true);
    Restart();
    EXPECT_EQ(Settings::Language(), 8);
    Program::SetSystemLanguage("");
}

TEST_F(SettingDataTest, TheTutorialCountsAsFinishedAgainstOtherPlayers) {
    bool pvp = true;
    BusinessConstants::TheLookups().innerPvp = [&] { return pvp; };
    EXPECT_TRUE(Settings::IsTutorIsFinished());
    pvp = false;
    EXPECT_FALSE(Settings::IsTutorIsFinished());
    // The lookup refers to a local variable, so it must be removed before the test returns.
    BusinessConstants::TheLookups().innerPvp = nullptr;
}

TEST(GameConfigTest, NamesOfChannelsAndVersions) {
    engine::Application app({});
    auto& config = engine::Get<GameConfig>();
    EXPECT_FALSE(config.Resolutions.empty()) << "the settings that come with the program were read";
    // The version isn't known right after the start; it arrives while frames run.
    EXPECT_TRUE(app.FrameUntil([&] { return config.versionCode > 0; }, 100));

    const auto shop = std::make_shared<Shop>();
    config.SetPlatform(shop);
    config._userDieImmediately = true;
    const std::string end = config.versionName + "_i";
    EXPECT_FALSE(config.versionName.empty());
    // TapTap and TapTapWindows share a name but not a family, so the family can't be derived from
    // the name.
    for (const auto& [type, name, family] :
         {std::tuple{ClientType::Holmar, "Holmar", "test"}, std::tuple{ClientType::TapTap, "TapTap", "taptap"},
          std::tuple{ClientType::AppStore, "AppStore", "taptap"}, std::tuple{ClientType::Wechat, "wechat", "tinyGame"},
          std::tuple{ClientType::TapTapWindows, "TapTap", "test"}}) {
        shop->type = type;
        // Changing the shop's type isn't enough; this call makes the config take it over.
        config.SetCurrentChannelType();
        EXPECT_EQ(config.AppVersionAndChannel(), name + end);
        EXPECT_EQ(config.BigChanelName(), family);
    }
    config.testGameServerHostUrlInner = "in";
    config.testGameServerHostUrlOutter = "out";
    EXPECT_EQ(config.ExportGameServerUrlInner(), "out");
}
