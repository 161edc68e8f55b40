/*
 * Finds what the mouse can press or read on a screen but the arrow keys can't, and which buttons
 * are pressed when a finger only rests on them. `ByMouse` samples the screen on a grid and
 * `ByKeys` walks the focus; both fill a `Found`, and `OutOfReach` lists what the first has and the
 * second lacks. The mouse pass runs first and ends with the pointer in a corner; the key pass ends
 * by leaving the use of keys. `PressedByReading` stands apart and puts its own listeners on the
 * buttons.
 */
#include "support/Reach.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UIForm.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"
#include "runtime/entry/CustomGameEntry.h"
#include "ui/toolkit/focus/CustomControlManager.h"
#include "ui/toolkit/tips/HoverTipTrigger.h"

namespace tests {

using engine::Key;
using engine::Object;
using engine::Vector2;
using toolkit::CustomControlManager;
using toolkit::HandleKey;

namespace {

constexpr int UntilTipsOpen = 14;  // frames

/// What somebody can press, and the words of all tips that he can read, each with its place in the tree.
struct Found {
    std::string first;  // where keys begin
    bool canPressThere = false, canPress = false;
    // Buttons are told apart by their object and tips by their words, so the same tip read at
    // another place counts as read.
    std::map<const Object*, std::string> buttons;
    std::map<std::string, std::string> tips;
};

void Frames(int count) {
    while (count-- > 0) engine::Application::The().Frame();
}

// Climbs through the parents and stops at the form, whose name comes first, or at an object
// without a parent.
std::string PathOf(const Object& element) {
    const Object* around = element.Parent();
    return (around && !element.Get<engine::UIForm>() ? PathOf(*around) + "/" : "") + element.Name();
}

// Both passes build the words here in the same way, which is what makes them comparable. Without
// an open tip it is empty.
std::string Tip() {
    std::string words;
    Object* view = engine::Remote::Find("HoverTipView");
    if (!view) return words;
    for (const auto* label : view->GetAllInChildren<engine::Label>()) words += label->Text() + " ";
    return words;
}

void RestMouseAt(Vector2 place) {
    engine::Get<engine::Input>().MovePointer(place);
    Frames(UntilTipsOpen);
}

/// Keys do the same elsewhere, or need it not: lists scroll with the focus, for a press anywhere there is a key, and
/// what nobody can change, or stands below an offer, is read without a press.
bool HasOtherWay(const engine::Selectable& control) {
    // These are matched by the name of the object that carries the control, so a renamed one turns
    // up in the report again.
    constexpr const char* Doubles[] = {"Btn_RemoveShow", "Btn_ComposeShow", "ItemList_PokerPileList", "Board"};
    const auto* field = dynamic_cast<const engine::InputField*>(&control);
    return dynamic_cast<const engine::Scrollbar*>(&control) || (field && field->readOnly) ||
           HandleKey::IsWholeScreen(control.Owner()) || std::ranges::count(Doubles, control.Owner().Name()) > 0;
}

/// It lies in something that has a tip, or has one that is as large as itself.
bool HasTip(const Object& button) {
    const auto tells = [](const toolkit::HoverTipTrigger* tip) {
        return tip && tip->IsEnabled() && !tip->Entries().empty();
    };
    const auto has = [&](const auto& inner) { return tells(inner->template Get<toolkit::HoverTipTrigger>()); };
    // Only direct children are looked at, not what lies deeper.
    return tells(button.GetInParents<toolkit::HoverTipTrigger>()) || std::ranges::any_of(button.Children(), has);
}

Found ByMouse() {
    constexpr int Step = 12;
    const auto& screen = engine::Get<engine::Screen>();
    Found found;
    std::map<const Object*, Vector2> triggers;
    // The points lie at 6, 18, 30 and so on, so a thing narrower than 12 pixels can fall between
    // them.
    for (int x = Step / 2; x < screen.Width(); x += Step) {
        for (int y = Step / 2; y < screen.Height(); y += Step) {
            const Vector2 place{static_cast<float>(x), static_cast<float>(y)};
            // Only the topmost graphic counts, so what is covered at every point isn't expected of
            // the keys either.
            const auto hit = engine::Get<engine::Ui>().TopAt(place);
            if (!hit.graphic) continue;
            const Object& element = hit.graphic->Owner();
            const auto* control = element.GetInParents<engine::Selectable>();
            if (control && control->CanAct() && !HasOtherWay(*control)) {
                found.buttons[&control->Owner()] = PathOf(control->Owner());
            }
            // A later point replaces an earlier one: each trigger keeps one place and is visited
            // once below.
            if (const auto* tip = element.GetInParents<toolkit::HoverTipTrigger>()) triggers[&tip->Owner()] = place;
        }
    }
    // Frames run only from here on, so the screen stood still during the scan and no opened tip
    // could cover a part of it.
    for (const auto& [trigger, place] : triggers) {
        RestMouseAt(place);
        found.tips[Tip()] = PathOf(*trigger);
    }
    RestMouseAt({1, 1});
    // What can still be read with the mouse in the corner doesn't depend on a trigger, so it is
    // taken out, and so are triggers that showed no words.
    found.tips.erase(Tip());
    found.tips.erase("");
    return found;
}

Found ByKeys() {
    constexpr int Patience = 30;
    auto& control = runtime::CustomGameEntry::Get<CustomControlManager>();
    const auto press = [](Key key) {
        engine::Remote::PressKey(key);
        Frames(3);
    };
    Found found;
    press(Key::Right);  // it wakes
    toolkit::HandleKeysConfigList* keys = control.GetCurHandleKeysConfig();
    // Without a key list the result stays empty, and everything the mouse has found goes into the
    // report.
    if (!keys) return found;
    std::set<std::pair<const HandleKey*, const Object*>> seen;  // a long list has one key
    // Something new sets the count to 0 and the loop raises it to 1 at once, so the walk ends
    // after 29 rounds in a row without anything new.
    for (int known = 0; known < Patience; ++known) {
        const HandleKey* now = control.IsSelectedOne() ? keys->GetCurSelect() : nullptr;
        const bool isNew = now && seen.emplace(now, &now->Element()).second;
        if (isNew) {
            known = 0;
            const bool canPress = now->GetBtn() || now->Element().Get<engine::Selectable>();
            if (found.first.empty()) {
                found.first = PathOf(now->Element());
                found.canPressThere = canPress;
            }
            found.canPress |= canPress;
            Frames(UntilTipsOpen);
            // Only the object matters here, as the paths in the report come from the mouse. The
            // element and its button are both entered, since the mouse may have found either of
            // them as the control.
            found.buttons[&now->Element()];
            if (now->GetBtn()) found.buttons[&now->GetBtn()->Owner()];
            found.tips[Tip()];
        }
        // Right follows a row for as long as it brings something new; at a known key, or without a
        // selection, Down looks for another row.
        press(isNew ? Key::Right : Key::Down);
    }
    const toolkit::HandleKeysConfig& page = *keys->GetHandleKeysConfig();
    // Global keys work without the focus, so the walk may not have come to them; their buttons are
    // added from the page itself.
    for (int y = 0; y < page.GetYCount(); ++y) {
        for (const auto& key : page.GetXListByY(y)->Active()) {
            if (key->IsGlobalKey && key->GetBtn()) found.buttons[&key->GetBtn()->Owner()];
        }
    }
    control.SetIsUseHandle(false);
    Frames(3);
    return found;
}

}  // namespace

std::vector<std::string> OutOfReach() {
    const Found mouse = ByMouse(), keys = ByKeys();
    std::vector<std::string> lines;
    // A page on which nothing can be pressed may begin anywhere, so it gives no line.
    if (keys.canPress && !keys.canPressThere) lines.push_back("begin elsewhere than on " + keys.first);
    for (const auto& [button, path] : mouse.buttons) {
        if (!keys.buttons.contains(button)) lines.push_back("press " + path);
    }
    for (const auto& [words, path] : mouse.tips) {
        if (!keys.tips.contains(words)) lines.push_back("read " + path + ": " + words);
    }
    return lines;
}

std::vector<std::string> PressedByReading() {
    constexpr int UntilRead = 32, UntilAnswered = 3;  // frames
    auto& input = engine::Get<engine::Input>();
    std::vector<std::string> pressed;
    // The listeners write into the local `pressed`, so they are tied to this object, which is
    // destroyed before the function returns.
    auto& ear = Object::Create("Ear").Add<engine::Component>();
    std::vector<Vector2> fingers;
    for (Object* button : engine::Remote::Pressable()) {
        if (!HasTip(*button)) continue;
        button->Get<engine::Button>()->Clicked.Add(&ear, [&, path = PathOf(*button)] { pressed.push_back(path); });
        fingers.push_back(engine::Remote::PlaceOf(*button));
    }
    const auto each = [&](auto does) {
        // The index serves as the number of the finger, so that each release belongs to the press
        // at the same place.
        for (int finger = 0; finger < static_cast<int>(fingers.size()); ++finger) {
            (input.*does)(fingers[finger], engine::PointerButton::Left, finger);
        }
    };
    // All fingers go down with no frame between them, so one wait is enough for all tips.
    each(&engine::Input::PressPointer);
    Frames(UntilRead);
    each(&engine::Input::ReleasePointer);
    // Clicks may arrive some frames after the release, and the ear has to be there to hear them.
    Frames(UntilAnswered);
    ear.Owner().Destroy();
    return pressed;
}

}  // namespace tests
