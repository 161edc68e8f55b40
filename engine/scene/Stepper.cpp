#include "engine/scene/Stepper.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/core/Log.h"
#include "engine/scene/Hook.h"

namespace engine {

void Stepper::Add(Component& component, unsigned steps) {
    if (steps & EachFrame) m_Each.all.emplace_back(&component);
    if (steps & EachFixedStep) m_Fixed.all.emplace_back(&component);
    if (steps & LateInFrame) m_Late.all.emplace_back(&component);
}

void Stepper::Start() {
    if (m_Awoken.empty()) return;
    // What these wake themselves is started in the next pass.
    for (const Ref<Component>& component : std::exchange(m_Awoken, {})) {
        if (!component || !component->IsAwake() || component->m_Started) continue;
        component->m_Started = true;
        RunHook(*component, &Component::Started);
    }
    m_Each.hasChanged = m_Fixed.hasChanged = m_Late.hasChanged = true;
}

void Stepper::Sort(Steps& steps) {
    if (!std::exchange(steps.hasChanged, false)) return;
    std::erase_if(steps.all, [](const Ref<Component>& component) { return !component; });
    steps.awake.clear();
    std::ranges::copy_if(steps.all, std::back_inserter(steps.awake),
                         [](const Ref<Component>& component) { return component->m_Started && component->IsAwake(); });
}

void Stepper::Run(StepKind kind) {
    Start();
    Steps& steps = kind == EachFrame ? m_Each : kind == EachFixedStep ? m_Fixed : m_Late;
    Sort(steps);
    for (const Ref<Component>& awake : steps.awake) {
        Component* component = awake.Get();
        if (component && component->IsAwake()) {
            RunHook(*component, steps.step);
        } else {
            steps.hasChanged = true;
        }
    }
}

}  // namespace engine
