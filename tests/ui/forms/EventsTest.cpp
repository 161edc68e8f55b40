// Events as the player answers them. What they do to the run is tested with the rules.
#include <gmock/gmock.h>

#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Remote.h"
#include "game/Game.h"
#include "game/flow/SceneManager.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "support/DuelScene.h"
#include "support/LoadedGame.h"
#include "support/Reader.h"
#include "ui/forms/story/UIGameEventForm.h"

using config::EventType;
using engine::Remote;
using forms::UIGameEventForm;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;

namespace {

// Open brings up one event page on an otherwise empty screen. The tests then press options and
// compare the hero's gold, health and relics, or the texts on the screen, with what the page
// promises.
class EventsTest : public tests::AppTest {
protected:
    EventsTest() {
        GameEntry::Localization().Language = engine::Language::English;
        scene.emplace();
    }

    static UIGameEventForm* Form() { return UIExtension::GetUI<UIGameEventForm>(EUIFormId::UIGameEventForm); }
    UIGameEventForm* Open(int page) {
        // Whatever an earlier page has left open would otherwise lie over this one or be found in
        // its place.
        GameEntry::UI().CloseAllLoadedUIForms();
        // All forms have just been closed, so this one is opened anew for each page.
        UIExtension::OpenUI(EUIFormId::UIShowEffectForm);
        auto& scenes = game::Scenes();
        scenes.BattleEventDataCfg = nullptr;                           // no fight goes on here
        app.FrameUntil([&] { return scenes.CanCompleteNode(); }, 60);  // and no stop has just ended
        UIExtension::OpenUI(EUIFormId::UIGameEventForm, runtime::FormData(page));
        app.FrameUntil([] { return Form(); }, 30);
        Frames(10);
        return Form();
    }
    // Counts from 0, so Option(1) is the second answer. The form has to be open and the list long
    // enough.
    static engine::Button& Option(int index) {
        return *Form()->m_ItemList_Selections->GetItem(index)->GetClickButton();
    }

    std::optional<tests::DuelScene> scene;
};

}  // namespace

TEST_F(EventsTest, AnOptionIsTakenOnce) {
    game::BattleRoleData& hero = game::Hero();
    hero.Gold = 62;
    hero.UpdateHp(62, 80);
    Open(101);
    engine::Button& reachIn = Option(1);
    // No frame passes between the two presses, so the button can't rely on a later update to lock
    // itself. Taken once it costs 6, from 62 to 56; taken twice it would leave 50.
    reachIn.Press();
    reachIn.Press();
    EXPECT_EQ(hero.CurrentHp, 56);
    Frames(10);
    EXPECT_EQ(Remote::Read("UIGameEventForm/TxtM_Content"), "Warm. Wet. Worth it.");
    Remote::Press("UIGameEventForm/EventSelectionItem");
    Frames(3);
    // The gold comes only after the second page has been answered.
    EXPECT_EQ(hero.Gold, 62 + 25);
    EXPECT_FALSE(Form());
}

