#pragma once

#include <functional>

#include "engine/core/Flow.h"
#include "engine/ui/Layouts.h"
#include "runtime/EventNames.h"
#include "runtime/GameEntry.h"
#include "runtime/UIExtension.h"

namespace game {

/// stands in for the store's services until "online/SDKManager.h", "online/LoginManager.h" and
/// "online/AntiAddictionManager.h" are here. Where there is no login form yet, everybody is let in.
struct StoreLogin {
    static engine::Task<> SDKInit() { co_return; }
    static void OpenLoginForm() {
        if (engine::Get<engine::Layouts>().Has("UILoginForm")) {
            runtime::UIExtension::OpenUI(runtime::EUIFormId::UILoginForm);
        } else {
            engine::Detach(LetIn());
        }
    }
    static void InitAndShowLoginTips(const std::function<void(bool mayPlay)>& callback) { callback(true); }

private:
    static engine::Task<> LetIn() {
        co_await engine::NextFrame();
        runtime::GameEntry::Messenger().SendEvent(runtime::EventName::EVENT_LOGIN_SUCC);
    }
};

}  // namespace game
