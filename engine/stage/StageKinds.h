#pragma once

namespace engine {

struct Making;

/// Makes the pieces of the stage known to the layouts: particles, trail, backdrop.
void AddStageKinds();

/// What elements in the world can say besides their place: animator, clips, sorting.
void FinishInWorld(Making& making);

}  // namespace engine
