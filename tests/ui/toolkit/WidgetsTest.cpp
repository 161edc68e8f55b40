/*
 * Builds small widgets from layout text, drives them by calls, presses or the pointer, and checks
 * the objects they leave behind. Make hangs each widget under the root of the UI, and attributes
 * or child names connect its parts to their fields. Since the widgets animate or react over
 * frames, most checks follow a call to Frames, and the number of frames is often part of what is
 * tested. Children are counted and indexed directly, so the order in which a widget creates them
 * matters here.
 */
#include <gmock/gmock.h>

#include "boot/forms/UIExtension.h"
#include "engine/core/Application.h"
#include "engine/motion/ClipRunner.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Remote.h"
#include "runtime/constants/ConstantUI.h"
#include "support/AppTest.h"
#include "ui/toolkit/lists/FixGoneScrollRect.h"
#include "ui/toolkit/lists/SwitchComponent.h"
#include "ui/toolkit/looks/ArrowEffectManager.h"
#include "ui/toolkit/looks/BarBtn.h"
#include "ui/toolkit/looks/BezierCurveShooter.h"
#include "ui/toolkit/looks/CharacterGold.h"
#include "ui/toolkit/looks/FlyAnimComp.h"
#include "ui/toolkit/looks/SkillCardFlip3D.h"
#include "ui/toolkit/looks/StarComp.h"

using namespace engine;
using testing::ElementsAre;
using namespace toolkit;

namespace {

class WidgetsTest : public tests::AppTest {
protected:
    Object& Make(const std::string& xml) {
        return Get<Layouts>().Read(xml, "widget")->Make(&boot::UIExtension::GetInstanceRoot());
    }
};

}  // namespace

TEST_F(WidgetsTest, ChangesOfGoldFloatUp) {
    std::vector<std::string> numbers;
    // The hook is static and holds a reference to the local list, so it must be cleared before the
    // test ends. to_string writes no plus, so that sign has to arrive in the text before the
    // number.
    CharacterGold::SpawnNumber = [&](Vector3, int number, const std::string& before, Color) {
        numbers.push_back(before + std::to_string(number));
    };
    Object& widget = Make(R"(<box name="Gold" parts="CharacterGold"><image name="Icon" size="40,40"/>
                             <text name="goldText" size="100,40"/></box>)");
    auto& gold = *widget.Get<CharacterGold>();
    for (const auto& [amount, isFirst] : {std::pair{100, true}, {80, false}, {80, false}, {95, false}}) {
        gold.SetGold(amount, isFirst);
        Frames(5);
        Get<ClipRunner>().Show();  // nobody takes a picture here
        EXPECT_GT(gold.Icon->Scale().x, 1.1f) << "the coin hops each time";
    }
    CharacterGold::SpawnNumber = nullptr;
    // Of the four calls, the first one and the repeated 80 give no number: 80 - 100 is -20 and 95
    // - 80 is 15. The coin hops for all four.
    EXPECT_THAT(numbers, ElementsAre("<sprite=1>-20", "<sprite=1>+15"));
    EXPECT_EQ(gold.goldText->Text(), "95");
    Frames(40);
    EXPECT_FLOAT_EQ(gold.Icon->Scale().x, 1);
}

TEST_F(WidgetsTest, StarsAreFilledAndUsedAgain) {
    Object& widget = Make(R"(<row name="m_StarParent" parts="StarComp" m_StarParent="m_StarParent">
        <template name="StarPrefab"><image name="Star" size="40,40"/></template></row>)");
    // Lists the pictures of active children only, since stars that aren't needed are switched off
    // and stay in the row.
    const auto shown = [&] {
        std::vector<std::string> keys;
        for (const auto& star : widget.Children()) {
            if (star->IsActive()) keys.push_back(star->Get<Picture>()->Key());
        }
        return keys;
    };
    auto& stars = *widget.Get<StarComp>();
    stars.Init(2, 5);
    EXPECT_EQ(shown().size(), 5u);
    stars.Init(1, 3);
    EXPECT_THAT(shown(), ElementsAre("icon.star", "icon.star grey", "icon.star grey"));
    // The second Init shows three stars but still finds five children: none was added or
    // destroyed, and the template isn't one of them.
    EXPECT_EQ(widget.Children().size(), 5u);
}

