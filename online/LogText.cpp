#include "online/LogText.h"

#include <algorithm>
#include <array>
#include <string_view>

#include <fmt/format.h>

#include "engine/data/Text.h"

namespace online {

namespace {

constexpr std::array<std::string_view, 12> Secrets{"token",       "login_param", "password",  "secret",
                                                   "session_key", "openid",      "uuid",      "union_id",
                                                   "realname",    "idcard",      "SDKParams", "exception"};
constexpr std::size_t LongestText = 1000, LongestLine = 4000;

engine::Json Cleaned(const engine::Json& json) {
    if (json.IsArray()) {
        engine::Json::Array items;
        for (const auto& item : json.AsArray()) items.push_back(Cleaned(item));
        return items;
    }
    if (json.IsText() && json.AsText().size() > LongestText) return fmt::format("… ({} bytes)", json.AsText().size());
    if (!json.IsObject()) return json;
    engine::Json::Object members;
    for (const auto& [name, value] : json.AsObject()) {
        const bool secret = std::ranges::count(Secrets, name) > 0;
        members.push_back({name, secret ? engine::Json("…") : Cleaned(value)});
    }
    return members;
}

}  // namespace

std::string TextForLog(const engine::Json& json) {
    const std::string text = Cleaned(json).Write();
    if (text.size() <= LongestLine) return text;
    return fmt::format("{}… ({} bytes)", engine::ValidUtf8(std::string_view(text).substr(0, LongestLine)), text.size());
}

}  // namespace online
