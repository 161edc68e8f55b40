// Works a form that has every kind of control with each device, as a player does. With a window the devices' events
// come through the system's queue, without one they are fed; the form must not care.
#include <gmock/gmock.h>

#include <SDL.h>

#include "boot/forms/ComponentAutoBindTool.h"
#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"
#include "engine/window/Window.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "support/Pictures.h"
#include "support/SampleForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"

using namespace engine;
using runtime::EUIFormId;
using runtime::UIExtension;
using tests::SampleForm;

namespace {

// The parameter says whether there is a window. With true, the helpers push SDL events; with
// false, they call the input directly. The tests themselves are the same for both.
class SampleFormTest : public tests::AppTest, public testing::WithParamInterface<bool> {
protected:
    SampleFormTest() {
        if (GetParam()) {
            Window::Options options;
            options.picturesOnly = true;
            options.width = 1280;
            options.height = 720;
            Get<Window>().Open(options);
        }
        SampleForm::Speak(Language::English);
        SampleForm::Open();
        Frames(60);
    }

    // The devices
    void Pointer(Uint32 type, Vector2 place) {
        if (!GetParam()) {
            if (type == SDL_MOUSEMOTION) return input.MovePointer(place);
            return type == SDL_MOUSEBUTTONDOWN ? input.PressPointer(place) : input.ReleasePointer(place);
        }
        SDL_Event event{};
        event.type = type;
        const int x = static_cast<int>(place.x), y = 720 - static_cast<int>(place.y);
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = x;
            event.motion.y = y;
        } else {
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = x;
            event.button.y = y;
        }
        SDL_PushEvent(&event);
    }
    // SDL reports fingers as fractions of the window, again from the top: the place (640, 180)
    // becomes (0.5, 0.75).
    void Finger(Uint32 type, Vector2 place) {
        if (!GetParam()) {
            if (type == SDL_FINGERMOTION) return input.MovePointer(place, 0);
            return type == SDL_FINGERDOWN ? input.PressPointer(place, PointerButton::Left, 0)
                                          : input.ReleasePointer(place, PointerButton::Left, 0);
        }
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = 5;
        event.tfinger.x = place.x / 1280;
        event.tfinger.y = 1 - place.y / 720;
        SDL_PushEvent(&event);
    }
    void Press(Key key) {
        if (GetParam()) {
            SDL_Event event{};
            // The cast works because the values of Key are SDL's scancodes. The buttons of the
            // gamepad are cast below in the same way.
            event.key.keysym.scancode = static_cast<SDL_Scancode>(key);
            for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) {
                event.type = type;
                SDL_PushEvent(&event);
            }
        } else {
            input.PressKey(key);
        }
        Frames(14);  // longer than the time between two moves
    }
    void Press(PadButton button) {
        if (GetParam()) {
            SDL_Event event{};
            event.cbutton.button = static_cast<Uint8>(button);
            for (const Uint32 type : {SDL_CONTROLLERBUTTONDOWN, SDL_CONTROLLERBUTTONUP}) {
                event.type = type;
                SDL_PushEvent(&event);
            }
        } else {
            input.PressPad(button);
        }
        Frames(14);
    }
    template <class Button>
    void PressAll(std::initializer_list<Button> buttons) {
        for (const Button button : buttons) Press(button);
    }
    void Type(const std::string& text) {
        if (GetParam()) {
            SDL_Event event{};
            event.type = SDL_TEXTINPUT;
            // copy() writes no terminator, so the last byte is left for it. A text longer than the
            // array would be cut, possibly in the middle of a UTF-8 character.
            text.copy(event.text.text, sizeof event.text.text - 1);
            SDL_PushEvent(&event);
        } else {
            input.Type(text);
        }
        Frames(2);
    }

    // The offset is added in the element's own units, before the conversion to the screen.
    Vector2 PlaceOf(const std::string& path, Vector2 by = {}) {
        Object& element = Remote::Need(path);
        return Get<Ui>().ToScreen(element, RectTransform::On(element).Local().Centre() + by);
    }
    void Click(const std::string& path) {
        const Vector2 place = PlaceOf(path);
        // The motion comes first so that the pointer is over the element when the button goes
        // down.
        for (const Uint32 type : {SDL_MOUSEMOTION, SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) Pointer(type, place);
        Frames(40);  // longer than a button cools down
    }
    void Tap(const std::string& path) {
        const Vector2 place = PlaceOf(path);
        // A finger has no position before it touches, so no motion is sent. The two frames keep
        // touch and release apart.
        Finger(SDL_FINGERDOWN, place);
        Frames(2);
        Finger(SDL_FINGERUP, place);
        Frames(40);
    }
    std::string Focus() {
        const auto& manager = runtime::CustomGameEntry::Get<toolkit::CustomControlManager>();
        // The border is hung onto the focused control, so its parent's name tells where the focus
        // is. Without a focus the answer is empty.
        return manager.IsSelectedOne() ? manager.m_HandleBorder->Owner().Parent()->Name() : "";
    }
    std::string FirstGuest() {
        // Takes the first entry on show, not the first guest, so it changes as the list scrolls.
        // The list must be showing at least one entry.
        return SampleForm::Shown()->m_VListV_Guests->Shown().front()->Find("Name")->Get<Label>()->Text();
    }

    Input& input = Get<Input>();
};
INSTANTIATE_TEST_SUITE_P(Both, SampleFormTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Window" : "Headless"; });

}  // namespace

