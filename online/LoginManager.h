#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/data/Json.h"
#include "engine/scene/Component.h"

namespace online {

struct Login;

/// Who the player is: at the store, which every start of the game asks, and on the game's server, which only duels with
/// others need. None of it may be logged.
class LoginManager : public engine::FrameworkComponent {
public:
    /// Gets what the server sent; null when there is nothing. May be left out.
    using Callback = std::function<void(const engine::Json& data)>;

    std::string Token;  ///< of the server; empty when logged out
    std::string Uuid;   ///< of the account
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
    /// The first number of the player's cards in duels with others, else 0.
    std::int32_t PvpStartSerId() const;

    /// Logs in at the store. A failure may carry its reason as a text.
    void OnlySDKLogin(Callback succCallback, Callback failCallback);
    /// Logs in on the game's server with what the store gave.
    void LoginGameServer(Callback succCallback, Callback failCallback);
    void LoginOut(bool sdkLogout);
    /// Shows the login form, over whatever is played.
    void BackToLogin();

    /// Leaves the main scene for the login if the player is there. Whoever runs the scenes registers it.
    std::function<void()> LeaveMainScene;

    void Created() override;

private:
    bool TakeLogin(const engine::Json& data);

    std::int32_t _userId = 0;
};

}  // namespace online
