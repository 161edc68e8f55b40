#include "engine/scene/Stepper.h"

#include "engine/core/Log.h"
#include "engine/scene/Hook.h"

namespace engine {

void Stepper::Add(Component& component, unsigned steps) {
    if (steps & EachFrame) m_Each.emplace_back(&component);
    if (steps & EachFixedStep) m_Fixed.emplace_back(&component);
    if (steps & LateInFrame) m_Late.emplace_back(&component);
}

void Stepper::Start() {
    if (m_New.empty()) return;
    // What these wake themselves is started in the next pass.
    for (const Ref<Component>& component : std::exchange(m_New, {})) {
        if (!component || !component->IsAwake() || component->m_Started) continue;
        component->m_Started = true;
        RunHook(*component, &Component::Started);
    }
}

void Stepper::Run(StepKind kind) {
    Start();
    auto& list = kind == EachFrame ? m_Each : kind == EachFixedStep ? m_Fixed : m_Late;
    const auto step = kind == EachFrame       ? &Component::Step
                      : kind == EachFixedStep ? &Component::FixedStep
                                              : &Component::LateStep;
    bool gone = false;
    for (std::size_t i = 0, count = list.size(); i < count; ++i) {
        Component* component = list[i].Get();
        if (!component) {
            gone = true;
        } else if (component->m_Started && component->IsAwake()) {
            RunHook(*component, step);
        }
    }
    if (gone) std::erase_if(list, [](const Ref<Component>& component) { return !component; });
}

}  // namespace engine
