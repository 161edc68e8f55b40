#include "engine/motion/ClipRunner.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/motion/ClipRun.h"
#include "engine/motion/Motion.h"

namespace engine {

void ClipRunner::Attached() {
    m_EachFrame = Application::The().During(Phase::Animators, [this] { Run(); });
}

void ClipRunner::Add(ClipRun& run) {
    m_Runs.push_back(&run);
}

void ClipRunner::Remove(ClipRun& run) {
    std::ranges::replace(m_Runs, &run, nullptr);  // this may be inside a step
}

void ClipRunner::Wake() {
    m_EachFrame->SetIdle(false);
}

void ClipRunner::Run() {
    m_IsShown = Screen::IsSeen();
    m_EachFrame->SetIdle(!m_IsShown);
    for (std::size_t i = 0, count = m_Runs.size(); i < count; ++i) {
        if (m_Runs[i] && (m_IsShown || m_Runs[i]->m_IsDue)) m_Runs[i]->Step();
    }
    std::erase(m_Runs, nullptr);
}

void ClipRunner::Show() {
    if (auto* tweens = Find<motion::Runner>()) tweens->Show();
    if (std::exchange(m_IsShown, true)) return;
    Wake();
    for (ClipRun* run : m_Runs) {
        if (run) run->CatchUp();
    }
}

}  // namespace engine
