/*
 * Picks the platform's manager by the name the engine reports, and defines what a camera request
 * does where it isn't simply ignored.
 */
#include "boot/platform/CrossPlatformManager.h"

#include "boot/log/Logger.h"
#include "engine/core/Error.h"
#include "engine/files/Program.h"

namespace boot {

std::unique_ptr<ICrossPlatformManager> ICrossPlatformManager::Make() {
    const std::string& platform = engine::Program::Platform();
    if (platform == "Android") return std::make_unique<CrossPlatformManagerAndroid>();
    if (platform == "IOS") return std::make_unique<CrossPlatformManagerIOS>();
    // Names are compared exactly, case included, so "iOS" would end up here too, with a manager
    // whose camera request does nothing.
    return std::make_unique<CrossPlatformManagerPC>();
}

void CrossPlatformManagerAndroid::handelCamera() {
    Logger::Debug<CrossPlatformManagerAndroid>("handelCamera:调用原生handelCamera");
}
void CrossPlatformManagerIOS::handelCamera() {
    Logger::Warning<CrossPlatformManagerIOS>("This build has no native HandelCamera");
}
void CrossPlatformManagerWebGL::handelCamera() {
    throw engine::Error("The camera can't be opened in a browser");
}

}  // namespace boot
