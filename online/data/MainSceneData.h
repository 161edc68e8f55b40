#pragma once

#include <string>

#include "engine/data/Json.h"
#include "engine/scene/Component.h"
#include "online/data/AccountRecords.h"

namespace online {

/// Hands out what the server tells of the player: all of it at a login, changes later on. Who gets what stands in
/// MainSceneData.cpp; `runtime::DataRepository` has them.
class MainSceneData : public engine::FrameworkComponent {
public:
    /// The answer to a login; null forgets the last one. Throws when it isn't one.
    void Init(const engine::Json& info);
    /// The last login.
    const online::Login& Login() const { return _login; }
    const UserInfo& ServerUserInfo() const { return _login.user_info; }

    /// Data by its names, "main_to" last. What nobody takes is skipped. Throws at the first value that is something
    /// else than expected; what came before it counts.
    void Dispatcher(const engine::Json& data, bool isIncremental, const std::string& apiName);

private:
    online::Login _login;
    int _curFrameCount = 0;  ///< of the dispatches since the login, for the log
};

}  // namespace online
