#pragma once

#include <memory>
#include <string>

#include "boot/platform/AndroidCalls.h"

namespace boot {

/// What only the system around the game can do, one class a platform. The bridges of phones and browsers come with
/// those platforms' own kits; without them, a request there is one line in the log.
class ICrossPlatformManager {
public:
    virtual ~ICrossPlatformManager() = default;
    virtual void handelCamera() = 0;
    virtual void sdkLogin() {}
    virtual void clipboard(const std::string& copyText) {}

    /// That of the platform on which the program runs.
    static std::unique_ptr<ICrossPlatformManager> Make();
};

/// Calls to Android go through it, too.
struct CrossPlatformManagerAndroid : ICrossPlatformManager, AndroidCalls {
    void handelCamera() override;
};
struct CrossPlatformManagerIOS : ICrossPlatformManager {
    void handelCamera() override;
};
struct CrossPlatformManagerPC : ICrossPlatformManager {
    void handelCamera() override {}
};
/// Has no camera: asking for it throws.
struct CrossPlatformManagerWebGL : ICrossPlatformManager {
    void handelCamera() override;
};

}  // namespace boot
