/*
 * Raises canmove while the chosen button is down and the pointer is off the screen's elements, and
 * lowers it when that button goes up; in between it stays as it is.
 */
#include "tools/samples/Foo.h"

#include "engine/core/Application.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"

namespace Example {

static const engine::Part<Foo> Known("Foo", [](auto& part) { part("button", &Foo::button); });

void Foo::Step() {
    const auto& input = engine::Get<engine::Input>();
    const auto which = static_cast<engine::PointerButton>(button);
    const auto below = engine::Get<engine::Ui>().TopAt(input.Pointer());
    // What lies in the world doesn't block a drag.
    const bool isOverUi = below.graphic && !below.inWorld;
    if (input.IsDown(which) && !isOverUi) {
        canmove = true;
    } else if (input.WentUp(which)) {
        canmove = false;
    }
}

}  // namespace Example
