#include "online/AntiAddictionManager.h"

namespace online {

void AntiAddictionManager::InitAndShowLoginTips(const std::function<void(bool mayPlay)>& callback) {
    if (callback) callback(true);
}

}  // namespace online
