#pragma once

#include "engine/scene/Component.h"

namespace game {

/// The steps of the tutorial: `CustomGameEntry::Get<GuideManager>()`. Rules and screens say when a step's moment has
/// come; it is shown only when it is due. That nothing is shown yet stands in for the tutorial.
class GuideManager : public engine::FrameworkComponent {
public:
    /// By the row of the tutorial's table.
    void TriggerGuide(int guideId) {}
};

}  // namespace game
