#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/data/Json.h"
#include "engine/scene/Component.h"

namespace online {

/// Who the player is: at the store, which every start of the game asks, and on the game's server, which only duels with
/// others need. None of it may be logged.
class LoginManager : public engine::FrameworkComponent {
public:
    /// Gets what the server sent; null when there is nothing. May be left out.
    using Callback = std::function<void(const engine::Json& data)>;

    /// The key under which the account stays that logged in last. No password is kept anywhere.
    static constexpr const char* LastAccount = "LastAccount";

    std::string Token;  ///< of the server; empty when logged out
    std::string Uuid;   ///< of the account
    /// There is no server: duels are fought against the opponents that come with the game.
    bool OffLineMode = false;
    std::string openid = "1", union_id = "1";
    std::string SDKAccessToken;
    /// So many numbers of cards belong to each player in duels with others.
    std::int32_t PlayerMaxComposePokerCount = 500;

    /// The account's id; it stays after a logout.
    std::int32_t UserId() const { return _userId; }
    void SetUserId(std::int32_t userId);
    bool IsLogin() const { return !Token.empty(); }
    bool HasGetSDKAccessToken() const { return !SDKAccessToken.empty(); }
    std::string MachineCode() const;
    /// The first number of the player's cards in duels with others, else 0. Who has no account counts as the first one.
    std::int32_t PvpStartSerId() const;

    /// Logs in at the store. A failure may carry its reason as a text.
    void OnlySDKLogin(Callback succCallback, Callback failCallback);
    /// Logs in on the game's server with what the store gave. Without a server he goes on offline.
    void LoginGameServer(Callback succCallback, Callback failCallback);
    /// Logs in with an account of the game's own. Whoever waits for a login hears of it.
    void AntiAddictionLogin(const std::string& account, const std::string& password, int ageEnum, Callback succCallback,
                            Callback failCallback);
    void LoginOut(bool sdkLogout);
    /// Shows the login form, over whatever is played.
    void BackToLogin();

    /// Leaves the main scene for the login if the player is there. Whoever runs the scenes registers it.
    std::function<void()> LeaveMainScene;

    void Created() override;

private:
    bool TakeLogin(const engine::Json& data, bool keepsAll = true);

    std::int32_t _userId = 0;
};

}  // namespace online
