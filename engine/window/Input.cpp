#include "engine/window/Input.h"

#include <algorithm>

#include "engine/core/Application.h"

namespace engine {

void Input::Created() {
    m_EachFrame = Application::The().During(Phase::Input, [this] { Read(); });
}

void Input::Feed(InputEvent event) {
    m_Waiting.push_back(std::move(event));
    if (m_EachFrame) m_EachFrame->SetIdle(false);
}

void Input::SetDevices(Devices* devices) {
    m_Devices = devices;
    if (m_EachFrame) m_EachFrame->SetIdle(false);
}

void Input::Read() {
    if (m_Devices) m_Devices->Read(*this);
    if (m_Events.empty() && m_Waiting.empty() && m_Later.empty()) return m_EachFrame->SetIdle(!m_Devices);
    m_Events = std::exchange(m_Waiting, std::exchange(m_Later, {}));
    if (!m_TakesText) {
        std::erase_if(m_Events, [](const auto& event) {
            return event.kind == InputEvent::Kind::Text || event.kind == InputEvent::Kind::Composing;
        });
    }
    m_PointerDelta = {};
    m_Wheel = 0;
    // By index: keys that are let go when the focus is lost add events of their own.
    for (std::size_t i = 0; i < m_Events.size(); ++i) Apply(InputEvent(m_Events[i]));
    if (m_Events.empty()) return;
    for (const auto& handler : Came.Snapshot()) handler();
}

void Input::Apply(const InputEvent& event) {
    using Kind = InputEvent::Kind;
    const int key = std::clamp(static_cast<int>(event.key), 0, KeyCount - 1);
    switch (event.kind) {
        case Kind::KeyDown:
            m_Keys[key] = true;
            break;
        case Kind::KeyUp:
            m_Keys[key] = false;
            break;
        case Kind::PointerDown:
        case Kind::PointerUp:
        case Kind::PointerMove:
            if (event.pointer > 0) break;
            if (event.kind != Kind::PointerMove) m_Buttons[int(event.button)] = event.kind == Kind::PointerDown;
            // A finger that touches elsewhere has not moved there.
            if (event.pointer < 0 || event.kind == Kind::PointerMove) {
                m_PointerDelta = m_PointerDelta + event.place - m_Pointer;
            }
            m_Pointer = event.place;
            break;
        case Kind::Wheel:
            m_Wheel += event.delta.y;
            break;
        case Kind::PadDown:
            m_Pad[int(event.padButton)] = true;
            break;
        case Kind::PadUp:
            m_Pad[int(event.padButton)] = false;
            break;
        case Kind::PadMove:
            m_Axes[int(event.padAxis)] = event.value;
            break;
        case Kind::PadGone:
            ReleasePad();  // whichever of them held it
            break;
        case Kind::FocusLost:
            ReleaseAll();
            break;
        default:
            break;
    }
}

/// Whoever leaves the window lets go outside of it, and nobody tells: so everything counts as let go.
void Input::ReleaseAll() {
    for (int key = 0; key < KeyCount; ++key) {
        if (!m_Keys[key]) continue;
        InputEvent event{InputEvent::Kind::KeyUp};
        event.key = static_cast<Key>(key);
        m_Events.push_back(event);
    }
    for (int button = 0; button < 3; ++button) {
        if (!m_Buttons[button]) continue;
        InputEvent event{InputEvent::Kind::PointerUp};
        event.button = static_cast<PointerButton>(button);
        event.place = m_Pointer;
        m_Events.push_back(event);
    }
    ReleasePad();
}

void Input::ReleasePad() {
    for (int button = 0; button < PadButtonCount; ++button) {
        if (!m_Pad[button]) continue;
        InputEvent event{InputEvent::Kind::PadUp};
        event.padButton = static_cast<PadButton>(button);
        m_Events.push_back(event);
    }
    m_Axes.fill(0);
}

bool Input::Happened(InputEvent::Kind kind, const std::function<bool(const InputEvent&)>& which) const {
    return std::any_of(m_Events.begin(), m_Events.end(),
                       [&](const auto& event) { return event.kind == kind && !event.repeat && which(event); });
}

bool Input::WentDown(Key key) const {
    return Happened(InputEvent::Kind::KeyDown, [=](auto& event) { return event.key == key; });
}
bool Input::WentUp(Key key) const {
    return Happened(InputEvent::Kind::KeyUp, [=](auto& event) { return event.key == key; });
}
bool Input::WentDown(PointerButton button) const {
    return Happened(InputEvent::Kind::PointerDown,
                    [=](auto& event) { return event.pointer <= 0 && event.button == button; });
}
bool Input::WentUp(PointerButton button) const {
    return Happened(InputEvent::Kind::PointerUp,
                    [=](auto& event) { return event.pointer <= 0 && event.button == button; });
}
bool Input::WentDown(PadButton button) const {
    return Happened(InputEvent::Kind::PadDown, [=](auto& event) { return event.padButton == button; });
}
bool Input::WentUp(PadButton button) const {
    return Happened(InputEvent::Kind::PadUp, [=](auto& event) { return event.padButton == button; });
}

void Input::PressKey(Key key) {
    InputEvent event{InputEvent::Kind::KeyDown};
    event.key = key;
    Feed(event);
    event.kind = InputEvent::Kind::KeyUp;
    m_Later.push_back(event);
}

void Input::Type(std::string text) {
    InputEvent event{InputEvent::Kind::Text};
    event.text = std::move(text);
    Feed(std::move(event));
}

void Input::FeedPointer(InputEvent::Kind kind, Vector2 place, PointerButton button, int pointer) {
    InputEvent event{kind};
    event.place = place;
    event.button = button;
    event.pointer = pointer;
    Feed(event);
}
void Input::MovePointer(Vector2 place, int pointer) {
    FeedPointer(InputEvent::Kind::PointerMove, place, PointerButton::Left, pointer);
}
void Input::PressPointer(Vector2 place, PointerButton button, int pointer) {
    FeedPointer(InputEvent::Kind::PointerDown, place, button, pointer);
}
void Input::ReleasePointer(Vector2 place, PointerButton button, int pointer) {
    FeedPointer(InputEvent::Kind::PointerUp, place, button, pointer);
}

void Input::PressPad(PadButton button) {
    InputEvent event{InputEvent::Kind::PadDown};
    event.padButton = button;
    Feed(event);
    event.kind = InputEvent::Kind::PadUp;
    m_Later.push_back(event);
}

void Input::MovePad(PadAxis axis, float value) {
    InputEvent event{InputEvent::Kind::PadMove};
    event.padAxis = axis;
    event.value = value;
    Feed(event);
}

void Input::StartText(Vector2 field, Vector2 size) {
    m_TakesText = true;
    if (m_Devices) m_Devices->TakeText(true, field, size);
}

void Input::StopText() {
    m_TakesText = false;
    if (m_Devices) m_Devices->TakeText(false, {}, {});
}

std::string Input::Clipboard() const {
    return m_Devices ? m_Devices->Clipboard() : m_Clipboard;
}

void Input::SetClipboard(const std::string& text) {
    m_Clipboard = text;
    if (m_Devices) m_Devices->SetClipboard(text);
}

}  // namespace engine
