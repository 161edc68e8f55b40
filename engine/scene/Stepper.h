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
    /// It woke, for the first time or again: it takes its steps from the next pass on.
    void Awoken(Component& component) { m_Awoken.emplace_back(&component); }
    void Run(StepKind kind);

private:
    /// Who takes one kind of step. Many rest, as whatever lies in a pool does: only the others are looked at.
    struct Steps {
        explicit Steps(void (Component::*step)()) : step(step) {}
        void (Component::*step)();
        std::vector<Ref<Component>> all, awake;
        bool hasChanged = false;  ///< somebody came, went or awoke
    };

    /// Every kind of step does this first.
    void Start();
    void Sort(Steps& steps);

    std::vector<Ref<Component>> m_Awoken;
    Steps m_Each{&Component::Step}, m_Fixed{&Component::FixedStep}, m_Late{&Component::LateStep};
};

}  // namespace engine
