/*
 * Makes random input events for mouse, fingers, keyboard, gamepad and window. Fidget first carries
 * out what is due and then, by chance, begins something new. A gesture may do its first part at
 * once and leave the rest to m_Plan, by way of Later, under the number of the frame in which it is
 * due. Down and Up share m_Held, so that a press that was refused gets no release. To stop
 * cleanly, call Finish in each frame until it returns false: it begins nothing, but still lets go
 * of what is held.
 */
#include "bots/WildHand.h"

#include <vector>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"

namespace tests {

using engine::Get;
using engine::Input;
using engine::InputEvent;
using engine::Key;
using engine::Object;
using engine::PadAxis;
using engine::PadButton;
using engine::PointerButton;
using engine::Remote;
using engine::Vector2;

namespace {

Input& Devices() {
    return Get<Input>();
}

std::int64_t Frame() {
    return engine::Application::The().Clock().Frame();
}

void Say(const std::string& what) {
    engine::Log::Write(engine::LogLevel::Debug, "The wild hand: " + what);
}

std::vector<Object*> Touchable() {
    std::vector<Object*> found;
    for (engine::Canvas* canvas : Get<engine::Ui>().Canvases()) {
        // Inner canvases are passed over, since the visit to the outer one reaches their things as
        // well. Otherwise these would stand in the list twice and be picked more often.
        if (canvas->Outer() || !canvas->Owner().IsActiveInTree()) continue;
        canvas->Owner().Visit([&](Object& object) {
            const bool isTouched =
                object.Get<engine::PointerDownHandler>() || object.Get<engine::PointerClickHandler>();
            if (isTouched && object.IsActiveInTree()) found.push_back(&object);
        });
    }
    return found;
}

/// Who would be clicked there.
std::string NameAt(Vector2 place) {
    const auto hit = Get<engine::Ui>().TopAt(place);
    const Object* found =
        hit.graphic ? engine::Pointers::HandlerOf<engine::PointerClickHandler>(&hit.graphic->Owner()) : nullptr;
    return found ? found->Name() : "";
}

bool CanSeeQuit() {
    return Remote::Find("UIDomainForm/Btn_Quit");
}

}  // namespace

// What it has begun ------------------------------------------------------------------------------------------------

void WildHand::Later(int frames, std::function<void()> deed) {
    // Deeds for the same frame run in the order in which they were planned, for a multimap keeps
    // equal keys so.
    m_Plan.emplace(Frame() + frames, std::move(deed));
}

void WildHand::GoOn() {
    while (!m_Plan.empty() && m_Plan.begin()->first <= Frame()) {
        // Taken out of the plan before it runs, because a deed may plan others and so change
        // m_Plan. The loop looks at the beginning anew each time, so what a deed plans for this
        // very frame still runs in it.
        const auto deed = std::move(m_Plan.begin()->second);
        m_Plan.erase(m_Plan.begin());
        deed();
    }
}

void WildHand::Fidget() {
    GoOn();
    if (Likely(m_Zeal)) Begin();
}

bool WildHand::Finish() {
    GoOn();
    return !m_Plan.empty();
}

void WildHand::Down(Vector2 place, Pointer pointer, PointerButton button) {
    // Who ends the game or the run too often sees little of either.
    const std::string name = NameAt(place);
    const bool isEnd = name == "Btn_Quit" || name == "Btn_StartGame" || name == "Btn_BackToMain";
    // The dice come before the insert: a press that is dropped, as 19 of 20 on these buttons are,
    // leaves nothing in m_Held. The insert fails when this button of this pointer is down already.
    if ((isEnd && !Likely(0.05f)) || !m_Held.insert({pointer, button}).second) return;
    // It acts in the next frame, when the curtain before the menu may have gone.
    if (name == "Btn_Quit" || (name.empty() && CanSeeQuit())) m_HasQuit = Frame();
    Say(fmt::format("{} presses {:.0f}, {:.0f}: {}", pointer, place.x, place.y, name));
    Devices().MovePointer(place, pointer);
    Devices().PressPointer(place, button, pointer);
}

void WildHand::Up(Vector2 place, Pointer pointer, PointerButton button) {
    // Does nothing unless the button is held. When two gestures share a pointer, the first Up lets
    // go for both and the second finds nothing.
    if (m_Held.erase({pointer, button})) Devices().ReleasePointer(place, button, pointer);
}

void WildHand::Click(Vector2 place, Pointer pointer, int frames, PointerButton button) {
    Down(place, pointer, button);
    Later(frames, [=, this] { Up(place, pointer, button); });
}

bool WildHand::MayHaveQuit() const {
    // Counted from the press, while a click comes with the release. That may be 149 frames later
    // for a click and 39 + 119 = 158 for a drag, so a shorter time could miss it. m_HasQuit starts
    // at -1000 to be long past in frame 0.
    constexpr int LongestPress = 200;
    return Frame() - m_HasQuit < LongestPress;
}

// What it begins ---------------------------------------------------------------------------------------------------

void WildHand::Begin() {
    // The limits are running sums and must rise: a share is the distance to the limit before, so
    // double clicks get 0.47 - 0.33 = 14%. Disturb has the last 4%.
    const double what = m_Chance.NextDouble();
    if (what < 0.3) return Click(Place(), AnyPointer(), Likely(0.8f) ? m_Chance.Range(1, 8) : m_Chance.Range(8, 150));
    if (what < 0.33) return Click(Place(), -1, 2, Likely(0.8f) ? PointerButton::Right : PointerButton::Middle);
    if (what < 0.47) return DoubleClick();
    if (what < 0.6) return Drag();
    if (what < 0.66) return UseFingers();
    if (what < 0.76) return LookAtSomething();
    if (what < 0.86) return PressKey();
    if (what < 0.96) return UsePad();
    Disturb();
}

Vector2 WildHand::Place() {
    const auto& screen = Get<engine::Screen>();
    const auto all = Touchable();
    if (all.empty() || Likely(0.3f)) {
        // Up to 10 beyond the edges, so some presses miss the screen.
        return {m_Chance.Range(-10.f, screen.Width() + 10.f), m_Chance.Range(-10.f, screen.Height() + 10.f)};
    }
    Object& element = *OneOf(all);
    const engine::Rect area = engine::RectTransform::On(element).Local();
    const Vector2 part{m_Chance.Range(0.f, 1.f), m_Chance.Range(0.f, 1.f)};
    // Any point of the thing, not just its middle: with a corner at (-50, -20), a size of (100,
    // 40) and the parts (0.5, 0.25) it is (0, -10), which is then turned into a place on the
    // screen.
    return Get<engine::Ui>().ToScreen(element, area.Min() + part * area.Size());
}

/// 50 to 300 ms apart
void WildHand::DoubleClick() {
    const Vector2 place = Place();
    const Pointer pointer = AnyPointer();
    Click(place, pointer, 1);
    for (int more = Likely(0.8f) ? 1 : 3, frame = 0; more > 0; --more) {
        // 3 to 18 frames, which are 50 to 300 ms at 60 frames a second. They add up, so the
        // distance is that between neighbours; a click lasts one frame and is over before the next
        // begins.
        frame += m_Chance.Range(3, 19);
        Later(frame, [=, this] { Click(place, pointer, 1); });
    }
}

void WildHand::Drag() {
    const Vector2 from = Place(), to = Place();
    const Pointer pointer = AnyPointer();
    const int frames = m_Chance.Range(2, 40);
    Down(from, pointer);
    for (int i = 1; i <= frames; ++i) {
        // In equal steps: with 4 frames at 1/4, 2/4, 3/4 and at last on `to` itself.
        const Vector2 place = engine::Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames));
        Later(i, [=, this] {
            // A finger moves only while it is down, and its press may have been refused. The mouse
            // moves in any case.
            if (pointer < 0 || m_Held.contains({pointer, PointerButton::Left})) Devices().MovePointer(place, pointer);
        });
    }
    // At least one frame after the last move; three times in ten it may rest there for up to 119
    // frames before it lets go.
    Later(frames + (Likely(0.7f) ? 1 : m_Chance.Range(1, 120)), [=, this] { Up(to, pointer); });
}

