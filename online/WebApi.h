#pragma once

#include <functional>
#include <string>

#include "engine/data/Json.h"
#include "engine/scene/Component.h"

namespace online {

struct PreloginData;

/// What the game's servers offer, a method each. This much stands in for all of it: to log in.
class WebApi : public engine::FrameworkComponent {
public:
    /// Success gets the answer's data; failure the whole answer, or a text when there was none.
    using Callback = std::function<void(const engine::Json&)>;

    void pre_channels_login(const std::string& token, const std::string& code, const std::string& packageId,
                            const std::string& channel, int area, Callback succCallback, Callback failCallback);
    void channels_login(const PreloginData& player, int area, Callback succCallback, Callback failCallback);

private:
    void Post(const std::string& api, const engine::Json& form, bool isConfigServerPost, Callback succCallback,
              Callback failCallback);
};

}  // namespace online
