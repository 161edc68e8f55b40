// Who clicks twice, or presses a key twice, gets what one press does: nothing is taken that he hasn't seen.
#include <fmt/ranges.h>

#include <set>

#include "engine/ui/RectTransform.h"
#include "engine/ui/UIForm.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"
#include "game/flow/SceneManager.h"
#include "played/PlayedGame.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/Forms.h"
#include "ui/toolkit/focus/CustomControlManager.h"

using engine::Remote;
using runtime::CustomGameEntry;
using namespace tests::stops;

namespace {

/// Where he stands, and what he presses there.
struct Moment {
    // Also becomes the name of the test. Road and NewGoods are singled out by it further down, so
    // renaming one of them changes what is tested.
    const char* name;
    // The stops on offer; the cover of the map leads into the first of them. An empty list keeps
    // the way that StartRun() has made.
    std::vector<int> stops;
    std::vector<const char*> steps;  ///< forms that open, or buttons on the way there
    const char* button;
    bool asksFirst = false;  ///< what a finger's first tap does there
    engine::Key key = engine::Key::Enter;
    // Makes the test framework print the name in place of the object's bytes.
    friend void PrintTo(const Moment& moment, std::ostream* out) { *out << moment.name; }
};

// Come() builds the position, Aim() finds the place or sets the focus, Press() acts by one device,
// and Stand() puts the outcome into a string. They have to be called in that order, since Press()
// relies on the place or focus that Aim() has left.
class DoubleClickTest : public tests::PlayedGame, public testing::WithParamInterface<Moment> {
protected:
    enum class Device { Mouse, Finger, Key };

    void Come() {
        StartRun();
        runtime::GameConfig::SettingData::SetIsTutorOpenComposeFinished(true);
        game::Way().CurrentMainLinePoolId = FirstStage;
        if (!GetParam().stops.empty()) game::Way().SelectMainLineIds(GetParam().stops, 0);
        // Gold, diamonds, a potion and a skill give the moments something to spend or use. They
        // are handed out before the steps open the forms.
        game::Hero().Gold = 500;
        game::Hero().Diamond = 3;
        game::Run().PotionData->AddPotion(HeartWarmer);
        game::Run().BossSkillData->AddSkills(Trick);
        for (const std::string step : GetParam().steps) {
            // A slash marks a button within a form. Without one the step is a form to open, where
            // a number may follow an equals sign, as in UIGameEventForm=101.
            if (step.find('/') == step.npos) {
                tests::OpenForm(step);
            } else {
                ASSERT_TRUE(app->FrameUntil([&] { return Remote::CanPress(step); }, 600)) << step;
                Remote::Press(step);
            }
            Frames(90);
        }
        // The tests count frames from their first press, so the button has to be ready and the
        // page at rest before that.
        ASSERT_TRUE(app->FrameUntil([] { return Remote::CanPress(GetParam().button); }, 600)) << Remote::List();
        Frames(60);
    }
    /// With keys, the focus comes to the button first.
    void Press(Device device) {
        auto& input = engine::Get<engine::Input>();
        if (device == Device::Key) return input.PressKey(GetParam().key);
        // -1 stands for the mouse and 0 for the first finger. Press and release lie two frames
        // apart, so these are added to the pause that the test itself makes.
        const int pointer = device == Device::Mouse ? -1 : 0;
        input.PressPointer(m_Place, engine::PointerButton::Left, pointer);
        Frames(2);
        input.ReleasePointer(m_Place, engine::PointerButton::Left, pointer);
    }
    /// There Enter needs no focus.
    static bool IsMenu() { return GetParam().steps.empty(); }
    void Aim(Device device) {
        engine::Object& button = Remote::Need(GetParam().button);
        // Worked out once and kept for both presses: the second goes to the same spot even if
        // another page lies there by then, just as with a real double click.
        m_Place = engine::Get<engine::Ui>().ToScreen(button, engine::RectTransform::On(button).Local().Centre());
        if (device != Device::Key || IsMenu()) return;
        auto& control = CustomGameEntry::Get<toolkit::CustomControlManager>();
        control.SetIsUseHandle(true);
        Frames(5);
        auto* keys = control.GetCurHandleKeysConfig();
        ASSERT_TRUE(keys);
        // The focus sits on a HandleKey, not on the button as such, so those below the button are
        // taken, or else the one among its parents. If there are several, each gets the focus in
        // turn and the last keeps it.
        auto reach = toolkit::KeysBelow(button);
        if (reach.empty()) reach.emplace_back(button.GetInParents<toolkit::HandleKey>());
        for (const auto& key : reach) {
            keys->SetCursorOn(*key);
            control.SetFocus(*key);
        }
        Frames(90);  // he reads what it tells
    }
    static std::string Stand() {
        // An event or a dialogue can turn its page while the same form stays open. The list of
        // forms wouldn't show that, so the texts are added.
        std::string page;
        for (const char* text :
             {"UIGameEventForm/TxtM_Content", "UIDialogueForm/TxtM_Content", "UIBattleForm/palmingBtn"}) {
            if (Remote::Find(text)) page += Remote::Read(text);
        }
        return fmt::format("{}, {} diamonds, {} {}", Belongings(), game::Hero().Diamond, fmt::join(Forms(), " "), page);
    }

