#pragma once

namespace engine {

/// Lets pictures be loaded like everything else, as a `Sprite` or as a `Texture`: files that end with ".png", ".jpg" or
/// ".svg", and where there is none, the drawing of that name, "Assets/…/Icon/Poker/coin.png".
void AddPictureAssets();

}  // namespace engine
