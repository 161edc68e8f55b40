/*
 * Works out where a downloaded module file lies, what the merged file is called, and whether two
 * module lists are equal.
 */
#include "boot/updates/AssemblyInfo.h"

#include <algorithm>

#include "boot/launch/ZorvSettingsUtils.h"
#include "engine/files/Files.h"

namespace boot {

std::string AssemblyInfo::HashedPath() const {
    const auto& settings = ZorvSettingsUtils::ZorvTolvaneSettings();
    const std::string folder = engine::Files::Join(settings.TolvaneAssemblyPath, PathRoot);
    // The hash code is part of the name, so versions with different codes lie side by side:
    // "A.dll" with code -5 becomes "A.dll.-5" plus the extension.
    return engine::Files::Join(folder, Name + "." + std::to_string(HashCode) + settings.AssemblyAssetExtension);
}

std::string AssemblyFileData::GetMergedFileName() {
    return std::string("Merged") + ZorvTolvaneSettings::ModuleExtension;
}

bool AssembliesComparer::Equals(const engine::VersionedFiles::List& a, const engine::VersionedFiles::List& b) {
    // Lists of different lengths are unequal, too. Both must hold AssemblyInfo records, since the
    // casts aren't checked.
    return std::ranges::equal(a.files, b.files, [](const auto& one, const auto& other) {
        return one->Name == other->Name &&
               static_cast<const AssemblyInfo&>(*one).HashCode == static_cast<const AssemblyInfo&>(*other).HashCode;
    });
}

}  // namespace boot
