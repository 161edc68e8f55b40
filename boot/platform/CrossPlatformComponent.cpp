/*
 * Links the game and the system around it, both ways. `Created` makes the platform's manager, and
 * the header's forwarding methods use it without a null check, so none of them may run earlier.
 * What the system sends comes in as a message or a path.
 */
#include "boot/platform/CrossPlatformComponent.h"

#include "boot/launch/GameEntryMain.h"
#include "boot/log/Logger.h"
#include "engine/core/Log.h"

namespace boot {

void CrossPlatformComponent::Created() {
    m_CrossPlatformManager = ICrossPlatformManager::Make();
    engine::Log::Print(engine::LogChannel::Normal, "Crashes are reported to a file on this device only");
}

void CrossPlatformComponent::NativeCallHolmar(const std::string& message) {
    Logger::Debug<CrossPlatformComponent>(message);
    GameEntryMain::Messenger().SendEvent(EventNameMain::EVENT_NATIVE_CALL_HOLMAR, message);
}

void CrossPlatformRoute::openMapFromNative(const std::vector<engine::Value>& objects) {
    // The empty test must come first: reading `objects[0]` of an empty vector is undefined.
    if (objects.empty() || !objects[0].Is<std::string>()) return;
    engine::Log::Write(engine::LogLevel::Debug,
                       "Native method called, opening map from path: " + objects[0].As<std::string>());
}

}  // namespace boot
