#pragma once

#include <string>
#include <vector>

#include "engine/core/Flow.h"

namespace runtime {

/// The game's door: the launch knows it by name and calls it in every frame until the game's procedures run.
struct AppMain {
    /// Gets the names of the game's modules.
    static engine::Task<> Entrance(std::vector<std::string> objects);
};

}  // namespace runtime
