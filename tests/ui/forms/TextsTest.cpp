// Whatever can be won, and whoever speaks, plays or is on a card: all names and texts find room where the player reads
// them.
#include <gmock/gmock.h>

#include <set>

#include "boot/forms/UIExtension.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/TextTables.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Remote.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/road/AwardChooseFormParams.h"
#include "game/util/ConfigBranches.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "support/DuelScene.h"
#include "support/LoadedGame.h"
#include "support/Reader.h"
#include "ui/battle/cards/CardItem.h"

using engine::Language;
using engine::Remote;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;

namespace {

// Runs each test once per language. The reader gathers what it finds wrong during a test, and
// TearDown turns that into a failure, so most tests here have no expectation of their own.
class TextsTest : public tests::AppTest, public testing::WithParamInterface<Language> {
protected:
    TextsTest() { tests::Speak(GetParam()); }
    void TearDown() override { EXPECT_THAT(reader.Misprints(), testing::IsEmpty()); }

    tests::DuelScene scene;
    tests::Reader reader;
};
INSTANTIATE_TEST_SUITE_P(In, TextsTest, testing::Values(Language::English, Language::ChineseSimplified),
                         [](const auto& info) { return engine::NameOf(info.param); });

}  // namespace

TEST_P(TextsTest, OfWhatCanBeWon) {
    constexpr std::size_t AtOnce = 3;
    const auto& all = game::Tables().TBItem->DataList();
    for (std::size_t i = 0; i < all.size(); i += AtOnce) {
        // Offers the items three at a time and cuts the last offer short: 7 items would give 3, 3
        // and 1.
        const game::Util::Items offer(all.begin() + static_cast<std::ptrdiff_t>(i),
                                      all.begin() + static_cast<std::ptrdiff_t>(std::min(i + AtOnce, all.size())));
        UIExtension::OpenUI(EUIFormId::UIAwardChooseForm,
                            runtime::FormData(std::make_shared<game::AwardChooseFormParams>(offer, 1)));
        Frames(10);
        reader.Look();
        GameEntry::UI().CloseAllLoadedUIForms();
    }
}

TEST_P(TextsTest, OfEachDialogue) {
    // Each page gets a form of its own, closed before the next, so no text is cut off by its
    // successor.
    constexpr int Spoken = 300;  // frames
    for (const auto* page : game::Tables().TBDialog->DataList()) {
        UIExtension::OpenUI(EUIFormId::UIDialogueForm, runtime::FormData(page->Id));
        Frames(Spoken);
        GameEntry::UI().CloseAllLoadedUIForms();
    }
}

TEST_P(TextsTest, OfEachHeroAndDifficulty) {
    const auto open = [this] {
        UIExtension::OpenUI(EUIFormId::UIHeroSelectForm);
        Frames(60);
    };
    // Opened once before any hero is added, so that the texts of heroes still locked are shown as
    // well.
    open();  // nobody has been won yet
    GameEntry::UI().CloseAllLoadedUIForms();
    game::HeroData& player = *game::Run().HeroData;
    for (const auto* hero : game::Hero_ConfigBranch::Instance().GetHeroList(false)) player.TryAddHero(hero->Id, true);
    // Raised to the highest difficulty, so that there are lower ones for Btn_AdvanceLeft to step
    // down to.
    for (auto& hero : player.HeroUnlockModels) hero.advance = game::Tables().TBAdvanced->GetMaxAdvance();
    open();
    std::set<std::string> told;
    for (const std::string button : {"HeroItem#2", "HeroItem#1", "Btn_AdvanceLeft", "Btn_AdvanceLeft"}) {
        Remote::Press("UIHeroSelectForm/" + button);
        Frames(30);
        told.insert(Remote::Read("UIHeroSelectForm/TxtM_SelectedHeroDes"));
        told.insert(Remote::Read("UIHeroSelectForm/TxtM_AdvanceDes"));
    }
    // Four steps insert eight texts, of which five differ: the two heroes share the text of the
    // highest difficulty, and the two steps to the left keep the hero's description while adding a
    // difficulty each.
    EXPECT_EQ(told.size(), 5u) << "two heroes, three difficulties";
}

TEST_P(TextsTest, OfEachCard) {
    // One card face serves for all rows; Init fills it anew, and a frame passes before the reader
    // looks, so that the new text is laid out.
    engine::Object& face = engine::Get<engine::Layouts>().Make("CardItem", &boot::UIExtension::GetInstanceRoot());
    auto& card = *face.Get<battle::CardItem>();
    for (const auto* row : game::Tables().TbCard->DataList()) {
        card.Init(*row);
        Frames(1);
        reader.Look();
    }
    for (const auto* name : game::Tables().TbLanguage_Config_Name->DataList()) {  // of those that are pinned together
        // Written straight into the text field, as these names are looked up by id and not taken
        // from a card row.
        card.creatureText->SetText(GameEntry::Localization().GetString(name->Id));
        Frames(1);
        reader.Look();
    }
}
