#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/data/Record.h"
#include "engine/draw/Texture.h"
#include "runtime/assets/StringSpriteDictionary.h"

namespace runtime {

/// Sprites by their keys, as one asset that is loaded and freed in one piece. A file of it lists which picture each key
/// stands for; the game's own collections have every drawing, under any path that ends with its name.
class SpriteCollection : public engine::Shared {
public:
    using Keys = std::map<std::string, std::string>;

    RECORD(SpriteCollection);
    FIELD(Keys, m_Sprites);

    /// Has all drawings besides those that it lists.
    static std::shared_ptr<SpriteCollection> OfDrawings();
    /// The frames of an animation: the first one under "0", the next under "1" …
    static std::shared_ptr<SpriteCollection> OfFrames(const std::vector<std::string>& pictures);

    /// Named like its key without folders and extension. Null when there is none of exactly that key.
    std::shared_ptr<engine::Sprite> GetSprite(const std::string& path) const;
    /// Those that it lists, by their keys.
    StringSpriteDictionary GetSprites() const;
    /// How many it lists.
    int Count() const { return static_cast<int>(m_Sprites.size()); }

    /// "coin" of "Assets/…/Icon/coin.png". What has no extension after its last slash is taken whole.
    static std::string NameOf(const std::string& path);

private:
    bool m_HasDrawings = false;
    mutable std::map<std::string, std::shared_ptr<engine::Sprite>> m_Made;
};

}  // namespace runtime
