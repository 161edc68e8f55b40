#pragma once

#include "engine/core/Handle.h"
#include "engine/math/Vector.h"
#include "engine/window/Input.h"

namespace engine {

class Object;

/// What a pointer did, as its handlers learn it. Places are pixels from the lower left corner of the screen.
struct PointerEvent {
    int pointer = -1;  ///< the mouse is -1, touches count from 0
    PointerButton button = PointerButton::Left;
    Vector2 place, delta;
    Vector2 pressedAt;
    Vector2 wheel;  ///< lines, y up
    int clicks = 1;
    /// The topmost element under the pointer; empty when there is none.
    Ref<Object> hit;
    /// Who got the press.
    Ref<Object> pressed;
    /// Who is dragged. A handler that clears it when the drag begins refuses the drag.
    Ref<Object> dragged;
    /// Nothing is meant by it: the element was switched off, the window lost the focus, or the press was no click.
    bool cancelled = false;
};

// A component that derives from some of these gets those events. They go to the nearest object, from the element that
// was hit upwards, that has a handler for them; entering and leaving reach all objects on the way.

struct PointerDownHandler {
    virtual ~PointerDownHandler() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
};
/// Whoever got the press gets the release too, wherever it happens and however the press ends.
struct PointerUpHandler {
    virtual ~PointerUpHandler() = default;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};
struct PointerClickHandler {
    virtual ~PointerClickHandler() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};
struct PointerEnterHandler {
    virtual ~PointerEnterHandler() = default;
    virtual void OnPointerEnter(PointerEvent& event) = 0;
};
struct PointerExitHandler {
    virtual ~PointerExitHandler() = default;
    virtual void OnPointerExit(PointerEvent& event) = 0;
};
/// A drag begins once the pointer has moved a little. Its end always comes, after the release.
struct DragHandler {
    virtual ~DragHandler() = default;
    virtual void OnBeginDrag(PointerEvent& event) {}
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnEndDrag(PointerEvent& event) {}
};
/// Something was let go over it.
struct DropHandler {
    virtual ~DropHandler() = default;
    virtual void OnDrop(PointerEvent& event) = 0;
};
struct ScrollHandler {
    virtual ~ScrollHandler() = default;
    virtual void OnScroll(PointerEvent& event) = 0;
};
/// There is one selected object; typed text and keys go there.
struct SelectHandler {
    virtual ~SelectHandler() = default;
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
};
struct KeyHandler {
    virtual ~KeyHandler() = default;
    /// Key, text or composing event.
    virtual void OnKey(const InputEvent& event) = 0;
};
struct SubmitHandler {
    virtual ~SubmitHandler() = default;
    virtual void OnSubmit() = 0;
};

/// What has such a component tells something to whoever rests on it, so a finger that has done so presses nothing.
struct Readable {
    virtual ~Readable() = default;
    /// It has done so since the finger came.
    virtual bool IsRead() const { return true; }
    /// It had done so before the finger came.
    virtual bool IsKnown() const { return true; }
    /// A finger has tapped it: only to ask what it is, or to press something, too.
    virtual void OnTap(bool onlyAsks) {}
};

}  // namespace engine
