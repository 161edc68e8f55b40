#pragma once

#include "engine/ui/UIGroup.h"

namespace boot {

/// The place of a group's forms: a canvas of its own, as high as the group is deep.
class ZorvUIGroupHelper : public engine::UIGroupHelper {
public:
    /// All forms lie above this.
    static constexpr int DepthFactor = 10000;

    void SetDepth(int depth) override;
    void Created() override;

private:
    int m_Depth = 0;
};

}  // namespace boot
