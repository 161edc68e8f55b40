#include "boot/log/ZorvLogHelper.h"

#include "boot/log/Logger.h"
#include "engine/core/Error.h"

namespace boot {

void ZorvLogHelper::Log(engine::LogLevel level, const std::string& message) {
    switch (level) {
        case engine::LogLevel::Debug:
            Logger::Debug(message, true);
            break;
        case engine::LogLevel::Info:
            Logger::Info(message, true);
            break;
        case engine::LogLevel::Warning:
            Logger::Warning(message, true);
            break;
        case engine::LogLevel::Error:
            Logger::Error(message, true);
            break;
        case engine::LogLevel::Fatal:
            Logger::Fatal(message, true);
            break;
        default:
            throw engine::Error(message);
    }
}

}  // namespace boot
