#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"

namespace game {

/// How brightly a scene is lit behind the forms, on its object "Global Volume".
class SceneVolume : public engine::Component {
public:
    /// Lies over the whole scene and is seen the more, the less weight there is.
    engine::Ref<engine::Graphic> Shade;

    /// From 0 to 1, which shows the scene as it is.
    float Weight() const { return m_Weight; }
    void SetWeight(float weight);
    /// Within half a second of game time. Asking for what it is on its way to changes nothing.
    void EaseTo(float weight);

private:
    float m_Weight = 1, m_Wanted = 1;
    engine::Tween m_Ease;
};

}  // namespace game
