#pragma once

#include <string>

#include "engine/draw/Look.h"

namespace engine {

/// The texts of the small programs that run on the graphics card, one for each effect: a single large one with branches
/// is four times as slow on cards without a chip of their own. All colours in them are multiplied by their opacity.
std::string VertexShader(bool embedded);
std::string FragmentShader(Effect effect, bool embedded);
/// For large areas of one colour: the same as `Effect::Plain` with a white picture, without looking at it.
std::string AreaShader(bool embedded);
/// Nothing but the shape counts. With several samples a pixel it gets soft edges, else what is less than half opaque is
/// left out.
std::string MaskShader(bool embedded, bool soft);

}  // namespace engine
