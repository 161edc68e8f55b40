// Two fingers press at once, or one holds what the other changes: each press means what was seen when it began.
#include "engine/ui/RectTransform.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"
#include "game/flow/SceneManager.h"
#include "game/road/AwardChooseFormParams.h"
#include "game/util/LootRolls.h"
#include "played/PlayedGame.h"
#include "runtime/forms/UIExtension.h"

using engine::Remote;
using runtime::EUIFormId;
using runtime::UIExtension;
using namespace tests::stops;

namespace {

constexpr int CardPool = 21, RelicPool = 30;

class TwoFingersTest : public tests::PlayedGame {
protected:
    // Run, stop and gold are set before the scene is entered, and the 90 frames let the stop's
    // form open before a finger comes down on it.
    void Come(int stop) {
        StartRun();
        game::Way().CurrentMainLinePoolId = FirstStage;
        game::Way().SelectMainLineIds({stop, Surprise}, 0);
        game::Hero().Gold = 500;
        game::Scenes().GoToMainlineHandle();
        Frames(90);
    }
    // Presses the middle of the button and keeps that screen point for the finger, which must be 0
    // or 1 since it indexes m_Places.
    void Down(const std::string& button, int finger) {
        engine::Object& element = Remote::Need(button);
        const engine::Vector2 middle = engine::RectTransform::On(element).Local().Centre();
        m_Places[finger] = engine::Get<engine::Ui>().ToScreen(element, middle);
        engine::Get<engine::Input>().PressPointer(m_Places[finger], engine::PointerButton::Left, finger);
    }
    // Releases where Down pressed, without looking for the button again: by then it may be gone,
    // or another may stand in its place. Needs a Down of the same finger before it.
    void Up(int finger) {
        engine::Get<engine::Input>().ReleasePointer(m_Places[finger], engine::PointerButton::Left, finger);
    }

    engine::Vector2 m_Places[2];
};

}  // namespace

TEST_F(TwoFingersTest, OfTwoWaysOneIsTaken) {
    Come(Workshop);
    Down("UICardRemoveOrComposeForm/Btn_Next", 0);
    Down("UICardRemoveOrComposeForm/Btn_Remove", 1);
    Frames(2);
    Up(0);
    Up(1);
    Frames(90);
    // Unequal means that exactly one of the two forms is open: both at once fails, and so does
    // neither.
    EXPECT_NE(UIExtension::HasUIForm(EUIFormId::UIRouteChoiceForm),
              UIExtension::HasUIForm(EUIFormId::UICommonPokerSelectForm))
        << "nobody cuts cards on the road";
}

TEST_F(TwoFingersTest, AScreenThatClosesAsksNothingMore) {
    StartRun();
    UIExtension::OpenUI(EUIFormId::UIHeroSelectForm);
    Frames(90);
    Down("UIHeroSelectForm/Btn_Back", 0);
    Frames(1);
    Up(0);
    Frames(3);
    // Only a few frames after the release on Btn_Back, so that the form is still there to be found
    // and pressed while it is closing.
    Down("UIHeroSelectForm/Btn_Start", 1);
    Frames(1);
    Up(1);
    Frames(60);
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIHeroSelectForm));
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIDialogForm)) << "whether the old run shall end";
}

TEST_F(TwoFingersTest, WhatIsHeldIsNothingThatComesInItsPlace) {
    // Frames between the second finger's release and the first's: with 0 the held finger lifts at
    // once, with 150 long after the screen has changed beneath it.
    for (const int frames : {0, 2, 30, 90, 150}) {
        SCOPED_TRACE(frames);
        const auto holdAndPress = [&](const std::string& held, const std::string& pressed) {
            Down(held, 0);
            Frames(5);
            Down(pressed, 1);
            Frames(2);
            Up(1);
            Frames(frames);
            Up(0);
            Frames(60);
        };
        Come(Shop);
        // Counted before the fingers come, as a release that bought the card now lying at the old
        // place would make the deck larger.
        const std::size_t cards = game::Run().PokerDeckData->PokerIds().size();
        holdAndPress("UIShopForm/ShopCardItem#1", "UIShopForm/Btn_Refresh");
        EXPECT_EQ(game::Run().PokerDeckData->PokerIds().size(), cards) << "bought among the new goods";

        UIExtension::CloseUI(EUIFormId::UIShopForm);
        // The form gets three cards, of which one may be taken, and a queue with three relics to
        // follow. Taking the second card brings the relics up under the finger that still holds
        // the first, and its release must not take one.
        std::queue<game::Util::Items> relics;
        relics.push(game::Util::GetItemsByPoolId(RelicPool, 3));
        const auto offers =
            std::make_shared<game::AwardChooseFormParams>(game::Util::GetItemsByPoolId(CardPool, 3), 1, relics);
        UIExtension::OpenUI(EUIFormId::UIAwardChooseForm, runtime::FormData(offers));
        Frames(60);
        const int owned = game::Run().RemainsData->RemainsCount();
        holdAndPress("UIAwardChooseForm/UIAwardChooseItem#1", "UIAwardChooseForm/UIAwardChooseItem#2");
        Frames(120);
        EXPECT_EQ(game::Run().RemainsData->RemainsCount(), owned) << "taken from the next offer";
    }
}
