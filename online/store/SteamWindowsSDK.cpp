#include "online/store/SteamWindowsSDK.h"

#include <map>
#include <utility>

#include "boot/log/Logger.h"
#include "engine/data/Text.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/net/HttpClient.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "online/store/StoreSettings.h"
#include "runtime/entry/CustomGameEntry.h"

namespace online {

using boot::Logger;
using runtime::GameConfig;

namespace {

const engine::PlainParts<SteamManager> Known;

const std::map<std::string, std::string> LanguageCodes{
    {"arabic", "ar"},   {"bulgarian", "bg"}, {"schinese", "zh-CN"}, {"tchinese", "zh-TW"}, {"czech", "cs"},
    {"danish", "da"},   {"dutch", "nl"},     {"english", "en"},     {"finnish", "fi"},     {"french", "fr"},
    {"german", "de"},   {"greek", "el"},     {"hungarian", "hu"},   {"italian", "it"},     {"japanese", "ja"},
    {"koreana", "ko"},  {"norwegian", "no"}, {"polish", "pl"},      {"portuguese", "pt"},  {"brazilian", "pt-BR"},
    {"romanian", "ro"}, {"russian", "ru"},   {"spanish", "es"},     {"latam", "es-419"},   {"swedish", "sv"},
    {"thai", "th"},     {"turkish", "tr"},   {"ukrainian", "uk"},   {"vietnamese", "vn"}};

}  // namespace

SteamWindowsSDK::SteamWindowsSDK() {
    SetAppId(StoreSettings::The().SteamAppId);
}

engine::Task<> SteamWindowsSDK::SDKInit() {
    Logger::Info("SteamWindowsSDK Initialize Start");
    Logger::Info("SteamWindowsSDK Initialize Complete ");
    co_return;
}

void SteamWindowsSDK::StartShock() {
    if (GameConfig::SettingData::IsVibrateOn()) Logger::Info("StartShock");
}

void SteamWindowsSDK::PreLogin(TextCallback succCallback, TextCallback failCallback) {
    const std::string& token = StoreSettings::The().SteamLoginToken;
    SDKLoginCallback = std::move(succCallback);
    if (!token.empty()) {
        SDKLoginResult(token);
    } else if (failCallback) {
        Logger::Error("The settings have no SteamLoginToken");
        failCallback("");
    }
}

void SteamWindowsSDK::SDKLoginResult(const std::string& userToken) {
    if (SDKLoginCallback) SDKLoginCallback(userToken);
}

void SteamWindowsSDK::DoSDKLogoutResult(const std::string&) {
    if (SDKLoginOutCallback) SDKLoginOutCallback();
}

engine::Task<> SteamWindowsSDK::InitSteamSDK() {
    co_await engine::NextFrame();
    _sdkInit = true;
}

engine::Task<> SteamWindowsSDK::LoadSteamAppid() {
    const std::string path = engine::Files::Join(engine::Program::ReadOnlyFolder(), "steam_appid.txt");
    engine::HttpRequest request = engine::HttpRequest::Get(engine::Program::AddressOf(path));
    const engine::HttpAnswer answer = co_await engine::Ask(std::move(request));
    if (!answer.Ok()) {
        Logger::Error(" steam_appid.txt not found" + path);
        Logger::Error(answer.error);
        co_return;
    }
    const auto number = engine::ReadNumber<std::uint32_t>(engine::Trimmed(answer.bytes));
    if (answer.bytes.empty()) {
        Logger::Error("steam_appid.txt is empty");
    } else if (!number) {
        Logger::Error("steam_appid.txt is not a valid number");
    } else {
        SetAppId(std::to_string(*number));
        Logger::Info("readOnlyPath steam_appid.txt appId: " + AppId());
    }
}

std::string SteamWindowsSDK::TransferLanguage(const std::string& str) {
    if (!GameConfig::SettingData::IsAlreadyLanguage()) {
        const bool isChinese = str == "schinese" || str == "tchinese";
        const auto language = isChinese ? engine::Language::ChineseSimplified : engine::Language::English;
        GameConfig::SettingData::SetLanguage(static_cast<int>(language));
        runtime::CustomGameEntry::GameConfig().TranslationLanguage(static_cast<int>(language));
        Logger::Info("读取语言表: " + engine::NameOf(language));
    }
    const auto found = LanguageCodes.find(str);
    return found == LanguageCodes.end() ? "" : found->second;
}

}  // namespace online