    static constexpr int HeartWarmer = 1, Trick = 2003;
    engine::Vector2 m_Place;
};

using Steps = std::vector<const char*>;
// The second step enters the first of the moment's stops. The longer lists below go on inside a
// certain stop, so they need stops that begin with it: a shop for ToMap, a workshop for ToCut, a
// fight for ToDuel and ToTurn.
const Steps ToStop{"UIRouteChoiceForm", "UIRouteChoiceForm/Btn_Cover"};
const Steps ToMap{"UIRouteChoiceForm", "UIRouteChoiceForm/Btn_Cover", "UIShopForm/Btn_RouteMap"};
const Steps ToCut{"UIRouteChoiceForm", "UIRouteChoiceForm/Btn_Cover", "UICardRemoveOrComposeForm/Btn_Remove",
                  "UICommonPokerSelectForm/CommonPokerSelectItem#3"};
const Steps ToDuel{"UIRouteChoiceForm", "UIRouteChoiceForm/Btn_Cover", "UIBattlePokerSelectForm/Btn_Confirm"};
const Steps ToTurn{"UIRouteChoiceForm", "UIRouteChoiceForm/Btn_Cover", "UIBattlePokerSelectForm/Btn_Confirm",
                   "PlayerArea/darwPileBtn", "UIPokerPileForm/Btn_mask"};
// Each moment goes through both tests below. The function at the end names the test after the
// moment, so names must be unique and consist of letters and digits.
INSTANTIATE_TEST_SUITE_P(
    At, DoubleClickTest,
    testing::Values(
        // Into a stop
        Moment{"Road", {}, {"UIRouteChoiceForm"}, "UIRouteChoiceForm/TopOuterItem", true},
        Moment{"MapToEvent", {Surprise, Shop}, {"UIRouteChoiceForm"}, "UIRouteChoiceForm/Btn_Cover"},
        Moment{"MapToShop", {Shop, Surprise}, {"UIRouteChoiceForm"}, "UIRouteChoiceForm/Btn_Cover"},
        Moment{"MapToWorkshop", {Workshop, Shop}, {"UIRouteChoiceForm"}, "UIRouteChoiceForm/Btn_Cover"},
        Moment{"MapToFight", {Fight, Shop}, {"UIRouteChoiceForm"}, "UIRouteChoiceForm/Btn_Cover"},
        // Out of it
        Moment{"ShopBack", {Shop, Surprise}, ToStop, "UIShopForm/Btn_Back"},
        Moment{"WorkshopNext", {Workshop, Shop}, ToStop, "UICardRemoveOrComposeForm/Btn_Next"},
        Moment{"FightResult", {Fight, Shop}, {"UIBattleResultForm=1103"}, "UIBattleResultForm/Btn_Bg"},
        Moment{"Award", {Surprise, Shop}, {"UIAwardChooseForm=34"}, "UIAwardChooseForm/UIAwardChooseItem#1", true},
        Moment{"AwardsWords",
               {Surprise, Shop},
               {"UIAwardChooseForm=34"},
               "UIAwardChooseForm/UIAwardChooseItem#1/Board",
               true},
        // What is paid for
        Moment{"NewGoods", {Shop, Surprise}, ToStop, "UIShopForm/Btn_Refresh"},
        Moment{"BuyCard", {Shop, Surprise}, ToStop, "UIShopForm/ShopCardItem#1", true},
        Moment{"BuyThing", {Shop, Surprise}, ToStop, "UIShopForm/ShopRemainsAndPotionItem#1", true},
        Moment{"Cut", {Workshop, Shop}, ToStop, "UICardRemoveOrComposeForm/Btn_Remove"},
        Moment{"Pin", {Workshop, Shop}, ToStop, "UICardRemoveOrComposeForm/Btn_Compose"},
        Moment{"ConfirmCut", {Workshop, Shop}, ToCut, "UICommonPokerSelectForm/Btn_Confirm"},
        Moment{"Drink", {Fight, Shop}, ToDuel, "UIBattleForm/PotionItem#1/btn", true},
        Moment{"Trick", {Fight, Shop}, ToDuel, "UIBattleForm/bossSkillItem1/Button", true},
        // Answers: another page, an end, a prize, a price that is chosen, somebody who asks
        Moment{"EventPage", {Surprise, Shop}, {"UIGameEventForm=101"}, "UIGameEventForm/EventSelectionItem#1"},
        Moment{"EventEnd", {Surprise, Shop}, {"UIGameEventForm=101"}, "UIGameEventForm/EventSelectionItem#3"},
        Moment{"EventLoot", {Surprise, Shop}, {"UIGameEventForm=111"}, "UIGameEventForm/EventSelectionItem#2"},
        Moment{"EventPins", {Surprise, Shop}, {"UIGameEventForm=151"}, "UIGameEventForm/EventSelectionItem#1"},
        Moment{"EventPrice", {Surprise, Shop}, {"UIGameEventForm=181"}, "UIGameEventForm/EventSelectionItem#2"},
        Moment{"Loan", {Fight, Shop}, {"UIDialogueForm=9101"}, "UIDialogueForm/EventSelectionItem#2"},
        // The card up his sleeve: "3" opens it and takes the card
        Moment{"Sleeve", {Fight, Shop}, ToTurn, "UIBattleForm/PalmingPileBtn", false, engine::Key::Digit3},
        // The menu
        Moment{"NewRun", {}, {}, "UIDomainForm/Btn_StartGame"},
        Moment{"HeroBack", {}, {"UIDomainForm/Btn_StartGame"}, "UIHeroSelectForm/Btn_Back"},
        Moment{"Begin", {}, {"UIDomainForm/Btn_StartGame"}, "UIHeroSelectForm/Btn_Start"},
        Moment{"CloseMap", {Shop, Surprise}, ToMap, "UIRouteChoiceForm/Btn_Cover"}),
    [](const auto& info) { return info.param.name; });

}  // namespace

