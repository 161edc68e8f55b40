// The handbook has all that can be met, each thing once.
#include <gmock/gmock.h>

#include <set>

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Remote.h"
#include "engine/ui/ScrollView.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "support/LoadedGame.h"
#include "ui/forms/menu/UIHandbookDetailForm.h"

using engine::Remote;
using forms::EHandbookType;
using forms::UIHandbookDetailForm;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;

namespace {

// The constructor sets the language, loads a game and unlocks the default heroes before any form
// opens, so each test starts from the same progress.
class HandbookTest : public tests::AppTest {
protected:
    HandbookTest() {
        GameEntry::Localization().Language = engine::Language::English;
        tests::LoadGame();
        game::Run().HeroData->CheckAndAddDefaultUnlockHeroData();
    }

    // Closes whatever is loaded before it opens the page for the given type, so the form found
    // afterwards is the one just asked for. The 60 frames let it fill its lists before a test
    // looks.
    UIHandbookDetailForm& Open(EHandbookType type) {
        GameEntry::UI().CloseAllLoadedUIForms();
        UIExtension::OpenUI(EUIFormId::UIHandbookDetailForm, runtime::FormData(type));
        Frames(60);
        return *UIExtension::GetUI<UIHandbookDetailForm>(EUIFormId::UIHandbookDetailForm);
    }
};

}  // namespace

TEST_F(HandbookTest, ListsEveryPotionAndRelic) {
    // Unlocked before the form opens; it is the only unlock this test makes itself, which is why
    // one potion and no relic count as met below.
    game::Run().HandbookUnlockData->AddUnlock(game::EHandbookUnlockType::Potion, 1);
    for (const EHandbookType type : {EHandbookType::Potion, EHandbookType::Remains}) {
        UIHandbookDetailForm& form = Open(type);
        // Holds distinct ids, so its size equals the table's only when as many different things
        // are listed as the table has rows.
        std::set<int> listed;
        int met = 0;
        for (auto* item : form.Owner().GetAllInChildren<forms::HandbookPosionAndRemainsItem>()) {
            const auto& thing = dynamic_cast<forms::HandbookPosionAndRemainsItemData&>(*item->GetData());
            // An entry carries a potion row or a relic row; RemainsConfig is read only when
            // PotionConfig is null.
            listed.insert(thing.PotionConfig ? thing.PotionConfig->Id : thing.RemainsConfig->Id);
            // The bool adds 0 or 1, so this counts the entries whose picture is shown. The next
            // check wants exactly one of picture and cover to be active.
            met += item->Icon->Owner().IsActive();
            EXPECT_NE(item->Icon->Owner().IsActive(), item->IconHide->Owner().IsActive());
        }
        const auto& tables = game::Tables();
        EXPECT_EQ(listed.size(), type == EHandbookType::Potion ? tables.TBPotion->DataList().size()
                                                               : tables.TbRemains->DataList().size());
        EXPECT_EQ(met, type == EHandbookType::Potion ? 1 : 0);
    }
}

TEST_F(HandbookTest, EachTroupeHasAPageWithItsCards) {
    UIHandbookDetailForm& form = Open(EHandbookType::Card);
    std::set<std::string> listed;  // by their creatures: other people's decks have the same ones
    const auto races = form.m_ItemList_CardRaceList->GetAllItem();
    EXPECT_EQ(races.size(), 4u) << "empty pages are left out";
    for (const auto& race : races) {
        const auto& data = dynamic_cast<forms::CardRaceItemData&>(*race->GetData());
        const auto cards = UIHandbookDetailForm::CardsOf(data.RaceType);
        EXPECT_GE(cards.size(), 10u);
        EXPECT_EQ(cards.back()->CardFace, "A");
        for (const auto* card : cards) listed.insert(card->CardMonster);
    }
    // Collects names instead of a count, so that a failure prints which creatures are on no page.
    std::set<std::string> missing;
    for (const auto* card : game::Tables().TbCard->DataList()) {
        if (!listed.contains(card->CardMonster)) missing.insert(card->CardMonster);
    }
    EXPECT_THAT(missing, testing::IsEmpty());
}

TEST_F(HandbookTest, BeginsAtTheTopEachTime) {
    // Each place is left behind for the next pass to find: the third pass opens after the list was
    // left at 0.3 and must still read 1.
    for (const float leftAt : {1.0f, 0.3f, 1.0f}) {
        auto& list = *Open(EHandbookType::Remains).m_PosionListGo->GetInChildren<engine::ScrollView>();
        EXPECT_FLOAT_EQ(list.VerticalPlace(), 1);
        list.SetVerticalPlace(leftAt);
    }
}

TEST_F(HandbookTest, SpeaksTheNewLanguageAtOnce) {
    Open(EHandbookType::Potion);
    for (const auto& [language, title] :
         {std::pair{engine::Language::ChineseSimplified, "药水"}, {engine::Language::English, "Potions"}}) {
        tests::Speak(language);
        // The form stays open through both passes, so its title has to change in place after this
        // event, to Chinese and back to English.
        GameEntry::Messenger().SendEvent(runtime::EventName::EVENT_LANGUAGE_CHANGE);
        Frames(3);
        EXPECT_EQ(Remote::Read("UIHandbookDetailForm/TxtM_Title"), title);
    }
}