TEST_F(EventsTest, WhoHasGivenNothingYetMayKeepHisRelic) {
    constexpr int Auction = 391, Sale = 395, Drumstick = 11;
    game::RemainsData& relics = *game::Run().RemainsData;
    relics.AddRemains(Drumstick);
    // Counted after one has been added, so there is at least one to sell.
    const auto count = relics.RemainsConfigs().size();
    Open(Auction);
    const std::string page = Remote::Read("UIGameEventForm/TxtM_Content");
    // Chooses to sell, waits for the list of relics and presses the given answer there. An ASSERT
    // inside leaves only this lambda, which is why the calls are wrapped.
    const auto sell = [&](const std::string& answer) {
        Option(1).Press();
        ASSERT_TRUE(app.FrameUntil([] { return Remote::CanPress("UIDeleteAwardChooseForm/Btn_Back"); }, 60));
        Frames(20);
        EXPECT_NE(Remote::Read("UIGameEventForm/TxtM_Content"), page);
        Remote::Press("UIDeleteAwardChooseForm/" + answer);
        Frames(20);
    };
    ASSERT_NO_FATAL_FAILURE(sell("Btn_Back"));
    // Going back has to restore the first page, not just close the list, and nothing may be gone.
    EXPECT_EQ(Remote::Read("UIGameEventForm/TxtM_Content"), page);
    EXPECT_EQ(relics.RemainsConfigs().size(), count);
    ASSERT_NO_FATAL_FAILURE(sell("DeleteAwardChooseItem"));
    Remote::Press("UIDeleteAwardChooseForm/Btn_Confirm");
    Frames(20);
    EXPECT_EQ(relics.RemainsConfigs().size(), count - 1);

    // One relic has just been sold, so he gets another for the next event.
    relics.AddRemains(Drumstick);
    Open(Sale);
    // No option is pressed here: this page opens the list by itself, so there is no earlier choice
    // to return to.
    ASSERT_TRUE(app.FrameUntil([] { return Remote::Find("UIDeleteAwardChooseForm/Btn_Confirm"); }, 60));
    EXPECT_FALSE(Remote::Find("UIDeleteAwardChooseForm/Btn_Back")) << "there is nothing to go back to";
}

TEST_F(EventsTest, ACardThatIsThePriceHasToGo) {
    int prices = 0;
    for (const auto* page : game::Tables().TBEvent->DataList()) {
        if (page->EventType != EventType::DeleteCard) continue;
        SCOPED_TRACE(page->Id);
        // If the first option brings something, the card pays for it and the list must offer no
        // way back. Otherwise the player may still change his mind.
        const bool isPrice = page->GetSelectionDatas().front().LootPool != 0;
        Open(page->Id);
        ASSERT_TRUE(app.FrameUntil([] { return Remote::Find("UICommonPokerSelectForm/Btn_Confirm"); }, 60));
        EXPECT_EQ(Remote::Find("UICommonPokerSelectForm/Btn_Back") == nullptr, isPrice);
        prices += isPrice;
    }
    // Without a single page of this kind the comparison above would prove nothing about prices.
    EXPECT_GT(prices, 0);
}

/// Each option says what it does, and what it costs or brings floats over the screen.
TEST_F(EventsTest, AllOfThemCanBeRead) {
    game::BattleRoleData& hero = game::Hero();
    // Lives through both languages and is asked once at the end, so one run gathers all misprints.
    const tests::Reader reader;
    int options = 0;
    for (const auto language : {engine::Language::English, engine::Language::ChineseSimplified}) {
        tests::Speak(language);
        for (const auto* page : game::Tables().TBEvent->DataList()) {
            if (page->EventType == EventType::Battle) continue;
            for (int i = 0; i < std::ssize(page->GetSelectionDatas()); ++i) {
                // Set again for each option, as the one before may have spent gold or health and
                // so locked the next.
                hero.Gold = 200;
                hero.UpdateHp(50, 80);
                Open(page->Id);
                // The form may show fewer options than the table holds, so the count is checked
                // before Option asks for the item. What can't be pressed is passed over and not
                // counted.
                if (i >= Form()->m_ItemList_Selections->GetItemCount() || !Option(i).interactable) continue;
                Option(i).Press();
                Frames(20);
                ++options;
            }
        }
    }
    // Counted over both languages together.
    EXPECT_GT(options, 150);
    EXPECT_THAT(reader.Misprints(), testing::IsEmpty());
}

TEST_F(EventsTest, ShowWhatWasReallyGained) {
    constexpr int Barber = 111;
    // With 70 of 80 only 10 can be gained, so the label has to say 10 and not the 20 that the
    // event offers.
    game::Hero().UpdateHp(70, 80);
    Open(Barber);
    Option(1).Press();
    // Searches all labels of the application again in each frame, as the floating one appears only
    // some time after the press.
    const auto floats = [] {
        const auto labels = engine::Application::The().Root().GetAllInChildren<engine::Label>();
        return std::ranges::count(labels, "HP+10", &engine::Label::Text) > 0;
    };
    EXPECT_TRUE(app.FrameUntil(floats, 20)) << "he lacked only 10 of the 20";
}
