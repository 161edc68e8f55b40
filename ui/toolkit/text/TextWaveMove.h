#pragma once

#include "engine/ui/Label.h"

namespace toolkit {

/// Lets some characters of the label beside it go up and down like a wave, in game time.
class TextWaveMove : public engine::Component {
public:
    /// From this character on, up to the one before that.
    int StartIndex = 0, EndIndex = 0;
    float Speed = 0, Density = 0, Magnitude = 0;

    void Created() override;

private:
    void Move(std::vector<engine::TextVertex>& vertices) const;

    double m_Begun = 0;
};

}  // namespace toolkit
