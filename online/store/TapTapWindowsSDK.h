#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Error.h"
#include "online/store/SDKBase.h"

namespace online {

/// A store for PCs whose own kit asks the player who he is. A build for it brings that kit; without it every login
/// fails and says so.
class TapTapWindowsSDK : public SDKBase {
public:
    class Kit {
    public:
        struct CancelledByPlayer : engine::Error {
            using Error::Error;
        };
        virtual ~Kit() = default;
        /// The id of the player's account; any error is a failed login.
        virtual engine::Task<std::string> Login(std::vector<std::string> scopes) = 0;
    };

    explicit TapTapWindowsSDK(std::shared_ptr<Kit> kit = nullptr);

    runtime::ClientType GetClientType() override { return runtime::ClientType::TapTapWindows; }
    engine::Task<> SDKInit() override { co_return; }
    void PreLogin(TextCallback succCallback, TextCallback failCallback) override;

private:
    engine::Task<> Login(TextCallback failCallback);

    std::shared_ptr<Kit> m_Kit;
};

}  // namespace online
