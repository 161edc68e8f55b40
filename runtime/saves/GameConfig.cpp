#include "runtime/saves/GameConfig.h"

#include <algorithm>
#include <optional>
#include <tuple>

#include <fmt/format.h>

#include "boot/launch/GameEntryMain.h"
#include "boot/launch/Launch.h"
#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/log/Logger.h"
#include "boot/updates/VersionInfo.h"
#include "config/ConfigComponent.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/net/HttpClient.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/window/Window.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/saves/LocalDataSaveUtil.h"

namespace runtime {

namespace {

constexpr const char* SettingKey = "SettingData";

using SerializableData = GameConfig::SettingData::SerializableData;

/// The loaded settings; they last as long as the program.
struct LoadedSettings : engine::FrameworkComponent {
    std::optional<SerializableData> _data;
};

/// What a player finds at the very first start.
SerializableData FirstRun() {
    SerializableData data;
    data.Music = data.SoundEffect = 0.5f;
    data.PictureQuality = PictureQualityEnum::Middle;
    return data;
}

/// Each value that can't be is mended alone, without the loss of all the rest.
void Mend(SerializableData& data) {
    data.Music = std::clamp(data.Music, 0.0f, 1.0f);
    data.SoundEffect = std::clamp(data.SoundEffect, 0.0f, 1.0f);
    if (data.BattleSpeed < 1 || data.BattleSpeed > 3) data.BattleSpeed = 1;
    if (data.PictureQuality < PictureQualityEnum::Low || data.PictureQuality > PictureQualityEnum::High) {
        data.PictureQuality = PictureQualityEnum::Middle;
    }
    if (data.Language != static_cast<int>(engine::Language::ChineseSimplified) &&
        data.Language != static_cast<int>(engine::Language::English)) {
        data.Language = SerializableData().Language;
        data.IsAlreadyLanguage = false;
    }
    if (data.ResolutionWidth <= 0 || data.ResolutionHeight <= 0) {
        data.ResolutionWidth = SerializableData().ResolutionWidth;
        data.ResolutionHeight = SerializableData().ResolutionHeight;
    }
}

/// Until the player has chosen a language, the game speaks that of his system, as far as it can.
void FollowSystem(SerializableData& data) {
    const std::string language = engine::Program::SystemLanguage();
    if (data.IsAlreadyLanguage || language.empty()) return;
    data.Language =
        static_cast<int>(language == "zh" ? engine::Language::ChineseSimplified : engine::Language::English);
}

/// The launch already speaks the player's language, in the player's window.
const boot::Launch::AtStart ApplySettings([] {
    using Settings = GameConfig::SettingData;
    boot::GameEntryMain::Localization().Language = static_cast<engine::Language>(GameConfig::FirstLanguage());
    if (boot::Launch::HasOwnWindow()) return;
    Settings::ApplyScreen();
    if (auto* window = engine::Find<engine::Window>()) {
        window->Switched = [](engine::Window::Resolution size, bool fullScreen) {
            auto& data = Settings::Data();
            std::tie(data.ResolutionWidth, data.ResolutionHeight) = std::tie(size.width, size.height);
            data.IsFullScreen = fullScreen;
            Settings::SaveSetting();
        };
    }
});

}  // namespace

const std::map<BigChannelEnum, std::string> GameConfig::BigChannelName{{BigChannelEnum::TapTap, "taptap"},
                                                                       {BigChannelEnum::Official, "official"},
                                                                       {BigChannelEnum::TinyGame, "tinyGame"},
                                                                       {BigChannelEnum::Douyin, "douyin"},
                                                                       {BigChannelEnum::Test, "test"}};

const std::map<ClientType, std::string> GameConfig::ChannelNameDic{
    {ClientType::TapTap, "TapTap"}, {ClientType::Holmar, "Holmar"},   {ClientType::AppStore, "AppStore"},
    {ClientType::Wechat, "wechat"}, {ClientType::Test, "Test"},       {ClientType::Steam, "steam"},
    {ClientType::Douyin, "douyin"}, {ClientType::QQMusic, "qqmusic"}, {ClientType::WeGameWindows, "WeGame"}};

std::string GameConfig::ExportTestControlServerUrl() const {
    return isUseTestLoginUrl ? testControlServerUrl : releaseControlServerUrl;
}

std::string GameConfig::ExportGameServerUrlInner() const {
    const auto platform = m_Platform.lock();
    return !platform || platform->InChina() ? testGameServerHostUrlInner : testGameServerHostUrlOutter;
}

std::string GameConfig::AppId() const {
    const auto platform = m_Platform.lock();
    return platform ? platform->AppId() : "";
}

std::string GameConfig::CurrentChannelName() const {
    const auto found = ChannelNameDic.find(CurrentChannel);
    if (found != ChannelNameDic.end()) return found->second;
    engine::Log::Write(engine::LogLevel::Error, "渠道名不存在");
    return "TapTap";
}

std::string GameConfig::BigChanelName() const {
    switch (CurrentChannel) {
        case ClientType::TapTap:
        case ClientType::AppStore:
            return BigChannelName.at(BigChannelEnum::TapTap);
        case ClientType::Wechat:
            return BigChannelName.at(BigChannelEnum::TinyGame);
        default:
            return BigChannelName.at(BigChannelEnum::Test);
    }
}

std::string GameConfig::AppVersionAndChannel() const {
    return CurrentChannelName() + versionName + (_userDieImmediately ? "_i" : "");
}

SDKType GameConfig::sdkType() const {
    switch (channelType) {
        case ClientType::TapTap:
        case ClientType::AppStore:
        case ClientType::Test:
            return SDKType::Trevan;
        case ClientType::Wechat:
            return SDKType::Wechat;
        default:
            return SDKType::Holmar;
    }
}

void GameConfig::SetCurrentChannelType() {
    if (const auto platform = m_Platform.lock()) CurrentChannel = platform->GetClientType();
    engine::Log::Write(engine::LogLevel::Info, "CurrentChannel " + engine::NameOf(CurrentChannel));
}

int GameConfig::FirstLanguage() {
    const auto asked = boot::Launch::Language();
    return asked ? static_cast<int>(*asked) : SettingData::Language();
}

void GameConfig::TranslationLanguage(int language) {
    CurrentLanguage = language;
    auto& texts = boot::GameEntryMain::Localization();
    texts.RemoveAllRawStrings();
    texts.Language = static_cast<engine::Language>(language);
    auto* config = engine::Find<config::ConfigComponent>();
    if (config && config->Tables) config->LocalizationParseData();
}

void GameConfig::Created() {
    const auto set = boot::ZorvSettingsUtils::GetSingletonAssetsByResources<GameConfigValues>("Settings/GameConfig");
    if (set) static_cast<GameConfigValues&>(*this) = *set;
    OpensDuels = OpensDuels || boot::Launch::HasDuels();
    if (const std::string& server = boot::Launch::Server(); !server.empty()) {
        for (std::string* address : {&testControlServerUrl, &releaseControlServerUrl, &testGameServerHostUrlInner,
                                     &testGameServerHostUrlOutter}) {
            *address = server + (server.ends_with('/') ? "" : "/");
        }
    }
    auto& lookups = BusinessConstants::TheLookups();
    lookups.localizedText = [](const std::string& key) { return boot::GameEntryMain::Localization().GetString(key); };
    lookups.persistentDataPath = &engine::Program::PersistentFolder;
    lookups.baseConfigFloat = [](const std::string& key) -> std::optional<float> {
        const auto* config = engine::Find<config::ConfigComponent>();
        const auto* row = config && config->Tables ? config->Tables->TbBaseConfig->GetOrDefault(key) : nullptr;
        return row ? std::optional(row->FloatValue) : std::nullopt;
    };
}

void GameConfig::Started() {
    const engine::Scope::Use inside(WhileAlive());
    engine::Detach(LoadBuildVersion());
}

void GameConfig::Quitting() {
    engine::Log::Write(engine::LogLevel::Info, "The game ends");
    if (const auto platform = m_Platform.lock()) platform->ApplicationQuit();
}

engine::Task<> GameConfig::LoadBuildVersion() {
    const std::string path = engine::Files::Join(engine::Program::ReadOnlyFolder(), "BuildVersion.json");
    engine::HttpRequest request = engine::HttpRequest::Get(engine::Program::AddressOf(path));
    const engine::HttpAnswer answer = co_await engine::Ask(std::move(request));
    if (!answer.Ok()) {
        boot::Logger::Error(" BuildVersion.json not found" + path);
        boot::Logger::Error(answer.error);
        co_return;
    }
    if (answer.bytes.empty()) {
        boot::Logger::Error("BuildVersion is empty");
        co_return;
    }
    try {
        const auto version = engine::FromJson<boot::BuildVersion>(engine::Json::Parse(answer.bytes, path));
        versionName = version.versionName;
        versionCode = version.versionCode;
        boot::Logger::Info(fmt::format("Latest game version is '{} ({})'", versionName, versionCode));
    } catch (const engine::Error& why) {
        boot::Logger::Error("Parse VersionInfo failure.");
        boot::Logger::Error(why.what());
    }
}

// The player's settings -------------------------------------------------------------------------------------------

SerializableData& GameConfig::SettingData::Data() {
    auto& data = engine::Get<LoadedSettings>()._data;
    if (!data) {
        std::vector<std::string> lost;
        data = LocalDataSaveUtil::GetReadable<SerializableData>(SettingKey, lost);
        const bool isWhole = data && lost.empty();
        if (!data) data = FirstRun();
        if (!lost.empty()) LocalDataSaveUtil::KeepDamaged(SettingKey, lost);
        Mend(*data);
        FollowSystem(*data);
        if (!isWhole) SaveSetting();
    }
    return *data;
}

void GameConfig::SettingData::SaveSetting() {
    LocalDataSaveUtil::SetData(SettingKey, Data());
}

void GameConfig::SettingData::ApplyScreen() {
    auto* window = engine::Find<engine::Window>();
    if (!window || !window->IsOpen()) return;
    window->SetMinimumSize(GameConfig::MinWidth, GameConfig::MinHeight);
    window->SetResolution(ResolutionWidth(), ResolutionHeight(), IsFullScreen());
}

bool GameConfig::SettingData::IsTutorIsFinished() {
    const auto& innerPvp = BusinessConstants::TheLookups().innerPvp;
    return (innerPvp && innerPvp()) || Data().IsTutorIsFinished;
}

void GameConfig::SettingData::SetIsTutorIsFinished(bool finished) {
    Data().IsTutorIsFinished = finished;
    boot::Logger::Debug(std::string("==============新手教程 = ") + (finished ? "True" : "False"));
    SaveSetting();
}

void GameConfig::SettingData::SetIsTutorOpenComposeFinished(bool finished) {
    Data().IsTutorOpenComposeFinished = finished;
    SaveSetting();
}

void GameConfig::SettingData::SaveGuide(int id) {
    auto& finished = Data().FinishedGuideIdList;
    if (std::ranges::count(finished, id) == 0) finished.push_back(id);
    SaveSetting();
}

void GameConfig::SettingData::ClearGuideAndSave() {
    Data().FinishedGuideIdList.clear();
    SetIsTutorIsFinished(false);
    SetIsTutorOpenComposeFinished(false);
}

}  // namespace runtime
