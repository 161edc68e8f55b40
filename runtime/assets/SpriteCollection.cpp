/*
 * Turns keys into sprites, made on first request and then kept, so that a key gives the same
 * sprite object each time.
 */
#include "runtime/assets/SpriteCollection.h"

#include "engine/core/Application.h"
#include "engine/ui/Ui.h"

namespace runtime {

using engine::Sprite;

std::shared_ptr<SpriteCollection> SpriteCollection::OfDrawings() {
    auto collection = std::make_shared<SpriteCollection>();
    collection->m_HasDrawings = true;
    return collection;
}

std::shared_ptr<SpriteCollection> SpriteCollection::OfFrames(const std::vector<std::string>& pictures) {
    auto collection = std::make_shared<SpriteCollection>();
    for (const std::string& picture : pictures) {
        // The size is read before the insertion, so the keys run "0", "1", "2".
        collection->m_Sprites.emplace(std::to_string(collection->m_Sprites.size()), picture);
    }
    return collection;
}

std::shared_ptr<Sprite> SpriteCollection::GetSprite(const std::string& path) const {
    const auto made = m_Made.find(path);
    if (made != m_Made.end()) return made->second;
    const auto listed = m_Sprites.find(path);
    // An unlisted path is itself used as the picture's name, but only in a collection that has
    // drawings.
    if (listed == m_Sprites.end() && !m_HasDrawings) return nullptr;
    const auto drawn = engine::Get<engine::Ui>().Picture(listed == m_Sprites.end() ? path : listed->second);
    if (!drawn) return nullptr;
    auto sprite = std::make_shared<Sprite>(*drawn);
    sprite->name = NameOf(path);
    // Only found sprites are kept; a missing one is looked up again next time.
    return m_Made[path] = sprite;
}

StringSpriteDictionary SpriteCollection::GetSprites() const {
    StringSpriteDictionary sprites;
    for (const auto& [key, picture] : m_Sprites) sprites[key] = GetSprite(key);
    return sprites;
}

std::string SpriteCollection::NameOf(const std::string& path) {
    const std::string name = path.substr(path.rfind('/') + 1);
    // "Icon/coin.png" becomes "coin.png", then "coin". Without a slash, `npos + 1` is 0 and
    // everything stays.
    return name.substr(0, name.rfind('.'));
}

}  // namespace runtime
