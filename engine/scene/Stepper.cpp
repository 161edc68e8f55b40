/*
 * Calls the step hooks of awake components in the order of their numbers, from one sorted list for
 * each of three kinds of step. Changed just queues a component; the next pass begins with Start,
 * which runs the first-time hook and then sorts the component in or out. Hooks may call Busy or
 * Remove in the middle of a pass, so both take care of its running index.
 */
#include "engine/scene/Stepper.h"

#include <algorithm>
#include <utility>

#include "engine/core/Application.h"
#include "engine/scene/Hook.h"

namespace engine {

void Stepper::Add(Component& component) {
    component.m_Number = ++m_LastNumber;
}

void Stepper::Changed(Component& component) {
    m_Changed.emplace_back(&component);
}

void Stepper::Start() {
    // What these wake themselves is started in the next pass.
    std::vector<Ref<Component>> changed = std::exchange(m_Changed, {});
    for (const Ref<Component>& component : changed) {
        if (!component) continue;
        // The bit goes before the hook runs, so Started comes once even if the component is queued
        // again from inside it.
        if (component->IsAwake() && component->m_Steps & AtStart) {
            component->m_Steps &= ~AtStart;
            RunHook(*component, &Component::Started);
            if (!component) continue;
        }
        component->m_TakesSteps = component->IsAwake();
        if (!component->m_TakesSteps) {
            Remove(*component);
        } else if (!component->m_Idle) {
            Busy(*component);
        }
    }
    changed.clear();
    if (m_Changed.empty()) m_Changed = std::move(changed);  // with its room
}

std::vector<Stepper::Place>::iterator Stepper::Steps::Find(const Component& component) {
    return std::ranges::lower_bound(busy, component.m_Number, {}, &Place::number);
}

void Stepper::Busy(Component& component) {
    if (!component.m_TakesSteps) return;
    for (Steps* steps : {&m_Each, &m_Fixed, &m_Late}) {
        if (!(component.m_Steps & steps->kind)) continue;
        const auto place = steps->Find(component);
        if (place != steps->busy.end() && place->number == component.m_Number) {
            place->component = &component;  // it had gone, and no pass has cleared its place since
            continue;
        }
        // An insert at or before the present place pushes that place back, and the index follows:
        // with next at 2, an insert at 1 makes it 3, while one at 3 leaves it and still has its
        // turn.
        if (place - steps->busy.begin() <= steps->next) ++steps->next;
        steps->busy.insert(place, {component.m_Number, &component});
    }
}

void Stepper::Remove(const Component& component) {
    for (Steps* steps : {&m_Each, &m_Fixed, &m_Late}) {
        const auto place = steps->Find(component);
        // The place is emptied, not erased, since erasing would shift the places under a running
        // pass.
        if (place != steps->busy.end() && place->component == &component) place->component = nullptr;
    }
}

void Stepper::Run(Steps& steps) {
    if (!m_Changed.empty()) Start();
    for (steps.next = 0; steps.next < std::ssize(steps.busy); ++steps.next) {
        Component* component = steps.busy[static_cast<std::size_t>(steps.next)].component;
        if (component && !component->m_Idle && component->IsAwake()) RunHook(*component, steps.step);
        // Whoever goes meanwhile keeps its memory to the end of the frame.
        if (!component || component->m_Idle) steps.busy.erase(steps.busy.begin() + steps.next--);
    }
}

}  // namespace engine
