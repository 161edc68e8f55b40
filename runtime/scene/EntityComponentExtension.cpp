/*
 * Turns entity data into calls of the engine's entity component: the data give the id and the
 * asset's path, and travel along as user data for the entity's logic.
 */
#include "runtime/scene/EntityComponentExtension.h"

#include "engine/core/Log.h"
#include "runtime/constants/AssetUtility.h"

namespace runtime {

EntityLogicBase* EntityComponentExtension::GetGameEntity(engine::EntityComponent& entityComponent, int entityId) {
    const engine::Entity* entity = entityComponent.GetEntity(entityId);
    // The cast goes by pointer, so logic of another base gives null instead of throwing.
    return entity ? dynamic_cast<EntityLogicBase*>(&entity->Logic()) : nullptr;
}

void EntityComponentExtension::ShowEntity(engine::EntityComponent& entityComponent, engine::EntityLogicType logicType,
                                          const std::string& entityGroup, int priority,
                                          const std::shared_ptr<EntityData>& data) {
    if (!data) {
        engine::Log::Write(engine::LogLevel::Warning, "Data is invalid.");
        return;
    }
    const std::string path = AssetUtility::Entity::GetEntityAsset(data->GroupName, data->AssetName);
    entityComponent.ShowEntity(data->Id(), logicType, path, entityGroup, priority, data);
}

int EntityComponentExtension::GenEntityId() {
    // Counted up before it is returned, so 0 is never given out and can stand for a hidden entity.
    static int last = 0;
    return ++last;
}

}  // namespace runtime
