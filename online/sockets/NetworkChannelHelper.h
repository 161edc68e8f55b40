#pragma once

#include "online/sockets/Packets.h"

namespace online {

/// The frames of the game's sockets: four bytes, the highest first, tell how long the body is; that is an
/// `ExternalMessage`, and an empty one a sign of life. It tells the game of the channel's life on the event bus.
class NetworkChannelHelper : public engine::NetworkChannelCodec, public engine::Tracked {
public:
    /// A longer frame ends the connection.
    static constexpr std::int32_t LongestPacket = 16 << 20;

    void Initialize(engine::NetworkChannel& networkChannel) override;
    void Shutdown() override;
    void PrepareForConnecting() override;
    bool SendHeartBeat() override;

    bool Serialize(const std::shared_ptr<engine::Packet>& packet, std::string& destination) override;
    std::size_t PacketHeaderLength() const override { return 4; }
    std::int64_t DeserializePacketHeader(std::string_view source) override;
    std::shared_ptr<engine::Packet> DeserializePacket(std::string_view source) override;

private:
    void OnConnected(const engine::Value& sender, const std::shared_ptr<engine::NetworkConnected>& event);
    void OnClosed(const engine::Value& sender, const std::shared_ptr<engine::NetworkClosed>& event);
    void OnMissHeartBeat(const engine::Value& sender, const std::shared_ptr<engine::NetworkMissHeartBeat>& event);
    void OnError(const engine::Value& sender, const std::shared_ptr<engine::NetworkFailed>& event);
    bool IsOwn(const engine::NetworkEvent& event) const {
        return m_NetworkChannel && event.channel == m_NetworkChannel;
    }

    engine::Ref<engine::NetworkChannel> m_NetworkChannel;
};

/// Whatever the server sends. Commands reach the game as `EVENT_CS_NET_RECEIVE`.
class SCHeartBeatHandler : public engine::PacketHandler {
public:
    int Id() const override { return SCProtoPacket::Number; }
    void Handle(const engine::Value& sender, const std::shared_ptr<engine::Packet>& packet) override;
};

}  // namespace online
