#pragma once

#include <memory>
#include <string>

#include "engine/entity/EntityComponent.h"
#include "runtime/scene/EntityLogicBase.h"

namespace runtime {

/// Shows and hides entities by their data.
struct EntityComponentExtension {
    /// Null when it isn't shown, or is none of the game's.
    static EntityLogicBase* GetGameEntity(engine::EntityComponent& entityComponent, int entityId);
    static void HideEntity(engine::EntityComponent& entityComponent, EntityLogicBase& entity) {
        entityComponent.HideEntity(entity.Entity());
    }

    /// The asset is that of the data. Without data nothing is shown, with a line in the log.
    static void ShowEntity(engine::EntityComponent& entityComponent, engine::EntityLogicType logicType,
                           const std::string& entityGroup, int priority, const std::shared_ptr<EntityData>& data);
    template <class T>
    static void ShowEntity(engine::EntityComponent& entityComponent, const std::string& entityGroup, int priority,
                           const std::shared_ptr<EntityData>& data) {
        ShowEntity(entityComponent, engine::EntityLogicType::Of<T>(), entityGroup, priority, data);
    }

    /// 1, 2, 3 …; never the same twice as long as the program runs.
    static int GenEntityId();
};

}  // namespace runtime
