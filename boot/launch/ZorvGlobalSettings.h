#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "engine/data/Enum.h"
#include "engine/data/Record.h"

namespace boot {

ENUM(AppStageEnum, Debug = 1, Alpha, Beta, Rc, Release);
ENUM(ServerTypeEnum, None, Intranet, Extranet, Formal);

/// Where the resource servers are, and which of them is asked.
struct ResourcesArea {
    RECORD(ResourcesArea);
    FIELD(std::string, ResAdminType, "Default");
    FIELD(std::string, ResAdminCode, "0");
    FIELD(bool, WhetherCopyResToCommitPath);
    FIELD(bool, CleanCommitPathRes, true);
    FIELD(ServerTypeEnum, ServerType, ServerTypeEnum::Intranet);
    // Plain http is asked on this machine only.
    FIELD(std::string, InnerResourceSourceUrl, "https://localhost:8443");
    FIELD(std::string, ExtraResourceSourceUrl, "https://localhost:8443");
    FIELD(std::string, FormalResourceSourceUrl, "https://localhost:8443");
};

struct ServerIpAndPort {
    RECORD(ServerIpAndPort);
    FIELD(std::string, ServerName);
    FIELD(std::string, Ip);
    FIELD(std::int32_t, Port);
};

/// The socket servers of one channel, and the name of the one in use; no name, none in use.
struct ServerChannelInfo {
    RECORD(ServerChannelInfo);
    FIELD(std::string, ChannelName);
    FIELD(std::string, CurUseServerName);
    FIELD(std::optional<std::vector<ServerIpAndPort>>, ServerIpAndPorts);
};

/// The settings of the program as a whole: "Settings/ZorvGlobalSettings".
struct ZorvGlobalSettings : engine::Shared {
    RECORD(ZorvGlobalSettings);
    FIELD(bool, UseZorvExample);
    FIELD(std::string, ScriptAuthor, "Default");
    FIELD(std::string, ScriptVersion, "0.1");
    FIELD(AppStageEnum, AppStage, AppStageEnum::Debug);
    FIELD(std::string, DefaultFont, "mainSDF");
    /// The asset group that the launch needs.
    FIELD(std::string, BaseAssetsRootName, "BaseAssets");
    FIELD(boot::ResourcesArea, ResourcesArea);
    FIELD(std::string, ResourceVersionFileName, "ResourceVersion.txt");
    FIELD(std::string, WindowsAppUrl);
    FIELD(std::string, MacOSAppUrl);
    FIELD(std::string, IOSAppUrl);
    FIELD(std::string, AndroidAppUrl);
    FIELD(std::string, CurUseServerChannel);
    FIELD(std::vector<ServerChannelInfo>, ServerChannelInfos);
    FIELD(bool, ReadLocalConfigInEditor, true);
    FIELD(std::string, ConfigVersionFileName, "ConfigVersion.xml");
    /// The tables themselves lie in its folder "Datas".
    FIELD(std::string, ConfigFolderName, "TableConfig");
};

}  // namespace boot
