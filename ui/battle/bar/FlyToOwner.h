#pragma once

#include <functional>

#include "boot/events/EventId.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

namespace battle {

/// What the hero has gained flies to where the run bar keeps such things. The overlay with the effects shows it, if it
/// is open: it hears the event, takes a copy of `picture` and calls `Landed::End` when that has arrived.
///
///     FlyToOwner(AZorvEventName::EVENT_ON_FLYPOTION_TO_OWNER, *icon, [this, potion] { … });
///
/// `landed` is called once, whatever happens to the flight; at once when nobody shows it.
void FlyToOwner(boot::EventId kind, engine::Component& picture, std::function<void()> landed = nullptr);

/// What the event carries as `param3`. When the last one who holds it lets go, the flight is over.
class Landed : public engine::Shared {
public:
    explicit Landed(std::function<void()> then) : m_Then(std::move(then)) {}
    ~Landed() override { End(); }

    void End() {
        if (const auto then = std::exchange(m_Then, nullptr)) then();
    }

private:
    std::function<void()> m_Then;
};

}  // namespace battle
