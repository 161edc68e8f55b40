#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Flow.h"
#include "engine/core/TypeName.h"
#include "engine/scene/Object.h"

namespace runtime {

/// Loads that never fail their waiter: whatever goes wrong is logged, and nothing comes. Instances that are made for a
/// parent that is gone by then don't come either.
struct ResourceComponentExtension {
    template <class T>
    static engine::Task<std::shared_ptr<T>> LoadAssetAsync(engine::ResourceComponent& resource,
                                                           std::string resourceName) {
        const std::shared_ptr<engine::Shared> asset =
            co_await Load(resource, std::move(resourceName), &typeid(T), "Load  Resource Error: ");
        auto typed = std::dynamic_pointer_cast<T>(asset);
        if (asset && !typed) Refuse(resource, asset, "Prefab is null");
        co_return typed;
    }

    /// A new instance below the parent.
    static engine::Task<engine::Ref<engine::Object>> LoadAssetAsync(engine::ResourceComponent& resource,
                                                                    std::string resourceName,
                                                                    engine::Ref<engine::Object> parent);
    /// Asked when the new figure has come: the one that isn't needed any more, or null.
    using Former = std::function<engine::Object*()>;
    /// A figure by its name. One that begins with "-" is a merged one. It takes the place of the former one.
    static engine::Task<engine::Ref<engine::Object>> LoadDrovelCharacter(engine::ResourceComponent& resource,
                                                                         std::string resourceName,
                                                                         engine::Ref<engine::Object> parent,
                                                                         Former former = {});
    /// An effect for forms.
    static engine::Task<engine::Ref<engine::Object>> LoadEffectEntity(engine::ResourceComponent& resource,
                                                                      std::string resourceName,
                                                                      engine::Ref<engine::Object> parent);

    /// Who gives a merged figure the looks that were saved for it. Set by the layer that knows merged cards.
    static inline std::function<void(engine::Object& figure, const std::string& resourceName)> ReplaceSpriteData;

private:
    static engine::Task<std::shared_ptr<engine::Shared>> Load(engine::ResourceComponent& resource, std::string path,
                                                              const std::type_info* wanted, std::string complaint);
    static void Refuse(engine::ResourceComponent& resource, const std::shared_ptr<engine::Shared>& asset,
                       const std::string& complaint);
    static engine::Task<engine::Ref<engine::Object>> Make(engine::ResourceComponent& resource, std::string path,
                                                          engine::Ref<engine::Object> parent, std::string complaint,
                                                          std::string wrongKind, Former former = {});
};

}  // namespace runtime
