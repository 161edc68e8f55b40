#pragma once

#include <cstdint>
#include <string>

#include "engine/net/NetworkComponent.h"
#include "runtime/util/ProtobufUtils.h"

namespace online {

/// The game's sockets, by the names of their channels: `GameEntry::NetConnector()`. The game itself opens none.
///
/// Commands go out as `Send(65536, loginRequest, "Default")`. What comes back, and what becomes of a channel, is told
/// by events on the bus: `EVENT_CS_NET_CONNECTED`, `…_CLOSE` and `…_RECEIVE`, with the command's number and its bytes.
class NetConnectorComponent : public engine::FrameworkComponent {
public:
    /// The one of that name, made on first use.
    engine::NetworkChannel& CreateTcpNetworkChannel(const std::string& channelName);
    /// Throws when the address isn't numeric.
    void Connect(const std::string& ip, std::int32_t port, const std::string& channelName);
    void Close(const std::string& channelName);
    /// In seconds; 0 sends none.
    void SetHeartBeatInterval(const std::string& channelName, float heartBeatInterval);

    /// The bytes as the data of a command, whose number is command << 16 | sub-command.
    void Send(const std::string& channelName, std::int32_t cmdMerge, const std::string& v);
    template <class Message>
    void Send(std::int32_t cmdMerge, const Message& message, const std::string& channelName) {
        const auto bytes = runtime::ProtobufUtils::Serialize(message);
        Send(channelName, cmdMerge, std::string(bytes.begin(), bytes.end()));
    }
    /// The bytes as they are, without an envelope. False when there is no such channel.
    bool SendBody(const std::string& channelName, const std::string& v);

private:
    static engine::NetworkChannel* Find(const std::string& channelName);
};

}  // namespace online
