#pragma once

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"

namespace engine {

/// What the other framework components are told about the run as a whole.
class BaseComponent : public FrameworkComponent {
public:
    /// Assets are read straight from the project's sources.
    bool EditorResourceMode() const { return Get<ResourceComponent>().mode == ResourceMode::Editor; }
};

}  // namespace engine
