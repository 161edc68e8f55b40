#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "engine/draw/Coverage.h"
#include "engine/draw/Image.h"
#include "engine/math/Rect.h"

namespace engine {

/// A picture that can be drawn. Whoever holds the pointer owns it; use counts are the assets' business.
///
/// Its size is known at once. Its pixels are made when it is first drawn or asked for them, so a run that draws nothing
/// decodes nothing, and a phone that loses its graphics memory gets them again from the same source.
class Texture : public Shared {
public:
    using Source = std::function<Image()>;

    Texture(std::string name, int width, int height, Source source, float density = 1);
    ~Texture() override;
    Texture(const Texture&) = delete;

    static std::shared_ptr<Texture> FromImage(Image image, std::string name = {}, float density = 1);
    /// From the bytes of a PNG, JPEG or SVG file. An SVG is drawn with `density` pixels a unit, so it stays sharp when
    /// shown that much larger. Throws `Error` when the bytes are no picture.
    static std::shared_ptr<Texture> Decode(std::string bytes, std::string name = {}, float density = 1);
    /// A drawing, given with `density` pixels a unit. It can be had finer.
    using Drawing = std::function<Image(float density)>;
    static std::shared_ptr<Texture> Drawn(std::string name, int width, int height, Drawing drawing, float density);
    /// Transparent, to be drawn into by `Screen::Paint`.
    static std::shared_ptr<Texture> Blank(int width, int height, std::string name = {});
    /// One white pixel: the texture of plain colours.
    static const std::shared_ptr<Texture>& White();

    const std::string& Name() const { return m_Name; }
    int Width() const { return m_Width; }
    int Height() const { return m_Height; }
    /// Pixels a UI unit.
    float Density() const { return m_Density; }

    /// The same drawing with at least so many times the pixels on each side, for whoever shows it larger. Null when it
    /// is no drawing, has enough of them, or would become huge. There are few steps, and each is kept as long as this.
    const std::shared_ptr<Texture>& Finer(float times);

    /// Its pixels as they are now, also of one that was drawn into.
    Image Read() const;
    /// One of its own with the same pixels, copied without a detour through memory where it was drawn into.
    std::shared_ptr<Texture> Copy(std::string name = {}) const;
    /// Puts pixels over a part of it, measured from the top left. Only for textures made by `FromImage`.
    void Update(int x, int y, const Image& part);

    /// Which parts of it can be drawn without mixing; null until its pixels were made, and for those that change.
    const Coverage* Parts() const { return m_Coverage.get(); }

    /// Smaller copies make it smooth when it is drawn smaller. On, unless switched off before it is first drawn.
    void SetMipmaps(bool on) { m_Mipmaps = on; }
    bool HasMipmaps() const { return m_Mipmaps; }

    /// What the back end keeps for it; gone with the texture.
    class Resident {
    public:
        virtual ~Resident() = default;
    };
    struct Upload {
        int x, y, width, height;
    };

private:
    friend class Renderer;

    /// Null for one that is drawn into. `Make` may throw and can run on any thread; `Pixels` shows a damaged picture.
    std::shared_ptr<const Image> Make() const;
    std::shared_ptr<const Image> Pixels() const;

    std::string m_Name;
    int m_Width, m_Height;
    float m_Density;
    bool m_Mipmaps = true;
    Source m_Source;    // empty for one that is drawn into
    Drawing m_Drawing;  // empty for what has only these pixels
    std::vector<std::shared_ptr<Texture>> m_Finer;
    std::shared_ptr<Image> m_Image;  // set when its pixels are kept in memory
    mutable std::shared_ptr<const Coverage> m_Coverage;
    mutable std::vector<Upload> m_Changes;
    mutable std::shared_ptr<Resident> m_Resident;
};

/// Widths of the frame that keeps its size when a sprite is stretched, in pixels of the texture.
struct Border {
    float left = 0, bottom = 0, right = 0, top = 0;
    constexpr bool operator==(const Border&) const = default;
};

/// A part of a texture with the point it hangs from: what images, buttons and figures show.
class Sprite : public Shared {
public:
    Sprite(std::string name, std::shared_ptr<Texture> texture);
    Sprite(std::string name, std::shared_ptr<Texture> texture, Rect region, Vector2 pivot = {0.5f, 0.5f},
           Border border = {});

    std::string name;
    std::shared_ptr<Texture> texture;
    /// In pixels from the top left of the texture.
    Rect region;
    /// From 0, 0 at its lower left to 1, 1 at its upper right.
    Vector2 pivot{0.5f, 0.5f};
    Border border;

    /// Its native size in UI units.
    Vector2 Size() const { return region.Size() / texture->Density(); }
};

}  // namespace engine
