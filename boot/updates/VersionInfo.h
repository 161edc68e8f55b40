#pragma once

#include <cstdint>
#include <string>

#include "engine/data/Enum.h"
#include "engine/data/Record.h"

namespace boot {

/// The kinds of what the launch keeps up to date.
ENUM(ResourcesType, None, Resources, Config, Assemblies);

/// What the server says about the newest program and its assets: "ResourceVersion.txt".
struct VersionInfo {
    RECORD(VersionInfo);
    /// Only the program of that version may go on.
    FIELD(bool, ForceUpdateGame);
    FIELD(std::string, LatestGameVersion);
    FIELD(std::int32_t, InternalGameVersion);
    FIELD(std::int32_t, InternalResourceVersion);
    FIELD(std::string, GameUpdateUrl);
    // The list of the assets, and the same packed
    FIELD(std::int32_t, VersionListLength);
    FIELD(std::int32_t, VersionListHashCode);
    FIELD(std::int32_t, VersionListZipLength);
    FIELD(std::int32_t, VersionListZipHashCode);
};

/// What the package says about itself: "BuildVersion.json".
struct BuildVersion {
    RECORD(BuildVersion);
    FIELD(std::int32_t, versionCode);
    FIELD(std::string, versionName);
};

}  // namespace boot
