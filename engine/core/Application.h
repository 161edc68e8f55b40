#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Results.h"
#include "engine/core/Scope.h"
#include "engine/scene/Object.h"

namespace engine {

/// What happens in a frame, in this order, with and without a window. The numbers in front are the seven steps.
enum class Phase {
    Input,       // 1 keys, pads, pointer are read
    Fixed,       // 2 fixed steps of 0.02 s game time each
    Results,     // 3 what was started earlier reports; queued framework events
    Components,  // 4 components in order of creation
    Machines,    //   then state machines in order of creation
    Flows,       // 5 waits that are due
    Tweens,      // 6
    Animators,
    Particles,
    Pointer,  // 7 pointer events reach the widgets, so a click acts in the next frame
    Late,     //   late steps
    Layout,   //   only after a change in the tree
    Draw,     //   only in the last frame before a picture
    End,      //   end-of-frame routines; destroyed objects are freed
};
constexpr int PhaseCount = static_cast<int>(Phase::End) + 1;
const char* NameOf(Phase phase);

/// Somebody's work in one phase of each frame, until he lets go of it. While he has nothing to do, it may rest: frames
/// pass it by.
class Turn {
public:
    Turn(Phase phase, std::function<void()> work) : m_Phase(phase), m_Work(std::move(work)) {}
    void SetIdle(bool idle);

private:
    friend class Application;
    Phase m_Phase;
    std::function<void()> m_Work;
    bool m_Idle = false;
};

/// The running program: its clock, its frame, its objects. There is one at a time; tests make one each.
///
/// Headless means that drawing, sound and devices have an empty back end and time is virtual: the same frames run as
/// fast as the machine can. Nothing else differs.
class Application {
public:
    struct Options {
        bool headless = true;
        std::uint64_t seed = 1;
    };

    explicit Application(const Options& options);
    ~Application();
    Application(const Application&) = delete;

    static Application& The() { return s_The ? *s_The : ThereIsNone(); }
    static bool Exists() { return s_The; }

    const Options& Settings() const { return m_Options; }
    bool IsHeadless() const { return m_Options.headless; }
    engine::Clock& Clock() { return m_Clock; }
    engine::Results& Results() { return m_Results; }
    Object& Root() { return *m_Root; }
    /// The scope of everything that may last as long as the program.
    const Scope& Program() const { return m_Program; }
    /// The object that carries the framework's components.
    Object& Framework();

    /// Runs one frame, or at a high game speed the two or three up to the next picture. False once the program has been
    /// asked to end. Inside a frame it throws `InvalidOperation`.
    bool Frame();
    /// Runs frames until the condition holds; false if it doesn't within that many.
    bool FrameUntil(const std::function<bool()>& condition, int frames = 36'000);

    /// The orderly end: all flows end where they wait, components hear `Quitting`, then the running frame is finished.
    void Quit(int exitCode = 0);
    bool HasQuit() const { return m_Quit; }
    int ExitCode() const { return m_ExitCode; }
    /// Ends the program in the same way; the program is then started anew.
    void Restart();
    bool WantsRestart() const { return m_Restart; }

    /// Calls this in that phase of every frame, after the engine's own part of it and those that asked before, until
    /// the returned handle is dropped. An error in it is logged and stops nothing else.
    [[nodiscard]] std::shared_ptr<Turn> During(Phase phase, std::function<void()> work);

    /// Seconds of game time that a fixed step takes, and at which the present one lies.
    static float FixedDelta();
    double FixedTime() const { return static_cast<double>(m_FixedDone) * 1e-9; }

    Stepper& Steps() { return m_Stepper; }
    void Register(const std::type_info& type, Component& component) { m_Registry[&type] = &component; }
    Component* Registered(const std::type_info& type) const;
    /// Keeps a destroyed object's memory to the end of the frame.
    void Bury(std::unique_ptr<Object> object);

private:
    friend class Turn;
    struct Turns {
        std::vector<std::shared_ptr<Turn>> all;  // until nobody else holds them
        bool busy = false;                       // else all are idle
    };

    static Application& ThereIsNone();
    static void Run(Turns& turns);
    void RunFrame(bool isShown);
    void RunFixedSteps();
    void FreeBuried();

    static inline Application* s_The = nullptr;

    Options m_Options;
    engine::Clock m_Clock;
    engine::Results m_Results;
    Stepper m_Stepper;
    std::unordered_map<const std::type_info*, Ref<Component>> m_Registry;
    std::array<Turns, PhaseCount> m_Turns;
    Clock::Nanoseconds m_FixedDone = 0;
    std::uint64_t m_LaidOut = 0;  // the tree's changes by then
    std::unique_ptr<Object> m_Root;
    Ref<Object> m_Framework;
    std::vector<std::unique_ptr<Object>> m_Buried;
    Scope m_Program;
    std::unique_ptr<Scope::Use> m_InProgram;
    bool m_InFrame = false, m_Quit = false, m_Restart = false;
    int m_ExitCode = 0;
};

/// The one that was found last: they are asked for many times a frame.
template <class T>
constinit inline Ref<Component> LastFound;

template <class T>
[[gnu::noinline]] T* FindAnew() {
    if (Application::Exists()) LastFound<T> = Application::The().Registered(typeid(T));
    return static_cast<T*>(LastFound<T>.Get());
}
template <class T>
[[gnu::noinline]] T& MakeOne() {
    const Scope::Use inside(Application::The().Program());  // not that of whoever needs it first
    return Application::The().Framework().Add<T>();
}

/// The framework component of that class, or null when there is none.
template <class T>
T* Find() {
    Component* known = LastFound<T>.Get();
    return known ? static_cast<T*>(known) : FindAnew<T>();
}

/// The framework component of that class, made on first use.
template <class T>
T& Get() {
    T* found = Find<T>();
    return found ? *found : MakeOne<T>();
}

}  // namespace engine
