#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"

namespace forms {

// This stands in for "online/LoginManager.h", under its own name. Once that is here, it is included in its place and this
// file goes.

struct LoginManager : engine::FrameworkComponent {
    int UserId = 0;
    std::string Uuid;
    void LoginGameServer(std::function<void(const std::string& json)> onSuccess,
                         std::function<void(const std::string& json)> onFailure) {
        onFailure("");
    }
};

}  // namespace forms
