#pragma once

#include <functional>

#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvent.h"

namespace toolkit {

/// Tells when a pointer has rested on its element for a while, and when it then goes.
class HoverEventComponent : public engine::Component,
                            public engine::PointerEnterHandler,
                            public engine::PointerExitHandler {
public:
    using Callback = std::function<void(const engine::Value& data)>;

    /// Milliseconds
    int HoverTime = 500;

    void SetHoverCallback(Callback callback, engine::Value data = {});
    void SetHoverExitCallback(Callback callback, engine::Value data = {});

    /// One does, and hasn't gone.
    bool IsRestedOn() const { return _isHoverEnterTriggered; }

    void OnPointerEnter(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent& event) override;
    void Disabled() override;

private:
    engine::Task<> Wait();
    void Leave();

    Callback OnHoverEnter, OnHoverExit;
    engine::Value _enterData, _exitData;
    engine::Scope m_Waiting;
    bool _isHoverEnterTriggered = false;
};

}  // namespace toolkit
