#include "online/store/SDKBase.h"

#include "boot/log/Logger.h"
#include "engine/files/Program.h"
#include "engine/window/Input.h"
#include "online/LoginManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace online {

using boot::Logger;
using runtime::CustomGameEntry;

SDKBase::SDKBase() {
    Logger::Info("SDKBase Initialize");
}

runtime::ClientType SDKBase::GetClientType() {
    return CustomGameEntry::GameConfig().CurrentChannel;
}

void SDKBase::StartShock() {
    Logger::Info("StartShock");
}

void SDKBase::Clipboard(const std::string& text) {
    Logger::Info("Clipboard");
    engine::Get<engine::Input>().SetClipboard(text);
    TellCopied();
}

void SDKBase::TellCopied() {
    runtime::UIExtension::OpenTipsLocalization(90015);
}

void SDKBase::PreLogin(TextCallback succCallback, TextCallback) {
    SDKLoginCallback = std::move(succCallback);
    Logger::Debug("sdkbase prelogin");
    if (SDKLoginCallback) SDKLoginCallback(CustomGameEntry::Get<LoginManager>().MachineCode());
}

std::string SDKBase::GetDeviceIdentifier() const {
    return engine::Program::DeviceIdentifier();
}

}  // namespace online