/// Two or three things at once, or nearly so, or one thing with all of them
void WildHand::UseFingers() {
    const Vector2 same = Place();
    const bool isSame = Likely(0.25f), isAtOnce = Likely(0.6f);
    // The number is rolled anew on each pass. Fingers 0 and 1 come always, finger 2 when the roll
    // is 3, which is every second time.
    for (Pointer finger = 0; finger < m_Chance.Range(2, 4); ++finger) {
        const Vector2 place = isSame ? same : Place();
        Later(isAtOnce ? 0 : finger * m_Chance.Range(1, 6), [=, this] { Click(place, finger, 2); });
    }
    // Fidget has been through the plan already in this frame, so fingers that are due at once
    // would otherwise wait for the next one.
    GoOn();
}

/// Opens or closes what lies over the game
void WildHand::LookAtSomething() {
    constexpr const char* names[] = {"Btn_ShowAllCard",
                                     "Btn_RouteMap",
                                     "Btn_Setting",
                                     "StatisticsBtn",
                                     "Btn_BattleSpeed",
                                     "darwPileBtn",
                                     "dropPileBtn",
                                     "removePileBtn",
                                     "PalmingPileBtn",
                                     "UISettingForm/Btn_Back",
                                     "UICommonPokerSelectForm/Btn_Back",
                                     "UIRouteChoiceForm/Btn_Cover",
                                     "UIPokerPileForm/Btn_mask",
                                     "UIStatisticsPanelForm/Btn_Close"};
    Object* element = Remote::Find(OneOf(names));
    // Most of these are there on some screens only; then this turn passes without a press.
    if (!element) return;
    const Vector2 middle = engine::RectTransform::On(*element).Local().Centre();
    Click(Get<engine::Ui>().ToScreen(*element, middle), -1, 2);
}

