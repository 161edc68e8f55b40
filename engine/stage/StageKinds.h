#pragma once

namespace engine {

/// Makes the pieces of the stage known to the layouts: particles, trail, backdrop.
void AddStageKinds();

}  // namespace engine
