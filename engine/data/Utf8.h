#pragma once

#include <string>
#include <string_view>

namespace engine {

/// The text with everything that is no valid UTF-8 replaced by U+FFFD, one for each maximal broken run.
std::string ValidUtf8(std::string_view text);

}  // namespace engine
