#pragma once

#include "engine/assets/BaseComponent.h"

namespace boot {

struct ResourceComponentExtension {
    /// Who loads the assets of that component: here it does so itself, in every resource mode.
    static engine::ResourceComponent& GetResourceManager(engine::ResourceComponent& resourceComponent) {
        return resourceComponent;
    }
    static engine::BaseComponent& BaseComponent() { return engine::Get<engine::BaseComponent>(); }
};

}  // namespace boot
