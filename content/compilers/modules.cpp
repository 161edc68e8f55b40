// Writes the version of the package, the version list of the game's modules, and a file for each module. Modules are
// part of the program, so a file holds only its name and version: enough to see whether a server has another one.
#include <fmt/format.h>

#include <cstdio>

#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/updates/AssemblyInfo.h"
#include "boot/updates/VersionInfo.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"
#include "engine/files/Program.h"

using engine::Files;

namespace {

void WriteModules(const std::string& output) {
    const auto& settings = boot::ZorvSettingsUtils::ZorvTolvaneSettings();
    std::vector<boot::AssemblyInfo> list;
    for (const boot::HotUpdateAssemblie& module : settings.HotUpdateAssemblies) {
        const std::string bytes = module.Assembly + " " + engine::Program::Version(), packed = engine::Pack(bytes);
        boot::AssemblyInfo info;
        info.Name = module.Assembly;
        info.GroupName = module.AssetGroupName;
        info.HashCode = engine::Crc32(bytes);
        info.Length = static_cast<std::int64_t>(bytes.size());
        info.CompressedHashCode = engine::Crc32(packed);
        info.CompressedLength = static_cast<std::int64_t>(packed.size());
        Files::Write(Files::Join(output, info.HashedPath()), packed);
        list.push_back(std::move(info));
    }
    const std::string name = Files::Join(settings.TolvaneAssemblyPath, settings.AssembliesVersionTextFileName);
    Files::Write(Files::Join(output, name),
                 engine::ToJson(list).Write(2) + boot::AssemblyFileData::GetSeparator() + "[]\n");
}

void WriteVersion(const std::string& output) {
    boot::BuildVersion version;
    version.versionCode = engine::Program::InternalVersion();
    version.versionName = engine::Program::Version();
    Files::Write(Files::Join(output, "BuildVersion.json"), engine::ToJson(version).Write(2) + "\n");
}

}  // namespace

int main(int count, char** words) {
    if (count != 3) {
        fmt::print(stderr, "content_modules CONTENT OUTPUT    the settings are read in CONTENT\n");
        return 2;
    }
    try {
        engine::Program::SetDataFolder(words[1]);
        engine::Application application({});
        WriteModules(words[2]);
        WriteVersion(words[2]);
        return 0;
    } catch (const engine::Error& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
