/*
 * Turns each call into a form and a description of its endpoint, and sends both through Post and
 * Send. When no answer comes, the caller's Outcome fails at once. Otherwise OnRequestSucc first
 * sees whether the player has to be logged in again, then leaves the answer to the response pool
 * or reports its success directly, and last has TellPlayer deal with refusals. A request and its
 * repeat share one Outcome, which links all these steps to the caller.
 */
#include "online/WebApi.h"

#include <algorithm>
#include <utility>

#include "boot/launch/LaunchTexts.h"
#include "boot/log/Logger.h"
#include "config/ConfigComponent.h"
#include "config/Tables.h"
#include "config/tables/TextTables.h"
#include "engine/text/LocalizationComponent.h"
#include "online/HttpRequestManager.h"
#include "online/LogText.h"
#include "online/LoginManager.h"
#include "online/SDKManager.h"
#include "online/data/AccountRecords.h"
#include "online/store/StoreSettings.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"

namespace online {

using boot::Logger;
using engine::Json;
using runtime::CustomGameEntry;
using runtime::UIExtension;

namespace {

// What the server's codes ask for
constexpr int NeedsLogin = 198;
// The one code that can lead to a new login and a repeat. CodeOf treats "error_373" as NeedsLogin
// too, but that one is never repeated.
constexpr const char* Forgotten = "error_88";
// Neither list brings up a toast in TellPlayer. With 496 the caller is told of the failure only if
// the endpoint is awaited; with 55 a refusal goes to the caller whatever the endpoint says.
constexpr std::initializer_list<int> Silent{496, 497}, KnownToCaller{55, 79};
constexpr int WrongPassword = 999;

bool IsOneOf(std::initializer_list<int> codes, int code) {
    return std::ranges::count(codes, code) > 0;
}

/// What the server says about it; 0 for nothing that has a text.
int CodeOf(const Json& response) {
    const Json& code = response["code"];
    if (code == Json(Forgotten) || code == Json("error_373")) return NeedsLogin;
    // The range check keeps a large code from being cut down to another one: 4294967494, which is
    // 2^32 + 198, would turn into NeedsLogin, but gives 0 here. Texts other than the two above
    // give 0 as well.
    return code.IsInt() && std::in_range<int>(code.AsInt()) ? static_cast<int>(code.AsInt()) : 0;
}

bool Succeeded(const Json& response) {
    return response["status"] == Json(true);
}

}  // namespace

// What they offer ---------------------------------------------------------------------------------------------------

void WebApi::pre_channels_login(const std::string& token, const std::string& code, const std::string& packageId,
                                const std::string& channel, int area, Callback succCallback, Callback failCallback) {
    Logger::Info("pre_channels_login");
    Json player, form;
    // Wechat identifies the player by a code and a package id, other clients by a token. The
    // arguments that don't apply are ignored.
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
    // Awaited, so that the caller hears of a failure even with codes such as 496, where TellPlayer
    // would otherwise return without calling anybody.
    Post({.api = "pre_channels_login", .isConfigServerPost = true, .isAwaited = true}, form, std::move(succCallback),
         std::move(failCallback));
}

void WebApi::report_exception(const std::string& exception) {
    Json form;
    form.Set("exception", exception);
    // Nobody is told how it went: both callbacks are empty and the usual toast for a failure is
    // off. A text code that asks for a login, or code 999, still shows its message.
    Post({.api = "report_exception", .isConfigServerPost = true, .isNeedShowDialog_failed = false}, form, {}, {});
}

void WebApi::channels_login(const PreloginData& player, int area, Callback succCallback, Callback failCallback) {
    // Stored before the request goes out; nothing here takes it back if the login fails.
    CustomGameEntry::Get<LoginManager>().openid = player.openid;
    Json form;
    form.Set("uuid", player.uuid);
    form.Set("area", area);
    form.Set("channel", player.channel);
    form.Set("openid", player.openid);
    form.Set("union_id", player.union_id);
    // The prelogin record holds the age as text and it is sent as such, whereas temp_login sends a
    // number.
    form.Set("age_enum", player.age_enum);
    Post({.api = "channels_login", .isAwaited = true}, form, std::move(succCallback), std::move(failCallback));
}

void WebApi::temp_login(const std::string& account, const std::string& password, int ageEnum,
                        const std::string& channel, Callback succCallback, Callback failCallback) {
    Json form;
    form.Set("openid", account);
    form.Set("password", password);
    form.Set("age_enum", ageEnum);
    form.Set("channel", channel);
    form.Set("area", 1);
    // Not awaited: for code 999 TellPlayer opens its dialog and doesn't call failCallback, so the
    // login form mustn't count on hearing of a wrong password.
    Post({.api = "temp_login"}, form, std::move(succCallback), std::move(failCallback));
}

void WebApi::check_age(const std::string& account, Callback succCallback, Callback failCallback) {
    Json form;
    form.Set("openid", account);
    Post({.api = "check_age"}, form, std::move(succCallback), std::move(failCallback));
}

void WebApi::get_character_info(const std::string& infoType, Callback succCallback, Callback failCallback) {
    Json form;
    form.Set("info_type", infoType);
    Post({.api = "get_character_info"}, form, std::move(succCallback), std::move(failCallback));
}

void WebApi::steam_user_info(const std::string& openid, Callback succCallback, Callback failCallback) {
    Json form;
    form.Set("openid", openid);
    // The one endpoint that asks for a toast on success. It appears only if the answer carries a
    // whole number as its code and isn't one that the pool awaits.
    Post({.api = "steam_user_info", .isNeedShowDialog_succeed = true}, form, std::move(succCallback),
         std::move(failCallback));
}

void WebApi::save_game_data(int winNum, int loseNum, int drawNum, int pvpLevel, const std::string& userData,
                            Callback succCallback, Callback failCallback) {
    if (CustomGameEntry::Get<LoginManager>().OffLineMode) {
        // Runs before save_game_data returns, so a caller must have everything ready that its
        // callback uses.
        if (succCallback) succCallback({});
        return;
    }
    Json form;
    form.Set("win_num", winNum);
    form.Set("lose_num", loseNum);
    form.Set("draw_num", drawNum);
    form.Set("user_data", userData);
    form.Set("pvp_level", pvpLevel);
    form.Set("game_version", CustomGameEntry::GameConfig().versionName);
    form.Set("user_info", CustomGameEntry::Get<SDKManager>().SDK().GetSDKName());
    // The form is copied into the request, so a repeat after a new login carries the same numbers
    // and user data as the first attempt.
    Post({.api = "save_game_data", .isAwaited = true, .logsInAgain = true}, form, std::move(succCallback),
         std::move(failCallback));
}

void WebApi::load_game_data(int winNum, int loseNum, int drawNum, int pvpLevel, Callback succCallback,
                            Callback failCallback) {
    if (CustomGameEntry::Get<LoginManager>().OffLineMode) {
        if (succCallback) succCallback({});
        return;
    }
    Json form;
    form.Set("win_num", winNum);
    form.Set("lose_num", loseNum);
    form.Set("draw_num", drawNum);
    form.Set("pvp_level", pvpLevel);
    Post({.api = "load_game_data", .isAwaited = true, .logsInAgain = true}, form, std::move(succCallback),
         std::move(failCallback));
}

// What they answer --------------------------------------------------------------------------------------------------

void WebApi::Post(const Endpoint& endpoint, const Json& form, Callback succCallback, Callback failCallback) {
    // Requests are copied on their way, but the Outcome is held by a shared pointer: every copy
    // reports to the same pair of callbacks.
    Send({endpoint, form, std::make_shared<Outcome>(std::move(succCallback), std::move(failCallback))});
}

void WebApi::Send(const Request& request) {
    // Captured by value, since the answer can come after Send has returned and the caller's
    // request is gone.
    const auto answered = [request](std::int32_t code, const Json& answer) {
        // Zero means that the server answered, not that it agreed: refusals pass through here too
        // and are sorted out in OnRequestSucc.
        if (code == 0) {
            OnRequestSucc(request, answer);
        } else {
            request.outcome->Fail(answer);
        }
    };
    CustomGameEntry::Get<HttpRequestManager>().HttpPostRequest(request.endpoint.api, request.form, answered,
                                                               request.endpoint.isConfigServerPost);
}

void WebApi::OnRequestSucc(const Request& request, const Json& response) {
    Logger::Info(TextForLog(response));
    // An answer after the caller was told that there is none changes what is known of the player, and nothing else.
    const bool isLate = request.outcome->IsTold();
    // Has to come before the pool sees the answer, because this refusal is to be given up there
    // and not queued. A late one isn't repeated, as its caller already has a result.
    if (!isLate && request.endpoint.logsInAgain && response["code"] == Json(Forgotten)) {
        LogInAgain(request, response);
        return;
    }
    // An answer with status true and without a special code is finished by this step, now or later
    // in the pool; TellPlayer then adds nothing.
    IncrementalQueue(request, response);
    if (!isLate) TellPlayer(request, response);
}

void WebApi::LogInAgain(Request request, const Json& refusal) {
    // The repeat is a new request, so nothing more comes for this id. If the pool went on awaiting
    // it, the answers to other requests would be held back.
    CustomGameEntry::Get<HttpRequestManager>().Responses.GiveUp(refusal["requestId"].AsInt());
    // Whichever way the second attempt ends badly, the caller is given the refusal that began it,
    // not the error of the login.
    const auto failed = [outcome = request.outcome, refusal](const Json&) { outcome->Fail(refusal); };
    // Sets the flag and yields its old value. The first refusal finds false and logs in; the
    // repeat carries true, so a second "error_88" fails instead of going round forever. The lambda
    // below must copy the request after this line.
    if (std::exchange(request.isRepeated, true)) {
        failed({});
        return;
    }
    CustomGameEntry::Get<LoginManager>().LoginGameServer([request](const Json&) { Send(request); }, failed);
}

void WebApi::IncrementalQueue(const Request& request, const Json& response) {
    ResponsePool& pool = CustomGameEntry::Get<HttpRequestManager>().Responses;
    const std::int64_t requestId = response["requestId"].AsInt();
    // An awaited answer goes to the pool whatever its status, together with the Outcome, so that
    // it is applied and reported in its turn. Refusals that aren't awaited there are left to
    // TellPlayer.
    if (pool.IsAwaited(requestId)) {
        pool.AddToResponsePool(requestId, response, request.outcome);
    } else if (Succeeded(response)) {
        if (response["code"].IsInt() && request.endpoint.isNeedShowDialog_succeed) {
            UIExtension::ToastByCode(CodeOf(response));
        }
        request.outcome->Succeed(response["data"], response);
    }
}

void WebApi::TellPlayer(const Request& request, const Json& response) {
    const int code = CodeOf(response);
    // The number 198 sent as such gives the same code as the two texts, but doesn't count as
    // logged out; it is handled like any ordinary code below.
    const bool isLoggedOut = response["code"].IsText() && code == NeedsLogin;
    if (isLoggedOut) {
        UIExtension::ToastByCode(NeedsLogin, true);
    } else if (code == WrongPassword) {
        UIExtension::OpenCommonDialog(runtime::GameEntry::Localization().GetString("94811"));
    }
    // Here the player has had his message or is to get none, so the caller is told only if it
    // waits for the end of the call.
    if (isLoggedOut || code == WrongPassword || IsOneOf(Silent, code)) {
        if (request.endpoint.isAwaited) request.outcome->Fail(response);
        return;
    }
    if (Succeeded(response)) return;
    // Code 55 skips the toast and goes straight to the caller. Any other code that gets this far
    // shows one, 0 included, unless the endpoint has turned it off.
    if (request.endpoint.isNeedShowDialog_failed && !IsOneOf(KnownToCaller, code)) {
        UIExtension::ToastByCode(code, true);
    }
    request.outcome->Fail(response);
}

// A code that the table knows decides the sentence. Without one, the shape of the failure does: a
// text stands for a broken connection, an empty object for a timeout, and the rest for an answer
// that made no sense.
std::string WebApi::TextOf(const Json& failure) {
    const auto* known = runtime::GameEntry::Config().Tables->TbCode->GetOrDefault(CodeOf(failure));
    if (known) return runtime::GameEntry::Localization().GetString(known->Code);
    return boot::LaunchTexts::Tell(failure.IsText()            ? engine::HttpOutcome::ConnectionError
                                   : failure == Json::Object() ? engine::HttpOutcome::Timeout
                                                               : engine::HttpOutcome::ProtocolError);
}

}  // namespace online
