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
    /// Starts those that are awake and have not started; every kind of step does this first.
    void Start();
    void Run(StepKind kind);

private:
    std::vector<Ref<Component>> m_New, m_Each, m_Fixed, m_Late;
};

}  // namespace engine
