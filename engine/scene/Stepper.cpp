#include "engine/scene/Stepper.h"

#include <utility>

#include "engine/core/Application.h"
#include "engine/scene/Hook.h"

namespace engine {

void Stepper::Add(Component& component) {
    for (Steps* steps : {&m_Each, &m_Fixed, &m_Late}) {
        if (component.m_Steps & steps->kind) steps->all.emplace_back(&component);
    }
}

void Stepper::Changed(Component& component) {
    if (component.IsAwake()) {
        m_Awoken.emplace_back(&component);
    } else {
        m_Changed |= component.m_Steps;
    }
}

void Stepper::Start() {
    // What these wake themselves is started in the next pass.
    for (const Ref<Component>& component : std::exchange(m_Awoken, {})) {
        if (!component || !component->IsAwake()) continue;
        m_Changed |= component->m_Steps;
        if (!std::exchange(component->m_Started, true)) RunHook(*component, &Component::Started);
    }
}

void Stepper::Sort(Steps& steps) {
    std::erase(steps.all, nullptr);
    steps.awake.clear();
    for (const Ref<Component>& component : steps.all) {
        if (component->m_Started && component->IsAwake()) steps.awake.push_back(component.Get());
    }
}

void Stepper::Run(StepKind kind) {
    if (!m_Awoken.empty()) Start();
    Steps& steps = kind == EachFrame ? m_Each : kind == EachFixedStep ? m_Fixed : m_Late;
    if (m_Changed & kind) Sort(steps);
    m_Changed &= ~kind;
    const Clock::Nanoseconds now = Application::The().Clock().Now(TimeKind::Unscaled);
    // Whoever goes meanwhile keeps its memory to the end of the frame.
    for (Component* component : steps.awake) {
        if (component->m_IdleUntil <= now && component->IsAwake()) RunHook(*component, steps.step);
    }
}

}  // namespace engine
