#include "ui/toolkit/focus/InputPlayer.h"

#include <cmath>
#include <vector>

namespace toolkit {

using engine::Key;
using engine::PadAxis;
using engine::PadButton;

namespace {

struct Mapped {
    EHandleAction action;
    std::vector<PadButton> pad;
    std::vector<Key> keys;
};
const std::vector<Mapped>& Buttons() {
    static const std::vector<Mapped> all{
        {EHandleAction::UIOk, {PadButton::A}, {Key::Enter, Key::PadEnter, Key::Space}},
        {EHandleAction::UIBack, {PadButton::B}, {Key::Backspace}},
        {EHandleAction::UIX, {PadButton::X}, {Key::Digit1, Key::F}},
        {EHandleAction::UIY, {PadButton::Y}, {Key::Digit2, Key::R}},
        {EHandleAction::UIL, {PadButton::LeftShoulder}, {Key::Q}},
        {EHandleAction::UIR, {PadButton::RightShoulder}, {Key::Digit3, Key::E}},
        {EHandleAction::UISub, {PadButton::Back}, {Key::Tab}},
        {EHandleAction::UIAdd, {PadButton::Start}, {Key::M}},
        // The cross moves the focus; these are for forms without one.
        {EHandleAction::UIDU, {PadButton::Up}, {}},
        {EHandleAction::UIDD, {PadButton::Down}, {}},
        {EHandleAction::UIDL, {PadButton::Left}, {}},
        {EHandleAction::UIDR, {PadButton::Right}, {}},
    };
    return all;
}

struct MappedWay {
    PadAxis stick;
    PadButton less, more;
    Key lessKeys[2], moreKeys[2];
};
constexpr MappedWay Ways[2] = {
    {PadAxis::LeftX, PadButton::Left, PadButton::Right, {Key::Left, Key::A}, {Key::Right, Key::D}},
    {PadAxis::LeftY, PadButton::Down, PadButton::Up, {Key::Down, Key::S}, {Key::Up, Key::W}},
};
constexpr EHandleAction TriggerActions[2] = {EHandleAction::UIL, EHandleAction::UIR};

struct Prompt {
    EHandleKeyType type;
    const char *pad, *key;
};
constexpr Prompt Prompts[] = {
    {EHandleKeyType::A, "pad.a", "key.enter"},    {EHandleKeyType::B, "pad.b", "key.backspace"},
    {EHandleKeyType::X, "pad.x", "key.1"},        {EHandleKeyType::Y, "pad.y", "key.2"},
    {EHandleKeyType::ZL, "pad.lt", "key.q"},      {EHandleKeyType::ZR, "pad.rt", "key.3"},
    {EHandleKeyType::L, "pad.lb", "key.q"},       {EHandleKeyType::R, "pad.rb", "key.3"},
    {EHandleKeyType::DU, "pad.up", ""},           {EHandleKeyType::DD, "pad.down", ""},
    {EHandleKeyType::DL, "pad.left", "key.left"}, {EHandleKeyType::DR, "pad.right", "key.right"},
    {EHandleKeyType::LR, "pad.ls", "key.right"},  {EHandleKeyType::LL, "pad.ls", "key.left"},
    {EHandleKeyType::LU, "pad.ls", "key.up"},     {EHandleKeyType::LD, "pad.ls", "key.down"},
    {EHandleKeyType::RR, "pad.rs", ""},           {EHandleKeyType::RL, "pad.rs", ""},
    {EHandleKeyType::RU, "pad.rs", ""},           {EHandleKeyType::RD, "pad.rs", ""},
    {EHandleKeyType::Sub, "pad.view", "key.tab"}, {EHandleKeyType::Add, "pad.menu", "key.m"},
};

unsigned BitOf(EHandleAction action) {
    return 1u << static_cast<unsigned>(action);
}

}  // namespace

void InputPlayer::Read(const engine::Input& input) {
    const bool hasKeys = !input.TakesText();
    m_Down = 0;
    m_BeginsWay = false;
    const auto used = [&](bool byPad, bool byKey) {
        if (byPad || byKey) m_UsesKeyboard = !byPad;
        return byPad || byKey;
    };
    for (const Mapped& one : Buttons()) {
        bool byPad = false, byKey = false;
        for (const PadButton button : one.pad) byPad |= input.WentDown(button);
        for (const Key key : one.keys) byKey |= hasKeys && input.WentDown(key);
        if (used(byPad, byKey)) m_Down |= BitOf(one.action);
    }
    for (int i = 0; i < 2; ++i) {
        const bool pulled = input.Axis(i ? PadAxis::RightTrigger : PadAxis::LeftTrigger) > 0.5f;
        if (used(pulled && !m_Triggers[i], false)) m_Down |= BitOf(TriggerActions[i]);
        m_Triggers[i] = pulled;

        const MappedWay& way = Ways[i];
        const float stick = input.Axis(way.stick);
        const auto held = [&](PadButton button, const Key(&keys)[2]) {
            // Let go within the same frame, it counts too.
            const auto isDown = [&](auto one) {
                const bool wentDown = input.WentDown(one);
                m_BeginsWay |= wentDown;
                return wentDown || input.IsDown(one);
            };
            return used(isDown(button), hasKeys && (isDown(keys[0]) || isDown(keys[1]))) ? 1.0f : 0.0f;
        };
        float now = held(way.more, way.moreKeys) - held(way.less, way.lessKeys);
        if (now == 0) now = stick;
        if (std::abs(stick) > 0.1f) m_UsesKeyboard = false;
        if (m_Ways[i].now == 0) m_Ways[i].kept = now != 0 ? now : m_Ways[i].kept;
        m_Ways[i].now = now;
    }
}

bool InputPlayer::GetButtonDown(EHandleAction action) const {
    return m_Down & BitOf(action);
}

float InputPlayer::GetAxis(EHandleAction action) {
    Way& way = m_Ways[action == EHandleAction::UIVer];
    const float kept = std::exchange(way.kept, 0.0f);
    return way.now != 0 ? way.now : kept;
}

std::string InputPlayer::PromptOf(EHandleKeyType type, bool onKeyboard) {
    for (const Prompt& prompt : Prompts) {
        if (prompt.type == type) return onKeyboard ? prompt.key : prompt.pad;
    }
    return {};
}

}  // namespace toolkit