TEST_F(WidgetsTest, ASwitchMovesItsKnob) {
    Object& widget =
        Make(R"(<button name="btnOpen" size="200,60" cool-down="0" parts="SwitchComponent" btnOpen="btnOpen">
        <image name="transMove" size="50,50"/><text name="txtDes" size="100,50"/></button>)");
    auto& knob = *widget.Get<SwitchComponent>();
    Remote::Press("btnOpen");
    Frames(3);
    // The press counts without InitSwitchComponent, which then overrides the state with the false
    // it is given.
    EXPECT_TRUE(knob.IsOpen()) << "also before it was set up";
    int calls = 0;
    // The first position is for on, the second for off. Setting it up doesn't call back: one press
    // later the count is 1.
    knob.InitSwitchComponent(false, {50, 0, 0}, {-50, 0, 0}, "on", "off", [&] { ++calls; });
    EXPECT_EQ(knob.txtDes->Text(), "off");
    Remote::Press("btnOpen");
    Frames(3);
    EXPECT_EQ(knob.txtDes->Text(), "on");
    EXPECT_EQ(knob.transMove->Position().x, 50);
    EXPECT_EQ(calls, 1);
}

TEST_F(WidgetsTest, TheOpenTabTakesNoClick) {
    Object& widget = Make(R"(<button name="Btn_Tab" size="200,60" parts="BarBtn"><image name="ActiveBg"/></button>)");
    auto& tab = *widget.Get<BarBtn>();
    for (const bool isActive : {true, false}) {
        tab.RefreshActive(isActive);
        EXPECT_EQ(Remote::CanPress("Btn_Tab"), !isActive);
        EXPECT_EQ(tab.m_ActiveBg->IsActive(), isActive);
    }
}

TEST_F(WidgetsTest, ContentIsNeverLost) {
    Object& widget = Make(R"(<scroll name="SRect_A" size="200,200" class="FixGoneScrollRect" layout="column">
        <box size="200,500"/></scroll>)");
    // Reached as a plain ScrollView, so callers needn't know which class guards the content.
    auto& view = *widget.Get<ScrollView>();
    Frames(1);
    view.SetContentAnchoredPosition({0, 40});
    view.SetContentAnchoredPosition({0, std::nanf("")});
    // NaN equals nothing, itself included, so this would fail if it had got through. The last good
    // position stays.
    EXPECT_EQ(view.content->AnchoredPosition().y, 40);
}

TEST_F(WidgetsTest, CardsFlyOneAfterTheOther) {
    Object& widget = Make(R"(<box name="Fly" size="1000,600" parts="FlyAnimComp" m_ItemGenerator="Cards">
        <image name="StartTf" at="0,250,60,90"/><image name="EndTf" at="900,250,120,180"/>
        <box name="Cards" parts="ItemGenerator" parentTransform="Cards">
          <template name="itemPrefab"><image name="Card" size="240,360"/></template></box></box>)");
    auto& fly = *widget.Get<FlyAnimComp>();
    auto flight = fly.Play(10);
    Frames(30);
    const Object& first = *widget.Find("Cards")->Children()[0];
    EXPECT_LT(first.Position().y, -5) << "to the right it bends down";
    EXPECT_EQ(first.Get<Picture>()->Key(), "PokerBack_1");
    // The 30 frames above belong to the flight, so counting goes on from there to about 87.
    int frames = 30;
    for (; !flight.Done(); ++frames) app.Frame();
    EXPECT_NEAR(frames, 1.45 * 60, 4);
    // The card is 240 wide and the place where it ends 120, hence half its size. It is switched
    // off on arrival, not destroyed, so it can still be read.
    EXPECT_NEAR(first.Scale().x, 0.5f, 0.001f);
    EXPECT_FALSE(first.IsActive());

    const auto cutShort = fly.Play(10);
    Frames(5);
    // The widget goes while the flight is under way. The task has to end by itself, without
    // touching the cards again.
    widget.Destroy();
    Frames(60);
    EXPECT_TRUE(cutShort.Done()) << "cards that haven't left yet stay";
}

