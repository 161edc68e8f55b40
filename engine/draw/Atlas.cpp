#include "engine/draw/Atlas.h"

#include <algorithm>

namespace engine {

Atlas::Atlas(std::string name, int pageSize, int gap, float density, bool mipmaps)
    : m_Name(std::move(name)), m_PageSize(pageSize), m_Gap(gap), m_Density(density), m_Mipmaps(mipmaps) {}

Atlas::Place Atlas::Add(const Image& image) {
    const int width = image.width + 2 * m_Gap, height = image.height + 2 * m_Gap;
    const auto put = [&](int page, int x, int y) {
        m_Pages[page].texture->Update(x + m_Gap, y + m_Gap, image);
        return Place{page, x + m_Gap, y + m_Gap};
    };
    const auto addPage = [&](int pageWidth, int pageHeight) {
        auto texture =
            Texture::FromImage(Image(pageWidth, pageHeight), m_Name + " " + std::to_string(m_Pages.size()), m_Density);
        texture->SetMipmaps(m_Mipmaps);
        m_Pages.push_back({std::move(texture), {}, 0});
    };
    if (width > m_PageSize || height > m_PageSize) {
        addPage(width, height);
        m_Pages.back().top = height;
        return put(Pages() - 1, 0, 0);
    }
    for (int number = 0;; ++number) {
        if (number == Pages()) addPage(m_PageSize, m_PageSize);
        auto& page = m_Pages[number];
        if (page.texture->Width() != m_PageSize || page.texture->Height() != m_PageSize) continue;
        // The lowest shelf that is high enough and not much too high.
        Shelf* best = nullptr;
        for (auto& shelf : page.shelves) {
            if (shelf.height < height || shelf.height > height + height / 2 + 8 || shelf.used + width > m_PageSize) {
                continue;
            }
            if (!best || shelf.height < best->height) best = &shelf;
        }
        if (!best && page.top + height <= m_PageSize) {
            page.shelves.push_back({page.top, height, 0});
            page.top += height;
            best = &page.shelves.back();
        }
        if (!best) continue;
        best->used += width;
        return put(number, best->used - width, best->y);
    }
}

std::shared_ptr<Sprite> Atlas::AddSprite(std::string name, const Image& image, Vector2 pivot) {
    const Place place = Add(image);
    const Rect region{float(place.x), float(place.y), float(image.width), float(image.height)};
    return std::make_shared<Sprite>(std::move(name), Page(place.page), region, pivot);
}

}  // namespace engine
