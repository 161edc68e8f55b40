#pragma once

#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "engine/data/Record.h"

namespace boot {

/// A game module by its file name, and the asset group that it belongs to.
struct HotUpdateAssemblie {
    RECORD(HotUpdateAssemblie);
    FIELD(std::string, AssetGroupName);
    FIELD(std::string, Assembly);
};

/// The game's modules and where their files and lists lie: "Settings/ZorvTolvaneSettings".
struct ZorvTolvaneSettings : engine::Shared {
    /// What follows a module's name in its file name.
    static constexpr const char* ModuleExtension = ".dll";

    RECORD(ZorvTolvaneSettings);
    FIELD(bool, Enable);
    FIELD(bool, CodeHost, true);
    FIELD(std::vector<HotUpdateAssemblie>, HotUpdateAssemblies);
    FIELD(std::vector<std::string>, AOTMetaAssemblies);
    FIELD(std::string, CompressionHelperTypeName);
    FIELD(std::string, LogicMainDllName, "HotfixFramework.Runtime.dll");
    FIELD(std::string, AssemblyAssetExtension, ".bytes");
    FIELD(std::string, TolvaneDataPath, "TolvaneData");
    FIELD(std::string, TolvaneAssemblyPath, "TolvaneAssemblies");
    FIELD(std::string, AssembliesVersionTextFileName, "AssembliesVersion.dat");
    FIELD(std::string, TolvaneIosBuildPath, "TolvaneData/iOSBuild");
    FIELD(std::string, TolvaneIosXCodePath);
};

/// Paths of a developer's tools: "Settings/ZorvPathSetting".
struct ZorvPathSetting : engine::Shared {
    RECORD(ZorvPathSetting);
    FIELD(std::string, EditorPath);
    FIELD(std::string, NotepadPath);
    FIELD(std::string, AtlasFolder, "Assets/Zorv/Atlas/");
    FIELD(std::string, ResourceCollectionPath);
};

}  // namespace boot
