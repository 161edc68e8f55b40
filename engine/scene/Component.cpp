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
    Refresh(m_Object->IsActiveInTree());
}

void Component::SetIdle(bool idle) {
    if (m_Alarm) m_Alarm->Stop();
    if (std::exchange(m_Idle, idle) && !idle) Application::The().Steps().Busy(*this);
}

void Component::Sleep(float seconds, TimeKind clock) {
    const Clock::Nanoseconds now = Application::The().Clock().Now(clock);
    SleepUntil(now + static_cast<Clock::Nanoseconds>(seconds * 1e9), clock);
}

void Component::SleepUntil(Clock::Nanoseconds moment, TimeKind clock) {
    m_Idle = true;
    if (!m_Alarm) m_Alarm = std::make_unique<Alarm>([this] { SetIdle(false); });
    m_Alarm->Set(Application::The().Clock(), clock, moment);
}

/// It woke, or rests from now on.
void Component::Turned() {
    if (m_Steps & ~(AsItWakes | AtBirth)) Application::The().Steps().Changed(*this);
    if (!m_Awake) {
        m_Wake.reset();
        RunHook(*this, &Component::Disabled);
        return;
    }
    if (m_Steps & AtBirth) {
        m_Steps &= ~AtBirth;
        RunHook(*this, &Component::Created);
    }
    if (m_Awake) RunHook(*this, &Component::Enabled);
}

void Component::End() {
    if (m_Gone) return;
    m_Gone = true;
    Refresh(false);
    if (std::exchange(m_TakesSteps, false)) Application::The().Steps().Remove(*this);
    m_Life.reset();
    if (!(m_Steps & AtBirth)) RunHook(*this, &Component::Destroyed);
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
