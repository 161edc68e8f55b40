#include "bots/WildHand.h"

#include <vector>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Ui.h"

namespace tests {

using engine::Get;
using engine::Input;
using engine::InputEvent;
using engine::Key;
using engine::PadAxis;
using engine::PadButton;
using engine::PointerButton;
using engine::Vector2;

namespace {

Input& Devices() {
    return Get<Input>();
}

void Say(const std::string& what) {
    engine::Log::Write(engine::LogLevel::Debug, "The wild hand: " + what);
}

std::vector<engine::Object*> Touchable() {
    std::vector<engine::Object*> found;
    for (engine::Canvas* canvas : Get<engine::Ui>().Canvases()) {
        if (canvas->Outer() || !canvas->Owner().IsActiveInTree()) continue;
        canvas->Owner().Visit([&](engine::Object& object) {
            const bool isTouched =
                object.Get<engine::PointerDownHandler>() || object.Get<engine::PointerClickHandler>();
            if (isTouched && object.IsActiveInTree()) found.push_back(&object);
        });
    }
    return found;
}

}  // namespace

void WildHand::Fidget() {
    if (!m_Next.empty()) {
        const auto next = std::move(m_Next.front());
        m_Next.pop_front();
        return next();
    }
    const double what = m_Chance.NextDouble();
    if (what < 0.7) return;  // even a child takes a breath
    if (what < 0.85) return Click();
    if (what < 0.88) return Drag();
    if (what < 0.94) return PressKey();
    if (what < 0.99) return UsePad();
    Disturb();
}

void WildHand::Rest() {
    while (!m_Next.empty()) Fidget();
    for (const PadAxis axis : {PadAxis::LeftX, PadAxis::LeftY}) Devices().MovePad(axis, 0);
    Devices().Feed(InputEvent(InputEvent::Kind::FocusGained));
}

Vector2 WildHand::Place() {
    const auto& screen = Get<engine::Screen>();
    const auto all = Touchable();
    if (all.empty() || Likely(0.2f)) {
        return {m_Chance.Range(-10.f, screen.Width() + 10.f), m_Chance.Range(-10.f, screen.Height() + 10.f)};
    }
    engine::Object& element = *OneOf(all);
    Say("on " + element.Name());
    return Get<engine::Ui>().ToScreen(element, engine::RectTransform::On(element).Local().Centre());
}

void WildHand::Click() {
    const Vector2 place = Place();
    const PointerButton button = Likely(0.85f)  ? PointerButton::Left
                                 : Likely(0.7f) ? PointerButton::Right
                                                : PointerButton::Middle;
    const int pointer = Likely(0.9f) ? -1 : m_Chance.Range(0, 2);
    const auto press = [=] {
        Devices().MovePointer(place, pointer);
        Devices().PressPointer(place, button, pointer);
    };
    const auto release = [=] { Devices().ReleasePointer(place, button, pointer); };
    press();
    if (Likely(0.5f)) {
        release();
    } else {
        m_Next.resize(static_cast<std::size_t>(m_Chance.Range(0, 20)), [] {});
        m_Next.push_back(release);
    }
    if (Likely(0.3f)) m_Next.insert(m_Next.end(), {press, release});
}

void WildHand::Drag() {
    const Vector2 from = Place(), to = Place();
    const int frames = m_Chance.Range(1, 20), pointer = Likely(0.9f) ? -1 : 0;
    Devices().MovePointer(from, pointer);
    Devices().PressPointer(from, PointerButton::Left, pointer);
    for (int i = 1; i <= frames; ++i) {
        const Vector2 place = engine::Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames));
        m_Next.emplace_back([=] { Devices().MovePointer(place, pointer); });
    }
    m_Next.emplace_back([=] { Devices().ReleasePointer(to, PointerButton::Left, pointer); });
}

void WildHand::PressKey() {
    static constexpr Key Known[] = {Key::Escape, Key::Escape, Key::Enter, Key::Backspace, Key::Space, Key::Tab,
                                    Key::Left,   Key::Right,  Key::Up,    Key::Down,      Key::Back};
    const Key key = Likely(0.7f) ? OneOf(Known) : static_cast<Key>(m_Chance.Range(int(Key::A), int(Key::F12)));
    Say(fmt::format("key {}", static_cast<int>(key)));
    Devices().PressKey(key);
    if (Likely(0.2f)) m_Next.emplace_back([key] { Devices().PressKey(key); });
}

void WildHand::UsePad() {
    if (Likely(0.2f)) {
        const PadAxis axis = Likely(0.5f) ? PadAxis::LeftX : PadAxis::LeftY;
        Devices().MovePad(axis, m_Chance.Range(-1.f, 1.f));
        m_Next.resize(static_cast<std::size_t>(m_Chance.Range(0, 30)), [] {});
        m_Next.emplace_back([axis] { Devices().MovePad(axis, 0); });
    } else {
        const int button = m_Chance.Range(0, engine::PadButtonCount);
        Say(fmt::format("pad {}", button));
        Devices().PressPad(static_cast<PadButton>(button));
    }
}

void WildHand::Disturb() {
    static constexpr engine::Vector2 Sizes[] = {{1920, 1080}, {1280, 720}, {2400, 1080}, {1024, 768}, {480, 270}};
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
        m_Next.resize(static_cast<std::size_t>(m_Chance.Range(0, 60)), [] {});
        m_Next.emplace_back([] { Devices().Feed(InputEvent(InputEvent::Kind::FocusGained)); });
    } else {
        const Vector2 size = OneOf(Sizes);
        Get<engine::Screen>().SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
        Devices().Feed(InputEvent(InputEvent::Kind::Resized));
    }
}

}  // namespace tests
