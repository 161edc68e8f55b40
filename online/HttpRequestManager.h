#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/Flow.h"
#include "engine/data/Json.h"
#include "engine/scene/Component.h"

namespace online {

/// Asks the game's own servers. They are reached by https, or by plain http on this machine.
///
/// This stands in for the queue that asks again and applies the answers in the server's order: each request is on its
/// own, which is enough to log in.
class HttpRequestManager : public engine::FrameworkComponent {
public:
    /// 0 and the server's answer, or 1 and what went wrong.
    using HttpCallback = std::function<void(std::int32_t code, const engine::Json& answer)>;

    /// Posts to the control server, where logins begin, or to the game server.
    void HttpPostRequest(const std::string& api, const engine::Json& jsonForm, HttpCallback httpCallback,
                         bool isConfigServerPost);
    void ClearRequestQueue() {}
    std::string GetServerUrlByApi(const std::string& api, bool isConfigServerPost) const;

private:
    engine::Task<> Post(std::string api, engine::Json jsonForm, HttpCallback httpCallback, bool isConfigServerPost);

    std::int32_t requestIdIncrease = 0;
};

}  // namespace online
