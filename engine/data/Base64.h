#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Bytes as text of letters, digits, "+", "/" and "=".
std::string ToBase64(std::string_view bytes);

}  // namespace engine
