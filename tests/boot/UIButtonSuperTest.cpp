/*
 * Drives UIButtonSuper with simulated presses and checks which callbacks it raises, then tests the
 * naming rule and the lookup behind component binding. The fixture builds a form with one button,
 * records callbacks in said and sound events in sounds, and moves time on by running frames. A
 * press is only noted at first and acts in a later frame, so tests have to run frames between
 * pressing and checking.
 */
#include <gmock/gmock.h>

#include "boot/forms/ComponentAutoBindTool.h"
#include "boot/forms/DefaultAutoBindRuleHelper.h"
#include "boot/forms/UIButtonSuper.h"
#include "boot/launch/GameEntryMain.h"
#include "engine/sound/SoundComponent.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"

using namespace boot;
using testing::ElementsAre;

namespace {

class UIButtonSuperTest : public testing::Test {
protected:
    UIButtonSuperTest() {
        auto& layouts = engine::Get<engine::Layouts>();
        layouts.Add("F", R"(<form name="F"><button name="Btn_A" anchor="center" size="200,80"/></form>)");
        form = &layouts.Make("F", &engine::Get<engine::Ui>().Root());
        button = form->Find("Btn_A")->Get<UIButtonSuper>();
        engine::Get<engine::SoundComponent>();
        // The button asks for its sound through the messenger, so the test can hear it by
        // listening to that event.
        GameEntryMain::Messenger().RegisterEvent(MainEventName::PLAY_BUTTON_SOUND_EVENT,
                                                 engine::On([this](const engine::Value& type) {
                                                     sounds.push_back(type.As<ButtonSoundType>());
                                                     return engine::Value();
                                                 }));
        button->Clicked.Add([this] { said.push_back("click"); });
        button->onClickLeft.Add([this] { said.push_back("left"); });
        button->onClickRight.Add([this] { said.push_back("right"); });
        button->onDoubleClick.Add([this] { said.push_back("double"); });
    }
    // Includes one frame, in which the press is taken in; the click itself needs at least one
    // more.
    void Press(engine::PointerButton side = engine::PointerButton::Left) {
        engine::Remote::Press("Btn_A", side);
        app.Frame();
    }
    void Seconds(float seconds) {
        // Counts 60 frames to a second and rounds to the nearest, so 0.2 becomes 12 frames and 0.5
        // becomes 30.
        for (int frames = static_cast<int>(seconds * 60 + 0.5f); frames > 0; --frames) app.Frame();
    }
    // Empties the record as it returns it, so each check sees only what happened since the last
    // one.
    std::vector<std::string> Take() { return std::exchange(said, {}); }

    engine::Application app{{}};
    engine::Object* form;
    UIButtonSuper* button;
    std::vector<std::string> said;
    std::vector<ButtonSoundType> sounds;
};

}  // namespace

TEST_F(UIButtonSuperTest, AClickActsInTheNextFrameAndThenItCoolsDown) {
    Press();
    EXPECT_THAT(said, ElementsAre());
    app.Frame();
    EXPECT_THAT(Take(), ElementsAre("click", "left"));
    EXPECT_THAT(sounds, ElementsAre(ButtonSoundType::Click));
    EXPECT_TRUE(button->m_GrayLayer->IsActive());
    // The button is still cooling down, shown by the grey layer, and this press is lost rather
    // than kept for later.
    Press();
    app.Frame();
    EXPECT_THAT(Take(), ElementsAre());
    Seconds(0.5f);
    EXPECT_FALSE(button->m_GrayLayer->IsActive());
    Press(engine::PointerButton::Right);
    app.Frame();
    EXPECT_THAT(Take(), ElementsAre("click", "right"));
    button->onClickRight.Clear();
    // A side without a listener raises nothing, not even the general Clicked. The wait before each
    // press rules out the cool-down as the cause.
    for (const auto other : {engine::PointerButton::Right, engine::PointerButton::Middle}) {
        Seconds(0.5f);
        Press(other);
        app.Frame();
        EXPECT_THAT(Take(), ElementsAre()) << "nobody has asked for that";
    }
}