TEST_P(SampleFormTest, HasEveryKindOfControl) {
    const auto& controls = *SampleForm::Shown()->Owner().Get<boot::ComponentAutoBindTool>();
    ASSERT_EQ(controls.bound.size(), 28u);
    for (const auto& control : controls.bound) EXPECT_TRUE(control);
    // The list builds entries for what is visible and a little more, not one for each guest.
    EXPECT_LE(SampleForm::Shown()->m_VListV_Guests->Shown().size(), 7u) << "of 200";
}

TEST_P(SampleFormTest, IsWorkedWithTheMouse) {
    Click("Drop_Language");
    Click("Drop_Language/Option_1");
    EXPECT_EQ(Remote::Read("SampleForm/Valance"), "彩排");
    // Choosing the language also changes entries that are already on show, not just the fixed
    // texts.
    EXPECT_EQ(FirstGuest(), "客人 1");

    // Both places are worked out before the drag, because the knob moves with the pointer. The end
    // lies 150 to the right of the slider's centre, which must give the full volume.
    const Vector2 knob = PlaceOf("Slider_Volume/Knob"), end = PlaceOf("Slider_Volume", {150, 0});
    Pointer(SDL_MOUSEMOTION, knob);
    Pointer(SDL_MOUSEBUTTONDOWN, knob);
    // Press, motion and release are given frames of their own, so that the slider sees a drag and
    // not one jump.
    Frames(2);
    Pointer(SDL_MOUSEMOTION, end);
    Frames(2);
    Pointer(SDL_MOUSEBUTTONUP, end);
    Frames(2);
    EXPECT_EQ(Remote::Read("TxtM_Volume"), "100%");

    Click("Btn_Card3");
    EXPECT_FALSE(Remote::Read("TxtM_Speech").empty());
    Click("Btn_Ask");
    EXPECT_FALSE(Remote::CanPress("Btn_Back")) << "it lies under the question";
    Click("Btn_Sure");
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIDialogForm));
    EXPECT_EQ(Remote::Read("UITipsForm"), "开幕！");
}

TEST_P(SampleFormTest, IsWorkedByTouch) {
    Tap("Tog_Applause");
    EXPECT_EQ(Remote::Read("Tog_Applause"), "off");
    // The finger goes up by 200 in ten steps of 20, one per frame, which pulls later guests into
    // view.
    const Vector2 from = PlaceOf("VListV_Guests"), by{0, 200};
    Finger(SDL_FINGERDOWN, from);
    for (int i = 1; i <= 10; ++i) {
        Finger(SDL_FINGERMOTION, from + by * (i / 10.0f));
        Frames(1);
    }
    Finger(SDL_FINGERUP, from + by);
    Frames(1);
    EXPECT_NE(FirstGuest(), "Guest 1");
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UITipsForm)) << "a drag presses no entry";
    Frames(200);  // it runs on for a while
    Tap("VListV_Guests/Guest");
    EXPECT_THAT(Remote::Read("UITipsForm"), testing::HasSubstr("waves"));
    Tap("Btn_Prizes");
    // The third prize, which is slot 2 counted from zero.
    Tap("Prize#3");
    EXPECT_EQ(SampleForm::Shown()->m_SRect_Prizes->CurrentSelectedSlot(), 2);
}

