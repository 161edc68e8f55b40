#include "engine/entity/Entity.h"

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/entity/EntityComponent.h"

namespace engine {

void Entity::Destroyed() {
    if (auto* entities = engine::Find<EntityComponent>()) entities->Lost(*this);
}

const Scope& EntityLogic::WhileShown() const {
    return m_Entity && m_Entity->m_Show ? *m_Entity->m_Show : Application::The().Program();
}

void EntityLogic::SetVisible(bool visible) {
    if (!m_Available) {
        Log::Write(LogLevel::Warning, "Entity '" + Name() + "' is not available.");
        return;
    }
    if (m_Visible == visible) return;
    m_Visible = visible;
    InternalSetVisible(visible);
}

void EntityLogic::OnShow(const Value&) {
    m_Available = true;
    SetVisible(true);
}

void EntityLogic::OnHide(bool, const Value&) {
    if (m_Available) SetVisible(false);
    m_Available = false;
}

void EntityLogic::InternalSetVisible(bool visible) {
    Owner().SetActive(visible);
}

}  // namespace engine
