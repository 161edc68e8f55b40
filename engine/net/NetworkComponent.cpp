/*
 * Moves packets over TCP with asynchronous asio operations, whose handlers run only while
 * `NetworkComponent::Step` drives the io_context. In a frame the channels first send heartbeats
 * and start writing what is queued; then the io_context is polled, which finishes connects, writes
 * and reads. Once connected, a channel reads in a chain: header, body, then the next header, and a
 * decoded body goes to the packet handlers with its id. An asio handler goes on only while its
 * channel lives and still holds the connection it was started for.
 */
#include "engine/net/NetworkComponent.h"

#include <algorithm>
#include <asio.hpp>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/core/Log.h"

namespace engine {

using asio::ip::tcp;

struct NetworkComponent::Loop {
    asio::io_context io;
};

/// One connection of a channel. What is still under way when it is closed finds that the channel has let go of it.
struct NetworkChannel::Connection {
    explicit Connection(asio::io_context& io) : socket(io) {}

    tcp::socket socket;
    bool isConnected = false, isSending = false;
    // Asio uses these after the function that started a read or write has returned. The asio
    // handlers share ownership of the connection, so the buffers outlive a channel that closes in
    // between.
    std::string sending, header, body;
};

namespace {

/// Of all connections; a packet takes two of them.
constexpr int MostStepsInAFrame = 200;

std::string TextOf(const tcp::endpoint& point) {
    std::string address = point.address().to_string();
    // Without brackets the port would run into the colons of the address: "[::1]:8080".
    if (point.address().is_v6()) address = "[" + address + "]";
    return fmt::format("{}:{}", address, point.port());
}

}  // namespace

// The channel -------------------------------------------------------------------------------------------------------

NetworkChannel::NetworkChannel(std::string name, std::shared_ptr<NetworkChannelCodec> codec, NetworkComponent& network)
    : m_Name(std::move(name)), m_Codec(std::move(codec)), m_Network(network) {
    // The channel is not in the component's list yet, so the codec can't find it by name here and
    // has to use the reference.
    m_Codec->Initialize(*this);
}

NetworkChannel::~NetworkChannel() {
    m_Codec->Shutdown();
}

bool NetworkChannel::IsConnected() const {
    return m_Connection && m_Connection->isConnected;
}

void NetworkChannel::Connect(const std::string& address, int port) {
    asio::error_code wrong;
    const auto place = asio::ip::make_address(address, wrong);
    // Checked before `Close`, so a bad address throws and leaves the present connection and its
    // queue as they were.
    if (wrong || port < 0 || port > 65535) throw Error(fmt::format("'{}:{}' is no numeric address", address, port));
    const tcp::endpoint end(place, static_cast<std::uint16_t>(port));
    Close();
    m_Connection = std::make_shared<Connection>(m_Network.m_Loop->io);
    m_Connection->socket.open(end.protocol(), wrong);
    // The socket is open by now, so the codec can call `SetBufferSizes` from here; before `open`
    // there would be nothing to set the options on.
    m_Codec->PrepareForConnecting();
    m_Connection->socket.async_connect(end, [this, self = Ref(this), connection = m_Connection](const auto& why) {
        // `self` has to be tested first, as `m_Connection` belongs to the channel. After `Close`
        // and another `Connect` the old handler still runs, but finds a different connection and
        // leaves the new one alone.
        if (!self || connection != m_Connection) return;
        if (why) return Fail(NetworkErrorCode::ConnectError, why.message());
        connection->isConnected = true;
        // Counting starts here, so the first heartbeat is due one full interval after connecting.
        m_LastBeat = Application::The().Clock().Time(TimeKind::Real);
        m_Missed = 0;
        auto event = m_Network.EventOf<NetworkConnected>(*this);
        asio::error_code ignored;
        event->local = TextOf(connection->socket.local_endpoint(ignored));
        event->remote = TextOf(connection->socket.remote_endpoint(ignored));
        Get<EventComponent>().Fire({}, event);
        ReceiveNext();
    });
}

void NetworkChannel::SetBufferSizes(int receive, int send) {
    if (!m_Connection) return;
    asio::error_code ignored;
    m_Connection->socket.set_option(asio::socket_base::receive_buffer_size(receive), ignored);
    m_Connection->socket.set_option(asio::socket_base::send_buffer_size(send), ignored);
}

void NetworkChannel::Close() {
    // Let go of first, so that the channel already counts as closed during the rest and a second
    // call finds nothing to do.
    const auto connection = std::exchange(m_Connection, nullptr);
    m_Outgoing.clear();
    if (!connection) return;
    asio::error_code ignored;
    connection->socket.close(ignored);
    // An attempt that never got through fires no `NetworkClosed`; if it failed, `NetworkFailed`
    // has told so.
    if (connection->isConnected) Get<EventComponent>().Fire({}, m_Network.EventOf<NetworkClosed>(*this));
}

void NetworkChannel::Tell(NetworkErrorCode code, const std::string& message) {
    auto event = m_Network.EventOf<NetworkFailed>(*this);
    event->code = code;
    event->message = message;
    Get<EventComponent>().Fire({}, event);
}

/// A connection that has failed is of no more use.
void NetworkChannel::Fail(NetworkErrorCode code, const std::string& message) {
    // Told before closing, so `NetworkFailed` is fired ahead of `NetworkClosed`.
    Tell(code, message);
    Close();
}

void NetworkChannel::Send(std::shared_ptr<Packet> packet) {
    if (IsConnected()) {
        m_Outgoing.push_back(std::move(packet));
    } else {
        Tell(NetworkErrorCode::SendError, "There is no connection");  // one may be on its way
    }
}

void NetworkChannel::Step() {
    if (!IsConnected()) return;
    Beat();
    // Asked again because the codec may have closed the channel during the heartbeat. A heartbeat
    // that it queued with `Send` goes out right here.
    if (IsConnected()) SendNext();
}

void NetworkChannel::Beat() {
    const double now = Application::The().Clock().Time(TimeKind::Real);
    if (HeartBeatInterval <= 0 || now - m_LastBeat < static_cast<double>(HeartBeatInterval)) return;
    m_LastBeat = now;
    // `m_Missed` counts the heartbeats sent since a body last came. With an interval of 30 and a
    // silent peer, the first goes out at 30 s without an event; at 60 s the event says 1, at 90 s
    // it says 2. The connection stays open through this.
    if (m_Missed > 0) {
        auto event = m_Network.EventOf<NetworkMissHeartBeat>(*this);
        event->count = m_Missed;
        Get<EventComponent>().Fire({}, event);
    }
    if (m_Codec->SendHeartBeat()) ++m_Missed;
}

void NetworkChannel::SendNext() {
    Connection& connection = *m_Connection;
    // One write at a time: a second could mix its bytes into the first, and `sending` must not
    // change while asio reads from it. Packets queued meanwhile wait for the handler below.
    if (connection.isSending) return;
    connection.sending.clear();
    // The queue is emptied before serializing, so a packet that the codec sends from inside
    // `Serialize` lands in the new queue and not in the one being walked. All frames are joined
    // into a single write.
    for (const auto& packet : std::exchange(m_Outgoing, {})) {
        std::string frame;
        if (m_Codec->Serialize(packet, frame)) connection.sending += frame;
    }
    if (connection.sending.empty()) return;
    connection.isSending = true;
    asio::async_write(connection.socket, asio::buffer(connection.sending),
                      [this, self = Ref(this), kept = m_Connection](const asio::error_code& why, std::size_t) {
                          if (!self || kept != m_Connection) return;
                          if (why) return Fail(NetworkErrorCode::SendError, why.message());
                          kept->isSending = false;
                          SendNext();
                      });
}

void NetworkChannel::ReceiveNext() {
    Connection& connection = *m_Connection;
    // Fills `into` with exactly `length` bytes, then calls `then`. The header's handler keeps a
    // copy of this lambda, since `ReceiveNext` has long returned when the body is to be read.
    const auto receive = [this](std::string& into, std::size_t length, std::function<void()> then) {
        into.resize(length);
        asio::async_read(
            m_Connection->socket, asio::buffer(into),
            [this, self = Ref(this), kept = m_Connection, then = std::move(then)](const auto& why, std::size_t) {
                if (!self || kept != m_Connection) return;
                // The other end has hung up, which counts as a normal end: `NetworkClosed` without
                // `NetworkFailed`. A frame that was only half there is dropped.
                if (why == asio::error::eof) return Close();
                if (why) return Fail(NetworkErrorCode::ReceiveError, why.message());
                then();
            });
    };
    receive(connection.header, m_Codec->PacketHeaderLength(), [this, receive, &connection] {
        const std::int64_t length = m_Codec->DeserializePacketHeader(connection.header);
        if (length < 0) return Fail(NetworkErrorCode::DeserializePacketHeaderError, "This is no header");
        receive(connection.body, static_cast<std::size_t>(length), [this, &connection] {
            const std::string body = std::move(connection.body);
            const auto kept = m_Connection;
            Take(body);
            if (kept == m_Connection) ReceiveNext();  // who took it may have closed the channel
        });
    });
}

void NetworkChannel::Take(std::string_view body) {
    // Any whole body is a sign of life, even one that the codec drops.
    m_Missed = 0;
    const std::shared_ptr<Packet> packet = m_Codec->DeserializePacket(body);
    if (!packet) return;
    // A copy, as a handler may register another one while it runs. All handlers with the id get
    // the packet, and one that throws doesn't keep it from the rest.
    for (const auto& handler : std::vector(m_Handlers)) {
        if (handler->Id() != packet->Id()) continue;
        try {
            handler->Handle({}, packet);
        } catch (...) {
            Log::Failure("A packet could not be handled");
        }
    }
    ReferencePool::Release(packet);
}

// All of them -------------------------------------------------------------------------------------------------------

NetworkComponent::NetworkComponent() : m_Loop(std::make_unique<Loop>()) {}

NetworkComponent::~NetworkComponent() {
    // The channels go while the loop is still there, because their sockets belong to its
    // io_context.
    m_Channels.clear();
}

template <class T>
std::shared_ptr<T> NetworkComponent::EventOf(NetworkChannel& channel) const {
    auto event = ReferencePool::Acquire<T>();
    event->channel = &channel;
    return event;
}

NetworkChannel& NetworkComponent::CreateNetworkChannel(const std::string& name,
                                                       std::shared_ptr<NetworkChannelCodec> codec) {
    if (GetNetworkChannel(name)) throw Error("There is a channel '" + name + "' already");
    // The constructor is private, so `std::make_unique` couldn't call it. Each channel has its own
    // allocation, which keeps the returned reference valid when the vector grows.
    m_Channels.emplace_back(new NetworkChannel(name, std::move(codec), *this));
    return *m_Channels.back();
}

NetworkChannel* NetworkComponent::GetNetworkChannel(const std::string& name) const {
    const auto found = std::ranges::find(m_Channels, name, &NetworkChannel::Name);
    return found == m_Channels.end() ? nullptr : found->get();
}

void NetworkComponent::Step() {
    // By index, since a codec called from here may create a channel, and the growing vector would
    // invalidate iterators.
    for (std::size_t i = 0; i < m_Channels.size(); ++i) m_Channels[i]->Step();
    asio::io_context& io = m_Loop->io;
    // An io_context that ran out of work counts as stopped, and would run nothing more without
    // this.
    io.restart();
    const bool isUsed =
        std::ranges::any_of(m_Channels, [](const auto& channel) { return channel->m_Connection != nullptr; });
    // Virtual frames can pass faster than a real peer answers, so this waits up to 1 ms for one
    // handler. Without a connection there is nothing to wait for.
    if (isUsed && Application::The().Clock().IsVirtual()) io.run_one_for(std::chrono::milliseconds(1));
    // What else has come waits for the next frame: whoever never stops sending doesn't hold up the game.
    for (int i = 0; i < MostStepsInAFrame && io.poll_one(); ++i) {
    }
}

}  // namespace engine
