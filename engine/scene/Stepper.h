#pragma once

#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <vector>

#include "engine/core/Handle.h"
#include "engine/scene/Component.h"

namespace engine {

using StepKind = unsigned;
/// The last two come once; a component that had them goes on without.
constexpr StepKind EachFrame = 1, EachFixedStep = 2, LateInFrame = 4, AsItWakes = 8, AtStart = 16, AtBirth = 32;

/// Nobody need tell it when it wakes or rests.
template <class T>
constexpr bool WakesPlainly = requires(void (Component::*plain)()) {
    requires std::is_same_v<decltype(&T::Enabled), decltype(plain)>;
    requires std::is_same_v<decltype(&T::Disabled), decltype(plain)>;
};
/// Nor when it woke for the first time, or ends after that.
template <class T>
constexpr bool LivesPlainly = requires(void (Component::*plain)()) {
    requires std::is_same_v<decltype(&T::Created), decltype(plain)>;
    requires std::is_same_v<decltype(&T::Destroyed), decltype(plain)>;
};

/// Which steps a class brings itself. A class that overrides none is never called.
template <class T>
constexpr StepKind StepsOf() {
    return (std::is_same_v<decltype(&T::Step), void (Component::*)()> ? 0u : EachFrame) |
           (std::is_same_v<decltype(&T::FixedStep), void (Component::*)()> ? 0u : EachFixedStep) |
           (std::is_same_v<decltype(&T::LateStep), void (Component::*)()> ? 0u : LateInFrame) |
           (std::is_same_v<decltype(&T::Started), void (Component::*)()> ? 0u : AtStart) |
           (WakesPlainly<T> ? 0u : AsItWakes) | (LivesPlainly<T> ? 0u : AtBirth);
}

/// Calls the components that want to be called, in order of their creation. The application owns it.
class Stepper {
public:
    void Add(Component& component);
    /// It woke, for the first time or again, and takes its steps from the next pass on; or it rests from now on.
    void Changed(Component& component);
    /// It is no longer idle. If its turn in the present pass is still to come, it has it.
    void Busy(Component& component);
    /// It takes no more steps.
    void Remove(const Component& component);
    void Run(StepKind kind) {
        Steps& steps = kind == EachFrame ? m_Each : kind == EachFixedStep ? m_Fixed : m_Late;
        if (!steps.busy.empty() || !m_Changed.empty()) Run(steps);
    }

private:
    struct Place {
        std::uint64_t number;  // grows with each component that is made
        Component* component;  // null once it has gone
    };
    /// Who takes one kind of step. Most components rest, as whatever lies in a pool does, or are idle: only the others
    /// are looked at.
    struct Steps {
        StepKind kind;
        void (Component::*step)();
        std::vector<Place> busy{};  // by number
        std::ptrdiff_t next = 0;    // whose turn it is in the present pass

        /// Its place, or where it belongs.
        std::vector<Place>::iterator Find(const Component& component);
    };

    void Run(Steps& steps);
    /// Every pass does this first.
    void Start();

    std::uint64_t m_LastNumber = 0;
    std::vector<Ref<Component>> m_Changed;
    Steps m_Each{EachFrame, &Component::Step}, m_Fixed{EachFixedStep, &Component::FixedStep},
        m_Late{LateInFrame, &Component::LateStep};
};

}  // namespace engine
