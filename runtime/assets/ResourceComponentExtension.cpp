/*
 * Loads prefabs and puts instances of them below a parent, turning errors into log lines and an
 * empty result. The public loaders build a path and pass it to `Make`, which gets the asset
 * through `Load` and then makes an instance or changes a former figure through `Replace`. Each
 * loaded asset has to be unloaded once: `Make` does so when no instance comes of it, and otherwise
 * the `LoadedFrom` component does when the instance ends.
 */
#include "runtime/assets/ResourceComponentExtension.h"

#include "boot/log/Logger.h"
#include "engine/art/FigureAssets.h"
#include "engine/art/Puppet.h"
#include "engine/core/Application.h"
#include "engine/ui/Layouts.h"
#include "runtime/constants/BusinessConstants.h"

namespace runtime {

using boot::Logger;
using engine::Object;
using engine::Ref;
using engine::ResourceComponent;
using engine::Task;

namespace {

constexpr const char* CharacterComplaint = "Load Character Resource Error: ";
constexpr const char* NoCharacter = "Character Prefab is null";

/// The body that merged figures are made of.
constexpr const char* MergedUnit = "Unit001";

/// The instance holds its asset through its own layout; the load is taken back when the instance ends.
struct LoadedFrom : engine::Component {
    // Empty until `Make` fills it, after `Replace` has returned.
    std::shared_ptr<engine::Shared> asset;
    void Destroyed() override {
        // The resource component may already be gone when the instance ends, hence the test.
        if (auto* resources = engine::Find<ResourceComponent>()) resources->Unload(asset);
    }
};

/// A figure becomes the other one, which is much less work than a new one; all else makes room for it.
Object& Replace(Object* former, const engine::Template& layout, Object& parent) {
    // Stays null without a former object or when the layout holds no figure; a new instance is
    // made then.
    const engine::PuppetLook* look = former ? engine::FigureIn(layout) : nullptr;
    if (look) {
        // Called by hand to unload the old asset, since the object itself lives on. The component
        // stays, and `Make` then stores the new asset in it. The former object must have both
        // `LoadedFrom` and `Puppet`, as neither is tested.
        former->Get<LoadedFrom>()->Destroyed();
        former->SetName(layout.Name());
        former->Get<engine::Puppet>()->Become(*look);
        return *former;
    }
    Object& made = layout.Make(&parent);
    made.Add<LoadedFrom>();
    // Destroyed only after the new one is made, so an error in `Make` leaves the former one
    // standing.
    if (former) former->Destroy();
    return made;
}

}  // namespace

// Waits for the load and turns an exception into a log line and a null asset. The strings are
// taken by value because the coroutine can outlive the caller's arguments; `resource` is only
// referred to and has to outlive the wait.
Task<std::shared_ptr<engine::Shared>> ResourceComponentExtension::Load(ResourceComponent& resource, std::string path,
                                                                       const std::type_info* wanted,
                                                                       std::string complaint) {
    std::shared_ptr<engine::Shared> asset;
    try {
        asset = co_await resource.LoadAsync(std::move(path), wanted);
    } catch (const std::exception& why) {
        Logger::Error<ResourceComponent>(complaint + why.what());
    }
    co_return asset;
}

// For an asset that arrived but can't be used: its load is taken back here, as no instance will do
// it.
void ResourceComponentExtension::Refuse(ResourceComponent& resource, const std::shared_ptr<engine::Shared>& asset,
                                        const std::string& complaint) {
    resource.Unload(asset);
    Logger::Error<ResourceComponent>(complaint);
}

// The result is empty if the load failed, the asset is no template, the parent is gone or making
// the instance threw. In all but the first case the asset has arrived and is unloaded here.
Task<Ref<Object>> ResourceComponentExtension::Make(ResourceComponent& resource, std::string path, Ref<Object> parent,
                                                   std::string complaint, std::string wrongKind, Former former) {
    const std::shared_ptr<engine::Shared> asset =
        co_await Load(resource, std::move(path), &typeid(engine::Template), std::move(complaint));
    Ref<Object> made;
    if (!asset) co_return made;
    const auto layout = std::dynamic_pointer_cast<engine::Template>(asset);
    if (!layout) {
        Refuse(resource, asset, wrongKind);
    } else if (!parent) {
        // The parent may have ended during the wait. That is no error, so nothing is logged.
        resource.Unload(asset);
    } else {
        try {
            // `former` is asked only now, after the wait, so that it names the object that is
            // there at this moment and not one from when the load began.
            made = &Replace(former ? former() : nullptr, *layout, *parent);
            // From here on the instance owns the load. It must come after `Replace`, which unloads
            // whatever the component held before.
            made->Get<LoadedFrom>()->asset = asset;
        } catch (const std::exception& why) {
            Refuse(resource, asset, why.what());
        }
    }
    co_return made;
}

Task<Ref<Object>> ResourceComponentExtension::LoadAssetAsync(ResourceComponent& resource, std::string resourceName,
                                                             Ref<Object> parent) {
    return Make(resource, std::move(resourceName), std::move(parent), "Load  Resource Error: ", "Prefab is null");
}

Task<Ref<Object>> ResourceComponentExtension::LoadDrovelCharacter(ResourceComponent& resource, std::string resourceName,
                                                                  Ref<Object> parent, Former former) {
    // "-12" loads the prefab "Unit001.prefab" and gets its looks afterwards, while "Hero" loads
    // "Hero.prefab".
    const bool isMerged = resourceName.starts_with('-');
    std::string path =
        BusinessConstants::Prefab::Drovel_UnitsPrefab + (isMerged ? MergedUnit : resourceName) + ".prefab";
    const Ref<Object> figure =
        co_await Make(resource, std::move(path), std::move(parent), CharacterComplaint, NoCharacter, std::move(former));
    // Gets the full name, with its "-". If no function is set, a merged figure keeps the looks of
    // the common body.
    if (figure && isMerged && ReplaceSpriteData) ReplaceSpriteData(*figure, resourceName);
    co_return figure;
}

Task<Ref<Object>> ResourceComponentExtension::LoadEffectEntity(ResourceComponent& resource, std::string resourceName,
                                                               Ref<Object> parent) {
    // Shares its error texts with the figures, so a failed effect is logged as a character
    // resource too.
    return Make(resource, BusinessConstants::Prefab::EFFECT_PREFAN_PATH + resourceName + ".prefab", std::move(parent),
                CharacterComplaint, NoCharacter);
}

}  // namespace runtime
