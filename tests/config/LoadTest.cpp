/*
 * Tests how table files become tables and how their language rows reach the localization
 * component. The first two tests drive Tables::LoadAsync through a Store, whose sources complete
 * when Deliver is called, so the test decides the order of arrival. The third goes through the
 * real components and steps frames until their work is done. The last two build small tables with
 * MakeTables and look at the texts alone. Where a test uses engine::Get, it creates its
 * Application first.
 */
#include <gmock/gmock.h>

#include "MakeTables.h"
#include "boot/forms/UIExtension.h"
#include "boot/forms/UIInitRootForm.h"
#include "boot/updates/TableConfigComponent.h"
#include "config/ConfigComponent.h"
#include "config/tables/TextTables.h"
#include "engine/art/PictureAssets.h"
#include "engine/core/Application.h"
#include "engine/text/LocalizationComponent.h"

using namespace config;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

/// Hands out files when the test says so.
struct Store {
    std::vector<std::string> asked;
    // The first request for a name creates its source here. Deliver uses at(), so delivering a
    // file that nobody asked for throws.
    std::map<std::string, engine::Source<ByteBuf>> files;

    TableLoader Loader() {
        // The lambda holds the Store by pointer, so the Store must live as long as its loader is
        // in use.
        return [this](std::string file) {
            asked.push_back(file);
            return files[file].Wait();
        };
    }
    void Deliver(const std::string& file, std::vector<std::uint8_t> bytes) {
        files.at(file).Complete(ByteBuf(std::move(bytes)));
    }
};

}  // namespace

TEST(LoadTest, AsksForAllFilesAtOnceAndTakesThemInAnyOrder) {
    engine::Application app{{.headless = true}};
    Store store;
    const auto load = Tables::LoadAsync(store.Loader());
    // Nothing is delivered yet, so an equal count shows that no request waits for an earlier file.
    ASSERT_EQ(store.asked.size(), Tables::All().size());
    EXPECT_EQ(store.asked.front(), "zorv_tblanguage_config");
    // Delivering backwards, with a look at Done() before each step, shows that even one
    // outstanding file keeps the load open.
    for (auto file = store.asked.rbegin(); file != store.asked.rend(); ++file) {
        EXPECT_FALSE(load.Done());
        store.Deliver(*file, {0});
    }
    ASSERT_TRUE(load.Done());
    const auto tables = load.Result();
    for (const auto& table : Tables::All()) EXPECT_TRUE(tables->Find(table.name)) << table.name;
    EXPECT_EQ(tables->Find("TbNone"), nullptr);
}

TEST(LoadTest, OneBadFileFailsTheLoadAndLateOnesDoNoHarm) {
    engine::Application app{{.headless = true}};
    Store store;
    const auto load = Tables::LoadAsync(store.Loader());
    store.Deliver("zorv_tbcard", {3, 1});
    ASSERT_TRUE(load.Failed());
    EXPECT_THROW(load.Result(), SerializationError);
    // The source is completed after the load has failed. Nothing is asserted afterwards: the test
    // passes if this neither throws nor crashes.
    store.Deliver("zorv_tbmonster", {0});
}

TEST(LoadTest, TheBuiltTablesComeWithTheirTexts) {
    engine::Application app{{.headless = true}};
    auto& versions = engine::Get<boot::TableConfigComponent>();
    auto& config = engine::Get<ConfigComponent>();
    auto& texts = engine::Get<engine::LocalizationComponent>();
    texts.Language = engine::Language::English;
    const auto lists = versions.InitConfigVersion();
    ASSERT_TRUE(app.FrameUntil([&] { return lists.Done(); }, 100));
    ASSERT_TRUE(versions.FindConfigInfoByName("zorv_tbcard.bytes"));
    // The version list knows files with their extension, while the loader above is asked for names
    // without it.
    EXPECT_FALSE(versions.FindConfigInfoByName("zorv_tbcard"));
    engine::AddPictureAssets();
    boot::UIInitRootForm::Place();
    boot::UIExtension::OpenUIInitRootForm();

    const auto load = config.LoadAllUserConfig();
    EXPECT_FALSE(config.Tables);
    ASSERT_TRUE(app.FrameUntil([&] { return load.Done(); }, 100));
    // Result() throws if the load failed, which ends the test here with the real cause.
    load.Result();
    ASSERT_TRUE(config.Tables);
    const boot::UILoadingForm& screen = *boot::UIInitRootForm::Instance()->UILoadingForm;
    EXPECT_NE(screen.m_TxtM_Tips->Text(), "") << "the player saw how far it was";
    EXPECT_FALSE(screen.m_Trans_Progress->IsActive());
    for (const auto* row : config.Tables->TbLanguage_Config->DataList()) {
        ASSERT_EQ(texts.GetString(row->Id), row->English);
    }
}

TEST(LocalizationTest, TakesTheTextsOfItsLanguage) {
    engine::Application app{{.headless = true}};
    auto& config = engine::Get<ConfigComponent>();
    auto& texts = engine::Get<engine::LocalizationComponent>();
    config.Tables =
        MakeTables("[TbLanguage_Config]\n5 \"Draw {0} of {1}{x} | 抽{0}\"\n[TbLanguage_Config_Name]\n6 \"a | b\"\n");
    texts.Language = engine::Language::English;
    config.LocalizationParseData();
    // A filled-in value isn't scanned again, so the argument {0} stays as it is, and {x} stays
    // because it is no number.
    EXPECT_EQ(texts.GetFormatStr("5", {"3", "{0}"}), "Draw 3 of {0}{x}");
    EXPECT_EQ(texts.GetString(7), "<NoKey>7");

    texts.Language = engine::Language::ChineseSimplified;
    config.LocalizationParseData();
    EXPECT_EQ(texts.GetString(6), "a");  // what is there stays until it is removed
    texts.RemoveAllRawStrings();
    config.LocalizationParseData();
    EXPECT_EQ(texts.GetString(6), "b");

    texts.RemoveAllRawStrings();
    texts.Language = engine::Language::ChineseTraditional;
    config.LocalizationParseData();
    // The rows have no text for this language, and none is borrowed from another one.
    EXPECT_FALSE(texts.HasRawString("6"));
    for (const char* broken : {"{", R"({"Klingon":{}})", R"({"English":{"1":2}})", R"({"ChineseTraditional":3})"}) {
        EXPECT_FALSE(texts.ParseData(broken)) << broken;
    }
}

TEST(LocalizationTest, RefusesATextIdInTwoTables) {
    // MakeTables reports compiler problems as failures, so the double id gets past the compiler
    // and is caught when the document is built.
    const auto tables = MakeTables("[TbLanguage_Config]\n5 \"a | b\"\n[TbLanguage_Config_trigger_buff]\n5 \"c | d\"\n");
    try {
        LocalizationDocument(*tables);
        ADD_FAILURE();
    } catch (const engine::Error& error) {
        EXPECT_THAT(error.what(),
                    HasSubstr("the text 5 is in TbLanguage_Config and in TbLanguage_Config_trigger_buff"));
    }
}
