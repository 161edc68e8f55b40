#pragma once

#include "engine/core/Value.h"
#include "engine/scene/Component.h"

namespace tools {

/// Logs in over a socket, at a server on this machine, and logs whom that takes him for.
class SocketConnectDemo : public engine::Component {
public:
    // Typed into the console's page "Samples" and kept in the settings
    static constexpr const char *PortKey = "Samples_Port", *CredentialKey = "Samples_Credential";

    void Connect();
    void SendMessage();

    void Started() override;

private:
    engine::Value OnUserLoginInfoReq(const engine::Value& sender);
};

}  // namespace tools
