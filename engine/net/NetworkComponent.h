#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Reference.h"
#include "engine/data/Enum.h"
#include "engine/event/EventComponent.h"
#include "engine/scene/Component.h"

namespace engine {

class NetworkChannel;

/// What goes over a channel. Its id says who handles it at the other end.
class Packet : public Reference {
public:
    virtual int Id() const = 0;
};

/// Takes the packets with its id.
class PacketHandler {
public:
    virtual ~PacketHandler() = default;
    virtual int Id() const = 0;
    virtual void Handle(const Value& sender, const std::shared_ptr<Packet>& packet) = 0;
};

/// How packets become bytes and bytes packets. They travel as frames: a header of fixed length, then as many bytes as
/// it tells. Everything is called on the main thread.
class NetworkChannelCodec {
public:
    virtual ~NetworkChannelCodec() = default;
    virtual void Initialize(NetworkChannel& networkChannel) = 0;
    virtual void Shutdown() = 0;
    /// The socket is there and not connected yet.
    virtual void PrepareForConnecting() = 0;
    virtual bool SendHeartBeat() = 0;

    /// False when nothing is to be sent.
    virtual bool Serialize(const std::shared_ptr<Packet>& packet, std::string& destination) = 0;
    virtual std::size_t PacketHeaderLength() const = 0;
    /// How long the body is. A negative length ends the connection.
    virtual std::int64_t DeserializePacketHeader(std::string_view source) = 0;
    /// Null for a body that is dropped.
    virtual std::shared_ptr<Packet> DeserializePacket(std::string_view source) = 0;
};

ENUM(NetworkErrorCode, ConnectError, SendError, ReceiveError, DeserializePacketHeaderError);

// Framework events of channels; they arrive a frame after what they tell.
struct NetworkEvent : Event {
    Ref<NetworkChannel> channel;
    void Clear() override { *this = {}; }
};
struct NetworkConnected : NetworkEvent {
    std::string local, remote;  ///< "127.0.0.1:8080"
    void Clear() override { *this = {}; }
};
struct NetworkClosed : NetworkEvent {};
struct NetworkMissHeartBeat : NetworkEvent {
    int count = 0;  ///< so many went out since anything came
    void Clear() override { *this = {}; }
};
struct NetworkFailed : NetworkEvent {
    NetworkErrorCode code{};
    std::string message;
    void Clear() override { *this = {}; }
};

/// A connection over TCP that stays open. It can be connected again after it was closed.
class NetworkChannel : public Tracked {
public:
    ~NetworkChannel() override;

    const std::string& Name() const { return m_Name; }
    bool IsConnected() const;
    /// To a numeric address; throws at any other. What becomes of it is told by events.
    void Connect(const std::string& address, int port);
    void Close();
    /// Goes out in one of the next frames. Without a connection it is dropped, and an event tells so.
    void Send(std::shared_ptr<Packet> packet);
    void RegisterHandler(std::shared_ptr<PacketHandler> handler) { m_Handlers.push_back(std::move(handler)); }
    /// Before it is connected.
    void SetBufferSizes(int receive, int send);

    /// Seconds of real time between two signs of life; 0 sends none.
    float HeartBeatInterval = 30;

private:
    friend class NetworkComponent;
    struct Connection;

    NetworkChannel(std::string name, std::shared_ptr<NetworkChannelCodec> codec, class NetworkComponent& network);
    void Step();
    void Beat();
    void SendNext();
    void ReceiveNext();
    void Take(std::string_view body);
    void Tell(NetworkErrorCode code, const std::string& message);
    void Fail(NetworkErrorCode code, const std::string& message);

    std::string m_Name;
    std::shared_ptr<NetworkChannelCodec> m_Codec;
    NetworkComponent& m_Network;
    std::shared_ptr<Connection> m_Connection;
    std::vector<std::shared_ptr<PacketHandler>> m_Handlers;
    std::deque<std::shared_ptr<Packet>> m_Outgoing;
    double m_LastBeat = 0;
    int m_Missed = 0;
};

/// Keeps the channels by their names. They do their work once a frame, without a thread. A headless run gives whoever
/// is at the other end a moment of real time each frame.
class NetworkComponent : public FrameworkComponent {
public:
    NetworkComponent();
    ~NetworkComponent() override;

    /// Throws when there is one of that name.
    NetworkChannel& CreateNetworkChannel(const std::string& name, std::shared_ptr<NetworkChannelCodec> codec);
    /// Null when there is none.
    NetworkChannel* GetNetworkChannel(const std::string& name) const;

    void Step() override;

private:
    friend class NetworkChannel;
    struct Loop;

    template <class T>
    std::shared_ptr<T> EventOf(NetworkChannel& channel) const;

    std::unique_ptr<Loop> m_Loop;
    std::vector<std::unique_ptr<NetworkChannel>> m_Channels;
};

}  // namespace engine