TEST_P(SampleFormTest, IsWorkedByKeyboardAlone) {
    Press(Key::Enter);  // the focus comes
    Frames(40);
    // The first Enter just brought the focus; this one opens the name field for typing.
    Press(Key::Enter);
    ASSERT_TRUE(input.TakesText());
    Type("Marlow 林");
    // Enter closes the field. Then Down and Right raise the volume, Down and Enter switch the
    // applause off, and Down, Right and Enter pick the circle. A control added or moved in the
    // form shifts this whole path.
    PressAll({Key::Enter, Key::Down, Key::Right, Key::Down, Key::Enter, Key::Down, Key::Right, Key::Enter});
    EXPECT_EQ(Remote::Read("Input_Name"), "Marlow 林");
    EXPECT_EQ(Remote::Read("TxtM_Volume"), "75%");
    EXPECT_EQ(Remote::Read("Tog_Applause"), "off");
    EXPECT_EQ(Remote::Read("Tog_Circle"), "on");
    // Opens the language list, goes one option down and takes it.
    PressAll({Key::Down, Key::Enter, Key::Down, Key::Enter});
    EXPECT_EQ(Remote::Read("SampleForm/Valance"), "彩排");
    PressAll({Key::Up, Key::Up, Key::Up, Key::Up, Key::Up, Key::Right, Key::Enter});
    ASSERT_TRUE(UIExtension::HasUIForm(EUIFormId::UIDialogForm));
    Frames(30);
    // The question puts the focus on Cancel, so a hasty Enter doesn't agree. One step to the right
    // is needed to reach Sure.
    EXPECT_EQ(Focus(), "Btn_Cancel");
    PressAll({Key::Right, Key::Enter});
    EXPECT_EQ(Remote::Read("UITipsForm"), "开幕！");
}

TEST_P(SampleFormTest, IsWorkedWithAGamepad) {
    using enum PadButton;
    // The first button only brings the focus, as Enter does on the keyboard; the two moves then
    // lead up to the guests.
    PressAll({A, Up, Up});
    EXPECT_EQ(Focus(), "Guest");
    // Nine steps from Guest 1 end on Guest 10, the one who waves below. The list has to scroll
    // along to keep that entry on show.
    for (int i = 0; i < 9; ++i) Press(Down);
    EXPECT_NE(FirstGuest(), "Guest 1") << "the list goes with the focus";
    Press(A);
    EXPECT_EQ(Remote::Read("UITipsForm"), "Guest 10 waves at you");
    Frames(80);  // while the message is there, the keys rest
    PressAll({Up, Up, Left, A});
    EXPECT_EQ(Focus(), "Btn_Prizes");
    PressAll({Down, Down, Down, Down, A});
    EXPECT_EQ(Focus(), "Prize");
    EXPECT_EQ(SampleForm::Shown()->m_SRect_Prizes->CurrentSelectedSlot(), 2);
}

/// Small pictures are enough to see that something went wrong. After a change that is meant, look at the new ones and
/// keep them: BRIMTAL_NEW_PICTURES=1 build/dev/tests/tests_ui_toolkit
TEST(SampleFormPictures, LooksAsItDid) {
    Application app({});
    // Capture() is given a callback that writes into the local image, and the frame after it does
    // the drawing. Returning before that frame would hand back an empty image.
    const auto picture = [&] {
        Image drawn;
        Get<Screen>().Capture([&](const Image& image) { drawn = image; });
        app.Frame();
        return drawn;
    };
    SampleForm::Speak(Language::English);
    SampleForm::Open();
    for (int i = 0; i < 400; ++i) app.Frame();
    // A run without a window can begin to draw at any time.
    Window::Options options;
    options.picturesOnly = true;
    options.width = 960;
    options.height = 540;
    Get<Window>().Open(options);
    // The comparison returns a description of what differs, and an empty text when the pictures
    // match.
    EXPECT_EQ(tests::CompareWithReference(picture(), "form"), "");
    // The language is changed while the form is open, so the second picture covers the renewed
    // texts as well as the dialog above them.
    SampleForm::Speak(Language::ChineseSimplified);
    Remote::Press("Btn_Ask");
    for (int i = 0; i < 60; ++i) app.Frame();
    EXPECT_EQ(tests::CompareWithReference(picture(), "question"), "");
}
