/*
 * Opens a TCP channel to a server on this machine, sends a login and logs the account named in the
 * answer. Connect has to come before SendMessage, since it creates the channel that the message
 * goes through. The answer arrives later as an event, for which Started registers
 * OnUserLoginInfoReq.
 */
#include "tools/samples/SocketConnectDemo.h"

#include "NetLogin.pb.h"
#include "boot/events/MessengerInfo.h"
#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/log/Logger.h"
#include "engine/data/Text.h"
#include "engine/files/SettingComponent.h"
#include "engine/ui/Parts.h"
#include "online/sockets/NetConnectorComponent.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"

namespace tools {

using boot::ZorvSettingsUtils;
using runtime::GameEntry;

static const engine::PlainParts<SocketConnectDemo> Known;

namespace {

constexpr const char* Channel = "Default";
// The command lies above the lower 16 bits: 1 * 65536 + 0 = 0x10000. Request and answer carry the
// same number.
constexpr std::int32_t Login = 0x10000;  // command 1, sub-command 0

}  // namespace

void SocketConnectDemo::Started() {
    GameEntry::Messenger().RegisterEvent(runtime::EventName::EVENT_CS_NET_RECEIVE,
                                         engine::On<&SocketConnectDemo::OnUserLoginInfoReq>(this));
}

void SocketConnectDemo::Connect() {
    // A port that is missing or isn't a number becomes 8080.
    const int port = engine::ReadNumber<int>(GameEntry::Setting().GetText(PortKey)).value_or(8080);
    ZorvSettingsUtils::SetCurUseServerChannel(Channel);
    GameEntry::NetConnector().CreateTcpNetworkChannel(Channel);
    ZorvSettingsUtils::AddServerChannel("127.0.0.1", port, "Server01", true, Channel);
    GameEntry::NetConnector().Connect(ZorvSettingsUtils::GetServerIp(), ZorvSettingsUtils::GetServerPort(), Channel);
}

void SocketConnectDemo::SendMessage() {
    const std::string credential = GameEntry::Setting().GetText(CredentialKey);
    NetLogin::NetUserLoginInfoReq request;
    request.set_szaccount(credential);
    request.set_szpassword(credential);
    request.set_szmacadress(credential);
    request.set_szusername(credential);
    request.set_nclientversion(11);
    GameEntry::NetConnector().Send(Login, request, Channel);
}

engine::Value SocketConnectDemo::OnUserLoginInfoReq(const engine::Value& sender) {
    const auto info = sender.As<boot::MessengerInfo>();
    NetLogin::NetAccountVerifyResultResp answer;
    // The number is compared first, so the bytes of other messages are never parsed as this type;
    // bytes that don't parse are passed over without a log line.
    if (info->param1.As<std::int32_t>() == Login && answer.ParseFromString(info->param2.As<std::string>())) {
        boot::Logger::Debug("Socket: " + answer.szaccount());
    }
    return sender;
}

}  // namespace tools
