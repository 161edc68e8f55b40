#pragma once

#include <cstdint>
#include <string>

#include "engine/data/Record.h"

/// What the servers know of a player who logs in.
namespace online {

/// The account. This much of it stands in for the whole record, which nothing needs yet.
struct Main {
    RECORD(Main);
    FIELD(std::string, uuid);
    FIELD(std::int32_t, id);
};
struct UserInfo {
    RECORD(UserInfo);
    FIELD(std::optional<Main>, main);
};
struct Login {
    RECORD(Login);
    FIELD(std::string, token);
    FIELD(bool, bool_init_user);
    FIELD(UserInfo, user_info);
};

/// What the first step of a login yields and the second one sends.
struct PreloginData {
    RECORD(PreloginData);
    FIELD(std::string, union_id);
    FIELD(std::string, age_enum);
    FIELD(std::string, channel);
    FIELD(std::string, openid);
    FIELD(std::string, uuid);
};

}  // namespace online
