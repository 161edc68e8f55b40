#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Value.h"

namespace boot {

/// One data file of the tables, as "ConfigVersion.xml" lists it. It also travels as the tag of its download.
struct ConfigInfo : engine::Shared {
    std::string Name;      ///< with extension
    std::string Path;      ///< the key by which the tables ask for it
    std::string HashCode;  ///< CRC-32 as a signed decimal number
    std::string Size;      ///< in whole kilobytes
    std::string NameWithoutExtension;
    std::string Extension;  ///< with its dot
    /// Where the file is read: in the package, or among the downloaded ones.
    bool IsLoadReadOnly = true;
    std::int32_t RetryCount = 0;
};

}  // namespace boot
