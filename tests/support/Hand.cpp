/*
 * Presses interface elements for a test as a player would, either straight through `Remote` or by
 * steering the focus of a gamepad. On a gamepad one call sends at most one button: `MoveTo`
 * compares the place of the target with the cursor, takes one step and returns false, so the
 * caller lets frames pass and calls again until it gets true. `Learn` answers steps of the
 * tutorial, and keeps the current step and the count of its answers between calls.
 */
#include "support/Hand.h"

#include <map>

#include "engine/core/Error.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Remote.h"
#include "engine/ui/UIForm.h"
#include "engine/window/Input.h"
#include "runtime/entry/CustomGameEntry.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace tests {

using engine::PadButton;
using engine::Remote;
using toolkit::EHandleKeyType;

namespace {

void PressPad(PadButton button) {
    engine::Get<engine::Input>().PressPad(button);
}

// Only these five keys have a button here; `at` throws `std::out_of_range` for another type.
PadButton ButtonFor(EHandleKeyType type) {
    static const std::map<EHandleKeyType, PadButton> buttons{{EHandleKeyType::A, PadButton::A},
                                                             {EHandleKeyType::B, PadButton::B},
                                                             {EHandleKeyType::X, PadButton::X},
                                                             {EHandleKeyType::Y, PadButton::Y},
                                                             {EHandleKeyType::R, PadButton::RightShoulder}};
    return buttons.at(type);
}

}  // namespace

bool Hand::Press(const std::string& path) const {
    if (!Remote::CanPress(path)) return false;
    if (m_Device == Device::Pad) return MoveTo(path);
    Remote::Press(path);
    return true;
}

bool Hand::MoveTo(const std::string& path) const {
    auto& control = runtime::CustomGameEntry::Get<toolkit::CustomControlManager>();
    const engine::Object& element = Remote::Need(path);
    const engine::UIForm* form = toolkit::CustomControlManager::TopForm();
    auto* keys = form ? form->Owner().GetInChildren<toolkit::HandleKeysConfigList>() : nullptr;
    const auto* page = keys ? keys->GetHandleKeysConfig() : nullptr;
    const toolkit::HandleKey* now = keys ? keys->GetCurSelect() : nullptr;
    // Without a form or its key list `now` is null as well, so this return also keeps the loops
    // below from using a null `page`.
    if (!control.IsUseHandle() || !now) {
        PressPad(PadButton::Right);  // it wakes
        return false;
    }
    for (int y = 0; y < page->GetYCount(); ++y) {
        for (int x = 0; x < page->GetXCount(y); ++x) {
            const toolkit::HandleKey* key = page->GetHandleKey(x, y);
            if (!key || !key->GetBtn() || !key->GetBtn()->Owner().IsInside(element)) continue;
            // A global key works without the focus, so it is pressed from wherever the cursor
            // stands. `front` needs at least one key type.
            if (key->IsGlobalKey || key == now) {
                PressPad(ButtonFor(key->GetHandleKeyType().front()));
                return true;
            }
            // Rows come before columns: from (0, 0) to a key at x = 2, y = 1 the first call sends
            // Down, and once the cursor is at (0, 1) the next ones send Right.
            PressPad(y > keys->GetCursorY()   ? PadButton::Down
                     : y < keys->GetCursorY() ? PadButton::Up
                     : x > keys->GetCursorX() ? PadButton::Right
                                              : PadButton::Left);
            return false;
        }
    }
    throw engine::Error("A gamepad doesn't come to " + path);
}

// The tutorial ------------------------------------------------------------------------------------------------------

void Hand::Learn(int step) {
    static const std::map<int, std::string> elements{{2, "hitBtn"},          {7, "standBtn"},
                                                     {11, "PalmingPileBtn"}, {12, "palmingBtn"},
                                                     {15, "standBtn"},       {14, "DuelPotionList/btn#1"}};
    // A blocked call returns before anything is counted, so it can't disturb the alternation in
    // step 13.
    if (Remote::Find("UIGuideForm/Trans_BanClick")) return;
    if (step != m_Step) m_Step = step, m_Times = 0;
    if (m_Device == Device::Pad) {
        LearnWithPad(step);
    } else if (step == 13) {
        Detach(Remote::Drag("playerCardDeck/0", engine::Vector2{260, 0}));
    } else {
        const auto element = elements.find(step);
        Press(element == elements.end() ? "UIGuideForm/Btn_Click" : element->second);
    }
    ++m_Times;
}

/// A does everything, but Palm has a key of its own; a card in the hand is lifted with A and moved with the cross.
void Hand::LearnWithPad(int step) {
    const engine::Object* focus = engine::Get<engine::Pointers>().Selected();
    if (focus && focus->Name() == "Btn_Skip") throw engine::Error("This step can only be skipped");
    const auto& keys = runtime::CustomGameEntry::Get<toolkit::CustomControlManager>();
    // The A of the first call should have lifted a card, which shows as banned find keys. If not,
    // the count goes back to 0, so that a further call begins with A again.
    if (step == 13 && m_Times == 1 && !keys.IsBanFindKeys()) {
        m_Times = 0;
        throw engine::Error("The first press lifts no card");
    }
    const bool isPalm = step == 11 || step == 12;
    // In step 13 the calls alternate: with `m_Times` at 0, 2, 4 it is A, at 1, 3, 5 it is Right.
    PressPad(isPalm ? PadButton::RightShoulder : step == 13 && m_Times % 2 == 1 ? PadButton::Right : PadButton::A);
}

}  // namespace tests
