#include "engine/scene/Component.h"

#include <algorithm>

#include "engine/scene/Hook.h"
#include "engine/scene/Object.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
    m_Enabled = enabled;
    Refresh();
}

/// Wakes it or lets it rest, as its own switch and its object say.
void Component::Refresh() {
    const bool awake = m_Enabled && !m_Gone && m_Object->IsActiveInTree();
    if (awake == m_Awake) return;
    m_Awake = awake;
    Object::MarkTreeChanged();
    if (!awake) {
        m_Wake.reset();
        RunHook(*this, &Component::Disabled);
        return;
    }
    if (!m_Created) {
        m_Created = true;
        RunHook(*this, &Component::Created);
    }
    if (m_Awake) RunHook(*this, &Component::Enabled);
}

void Component::Destroy() {
    if (m_Gone) return;
    m_Gone = true;
    Refresh();
    m_Life.reset();
    if (m_Created) RunHook(*this, &Component::Destroyed);
    Renew();
}

Scope& Component::WhileAlive() {
    if (!m_Life) m_Life = std::make_unique<Scope>();
    return *m_Life;
}

Scope& Component::WhileAwake() {
    if (!m_Wake) m_Wake = std::make_unique<Scope>();
    return *m_Wake;
}

}  // namespace engine
