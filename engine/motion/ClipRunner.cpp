#include "engine/motion/ClipRunner.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/motion/ClipRun.h"
#include "engine/motion/Motion.h"

namespace engine {

void ClipRunner::Created() {
    m_EachFrame = Application::The().During(Phase::Animators, [this] { Run(); });
}

void ClipRunner::Add(ClipRun& run) {
    m_Runs.push_back(&run);
}

void ClipRunner::Remove(ClipRun& run) {
    std::ranges::replace(m_Runs, &run, nullptr);  // this may be inside a step
}

void ClipRunner::Run() {
    const Clock& clock = Application::The().Clock();
    m_IsShown = Screen::IsSeen();
    m_Now = {clock.Now(TimeKind::Game), clock.Now(TimeKind::Unscaled), clock.Now(TimeKind::Real)};
    if (!m_IsShown && m_Now[0] < m_Due[0] && m_Now[1] < m_Due[1] && m_Now[2] < m_Due[2]) return;
    m_Due.fill(Clock::Never);
    for (std::size_t i = 0, count = m_Runs.size(); i < count; ++i) {
        if (m_Runs[i] && (m_IsShown || m_Runs[i]->m_Due <= Now(m_Runs[i]->m_Clock))) m_Runs[i]->Step();
        if (!m_Runs[i]) continue;
        Clock::Nanoseconds& next = m_Due[static_cast<std::size_t>(m_Runs[i]->m_Clock)];
        next = std::min(next, m_Runs[i]->m_Due);
    }
    std::erase(m_Runs, nullptr);
}

void ClipRunner::Show() {
    if (auto* tweens = Find<motion::Runner>()) tweens->Show();
    if (std::exchange(m_IsShown, true)) return;
    for (ClipRun* run : m_Runs) {
        if (run) run->CatchUp();
    }
}

}  // namespace engine
