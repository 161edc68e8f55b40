#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "boot/launch/ZorvGlobalSettings.h"
#include "boot/launch/ZorvTolvaneSettings.h"
#include "boot/log/Logger.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"

namespace boot {

/// The settings that come with the program, each loaded when it is first asked for, and what is derived from them:
/// addresses of remote files, the modules of an asset group, socket servers.
///
/// Changes last as long as the program and are never written back. Asking for settings that are missing logs it and
/// throws; the next access tries again.
class ZorvSettingsUtils {
public:
    static boot::ZorvGlobalSettings& ZorvGlobalSettings();
    static boot::ZorvTolvaneSettings& ZorvTolvaneSettings();
    static ZorvPathSetting& ZorvPathConfig();
    static boot::ResourcesArea& ResourcesArea() { return ZorvGlobalSettings().ResourcesArea; }

    /// The built-in asset of that class, or none, with a log line.
    template <class T>
    static std::shared_ptr<T> GetSingletonAssetsByResources(const std::string& path) {
        auto& resources = engine::Get<engine::ResourceComponent>();
        resources.RegisterRecord<T>();
        auto asset = resources.BuiltIn<T>(path);
        if (!asset) {
            Logger::Error("没找到 " + engine::SimpleNameOf(typeid(T)) + " asset，自动创建创建一个:" + path + ".");
        }
        return asset;
    }

    // Where remote files are
    /// The platform's folder on the server. Throws on a platform that has none.
    static std::string GetPlatformName();
    /// The address of the server in use.
    static std::string CompleteDownLoadPath();
    /// Server, area, platform and file name, joined by "/". Without a file name, the platform's folder.
    static std::string GetResDownLoadPath(const std::string& fileName);
    static std::string GetAppUpdateUrl() { return ZorvGlobalSettings().AndroidAppUrl; }

    // Game modules
    /// File names in the order of the list. Group names are compared exactly.
    static std::vector<std::string> GetHotUpdateAssemblies(const std::string& assetGroupName);
    static void SetTolvaneHotUpdateAssemblies(const std::vector<std::string>& hotUpdateAssemblies);
    static void SetTolvaneAOTMetaAssemblies(std::vector<std::string> aotMetaAssemblies);
    static void AddOrRemoveHotUpdateAssemblies(bool isAdd, const std::string& assetGroupName,
                                               const std::string& assemblyName);

    // Folders of the build tools
    static std::string HotfixAssemblyTextAssetPath();
    static std::string AOTAssemblyTextAssetPath();
    static std::string TolvaneAssemblyPath();
    static std::string TolvaneIosBuildPath();
    static std::string GetOutputXCodePath();

    // Socket servers by channel; an empty name means the channel in use
    /// The server in use, or null.
    static const ServerIpAndPort* FindServerIpAndPort(const std::string& channelName = "");
    static std::string GetServerIp(const std::string& channelName = "");
    static std::int32_t GetServerPort(const std::string& channelName = "");
    static void SetCurUseServerChannel(const std::string& channelName);
    /// Adds a server or changes the one of that name; makes the channel when it is new.
    static void AddServerChannel(const std::string& ip, std::int32_t port, const std::string& serverName, bool isUse,
                                 const std::string& channelName);
};

}  // namespace boot
