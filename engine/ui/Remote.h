#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/math/Vector.h"
#include "engine/scene/Object.h"
#include "engine/window/Input.h"

namespace engine {

/// Works the screen by the names of its elements: for tests, bots and whoever has no pointer.
///
/// A path names elements from outside to inside and may leave out any between: "UIShopForm/Btn_Refresh". Of several the
/// one drawn last counts; "#2" behind a name takes the second in the order of the tree instead, "#1" the first. Only
/// elements that are shown are found.
///
/// What is done here takes the way of a real pointer or keyboard: it goes through the input's events, so an element
/// that something covers can't be pressed. A click acts in the frame after the one that handles it.
class Remote {
public:
    /// Null when it isn't shown.
    static Object* Find(const std::string& path);
    /// Throws an `Error` that says so when it isn't shown.
    static Object& Need(const std::string& path);

    /// Presses and releases on the middle of an element, or at a side when the middle is covered. Throws an `Error`
    /// when it isn't there, is barred, or lies under another one.
    static void Press(const std::string& path, PointerButton button = PointerButton::Left);
    /// The same if `CanPress`; else false.
    static bool TryPress(const std::string& path);
    /// One of those below.
    static void Press(Object& button);
    /// All buttons of the screen that can be pressed now.
    static std::vector<Object*> Pressable();
    /// The middle of an element, or the middle of a side when only that can be reached, as of cards in a hand.
    static Vector2 PlaceOf(Object& element);
    /// The pointer rests on it.
    static void Hover(const std::string& path);
    /// Only down or up, to hold something.
    static void Hold(const std::string& path);
    static void Release();
    /// From one element to another, or by so many units; takes some frames.
    static Task<> Drag(std::string from, std::string to);
    static Task<> Drag(std::string from, Vector2 by);
    /// Into an input field, in place of what is there.
    static Task<> Type(std::string path, std::string text);
    static void PressKey(Key key);

    /// What an element says: its text or that of the first label in it, the place of a slider, "on" or "off" of a
    /// toggle, the key of a picture.
    static std::string Read(const std::string& path);
    /// Whether it is shown, isn't barred, and nothing lies over it.
    static bool CanPress(const std::string& path);
    /// All forms and controls that are shown, a line each, with what they say.
    static std::string List(const std::string& path = {});

private:
    static Vector2 MiddleOf(Object& element);
    static Vector2 Touchable(Object& element, const std::string& path);
    static bool IsFree(Object& element);
    static void PressAt(Vector2 place, PointerButton button);
};

/// Plays a text file of steps against the running game, one step a line:
///
///     # opens the shop and buys
///     until UIDomainForm/Btn_StartGame          until it is shown (60 s of game time at most)
///     press UIDomainForm/Btn_StartGame
///     until free UIShopForm/Btn_Refresh         until it can be pressed
///     until UIShopForm/TxtM_Gold = 125          until it says that
///     expect UIShopForm/TxtM_Gold = 125         now, or the script fails
///     expect no UIShopForm/SellOut              it is not shown
///     type UIForm/Input_Name "Marlow"    drag A -> B    hover A    hold A    release    key Escape    pad A
///     click 960 540    hover 960 540            what has no name: pixels of a picture, from its upper left corner
///     key 1    key Down                         named as on the keyboard
///     wait 30    wait 1.5s    list    size 2400x1080    picture out.png
///
/// The flow ends when all steps are done and fails with an `Error` that names the line.
Task<> PlayScript(std::string text, std::string file);
Task<> PlayScriptFile(std::string path);
/// Ends the program afterwards, with 1 and a line in the log when a step failed.
Task<> PlayScriptAndQuit(std::string path);

}  // namespace engine
