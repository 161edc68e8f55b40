#pragma once

#include <memory>
#include <string>

#include "engine/core/Value.h"
#include "engine/data/Record.h"

namespace online {

/// How the stores know the game: "Settings/StoreSettings". Whoever publishes it there fills this in.
struct StoreSettings : engine::Shared {
    RECORD(StoreSettings);
    FIELD(std::string, LoginAppId);       ///< at the login service, 32 hexadecimal digits
    FIELD(std::string, SteamAppId);       ///< a number; "steam_appid.txt" overrules it
    FIELD(std::string, SteamLoginToken);  ///< what this store's players log in with
    FIELD(std::string, TapTapWindowsAppId);

    /// Loaded on first use.
    static const StoreSettings& The();
};

}  // namespace online
