#pragma once

#include <type_traits>
#include <vector>

#include "engine/core/Handle.h"
#include "engine/scene/Component.h"

namespace engine {

using StepKind = unsigned;
constexpr StepKind EachFrame = 1, EachFixedStep = 2, LateInFrame = 4;

/// Which steps a class brings itself. A class that overrides none is never called.
template <class T>
constexpr StepKind StepsOf() {
    return (std::is_same_v<decltype(&T::Step), void (Component::*)()> ? 0u : EachFrame) |
           (std::is_same_v<decltype(&T::FixedStep), void (Component::*)()> ? 0u : EachFixedStep) |
           (std::is_same_v<decltype(&T::LateStep), void (Component::*)()> ? 0u : LateInFrame);
}

/// Calls the components that want to be called, in order of their creation. The application owns it.
class Stepper {
public:
    void Add(Component& component, StepKind steps);
    /// It woke for the first time or again, and has not started yet.
    void Awoken(Component& component) { m_New.emplace_back(&component); }
    void Run(StepKind kind);

private:
    /// Every kind of step does this first.
    void Start();

    std::vector<Ref<Component>> m_New, m_Each, m_Fixed, m_Late;
};

}  // namespace engine
