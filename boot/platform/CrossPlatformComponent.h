#pragma once

#include <memory>
#include <string>
#include <vector>

#include "boot/platform/CrossPlatformManager.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

namespace boot {

/// The bridge between the game and the system around it.
class CrossPlatformComponent : public engine::FrameworkComponent {
public:
    /// The system calls this with a message, which goes on as `EVENT_NATIVE_CALL_HOLMAR` with its text.
    void NativeCallHolmar(const std::string& message);

    void OpenCamera() { m_CrossPlatformManager->handelCamera(); }
    void SDKLogin() { m_CrossPlatformManager->sdkLogin(); }
    void Clipboard(const std::string& copyText) { m_CrossPlatformManager->clipboard(copyText); }

    void Created() override;

private:
    std::unique_ptr<ICrossPlatformManager> m_CrossPlatformManager;
};

/// Another way in for the system.
struct CrossPlatformRoute {
    /// Takes a path; anything else is ignored.
    static void openMapFromNative(const std::vector<engine::Value>& objects);
};

}  // namespace boot
