#pragma once

#include "engine/ui/Label.h"

namespace toolkit {

/// Centres a short text of the label beside it, and begins the lines of a long one at the left.
class TextAutoAlignment : public engine::Component {
public:
    /// The label is higher than that: it is long.
    float m_Alignmenthight = 0;

    void UpdateTextAlignment();
    void Started() override { UpdateTextAlignment(); }
    void Step() override { UpdateTextAlignment(); }

private:
    float _lastHeight = -1000;
};

}  // namespace toolkit
