#pragma once

#include <type_traits>
#include <vector>

#include "engine/core/Handle.h"
#include "engine/scene/Component.h"

namespace engine {

using StepKind = unsigned;
constexpr StepKind EachFrame = 1, EachFixedStep = 2, LateInFrame = 4, AtStart = 8, AsItWakes = 16;

/// Nobody need tell it when it wakes, rests or ends.
template <class T>
constexpr bool WakesPlainly = requires(void (Component::*plain)()) {
    requires std::is_same_v<decltype(&T::Created), decltype(plain)>;
    requires std::is_same_v<decltype(&T::Enabled), decltype(plain)>;
    requires std::is_same_v<decltype(&T::Disabled), decltype(plain)>;
    requires std::is_same_v<decltype(&T::Destroyed), decltype(plain)>;
};

/// Which steps a class brings itself. A class that overrides none is never called.
template <class T>
constexpr StepKind StepsOf() {
    return (std::is_same_v<decltype(&T::Step), void (Component::*)()> ? 0u : EachFrame) |
           (std::is_same_v<decltype(&T::FixedStep), void (Component::*)()> ? 0u : EachFixedStep) |
           (std::is_same_v<decltype(&T::LateStep), void (Component::*)()> ? 0u : LateInFrame) |
           (std::is_same_v<decltype(&T::Started), void (Component::*)()> ? 0u : AtStart) | (WakesPlainly<T> ? 0u : AsItWakes);
}

/// Calls the components that want to be called, in order of their creation. The application owns it.
class Stepper {
public:
    void Add(Component& component);
    /// It woke, for the first time or again, and takes its steps from the next pass on; or it rests from now on.
    void Changed(Component& component);
    void Run(StepKind kind);

private:
    /// Who takes one kind of step. Many rest, as whatever lies in a pool does: only the others are looked at.
    struct Steps {
        StepKind kind;
        void (Component::*step)();
        std::vector<Ref<Component>> all{};
        std::vector<Component*> awake{};
    };

    /// Every kind of step does this first.
    void Start();
    static void Sort(Steps& steps);

    std::vector<Ref<Component>> m_Awoken;
    StepKind m_Changed = 0;  // in these, somebody came, went, awoke or rests
    Steps m_Each{EachFrame, &Component::Step}, m_Fixed{EachFixedStep, &Component::FixedStep},
        m_Late{LateInFrame, &Component::LateStep};
};

}  // namespace engine
