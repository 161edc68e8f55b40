#pragma once

#include <functional>
#include <string>

#include "engine/ui/Picture.h"

namespace game {

/// Shows pictures by the names that the tables and the code have for them. They come in the same frame or some frames
/// later; until then the image keeps what it shows.
struct UtilExtensionsSetSprite {
    /// Any drawing, or a single part of a figure, "hair/party". An unknown name is logged and leaves the image as it
    /// is; one that shows nothing yet says the name. The callback comes once the sprite is set.
    static void SetSpriteByPrefix(engine::Picture& image, const std::string& spriteName,
                                  std::function<void()> loadSpriteSuccess = nullptr);
    /// Also from a folder of the game's pictures, "GameCubes/cube_1".
    static void SetGameSprite(engine::Picture& image, const std::string& spriteName);
    /// The one with words in the player's language: "Shop" is "Shop_English" or "Shop_ChineseSimplified".
    static void SetLocalizationSprite(engine::Picture& image, const std::string& spriteName);

    /// What the table of paths has for a name; the name itself when it has nothing.
    static std::string GetPathMapString(const std::string& pathName);
};

}  // namespace game
