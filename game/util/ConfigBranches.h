#pragma once

#include <string>

#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"

namespace game {

struct MacroDefine {
    /// Whether this is the build that a store looks at before it sells the game. That one has tables of its own.
    static constexpr bool IsVertifyVersion() { return false; }
};

/// The heroes of this build. The tables must be loaded.
struct Hero_ConfigBranch {
    static const config::IHeroConfigExt& Instance();
};

/// What opens the card sets of this build. The tables must be loaded.
struct CardUnlock_ConfigBranch {
    static const config::ICardUnlockExt& Instance();
    /// The row that says how the store sells that set; null in this build, where none is sold.
    static const config::CardUnlock_review_Config* Get(const std::string& key);
};

}  // namespace game