TEST_F(UIButtonSuperTest, TwoQuickClicksAreADoubleClick) {
    button->m_CanDoubleClick = true;
    // Without this the cool-down could swallow the second press or the later single one.
    button->m_NextClickCoolDownTime = 0;
    Press();
    Press();
    // With double clicks allowed, a single click is held back until no second one can follow; the
    // wait shows that "click" and "left" don't come after "double".
    Seconds(0.2f);
    EXPECT_THAT(Take(), ElementsAre("double"));
    Press();
    Seconds(0.2f);
    EXPECT_THAT(Take(), ElementsAre("click", "left"));
}

TEST_F(UIButtonSuperTest, ALongPressIsNoClick) {
    button->m_LongTimePressNotClick = true;
    engine::Remote::Hold("Btn_A");
    // The button is held for 36 frames, long enough to count as a long press, so letting go raises
    // no click.
    Seconds(0.6f);
    engine::Remote::Release();
    Seconds(0.1f);
    EXPECT_THAT(Take(), ElementsAre());
}

TEST_F(UIButtonSuperTest, AClickIsForgottenWhenTheButtonIsBarredOrItsFormCloses) {
    Press();
    // The form closes between the press and the frame in which it would act. The long wait after
    // reopening shows that the click was dropped, not just delayed.
    form->SetActive(false);
    app.Frame();
    form->SetActive(true);
    Seconds(0.6f);
    EXPECT_THAT(Take(), ElementsAre());
    Press();
    // Barring the button for a single frame is enough to drop the waiting click too.
    button->interactable = false;
    app.Frame();
    button->interactable = true;
    Seconds(0.2f);
    EXPECT_THAT(Take(), ElementsAre());
}

TEST_F(UIButtonSuperTest, ABarredButtonLetsGoOfItsFinger) {
    engine::Remote::Hold("Btn_A");
    app.Frame();
    EXPECT_TRUE(button->IsDraging());
    button->interactable = false;
    app.Frame();
    EXPECT_TRUE(button->m_GrayLayer->IsActive());
    // The finger is lifted while the button is barred, so the button must have let go by itself;
    // otherwise it would still report a drag once it is allowed again.
    engine::Remote::Release();
    app.Frame();
    button->interactable = true;
    app.Frame();
    EXPECT_FALSE(button->IsDraging());
    EXPECT_FALSE(button->m_GrayLayer->IsActive());
    // A normal press must work afterwards, which shows that no state of the broken hold is left.
    Press();
    app.Frame();
    EXPECT_THAT(Take(), ElementsAre("click", "left"));
}

TEST(BindingTest, NamesAndIndicesAreChecked) {
    engine::Application app({});
    std::vector<std::string> printed;
    const auto listening =
        engine::Log::Listen([&](engine::LogChannel, const std::string& text) { printed.push_back(text); });
    const DefaultAutoBindRuleHelper rule;
    std::vector<std::string> fields, kinds;
    EXPECT_EQ(rule.Prefixes().size(), 28u);
    EXPECT_TRUE(rule.IsValidBind(engine::Object::Create("Btn_Img_Close"), fields, kinds));
    // The last part of the name is shared and each part before it is a prefix, giving one field
    // and one kind per prefix: Btn_Img_Close yields Btn_Close and Img_Close.
    EXPECT_THAT(fields, ElementsAre("Btn_Close", "Img_Close"));
    EXPECT_THAT(kinds, ElementsAre("button", "image"));
    EXPECT_FALSE(rule.IsValidBind(engine::Object::Create("Close"), fields, kinds));
    EXPECT_FALSE(rule.IsValidBind(engine::Object::Create("Foo_Close"), fields, kinds));
    // The two refused names added no fields to the lists.
    EXPECT_EQ(fields.size(), 2u);

    // The cast is to a reference, so a bind list of another type would throw here instead of
    // giving null.
    auto& tool = dynamic_cast<ComponentAutoBindTool&>(engine::BindList::On(engine::Object::Create("form")));
    tool.bound.emplace_back(&engine::Object::Create("Btn_A").Add<UIButtonSuper>());
    EXPECT_TRUE(tool.GetBindComponent<UIButtonSuper>(0));
    // A wrong type and an index past the end both give null and print a message.
    EXPECT_FALSE(tool.GetBindComponent<engine::Picture>(0));
    EXPECT_FALSE(tool.GetBindComponent<UIButtonSuper>(1));
    // There are three messages for four refusals: a name without a prefix, such as "Close", is
    // turned down silently.
    EXPECT_THAT(printed, ElementsAre("Foo_Close的命名中Foo不存在对应的组件类型，绑定失败", "类型无效", "索引无效"));
}
