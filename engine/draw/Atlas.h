#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Texture.h"

namespace engine {

/// Packs many small pictures into few large textures, so that they are drawn together.
class Atlas {
public:
    /// `gap` transparent pixels stay around each picture, of which `density` make a UI unit. Without
    /// mipmaps it looks rough when drawn much smaller than it is, and is changed faster.
    explicit Atlas(std::string name, int pageSize = 2048, int gap = 2, float density = 1, bool mipmaps = true);

    struct Place {
        int page = 0, x = 0, y = 0;
    };
    /// Puts it on the first page that has room, or on a new one. One that is larger than a page gets a page of its own.
    Place Add(const Image& image);
    std::shared_ptr<Sprite> AddSprite(std::string name, const Image& image, Vector2 pivot = {0.5f, 0.5f});

    const std::shared_ptr<Texture>& Page(int page) const { return m_Pages[page].texture; }
    int Pages() const { return static_cast<int>(m_Pages.size()); }

private:
    struct Shelf {
        int y, height, used;
    };
    struct PageOfAtlas {
        std::shared_ptr<Texture> texture;
        std::vector<Shelf> shelves;
        int top = 0;
    };

    std::string m_Name;
    int m_PageSize, m_Gap;
    float m_Density;
    bool m_Mipmaps;
    std::vector<PageOfAtlas> m_Pages;
};

}  // namespace engine