TEST_F(WidgetsTest, ACardTurnsOverAndBack) {
    Object& widget = Make(R"(<box name="Card" parts="SkillCardFlip3D"><box name="cardTransform">
        <image name="frontImage"/><image name="backImage"/></box></box>)");
    auto& card = *widget.Get<SkillCardFlip3D>();
    // Front first, then back. Comparing the pair also shows that the two sides are never both on
    // or both off at these moments.
    const auto face = [&] { return std::pair(card.frontImage->IsActive(), card.backImage->IsActive()); };
    const std::pair front(true, false), back(false, true);
    EXPECT_EQ(face(), front);
    // Takes effect at once, without a frame, unlike the two flips.
    card.SetToBack();
    EXPECT_EQ(face(), back);
    card.FlipToFront();
    Frames(15);
    EXPECT_EQ(face(), back) << "it rises first";
    Frames(40);
    EXPECT_EQ(face(), front);
    card.FlipToBack();
    Frames(30);
    card.FlipToFront();  // it changes its mind half-way
    Frames(60);
    EXPECT_EQ(face(), front);
    EXPECT_TRUE(card.IsFrontShowing());
    // A flip that was broken off must not leave the card raised: the scale is exactly 1 again.
    EXPECT_EQ(card.cardTransform->Scale(), (Vector3{1, 1, 1}));
}

TEST_F(WidgetsTest, AnArrowPointsAtThePointer) {
    Object& widget = Make(R"(<box name="Arrow" parts="ArrowEffectManager" startPoint="0,-300">
        <template name="reticleBlock"><image/></template><template name="reticleArrow"><image/></template></box>)");
    // Measured from the middle of a 1920 by 1080 screen, this is the point 200, 100 that the head
    // has to reach.
    engine::Get<engine::Input>().MovePointer({960 + 200, 540 + 100});
    Frames(3);
    const auto& pieces = widget.Children();
    // Stops the test here if pieces are lacking, since the checks below index them. The first is
    // the tail, the last the head.
    ASSERT_EQ(pieces.size(), 18u);
    EXPECT_NEAR(pieces.back()->Position().x, 200, 1);
    EXPECT_NEAR(pieces.back()->Position().y, 100, 1);
    EXPECT_EQ(pieces.front()->Position(), (Vector3{0, -300, 0}));
    // Evenly spaced on a straight line, piece 6 of 17 would be at about 70.6.
    EXPECT_LT(pieces[6]->Position().x, 200 * 6 / 17.0f) << "in a bow";
    EXPECT_FALSE(pieces[16]->IsActive()) << "a gap before the head";
    widget.Get<ArrowEffectManager>()->SetColor(true);
    EXPECT_EQ(pieces[3]->Get<Picture>()->color, (engine::Color{1, 0, 0, 1}));
}

TEST_F(WidgetsTest, AShotLandsWhereItWasAimedAt) {
    Object& widget = Make(R"(<box name="Gun" parts="BezierCurveShooter" curveHeight="6" speed="10">
        <box name="targetObject" at="1000,0,0,0"/><template name="firedObjectPrefab"><box name="Ball"/></template></box>)");
    widget.Get<BezierCurveShooter>()->fire = true;
    Frames(8);
    // The Ref turns false when the ball is destroyed, which is how the loop learns of the landing.
    const engine::Ref<Object> ball = Object::FindInScenes("Ball");
    ASSERT_TRUE(ball);
    const Vector3 target = widget.Find("targetObject")->WorldPosition();
    float highest = 0;
    Vector3 last;
    for (int i = 0; ball && i < 600; ++i) {
        // Read before the frame runs, as the ball may be gone after it. The last value is thus
        // where it was just before it vanished.
        last = ball->WorldPosition();
        highest = std::max(highest, last.y);
        app.Frame();
    }
    EXPECT_FALSE(ball);
    EXPECT_NEAR(last.x, target.x, 0.1f);
    EXPECT_GT(highest, std::max(target.y, widget.WorldPosition().y) + 0.5f);
}
