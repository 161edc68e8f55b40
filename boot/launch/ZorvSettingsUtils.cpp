#include "boot/launch/ZorvSettingsUtils.h"

#include <algorithm>
#include <map>

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"

namespace boot {

namespace {

constexpr const char* GlobalSettingsPath = "Settings/ZorvGlobalSettings";
constexpr const char* TolvaneSettingsPath = "Settings/ZorvTolvaneSettings";
constexpr const char* PathSettingPath = "Settings/ZorvPathSetting";
constexpr const char* HotfixFolder = "Hotfix";
constexpr const char* AotFolder = "AOT";

/// The asset lives as long as the resources that hold it; the next program loads its own.
template <class T>
T& Loaded(const char* path) {
    static std::weak_ptr<T> known;
    std::shared_ptr<T> asset = known.lock();
    if (!asset) known = asset = ZorvSettingsUtils::GetSingletonAssetsByResources<T>(path);
    if (!asset) throw engine::Error(std::string("There are no settings '") + path + "'");
    return *asset;
}

template <class List>
std::string Joined(const List& parts) {
    std::string path;
    for (const std::string& part : parts) path = engine::Files::Join(path, part);
    return path;
}

}  // namespace

boot::ZorvGlobalSettings& ZorvSettingsUtils::ZorvGlobalSettings() {
    return Loaded<boot::ZorvGlobalSettings>(GlobalSettingsPath);
}
boot::ZorvTolvaneSettings& ZorvSettingsUtils::ZorvTolvaneSettings() {
    return Loaded<boot::ZorvTolvaneSettings>(TolvaneSettingsPath);
}
ZorvPathSetting& ZorvSettingsUtils::ZorvPathConfig() {
    return Loaded<ZorvPathSetting>(PathSettingPath);
}

std::string ZorvSettingsUtils::GetPlatformName() {
    static const std::map<std::string, std::string> folders = {
        {"MacOS", "MacOS"},     {"Windows", "Windows64"}, {"IOS", "IOS"},
        {"Android", "Android"}, {"Switch", "Switch"},     {"Linux", "Linux"},
    };
    const std::string& platform = engine::Program::Platform();
    const auto found = folders.find(platform);
    if (found == folders.end()) throw engine::Error(fmt::format("Platform '{}' is not supported.", platform));
    return found->second;
}

std::string ZorvSettingsUtils::CompleteDownLoadPath() {
    const boot::ResourcesArea& area = ResourcesArea();
    switch (area.ServerType) {
        case ServerTypeEnum::Extranet:
            return area.ExtraResourceSourceUrl;
        case ServerTypeEnum::Formal:
            return area.FormalResourceSourceUrl;
        default:
            return area.InnerResourceSourceUrl;
    }
}

std::string ZorvSettingsUtils::GetResDownLoadPath(const std::string& fileName) {
    const boot::ResourcesArea& area = ResourcesArea();
    std::string address = Joined(std::vector<std::string>{CompleteDownLoadPath(), area.ResAdminType + area.ResAdminCode,
                                                          GetPlatformName(), fileName});
    std::replace(address.begin(), address.end(), '\\', '/');
    return address;
}

std::vector<std::string> ZorvSettingsUtils::GetHotUpdateAssemblies(const std::string& assetGroupName) {
    std::vector<std::string> names;
    for (const HotUpdateAssemblie& each : ZorvTolvaneSettings().HotUpdateAssemblies) {
        if (each.AssetGroupName == assetGroupName) names.push_back(each.Assembly);
    }
    return names;
}

void ZorvSettingsUtils::SetTolvaneHotUpdateAssemblies(const std::vector<std::string>& hotUpdateAssemblies) {
    auto& known = ZorvTolvaneSettings().HotUpdateAssemblies;
    for (const std::string& name : hotUpdateAssemblies) {
        const auto count = std::ranges::count(known, name, &HotUpdateAssemblie::Assembly);
        if (count == 0) known.push_back({"", name});
        for (auto extra = count; extra > 1; --extra) {
            engine::Log::Write(engine::LogLevel::Error, "HotUpdateAssemblie is repetition. Name:" + name);
        }
    }
    std::erase_if(known, [&hotUpdateAssemblies](const HotUpdateAssemblie& each) {
        return std::ranges::find(hotUpdateAssemblies, each.Assembly) == hotUpdateAssemblies.end();
    });
}

void ZorvSettingsUtils::SetTolvaneAOTMetaAssemblies(std::vector<std::string> aotMetaAssemblies) {
    ZorvTolvaneSettings().AOTMetaAssemblies = std::move(aotMetaAssemblies);
}

void ZorvSettingsUtils::AddOrRemoveHotUpdateAssemblies(bool isAdd, const std::string& assetGroupName,
                                                       const std::string& assemblyName) {
    auto& known = ZorvTolvaneSettings().HotUpdateAssemblies;
    const auto found = std::ranges::find(known, assemblyName, &HotUpdateAssemblie::Assembly);
    if (isAdd && found == known.end()) known.push_back({assetGroupName, assemblyName});
    if (!isAdd && found != known.end()) known.erase(found);
}

std::string ZorvSettingsUtils::TolvaneAssemblyPath() {
    const boot::ZorvTolvaneSettings& settings = ZorvTolvaneSettings();
    return Joined(std::vector<std::string>{engine::Program::DataFolder(), "..", settings.TolvaneDataPath,
                                           settings.TolvaneAssemblyPath});
}
std::string ZorvSettingsUtils::HotfixAssemblyTextAssetPath() {
    return engine::Files::Join(TolvaneAssemblyPath(), HotfixFolder);
}
std::string ZorvSettingsUtils::AOTAssemblyTextAssetPath() {
    return engine::Files::Join(TolvaneAssemblyPath(), AotFolder);
}
std::string ZorvSettingsUtils::TolvaneIosBuildPath() {
    return ZorvTolvaneSettings().TolvaneIosBuildPath + "/build";
}
std::string ZorvSettingsUtils::GetOutputXCodePath() {
    return ZorvTolvaneSettings().TolvaneIosXCodePath;
}

const ServerIpAndPort* ZorvSettingsUtils::FindServerIpAndPort(const std::string& channelName) {
    const boot::ZorvGlobalSettings& settings = ZorvGlobalSettings();
    const std::string& wanted = channelName.empty() ? settings.CurUseServerChannel : channelName;
    if (wanted.empty()) {
        engine::Log::Write(engine::LogLevel::Error, "当前网络频道名为null");
        return nullptr;
    }
    for (const ServerChannelInfo& channel : settings.ServerChannelInfos) {
        if (channel.ChannelName != wanted || !channel.ServerIpAndPorts) continue;
        const auto& servers = *channel.ServerIpAndPorts;
        const auto found = std::ranges::find(servers, channel.CurUseServerName, &ServerIpAndPort::ServerName);
        if (found != servers.end()) return &*found;
    }
    return nullptr;
}

std::string ZorvSettingsUtils::GetServerIp(const std::string& channelName) {
    const ServerIpAndPort* server = FindServerIpAndPort(channelName);
    return server ? server->Ip : "";
}

std::int32_t ZorvSettingsUtils::GetServerPort(const std::string& channelName) {
    const ServerIpAndPort* server = FindServerIpAndPort(channelName);
    return server ? server->Port : 0;
}

void ZorvSettingsUtils::SetCurUseServerChannel(const std::string& channelName) {
    ZorvGlobalSettings().CurUseServerChannel = channelName;
}

void ZorvSettingsUtils::AddServerChannel(const std::string& ip, std::int32_t port, const std::string& serverName,
                                         bool isUse, const std::string& channelName) {
    if (channelName.empty()) return;
    auto& channels = ZorvGlobalSettings().ServerChannelInfos;
    const ServerIpAndPort server{serverName, ip, port};
    const auto channel = std::ranges::find(channels, channelName, &ServerChannelInfo::ChannelName);
    if (channel == channels.end()) {
        channels.push_back({channelName, isUse ? serverName : "", std::vector{server}});
        return;
    }
    if (!channel->ServerIpAndPorts) {
        channel->ServerIpAndPorts = std::vector{server};
        channel->CurUseServerName = serverName;
        return;
    }
    auto& servers = *channel->ServerIpAndPorts;
    const auto known = std::ranges::find(servers, serverName, &ServerIpAndPort::ServerName);
    if (known == servers.end()) {
        servers.push_back(server);
    } else {
        *known = server;
    }
    if (isUse) channel->CurUseServerName = serverName;
}

}  // namespace boot
