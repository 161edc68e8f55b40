/*
 * Derives the download path, group and size of a table file from its list entry.
 */
#include "boot/updates/ConfigInfo.h"

#include <algorithm>
#include <cstdlib>

#include "boot/launch/ZorvSettingsUtils.h"
#include "engine/files/Files.h"

namespace boot {

std::string ConfigInfo::HashedPath() const {
    return engine::Files::Join(ZorvSettingsUtils::ZorvGlobalSettings().ConfigFolderName,
                               "Datas/" + NameWithoutExtension + "." + HashCode + Extension);
}

std::string ConfigInfo::Group() const {
    return ZorvSettingsUtils::ZorvGlobalSettings().BaseAssetsRootName;
}

std::int64_t ConfigInfo::Bytes() const {
    // Text that isn't a number counts as 1 KB, "12" gives 12288, and the upper limit keeps the
    // product within 64 bits.
    return std::clamp(std::atoll(Size.c_str()), 1ll, 1ll << 40) * 1024;
}

}  // namespace boot
