#include "ui/toolkit/focus/HandleKeyHoverTip.h"

#include "engine/ui/Parts.h"
#include "engine/ui/Pointers.h"

namespace toolkit {

using engine::Object;
using engine::PointerEvent;
using engine::Pointers;
using engine::Ref;

static const engine::Part<HandleKeyHoverTip> Known("HandleKeyHoverTip", [](auto& part) {
    part("hoverTipTrigger", &HandleKeyHoverTip::hoverTipTrigger).Optional();
    part("handleKey", &HandleKeyHoverTip::handleKey).Optional();
});

void HandleKeyHoverTip::Enabled() {
    if (!hoverTipTrigger) hoverTipTrigger = &Owner();
    if (!handleKey) handleKey = Owner().Get<HandleKey>();
    if (!handleKey) return;
    const Ref<Object> trigger = hoverTipTrigger;
    handleKey->HoverEnter = [trigger] {
        PointerEvent event;
        event.hit = trigger;
        if (trigger) Pointers::Raise(*trigger, &engine::PointerEnterHandler::OnPointerEnter, event);
    };
    handleKey->HoverExit = [trigger] {
        PointerEvent event;
        if (trigger) Pointers::Raise(*trigger, &engine::PointerExitHandler::OnPointerExit, event);
    };
}

}  // namespace toolkit
