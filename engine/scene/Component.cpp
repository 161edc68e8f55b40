#include "engine/scene/Component.h"

#include <algorithm>
#include <utility>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/scene/Hook.h"
#include "engine/scene/Object.h"

namespace engine {

void LogHookFailure() {
    Log::Failure("An error in a component's hook");
}

void Component::SetEnabled(bool enabled) {
    if (m_Enabled == enabled) return;
    m_Enabled = enabled;
    if (m_Object->IsActiveInTree()) m_Object->MarkTreeChanged();
    Refresh();
}

void Component::Sleep(float seconds) {
    const Clock& clock = Application::The().Clock();
    SleepUntil(clock.Now(TimeKind::Unscaled) + static_cast<Clock::Nanoseconds>(seconds * 1e9));
}

void Component::SleepUntil(Clock::Nanoseconds moment) {
    if (moment < std::exchange(m_IdleUntil, moment)) Application::The().Steps().Busy(*this);
}

/// Wakes it or lets it rest, as its own switch and its object say.
void Component::Refresh() {
    const bool awake = m_Enabled && !m_Gone && m_Object->IsActiveInTree();
    if (awake == m_Awake) return;
    m_Awake = awake;
    if (m_Steps & ~AsItWakes) Application::The().Steps().Changed(*this);
    if (!awake) m_Wake.reset();
    if (!(m_Steps & AsItWakes)) return;
    if (!awake) {
        RunHook(*this, &Component::Disabled);
        return;
    }
    if (!std::exchange(m_Created, true)) RunHook(*this, &Component::Created);
    if (m_Awake) RunHook(*this, &Component::Enabled);
}

void Component::End() {
    if (m_Gone) return;
    m_Gone = true;
    Refresh();
    if (m_TakesSteps) Application::The().Steps().Remove(*this);
    m_Life.reset();
    if (m_Created) RunHook(*this, &Component::Destroyed);
    Renew();
}

namespace {

/// Not inside the scope of whoever happens to ask first: that one may end long before the component.
Scope& Made(std::unique_ptr<Scope>& scope) {
    if (!scope) {
        const Scope::Use inside(Application::The().Program());
        scope = std::make_unique<Scope>();
    }
    return *scope;
}

}  // namespace

Scope& Component::WhileAlive() {
    return Made(m_Life);
}
Scope& Component::WhileAwake() {
    return Made(m_Wake);
}

}  // namespace engine
