#pragma once

#include <string>

#include "engine/core/Log.h"

namespace boot {

/// The form that the engine's log gives its lines in this game: `Log::SetSink(ZorvLogHelper::Log)`.
struct ZorvLogHelper {
    static void Log(engine::LogLevel level, const std::string& message);
};

}  // namespace boot
