#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace tools {

/// A thing in a scene that somebody has put together. Nothing reads such lists yet.
struct SceneListDetailsItem {
    std::int64_t itemId = 0;
    std::string offsetPos, rotation;
};

struct SceneListDetailsRoot {
    std::vector<SceneListDetailsItem> sceneListDetails;
    std::string sceneName, sceneUrlBytes;
    std::int64_t storeId = 0;
};

}  // namespace tools