void WildHand::PressKey() {
    static constexpr Key Known[] = {Key::Escape, Key::Escape, Key::Enter, Key::Backspace, Key::Space, Key::Tab,
                                    Key::Left,   Key::Right,  Key::Up,    Key::Down,      Key::Back,  Key::Enter};
    // Escape and Enter stand in the list twice and so come twice as often as the others. The upper
    // end of Range is left out, so F12 itself is never pressed.
    const Key key = Likely(0.8f) ? OneOf(Known) : static_cast<Key>(m_Chance.Range(int(Key::A), int(Key::F12)));
    // Any key counts while "Quit" is there, since the focus may be on it. The same goes for the
    // pad.
    if (CanSeeQuit()) m_HasQuit = Frame();
    Say(fmt::format("key {}", static_cast<int>(key)));
    Devices().PressKey(key);
    if (Likely(0.3f)) Later(m_Chance.Range(2, 19), [key] { Devices().PressKey(key); });
}

void WildHand::UsePad() {
    if (Likely(0.2f)) {
        const PadAxis axis = Likely(0.5f) ? PadAxis::LeftX : PadAxis::LeftY;
        Devices().MovePad(axis, m_Chance.Range(-1.f, 1.f));
        // The stick goes back to the middle by way of the plan, so Finish waits for that too.
        Later(m_Chance.Range(1, 30), [axis] { Devices().MovePad(axis, 0); });
        return;
    }
    const auto button = Likely(0.3f) ? PadButton::A : static_cast<PadButton>(m_Chance.Range(0, engine::PadButtonCount));
    if (CanSeeQuit()) m_HasQuit = Frame();
    Say(fmt::format("pad {}", static_cast<int>(button)));
    Devices().PressPad(button);
    if (Likely(0.3f)) Later(m_Chance.Range(2, 19), [button] { Devices().PressPad(button); });
}

void WildHand::Disturb() {
    static constexpr Vector2 Sizes[] = {{1920, 1080}, {1280, 720}, {2400, 1080}, {1024, 768}, {480, 270}};
    const double what = m_Chance.NextDouble();
    if (what < 0.3) {
        InputEvent wheel(InputEvent::Kind::Wheel);
        wheel.place = Devices().Pointer();
        wheel.delta.y = m_Chance.Range(-3.f, 3.f);
        Devices().Feed(std::move(wheel));
    } else if (what < 0.5) {
        Devices().Type("Ünfug 21");
    } else if (what < 0.8) {
        Devices().Feed(InputEvent(InputEvent::Kind::FocusLost));
        // The focus comes back after 1 to 59 frames, and Finish doesn't end before it has.
        Later(m_Chance.Range(1, 60), [] { Devices().Feed(InputEvent(InputEvent::Kind::FocusGained)); });
    } else {
        const Vector2 size = OneOf(Sizes);
        // The screen has its new size before the event that tells of it is fed in.
        Get<engine::Screen>().SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
        Devices().Feed(InputEvent(InputEvent::Kind::Resized));
    }
}

}  // namespace tests
