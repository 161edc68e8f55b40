#pragma once

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"

namespace engine {

/// How the program as a whole runs.
class BaseComponent : public FrameworkComponent {
public:
    /// Assets come straight from the project's sources, without version lists.
    bool EditorResourceMode() const { return Get<ResourceComponent>().mode == ResourceMode::Editor; }
};

}  // namespace engine
