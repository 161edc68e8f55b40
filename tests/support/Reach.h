#pragma once

#include <string>
#include <vector>

namespace tests {

/// Goes over the whole screen with the mouse, then through it with the arrow keys. What only the mouse can press or
/// read, a line each, and where keys begin if that can only be read. It takes some frames, and presses nothing.
std::vector<std::string> OutOfReach();

/// Lays a finger on each thing that can be pressed and read, until all are read, and lifts them. What that has pressed,
/// a line each.
std::vector<std::string> PressedByReading();

}  // namespace tests
