#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Alarm.h"
#include "engine/core/Clock.h"
#include "engine/core/Handle.h"
#include "engine/core/Scope.h"

namespace engine {

class Object;

/// A piece of behaviour or data on an `Object`, made with `Object::Add<T>()` and owned by the object.
///
/// Hooks run only while the object is active in its tree and the component is enabled:
/// Created (once) and Enabled inside the call that makes or activates it, Started (once) before its first step, then
/// the steps a frame, Disabled each time it rests, Destroyed once at the end. An error in a hook is logged and stops
/// nothing else. Only the steps that a class overrides cost anything.
class Component : public Tracked {
public:
    ~Component() override = default;

    engine::Object& Owner() const { return *m_Object; }
    bool IsEnabled() const { return m_Enabled; }
    void SetEnabled(bool enabled);
    /// Enabled on an object that is active with all its ancestors.
    bool IsAwake() const { return m_Awake; }
    /// It takes no steps meanwhile: for those who have nothing to do in most frames.
    void SetIdle(bool idle);
    /// Idle for so many seconds, or until that moment.
    void Sleep(float seconds, TimeKind clock = TimeKind::Unscaled);
    void SleepUntil(Clock::Nanoseconds moment, TimeKind clock = TimeKind::Unscaled);

    /// Flows started inside these scopes end with the component, or already when it is disabled.
    Scope& WhileAlive();
    Scope& WhileAwake();

    virtual void Attached() {}  ///< it is on its object, which may still rest; comes before all others
    /// Its object has another parent. It kept its place in the world, or else its local values.
    virtual void ParentChanged(bool keptPlace) {}
    virtual void Created() {}
    virtual void Enabled() {}
    virtual void Started() {}
    virtual void Step() {}       ///< once a frame, in order of creation
    virtual void FixedStep() {}  ///< each 0.02 s of game time
    virtual void LateStep() {}   ///< after tweens and pointer events, before layout and drawing
    virtual void Disabled() {}
    virtual void Destroyed() {}
    virtual void Quitting() {}  ///< the program is about to end

private:
    friend class Application;
    friend class Object;
    friend class Stepper;

    /// Wakes it or lets it rest, as its own switch and its object say. Most have nothing to do with it.
    void Refresh(bool isObjectActive) {
        const bool isAwake = isObjectActive && m_Enabled && !m_Gone;
        if (isAwake == m_Awake) return;
        m_Awake = isAwake;
        if (m_Steps || m_Wake) Turned();
    }
    void Turned();
    /// For everybody but its object, which still holds its memory.
    void End();

    engine::Object* m_Object = nullptr;
    bool m_Enabled = true;
    bool m_Awake = false;
    bool m_Gone = false;
    unsigned m_Steps = 0;  // which of them its class brings and are still to come: see Stepper.h
    bool m_TakesSteps = false;
    std::uint64_t m_Number = 0;
    bool m_Idle = false;
    std::unique_ptr<Alarm> m_Alarm;  // of those that have slept
    std::unique_ptr<Scope> m_Life, m_Wake;
};

/// A component of which there is one, reached by its class from everywhere: `Find<T>()` and `Get<T>()`.
class FrameworkComponent : public Component {};

}  // namespace engine
