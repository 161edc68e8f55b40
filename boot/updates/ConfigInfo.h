#pragma once

#include <string>

#include "engine/assets/VersionedFiles.h"

namespace boot {

/// One data file of the tables, as "ConfigVersion.xml" lists it.
struct ConfigInfo : engine::VersionedFile {
    std::string Path;      ///< the key by which the tables ask for it
    std::string HashCode;  ///< CRC-32 as a signed decimal number
    std::string Size;      ///< in whole kilobytes
    std::string NameWithoutExtension;
    std::string Extension;  ///< with its dot

    const std::string& Key() const override { return Path; }
    std::string HashedPath() const override;
    std::string Hash() const override { return HashCode; }
    std::int64_t Bytes() const override;
    /// The base group, without which the game doesn't start.
    std::string Group() const override;
};

}  // namespace boot
