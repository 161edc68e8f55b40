#include "online/sockets/NetConnectorComponent.h"

#include <fmt/format.h>

#include "ExternalMessage.pb.h"
#include "boot/log/Logger.h"
#include "online/sockets/NetworkChannelHelper.h"
#include "runtime/entry/GameEntry.h"

namespace online {

using boot::Logger;
using runtime::GameEntry;
using runtime::ProtobufUtils;

engine::NetworkChannel* NetConnectorComponent::Find(const std::string& channelName) {
    return GameEntry::Network().GetNetworkChannel(channelName);
}

engine::NetworkChannel& NetConnectorComponent::CreateTcpNetworkChannel(const std::string& channelName) {
    if (engine::NetworkChannel* known = Find(channelName)) return *known;
    return GameEntry::Network().CreateNetworkChannel(channelName, std::make_shared<NetworkChannelHelper>());
}

void NetConnectorComponent::Connect(const std::string& ip, std::int32_t port, const std::string& channelName) {
    if (engine::NetworkChannel* channel = Find(channelName)) {
        channel->Connect(ip, port);
    } else {
        Logger::Error("channelName:" + channelName + ",is null");
    }
}

void NetConnectorComponent::Close(const std::string& channelName) {
    if (engine::NetworkChannel* channel = Find(channelName)) channel->Close();
}

void NetConnectorComponent::SetHeartBeatInterval(const std::string& channelName, float heartBeatInterval) {
    if (engine::NetworkChannel* channel = Find(channelName)) channel->HeartBeatInterval = heartBeatInterval;
}

void NetConnectorComponent::Send(const std::string& channelName, std::int32_t cmdMerge, const std::string& v) {
    pb::message::ExternalMessage message;
    message.set_cmdcode(1);
    message.set_cmdmerge(cmdMerge);
    message.set_data(v);
    if (!SendBody(channelName, message.SerializeAsString())) return;
    Logger::ColorInfo(boot::ColorType::yellowgreen,
                      fmt::format("发送{0}_{1}消息Id:{2}", ProtobufUtils::GetHighOrder(cmdMerge),
                                  ProtobufUtils::GetLowOrder(cmdMerge), cmdMerge));
}

bool NetConnectorComponent::SendBody(const std::string& channelName, const std::string& v) {
    engine::NetworkChannel* channel = Find(channelName);
    if (!channel) {
        Logger::Error("channelName:" + channelName + ",is null");
        return false;
    }
    auto packet = engine::ReferencePool::Acquire<CSProtoPacket>();
    packet->protoBody = v;
    channel->Send(std::move(packet));
    return true;
}

}  // namespace online
