/*
 * Helpers shared by the procedures: a time stamp for log lines, and the clearing away of what a
 * procedure leaves behind.
 */
#include "boot/procedures/ProcedureBase.h"

#include <fmt/format.h>

#include "boot/launch/GameEntryMain.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/entity/EntityComponent.h"
#include "engine/pool/ObjectPoolComponent.h"
#include "engine/scene/SceneComponent.h"

namespace boot {

std::string ProcedureBase::SinceStart() {
    // As a float the number prints shorter: 12.3456789012 becomes 12.345679.
    return fmt::format("{}", static_cast<float>(engine::Application::The().Clock().Time(engine::TimeKind::Real)));
}

void ProcedureBase::UnloadAllResources() {
    // Users go before what they use: scenes and entities are let go first, so that the last two
    // calls can find their objects and assets unused.
    UnloadAllScene();
    GameEntryMain::Entity().HideAllLoadedEntities();
    GameEntryMain::Entity().HideAllLoadingEntities();
    GameEntryMain::ObjectPool().ReleaseAllUnused();
    GameEntryMain::Resource().UnloadUnused();
}

void ProcedureBase::UnloadAllScene() {
    engine::SceneComponent& scenes = GameEntryMain::Scene();
    for (const std::string& name : scenes.GetLoadedSceneAssetNames()) {
        // A scene whose unloading has begun is still passed over here, so that it isn't unloaded
        // twice.
        if (!scenes.SceneIsUnloading(name)) scenes.UnloadScene(name);
    }
}

}  // namespace boot
