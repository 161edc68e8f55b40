#pragma once

#include <functional>
#include <string>

#include "engine/core/Log.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

namespace forms {

// All of this stands in for "game/flow/SceneManager.h" and "online/LoginManager.h", under their own names. Once those
// are here, they are included in its place and this file goes.

struct SceneManager : engine::FrameworkComponent {
    void SetMainlineVolume(float weight) {}
    void GotoMainline(bool isPvpBtn) { Tell("GotoMainline"); }
    void GoToPvp() { Tell("GoToPvp"); }
    void SettingGotoMainScene() { Tell("SettingGotoMainScene"); }
    static void Tell(const std::string& what) { engine::Log::Write(engine::LogLevel::Info, what + " comes later"); }
};

struct LoginManager : engine::FrameworkComponent {
    int UserId = 0;
    std::string Uuid;
    void LoginGameServer(std::function<void(const std::string& json)> onSuccess,
                         std::function<void(const std::string& json)> onFailure) {
        onFailure("");
    }
};

}  // namespace forms
