#pragma once

#include <string>

#include "engine/data/Json.h"

namespace online {

/// The JSON as the log may show it: tokens, passwords and whatever tells who the player is are left out, and the rest
/// is cut where it gets long.
std::string TextForLog(const engine::Json& json);

}  // namespace online
