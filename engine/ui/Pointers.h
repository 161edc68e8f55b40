#pragma once

#include <exception>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Glance.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/Signal.h"

namespace engine {

/// Hands what the pointers do to the elements under them, late in the frame, so that a click acts in the next one.
///
/// Hover, press, drag and selection have one owner each. However one of them ends (release, the element is switched
/// off, destroyed or taken elsewhere, the window loses the focus), its owner gets the event that undoes it, as long as
/// it exists.
///
/// A pointer that rests hovers nothing that turns up under it, so no tip opens that nobody has asked for.
///
/// The second half of a double click presses nothing that the first one has brought, nor does somebody who goes on
/// clicking while he waits (see Glance.h).
///
/// A finger that rests on what can be read does so: it has let go of what it pressed, which is no click, and may still
/// drag it. Anything else it presses, however long it stays.
///
/// A mouse rests on a thing before it clicks; a finger can't. So its first tap on a button that `asksFirst` is told
/// what lies there, and the next one presses it. Everything else it presses at once.
class Pointers : public FrameworkComponent {
public:
    /// The topmost element under a pointer; null when there is none or that pointer is not there.
    Object* Hovered(int pointer = -1) const;
    Object* Pressed(int pointer = -1) const;
    Object* Dragged(int pointer = -1) const;
    /// Over an element of the screen; those that hang in the world don't count.
    bool IsOverUi(int pointer = -1) const;

    Object* Selected() const { return m_Selected.Get(); }
    void Select(Object* object);

    /// That object is about to show something else: to let go of it is no click.
    void DropClicksOn(const Object& object);
    /// The same for all: what they press was meant for a screen that gives way to another.
    void DropClicks();
    /// How often that has happened. A click that is answered later counts only while this stays the same.
    int ScreensLeft() const { return m_ScreensLeft; }
    /// That object shows something else than when it was pressed just now.
    bool HasChanged(const Object& object) const;
    /// Ends presses, drags and hovering.
    void Cancel();
    /// The player uses something else: nothing is hovered until a pointer moves again. Not while one holds something.
    void LeaveAtRest();
    /// The last pointer that moved or pressed was a finger.
    bool IsByFinger() const { return m_IsByFinger; }
    /// Told at each press of a finger or the left button that counts, whoever gets it. Who works the screen by other
    /// devices tells it, too.
    Signal<> Pressing;
    /// Told when the window loses (false) or gets the focus.
    Signal<bool> FocusChanged;

    /// Enter presses the selected element. Off where something else reads the keys for it.
    bool enterSubmits = true;
    /// How far a pointer moves before it drags, in UI units.
    float dragDistance = 10;
    /// The same for a finger on something that it may press or read instead: it rolls as it does so.
    float rollDistance = 24;
    /// After so many milliseconds a finger rests. Its tip opens then.
    static constexpr int RestingTime = 500;
    /// Two clicks within that time count as a double click, in seconds.
    float doubleClickTime = 0.3f;
    /// What he sees is new, though it lies where it lay: whoever goes on pressing there hasn't seen it.
    void HasNews();
    /// Whoever presses next knows what lies there, as those do who press an element by its name.
    void HasLooked() { m_Spots.clear(); }

    // Events raised by code, as keys, gamepads and tests do
    /// Calls the handlers that are awake on this object only. False when there is none.
    template <class Handler, class... Args>
    static bool Raise(Object& object, void (Handler::*method)(Args...), std::type_identity_t<Args>... args) {
        return Call(object, false, method, args...);
    }
    /// The nearest object, from this one upwards, that has such a handler awake.
    template <class Handler>
    static Object* HandlerOf(Object* object) {
        for (; object; object = object->Parent()) {
            for (const auto& component : object->Components()) {
                if (component->IsAwake() && CastTo<Handler>(component.get())) return object;
            }
        }
        return nullptr;
    }

    void Attached() override;

private:
    struct Press {
        PointerButton button = PointerButton::Left;
        Ref<Object> down, click, drag;
        bool mayClick = true, dragging = false;
        Vector2 at;
        Clock::Nanoseconds since = 0;
        int clicks = 1;
        Ref<Object> home;  // where the dragged object hangs
    };
    /// Where somebody has just pressed.
    struct Spot {
        int pointer;
        Vector2 place;
        Ref<Object> taker;  // who would get a press there now
        Glance glance;
    };
    struct One {
        int pointer = -1;
        Vector2 place;
        Ref<Object> hit;
        bool overUi = false;
        std::vector<Ref<Object>> hovered;  // the element first, then those around it
        std::vector<Ref<Object>> ledTo;    // the same of what it lay on when the player last used it
        std::vector<Press> presses;
        Ref<Object> lastClicked;
        double lastClick = -10;
        int clicks = 0;
    };

    template <class Handler, class... Args>
    static bool Call(Object& object, bool restingToo, void (Handler::*method)(Args...),
                     std::type_identity_t<Args>... args) {
        bool called = false;
        const Ref<Object> alive(&object);
        for (std::size_t i = 0; alive && i < object.Components().size(); ++i) {
            Component& component = *object.Components()[i];
            auto* handler = CastTo<Handler>(&component);
            if (!handler || !(restingToo || component.IsAwake())) continue;
            called = true;
            try {
                (handler->*method)(args...);
            } catch (...) {
                Log::Failure("An error in a pointer event");
            }
        }
        return called;
    }

    void HandleAll();
    void Handle(const InputEvent& event);
    One& Find(int pointer);
    const One* Find(int pointer) const;
    void Move(One& one, Vector2 place);
    void Look(One& one, bool isLed);
    void Hover(One& one, Object* hit);
    void Down(One& one, const InputEvent& event);
    void Up(One& one, PointerButton button);
    void Drag(One& one, Press& press, Vector2 delta);
    void LetGo(One& one, Press& press);
    void End(One& one, Press press, bool cancelled);
    bool OnlyAsks(const Press& press, const PointerEvent& tap);
    void Check(One& one);
    void WatchSpots();
    Spot& SpotOf(const InputEvent& press);
    PointerEvent EventOf(const One& one, const Press* press = nullptr) const;

    std::vector<One> m_All;
    std::vector<Spot> m_Spots;
    Ref<Object> m_Selected;
    bool m_IsByFinger = false;
    bool m_Away = false;  // the window has lost the focus, so the pointer is elsewhere
    std::uint64_t m_Seen = 0;
    int m_ScreensLeft = 0;
    std::shared_ptr<Turn> m_EachFrame;
};

}  // namespace engine
