#pragma once

#include "engine/core/Flow.h"

namespace tools {

/// Looks at the loaded tables as the game sees them: every card, relic, potion and ware, and all that they lead to.
/// Rows and texts that aren't there are told in the log, each time that one of these leads to them. It takes a frame a
/// row. The build checks the same of the sources.
engine::Task<> CheckTable();

}  // namespace tools
