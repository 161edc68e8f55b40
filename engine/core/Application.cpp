/*
 * Drives the program frame by frame: the clock goes on first, then the engine's own steps and the
 * work asked for with `During` take turns in the order of `Phase`. That work lies in one list per
 * phase, with a busy flag that lets a frame skip a list of idle turns. Destroyed objects collect
 * in `m_Buried` and are freed last. `Quit` sets a flag and closes the program's scope, but the
 * running frame still goes to its end before `Frame` returns false.
 */
#include "engine/core/Application.h"

#include <fmt/format.h>

#include "engine/core/Flow.h"
#include "engine/core/Log.h"
#include "engine/scene/Hook.h"

namespace engine {

namespace {

constexpr Clock::Nanoseconds FixedStep = 20'000'000;

}  // namespace

const char* NameOf(Phase phase) {
    // In the order of `Phase`; a phase without a name here would leave a null pointer at the end.
    static constexpr const char* names[PhaseCount] = {"input", "fixed steps", "results",   "components", "machines",
                                                      "flows", "tweens",      "animators", "particles",  "pointer",
                                                      "late",  "layout",      "draw",      "end"};
    return names[static_cast<int>(phase)];
}

Application::Application(const Options& options)
    : m_Options(options), m_Clock(options.headless), m_Results(m_Clock), m_Root(new Object("")) {
    if (s_The) throw InvalidOperation("There is an application already");
    s_The = this;
    m_Root->m_ActiveInTree = true;
    flow::UseClock(&m_Clock);
    m_InProgram = std::make_unique<Scope::Use>(m_Program);
}

Application::~Application() {
    m_Program.End();
    // Scenes first, then the framework's components in the reverse order of their creation: the later ones use the
    // earlier ones.
    while (m_Root->m_Children.size() > (m_Framework ? 1 : 0)) {
        auto& last = m_Root->m_Children.back();
        // The framework's object must outlast its siblings. Should it be the last child, the first
        // one goes instead, which is another one because at least two are left.
        Object& next = last.get() == m_Framework.Get() ? *m_Root->m_Children.front() : *last;
        next.End();
        Bury(next.Release());
    }
    if (m_Framework) {
        auto& components = m_Framework->m_Components;
        for (std::size_t left = components.size(); left > 0; --left) components[left - 1]->End();
        m_Framework->Destroy();
    }
    // Before the clock and `s_The` are taken away, so that a destructor that asks for them still
    // finds them.
    FreeBuried();
    m_InProgram.reset();
    flow::UseClock(nullptr);
    s_The = nullptr;
}

Application& Application::ThereIsNone() {
    throw InvalidOperation("There is no application");
}

Object& Application::Framework() {
    if (!m_Framework) m_Framework = &Object::Create("ZorvRoot");
    return *m_Framework;
}

Component* Application::Registered(const std::type_info& type) const {
    // Looked up by the address of the `type_info`, not by the class's name.
    const auto found = m_Registry.find(&type);
    return found == m_Registry.end() ? nullptr : found->second.Get();
}

void Turn::SetIdle(bool idle) {
    m_Idle = idle;
    // Waking marks the whole list, or the next frame would skip it. Going idle leaves the mark
    // alone: `Run` finds out whether anybody is still busy.
    if (!idle) Application::The().m_Turns[static_cast<std::size_t>(m_Phase)].busy = true;
}

void Application::Run(Turns& turns) {
    // Cleared before the work, not after it, so that a turn woken or added meanwhile keeps the
    // list busy for the next frame.
    turns.busy = false;
    bool gone = false;
    // They may ask for more meanwhile: those begin in the next frame.
    for (std::size_t i = 0, count = turns.all.size(); i < count; ++i) {
        const std::shared_ptr<Turn>& held = turns.all[i];
        if (held.use_count() == 1) {
            gone = true;
            continue;
        }
        // The work may call `During`, which can move the pointers in the list but not the turn
        // itself.
        Turn& turn = *held;
        if (turn.m_Idle) continue;
        try {
            turn.m_Work();
        } catch (...) {
            Log::Failure(fmt::format("An error in a frame's step '{}'", NameOf(turn.m_Phase)));
        }
        turns.busy |= !turn.m_Idle;
    }
    // After the loop, as erasing within it would shift the indices.
    if (gone) std::erase_if(turns.all, [](const auto& turn) { return turn.use_count() == 1; });
}

bool Application::Frame() {
    if (m_InFrame) throw InvalidOperation("A frame can't run inside another one");
    m_InFrame = true;
    int left = m_Clock.FramesAPicture();
    // With three frames a picture, `left` is 3, 2, 1 and the third is shown. Quitting skips those
    // that remain.
    do RunFrame(left == 1);
    while (--left > 0 && !m_Quit);
    m_InFrame = false;
    return !m_Quit;
}

void Application::RunFrame(bool isShown) {
    const auto others = [this](Phase phase) {
        Turns& turns = m_Turns[static_cast<std::size_t>(phase)];
        if (turns.busy) Run(turns);
    };
    m_Clock.NextFrame();
    others(Phase::Input);
    RunFixedSteps();
    others(Phase::Fixed);
    m_Results.Deliver();
    others(Phase::Results);
    m_Stepper.Run(EachFrame);
    others(Phase::Components);
    others(Phase::Machines);
    flow::ResumeDue();
    others(Phase::Flows);
    others(Phase::Tweens);
    others(Phase::Animators);
    others(Phase::Particles);
    others(Phase::Pointer);
    m_Stepper.Run(LateInFrame);
    others(Phase::Late);
    if (m_LaidOut != m_Root->Changes()) {
        others(Phase::Layout);
        // Read after the layout, so that its own changes to the tree don't call for another one.
        m_LaidOut = m_Root->Changes();
    }
    if (isShown || m_Quit) others(Phase::Draw);
    others(Phase::End);
    if (!m_Buried.empty()) FreeBuried();
}

/// Destructors may destroy more.
void Application::FreeBuried() {
    while (!m_Buried.empty()) {
        // Taken out as a whole: what these destructors bury lands in a new list, and the loop
        // comes round for it.
        const auto dead = std::exchange(m_Buried, {});
    }
}

void Application::RunFixedSteps() {
    // With game time at 16.7, 33.3 and 50 ms, the three frames do 0, 1 and 1 steps; the rest is
    // kept for later. `m_FixedDone` moves after the step, so within it `FixedTime` is the step's
    // beginning.
    for (; m_FixedDone + FixedStep <= m_Clock.Now(TimeKind::Game); m_FixedDone += FixedStep) {
        m_Stepper.Run(EachFixedStep);
    }
}

bool Application::FrameUntil(const std::function<bool()>& condition, int frames) {
    while (!condition()) {
        // Asked once more, since the last frame may have fulfilled it, even one that quit.
        if (frames-- <= 0 || !Frame()) return condition();
    }
    return true;
}

void Application::Quit(int exitCode) {
    if (m_Quit) return;
    m_Quit = true;
    m_ExitCode = exitCode;
    m_Program.End();  // what closes now wakes nobody who would take it for an answer
    m_Root->Visit([](Object& object) {
        for (std::size_t i = 0; i < object.Components().size(); ++i) {
            RunHook(*object.Components()[i], &Component::Quitting);
        }
    });
}

void Application::Restart() {
    // Set first, so it counts even when `Quit` returns at once because the program is ending
    // already.
    m_Restart = true;
    Quit();
}

std::shared_ptr<Turn> Application::During(Phase phase, std::function<void()> work) {
    auto turn = std::make_shared<Turn>(phase, std::move(work));
    Turns& turns = m_Turns[static_cast<std::size_t>(phase)];
    turns.all.push_back(turn);
    turns.busy = true;
    return turn;
}

float Application::FixedDelta() {
    return static_cast<float>(FixedStep * 1e-9);
}

void Application::Bury(std::unique_ptr<Object> object) {
    m_Buried.push_back(std::move(object));
}

}  // namespace engine
