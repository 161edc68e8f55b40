#pragma once

#include <memory>
#include <string>

#include "engine/data/Json.h"
#include "engine/scene/Component.h"
#include "online/Outcome.h"

namespace online {

struct PreloginData;

/// What the game's servers offer, a method each: `CustomGameEntry::WebApi()`.
///
/// One of the two callbacks is called, once: success with the answer's data, null when there is none; failure with the
/// whole answer, with a text, or with nothing when none came in time. What the player should know of a failure is shown
/// to him here. Where failure needs no answer, as when he has to correct something first, nobody may be called at all:
/// only those who wait for the end of a call always hear of it.
class WebApi : public engine::FrameworkComponent {
public:
    using Callback = Outcome::Callback;

    /// What a failure tells the player, by what the callback was given: one sentence of the game's own. What came isn't
    /// for his eyes, and may hold secrets.
    static std::string TextOf(const engine::Json& failure);

    // Of the control server: who he is, by what the store knows of him; and what went wrong with the game
    void pre_channels_login(const std::string& token, const std::string& code, const std::string& packageId,
                            const std::string& channel, int area, Callback succCallback, Callback failCallback);
    void report_exception(const std::string& exception);

    // Logins on the game server
    void channels_login(const PreloginData& player, int area, Callback succCallback, Callback failCallback);
    void temp_login(const std::string& account, const std::string& password, int ageEnum, const std::string& channel,
                    Callback succCallback, Callback failCallback);
    /// How old the owner of an account is.
    void check_age(const std::string& account, Callback succCallback, Callback failCallback);

    // What is kept of players
    void get_character_info(const std::string& infoType, Callback succCallback, Callback failCallback);
    void steam_user_info(const std::string& openid, Callback succCallback, Callback failCallback);

    // Runs to duel with. Offline, these two succeed at once, without data. When the server has forgotten the player, as
    // after a restart, he is logged in again and they are sent once more.
    void save_game_data(int winNum, int loseNum, int drawNum, int pvpLevel, const std::string& userData,
                        Callback succCallback, Callback failCallback);
    void load_game_data(int winNum, int loseNum, int drawNum, int pvpLevel, Callback succCallback,
                        Callback failCallback);

private:
    struct Endpoint {
        const char* api;
        bool isConfigServerPost = false;
        /// Somebody waits for the end of the call, whatever it is.
        bool isAwaited = false;
        bool logsInAgain = false;
        // What the player gets to see
        bool isNeedShowDialog_failed = true, isNeedShowDialog_succeed = false;
    };
    struct Request {
        Endpoint endpoint;
        engine::Json form;
        std::shared_ptr<Outcome> outcome;
        bool isRepeated = false;
    };

    static void Post(const Endpoint& endpoint, const engine::Json& form, Callback succCallback, Callback failCallback);
    static void Send(const Request& request);
    static void OnRequestSucc(const Request& request, const engine::Json& response);
    static void LogInAgain(Request request, const engine::Json& refusal);
    static void IncrementalQueue(const Request& request, const engine::Json& response);
    static void TellPlayer(const Request& request, const engine::Json& response);
};

}  // namespace online