TEST_P(DoubleClickTest, DoesWhatAClickDoes) {
    constexpr int Settled = 400;
    for (const Device device : {Device::Mouse, Device::Finger, Device::Key}) {
        // The outcome of a single press, taken in the round with 0 frames, which therefore has to
        // stay first in the list. The later rounds begin with a new Come(), so the comparison
        // relies on it building the same position each time.
        std::string once;
        // Between the two, 0: only one. So late, more new goods may well be meant.
        const bool isMeant = GetParam().name == std::string("NewGoods") && device != Device::Key;
        for (const int frames : {0, 2, 9, 18, 36}) {
            // Leaves out the pause of 36 for mouse and finger on this one button: 13 rounds in
            // place of 15.
            if (frames > 18 && isMeant) continue;
            SCOPED_TRACE(testing::Message() << "device " << int(device) << ", " << frames);
            Come();
            Aim(device);
            const std::string before = Stand();
            const bool isRoad = GetParam().name == std::string("Road");
            // Here the first tap must change nothing, and the double press is tried on the one
            // that follows. On the road the answer lies on the arrow, so the place moves there;
            // otherwise the finger taps the same spot again.
            if (device == Device::Finger && GetParam().asksFirst) {
                Press(device);
                Frames(60);
                EXPECT_EQ(Stand(), before) << "he only asks";
                if (isRoad) m_Place = Remote::PlaceOf(Remote::Need("UIRouteChoiceForm/ArrowGo"));
            }
            Press(device);
            Frames(frames);
            // With 0 frames there is no second press. Afterwards 400 frames let everything that
            // was set off come to its end, so that Stand() doesn't catch a page halfway.
            if (frames > 0) Press(device);
            Frames(Settled);
            if (frames == 0) once = Stand();
            EXPECT_EQ(Stand(), once);
            // Without this, rounds in which no press did anything would agree as well.
            EXPECT_NE(Stand(), before);
        }
    }
}

TEST_P(DoubleClickTest, AfterTheMouseAKeyOnlyChangesOver) {
    using engine::Key;
    Come();
    const auto press = [this](Key key, int frames) {
        engine::Get<engine::Input>().PressKey(key);
        Frames(frames);
    };
    const std::string before = Stand();
    for (const Key key : {Key::Enter, Key::Backspace}) {
        for (const int frames : {3, 18, 36}) {
            // In the menu Enter acts without a focus, so it can't be expected to do nothing there.
            if (key == Key::Enter && IsMenu()) continue;
            SCOPED_TRACE(testing::Message() << "key " << int(key) << ", " << frames);
            // Needed in every round, since the presses of the round before have changed over to
            // keys.
            CustomGameEntry::Get<toolkit::CustomControlManager>().SetIsUseHandle(false);
            press(key, frames);
            // This second press must change nothing either, even 36 frames after the first, so
            // that a key pressed twice out of habit doesn't act on a button he hasn't looked at.
            press(key, 60);
            EXPECT_EQ(Stand(), before);
        }
    }
    // From here on it leads back, as far as there is a way. That costs nothing, and brings nothing new.
    const std::string belongings = Belongings();
    const std::set<std::string> open = Forms();
    // Keys are in use by now, so from here Backspace may close forms. What he owns must stay the
    // same all the way.
    for (int times = 0; times < 3; ++times) press(Key::Backspace, 60);
    EXPECT_EQ(Belongings(), belongings);
    // Any number of forms may have closed, but none may be open that wasn't open before.
    EXPECT_THAT(Forms(), testing::IsSubsetOf(open));
}
