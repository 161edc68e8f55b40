/*
 * Takes the entity's data from the user data at init and again at every show, then places the
 * object by them. The data are shared with whoever showed the entity, so `UpdateLocalPos` changes
 * what they see, too.
 */
#include "runtime/scene/EntityLogicBase.h"

#include "engine/core/Log.h"
#include "engine/entity/EntityComponent.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"

namespace runtime {

namespace {

/// Ids of what a battle brings in; those below belong to what is there from the start.
constexpr int LastQuietId = 10000;

std::shared_ptr<EntityData> DataOf(const engine::Value& userData) {
    return userData.Is<EntityData>() ? userData.As<EntityData>() : nullptr;
}

}  // namespace

void EntityLogicBase::OnInit(const engine::Value& userData) {
    EntityLogic::OnInit(userData);
    m_EntityData = DataOf(userData);
    EntityGrouName = Entity().Group().Name();
}

void EntityLogicBase::OnShow(const engine::Value& userData) {
    EntityLogic::OnShow(userData);
    // Sent before the data are checked, so a show with invalid data is announced as well. Id 10000
    // is still quiet, 10001 is not.
    if (Id() > LastQuietId) GameEntry::Messenger().SendEvent(EventName::EVENT_CS_PRELOAD_SUCCESS, Id());
    // Replaced even by null, so that data of an earlier show don't linger.
    m_EntityData = DataOf(userData);
    if (!m_EntityData) {
        engine::Log::Write(engine::LogLevel::Error, "Entity data is invalid.");
        return;
    }
    Owner().SetPosition(m_EntityData->Position);
    Owner().SetRotation(m_EntityData->Rotation);
}

void EntityLogicBase::UpdateLocalPos(engine::Vector3 pos) {
    Owner().SetPosition(pos);
    if (m_EntityData) m_EntityData->Position = pos;
}

void EntityLogicBase::Close() {
    GameEntry::Entity().HideEntity(Entity());
}

}  // namespace runtime
