#pragma once

#include <functional>
#include <vector>

#include "boot/events/EventId.h"
#include "config/rows/ItemRows.h"
#include "engine/core/Application.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

namespace battle {

class Landed;

/// What the hero has gained flies to where the run bar keeps such things. The overlay with the effects shows it, if it
/// is open: it hears the event, takes a copy of `picture` and calls `Landed::End` when that has arrived.
///
///     FlyToOwner(AZorvEventName::EVENT_ON_FLYPOTION_TO_OWNER, *icon, [this, potion] { … });
///
/// `landed` is called once, whatever happens to the flight; at once when nobody shows it.
void FlyToOwner(boot::EventId kind, engine::Component& picture, std::function<void()> landed = nullptr);

/// The same for a thing that is his already. He sees it fly, and the run bar shows it only when it has landed.
void FlyToOwner(const config::Item_Config& gain, engine::Component& picture, std::function<void()> landed = nullptr);
/// The same in two steps: it is kept back until it flies, or nobody holds the result.
std::shared_ptr<Landed> KeepBack(const config::Item_Config& gain, std::function<void()> landed);
void FlyToOwner(const config::Item_Config& gain, engine::Component& picture, std::shared_ptr<Landed> landed);
/// The rows of such things of that type that haven't landed.
std::vector<int> InTheAir(config::ItemType type);

/// What the event carries as `param3`. When the last one who holds it lets go, the flight is over. At the end of the
/// program nobody hears of it: most of the game is gone by then.
class Landed : public engine::Shared {
public:
    explicit Landed(std::function<void()> then) : m_Then(std::move(then)) {}
    ~Landed() override { End(); }

    void End() {
        const auto then = std::exchange(m_Then, nullptr);
        if (then && engine::Application::Exists() && !engine::Application::The().Program().Ended()) then();
    }

private:
    std::function<void()> m_Then;
};

}  // namespace battle
