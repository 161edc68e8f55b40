#pragma once

#include <string>
#include <vector>

namespace engine {

/// Where a call came from: a class (or the namespace of a free function) and its method.
struct StackFrame {
    std::string type;
    std::string method;
};

/// The calls that led here, innermost first, without those of the standard library and of flows. What can't be named is
/// left out. Each place in the program is named once and remembered.
std::vector<const StackFrame*> CallStack();

}  // namespace engine
