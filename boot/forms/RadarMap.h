#pragma once

#include <vector>

#include "engine/ui/Graphic.h"

namespace boot {

/// A chart with a corner for each of its values, from the inner ring (0) to the outer one (1), which touches the
/// nearest edges of its rectangle.
class RadarMap : public engine::MeshGraphic {
public:
    int SideCount = 6;  ///< 2 or less is ignored
    float MinDistance = 5, MaxDistance = 50;
    /// A value for each side. New sides begin at 1.
    std::vector<float> EachPercent;
    float InitialRadian = 0;

    void Step() override;
    void Build(Mesh& mesh) override;

private:
    int m_sideCount = 0;
    float m_minDistance = 0;
    std::vector<float> m_Shown;
    engine::Vector2 m_Size;
};

}  // namespace boot
