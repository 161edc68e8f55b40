#include "online/sockets/NetworkChannelHelper.h"

#include <array>

#include <fmt/format.h>

#include "ExternalMessage.pb.h"
#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/util/ProtobufUtils.h"

namespace online {

using boot::ColorType;
using boot::Logger;
using engine::On;
using engine::ReferencePool;
using runtime::ByteUtils;
using runtime::EventName;
using runtime::GameEntry;
using runtime::ProtobufUtils;

namespace {

ByteUtils::Bytes BytesOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

void Send(boot::EventId event, auto... values) {
    GameEntry::Messenger().SendEvent(event, boot::MessengerInfo::Values(values...));
}

}  // namespace

void NetworkChannelHelper::Initialize(engine::NetworkChannel& networkChannel) {
    m_NetworkChannel = &networkChannel;
    networkChannel.RegisterHandler(std::make_shared<SCHeartBeatHandler>());
    auto& events = GameEntry::Event();
    events.Subscribe<engine::NetworkConnected>(On<&NetworkChannelHelper::OnConnected>(this));
    events.Subscribe<engine::NetworkClosed>(On<&NetworkChannelHelper::OnClosed>(this));
    events.Subscribe<engine::NetworkMissHeartBeat>(On<&NetworkChannelHelper::OnMissHeartBeat>(this));
    events.Subscribe<engine::NetworkFailed>(On<&NetworkChannelHelper::OnError>(this));
}

void NetworkChannelHelper::Shutdown() {
    m_NetworkChannel = nullptr;
}

void NetworkChannelHelper::PrepareForConnecting() {
    constexpr int BufferSize = 64 * 1024;
    m_NetworkChannel->SetBufferSizes(BufferSize, BufferSize);
}

bool NetworkChannelHelper::SendHeartBeat() {
    auto packet = ReferencePool::Acquire<CSProtoPacket>();
    packet->protoBody = pb::message::ExternalMessage().SerializeAsString();
    m_NetworkChannel->Send(std::move(packet));
    return true;
}

// Frames ------------------------------------------------------------------------------------------------------------

bool NetworkChannelHelper::Serialize(const std::shared_ptr<engine::Packet>& packet, std::string& destination) {
    const auto sent = std::dynamic_pointer_cast<CSProtoPacket>(packet);
    if (!sent) {
        Logger::Warning("Packet is invalid.");
        return false;
    }
    std::array<std::uint8_t, 4> length{};
    ByteUtils::WriteToJava(length, 0, static_cast<std::int32_t>(sent->protoBody.size()));
    destination.assign(length.begin(), length.end());
    destination += sent->protoBody;
    ReferencePool::Release(sent);
    return true;
}

std::int64_t NetworkChannelHelper::DeserializePacketHeader(std::string_view source) {
    const std::int32_t length = ByteUtils::ReadToJava(BytesOf(source), 0);
    if (length >= 0 && length <= LongestPacket) return length;
    Logger::Warning("Packet header is invalid.");
    return -1;
}

std::shared_ptr<engine::Packet> NetworkChannelHelper::DeserializePacket(std::string_view source) {
    auto packet = ReferencePool::Acquire<SCProtoPacket>();
    packet->protoBody = source;
    return packet;
}

void SCHeartBeatHandler::Handle(const engine::Value&, const std::shared_ptr<engine::Packet>& packet) {
    const auto received = std::dynamic_pointer_cast<SCProtoPacket>(packet);
    if (!received) return;
    pb::message::ExternalMessage message;
    try {
        message = ProtobufUtils::Deserialize<pb::message::ExternalMessage>(BytesOf(received->protoBody));
    } catch (const engine::Error& why) {
        Logger::Warning(why.what());
        return;
    }
    const std::int32_t cmdMerge = message.cmdmerge();
    if (message.cmdcode() == 0) {
        Logger::Info("The heartbeat message from the server is received...");
    } else if (message.responsestatus() != 0) {
        Logger::ColorInfo(ColorType::red, fmt::format("收到错误消息 ResponseStatus:{0},ValidMsg:{1}",
                                                      message.responsestatus(), message.validmsg()));
    } else {
        Send(EventName::EVENT_CS_NET_RECEIVE, cmdMerge, message.data());
        Logger::ColorInfo(ColorType::violet, fmt::format("收到{0}_{1}消息Id:{2}", ProtobufUtils::GetHighOrder(cmdMerge),
                                                         ProtobufUtils::GetLowOrder(cmdMerge), cmdMerge));
    }
}

// The channel's life ------------------------------------------------------------------------------------------------

void NetworkChannelHelper::OnConnected(const engine::Value&, const std::shared_ptr<engine::NetworkConnected>& event) {
    if (!IsOwn(*event)) return;
    Send(EventName::EVENT_CS_NET_CONNECTED, m_NetworkChannel->Name(), event->local, event->remote);
    Logger::Debug("网络连接成功......");
}

void NetworkChannelHelper::OnClosed(const engine::Value&, const std::shared_ptr<engine::NetworkClosed>& event) {
    if (!IsOwn(*event)) return;
    Send(EventName::EVENT_CS_NET_CLOSE, m_NetworkChannel->Name());
    Logger::Debug("网络连接关闭......");
}

void NetworkChannelHelper::OnMissHeartBeat(const engine::Value&,
                                           const std::shared_ptr<engine::NetworkMissHeartBeat>& event) {
    constexpr int Most = 2;
    if (!IsOwn(*event)) return;
    Logger::Info(
        fmt::format("Network channel '{0}' miss heart beat '{1}' times.", m_NetworkChannel->Name(), event->count));
    if (event->count >= Most) m_NetworkChannel->Close();
}

void NetworkChannelHelper::OnError(const engine::Value&, const std::shared_ptr<engine::NetworkFailed>& event) {
    if (!IsOwn(*event)) return;
    Logger::Info(fmt::format("Network channel '{0}' error, error code is '{1}', error message is '{2}'.",
                             m_NetworkChannel->Name(), engine::NameOf(event->code), event->message));
}

}  // namespace online
