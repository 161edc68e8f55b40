#include "online/WebApi.h"

#include "boot/log/Logger.h"
#include "online/HttpRequestManager.h"
#include "online/LoginData.h"
#include "online/LoginManager.h"
#include "online/SDKManager.h"
#include "online/store/StoreSettings.h"
#include "runtime/entry/CustomGameEntry.h"

namespace online {

using runtime::CustomGameEntry;

void WebApi::pre_channels_login(const std::string& token, const std::string& code, const std::string& packageId,
                                const std::string& channel, int area, Callback succCallback, Callback failCallback) {
    boot::Logger::Info("pre_channels_login");
    engine::Json player, form;
    if (CustomGameEntry::Get<SDKManager>().SDK().GetClientType() == runtime::ClientType::Wechat) {
        player.Set("code", code);
        player.Set("package_id", packageId);
    } else {
        player.Set("token", token);
    }
    form.Set("login_param", player);
    form.Set("channel", channel);
    form.Set("area", area);
    form.Set("app_id", StoreSettings::The().LoginAppId);
    Post("pre_channels_login", form, true, std::move(succCallback), std::move(failCallback));
}

void WebApi::channels_login(const PreloginData& player, int area, Callback succCallback, Callback failCallback) {
    CustomGameEntry::Get<LoginManager>().openid = player.openid;
    engine::Json form;
    form.Set("uuid", player.uuid);
    form.Set("area", area);
    form.Set("channel", player.channel);
    form.Set("openid", player.openid);
    form.Set("union_id", player.union_id);
    form.Set("age_enum", player.age_enum);
    Post("channels_login", form, false, std::move(succCallback), std::move(failCallback));
}

void WebApi::Post(const std::string& api, const engine::Json& form, bool isConfigServerPost, Callback succCallback,
                  Callback failCallback) {
    const auto answered = [succCallback, failCallback](std::int32_t code, const engine::Json& answer) {
        const engine::Json& status = answer["status"];
        const bool succeeded = code == 0 && status.IsBool() && status.AsBool();
        if (succeeded && succCallback) succCallback(answer["data"]);
        if (!succeeded && failCallback) failCallback(answer);
    };
    CustomGameEntry::Get<HttpRequestManager>().HttpPostRequest(api, form, answered, isConfigServerPost);
}

}  // namespace online
