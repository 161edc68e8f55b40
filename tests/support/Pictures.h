#pragma once

#include <string>

#include "engine/draw/Image.h"

namespace tests {

/// How much two pictures differ.
struct Difference {
    bool sameSize = false;
    double average = 0;  ///< over all pixels and colours, from 0 to 255
    double share = 0;    ///< of pixels that differ visibly, from 0 to 1
};
Difference Compare(const engine::Image& a, const engine::Image& b);

/// Compares with the picture tests/pictures/NAME.png. Empty when they are alike, else a line that says how they differ
/// and where the new picture was put. With BRIMTAL_NEW_PICTURES=1 in the environment the new one replaces the old.
/// Small differences pass: other versions of the drivers round in another way.
std::string CompareWithReference(const engine::Image& picture, const std::string& name);

}  // namespace tests
