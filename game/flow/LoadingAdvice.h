#pragma once

#include <string>

namespace game {

/// What the loading screen says meanwhile: one line in the player's language, by chance. Empty before there are texts.
struct LoadingAdvice {
    static std::string Next();
};

}  // namespace game
