#include "engine/fsm/FsmComponent.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/core/Error.h"

namespace engine {

void FsmComponent::Created() {
    m_Updating = Application::The().During(Phase::Machines, [this] { Update(); });
}

void FsmComponent::Destroyed() {
    m_Updating.reset();
    while (!m_Machines.empty()) {
        const FsmPtr last = std::move(m_Machines.back());
        m_Machines.pop_back();
        last->Destroy();
    }
}

FsmPtr FsmComponent::Create(std::string name, Value owner, std::vector<std::shared_ptr<State>> states) {
    if (Has(name)) throw InvalidOperation("There is already a machine named " + name);
    const FsmPtr made(new Fsm(std::move(name), std::move(owner), std::move(states)));
    m_Machines.push_back(made);
    made->Init();
    return made;
}

FsmPtr FsmComponent::Find(std::string_view name) const {
    const auto found =
        std::ranges::find_if(m_Machines, [&](const FsmPtr& fsm) { return !fsm->IsDestroyed() && fsm->Name() == name; });
    return found == m_Machines.end() ? nullptr : *found;
}

bool FsmComponent::Destroy(std::string_view name) {
    const FsmPtr fsm = Find(name);
    if (fsm) fsm->Destroy();
    return fsm != nullptr;
}

void FsmComponent::Wake() {
    if (m_Updating) m_Updating->SetIdle(false);
}

void FsmComponent::Update() {
    const Clock& clock = Application::The().Clock();
    const float elapsed = clock.Delta(TimeKind::Game), realElapsed = clock.Delta(TimeKind::Unscaled);
    bool rests = true, ended = false;
    for (std::size_t i = 0, count = m_Machines.size(); i < count; ++i) {
        Fsm& fsm = *m_Machines[i];
        if (fsm.Updates()) {
            rests = false;
            fsm.Update(elapsed, realElapsed);
        }
        ended |= fsm.IsDestroyed();
    }
    if (rests) m_Updating->SetIdle(true);
    if (ended) std::erase_if(m_Machines, [](const FsmPtr& fsm) { return fsm->IsDestroyed(); });
}

}  // namespace engine
