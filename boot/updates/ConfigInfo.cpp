#include "boot/updates/ConfigInfo.h"

#include <algorithm>
#include <cstdlib>

#include "boot/launch/ZorvSettingsUtils.h"
#include "engine/files/Files.h"

namespace boot {

namespace {

std::string InDataFolder(const std::string& name) {
    return engine::Files::Join(ZorvSettingsUtils::ZorvGlobalSettings().ConfigFolderName, "Datas/" + name);
}

}  // namespace

std::string ConfigInfo::HashedPath() const {
    return InDataFolder(NameWithoutExtension + "." + HashCode + Extension);
}
std::string ConfigInfo::PlainPath() const {
    return InDataFolder(NameWithoutExtension + Extension);
}

std::int64_t ConfigInfo::Bytes() const {
    return std::clamp(std::atoll(Size.c_str()), 1ll, 1ll << 40) * 1024;
}

}  // namespace boot
