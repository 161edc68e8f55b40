#include "boot/updates/AssemblyInfo.h"

#include <algorithm>

#include "boot/launch/ZorvSettingsUtils.h"
#include "engine/files/Files.h"

namespace boot {

namespace {

std::string InModuleFolder(const AssemblyInfo& info, const std::string& name) {
    const auto& settings = ZorvSettingsUtils::ZorvTolvaneSettings();
    const std::string folder = engine::Files::Join(settings.TolvaneAssemblyPath, info.PathRoot);
    return engine::Files::Join(folder, name + settings.AssemblyAssetExtension);
}

}  // namespace

std::string AssemblyInfo::HashedPath() const {
    return InModuleFolder(*this, Name + "." + std::to_string(HashCode));
}
std::string AssemblyInfo::PlainPath() const {
    return InModuleFolder(*this, Name);
}

std::string AssemblyFileData::GetMergedFileName() {
    return std::string("Merged") + ZorvTolvaneSettings::ModuleExtension;
}

bool AssembliesComparer::Equals(const engine::VersionedFiles::List& a, const engine::VersionedFiles::List& b) {
    return std::ranges::equal(a.files, b.files, [](const auto& one, const auto& other) {
        return one->Name == other->Name &&
               static_cast<const AssemblyInfo&>(*one).HashCode == static_cast<const AssemblyInfo&>(*other).HashCode;
    });
}

}  // namespace boot
