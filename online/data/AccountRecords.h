#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Record.h"

/// What the servers know of a player who logs in.
namespace online {

/// The account. Most of it belongs to other games of the same server.
struct Main {
    RECORD(Main);
    FIELD(std::string, uuid);
    FIELD(std::string, openid);
    FIELD(std::string, union_id);
    FIELD(std::string, channel);
    FIELD(std::string, secret);
    FIELD(std::int32_t, age_enum);
    FIELD(std::int64_t, last_update);
    FIELD(std::int32_t, unlock_chapter);
    FIELD(std::vector<std::int32_t>, unlock_section);
    FIELD(std::vector<std::int32_t>, unlock_end);
    FIELD(std::int32_t, game_clear);
    FIELD(std::int32_t, jade);
    FIELD(std::int32_t, money);
    FIELD(std::int32_t, charm);
    FIELD(std::int32_t, flower);
    FIELD(std::int32_t, letter);
    FIELD(std::int32_t, candy);
    FIELD(std::int32_t, id);
    FIELD(std::string, name);
    FIELD(std::int64_t, timestamp);
    FIELD(std::string, session_key);
    FIELD(std::vector<std::int32_t>, chapter_awards);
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

/// How old the owner of an account is, an `AgeType`.
struct CheckAge {
    RECORD(CheckAge);
    FIELD(std::int32_t, age_enum);
};

}  // namespace online
