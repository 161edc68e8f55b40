#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "engine/draw/DrawData.h"
#include "engine/draw/Look.h"
#include "engine/draw/Texture.h"
#include "engine/draw/View.h"
#include "engine/math/Affine.h"
#include "engine/math/Rect.h"

namespace engine {

class TextLayout;
struct TextVertex;

/// Which part of an image is shown, as with progress bars and clocks.
enum class Fill { Rightwards, Leftwards, Upwards, Downwards, Clockwise, Anticlockwise };

/// One corner of a mesh. `uv` goes from 0, 0 at the top left of the picture to 1, 1 at its lower right.
struct Vertex {
    Vector3 place;
    Vector2 uv;
    Color color;
};

/// What one camera shows in one frame, as plain data: pictures, meshes and texts with their places in the world.
///
/// All rectangles are in the units of the transform that comes with them, y up. Later things cover earlier ones of the
/// same order. Textures are held until the list is cleared.
class DrawList {
public:
    DrawList() = default;
    DrawList(const DrawList&) = delete;

    /// Things of a higher order cover those of a lower one, whenever they are added. Returns the order before.
    int SetOrder(int order);
    /// Multiplies the opacity of all that follows. Returns the factor before, to be set again.
    float SetOpacity(float opacity);
    float Opacity() const { return m_Opacity; }

    /// What it is for, which decides in which size letters are drawn. Set by the screen.
    void SetView(const View& view);

    void Box(const Affine& world, const Rect& rect, const Look& look);
    void Picture(const Affine& world, const Rect& rect, const Sprite& sprite, const Look& look = {});
    void Picture(const Affine& world, const Rect& rect, const std::shared_ptr<Texture>& texture, const Look& look = {});
    /// Its border keeps the native size times `borderScale`, the middle is stretched. Without a border a plain picture.
    void Sliced(const Affine& world, const Rect& rect, const Sprite& sprite, const Look& look = {},
                float borderScale = 1);
    /// Only that part of it, from 0 to 1. Clocks begin at the top.
    void Filled(const Affine& world, const Rect& rect, const Sprite& sprite, Fill fill, float part,
                const Look& look = {});
    /// Triangles: three indices each.
    void Mesh(const Affine& world, std::span<const Vertex> vertices, std::span<const std::uint32_t> triangles,
              const std::shared_ptr<Texture>& texture, const Look& look = {});

    /// The look's tint multiplies the label's colour; colours set by tags, outlines and icons only fade with it.
    /// `change` may move and colour the characters before they are drawn: 6 vertices each, in the order of the text.
    using TextChange = std::function<void(std::vector<TextVertex>&)>;
    void Text(const Affine& world, const TextLayout& layout, const Look& look = {}, const TextChange* change = nullptr);

    /// From now on draws only inside; any turn and tilt will do. Nested ones meet. Each needs its `Unclip`.
    void Clip(const Affine& world, const Rect& rect);
    /// Draws only where this picture is opaque.
    void Mask(const Affine& world, const Rect& rect, const Sprite& sprite, bool sliced = false);
    void Unclip();

    bool IsEmpty() const { return m_Data.batches.empty(); }
    void Clear();

    /// In the order of drawing.
    const DrawData& Finish();

private:
    std::uint32_t Start(const std::shared_ptr<Texture>& texture, const Look& look, bool isSolid = false);
    void Corner(const Affine& world, Vector3 place, Vector2 uv, const Look& look);
    void Quad(const Affine& world, const Rect& rect, const Rect& uv, const std::shared_ptr<Texture>& texture,
              const Look& look);
    /// The texture of a sprite that is shown in a rectangle: of drawings one with as many pixels as the screen shows.
    const std::shared_ptr<Texture>& Sharp(const Affine& world, Vector2 shown, const Sprite& sprite) const;
    /// One that covers much of the screen: without its empty parts, and with the solid ones apart.
    void LargeQuad(const Affine& world, const Rect& rect, const Rect& uv, const std::shared_ptr<Texture>& texture,
                   const Look& look, DrawData::Traits traits);
    void AddQuad(const Affine& world, Vector2 low, Vector2 high, Vector2 from, Vector2 to,
                 const std::shared_ptr<Texture>& texture, const Look& look, bool isSolid,
                 const DrawData::Traits& traits);
    bool IsUpright(const Affine& world) const;
    void ClipShape(DrawData::Clipping& clipping, const std::function<void()>& draw);

    DrawData m_Data;
    std::vector<int> m_Clips;
    int m_Order = 0;
    float m_Opacity = 1;
    float m_Pixels = UnitsPerWorld;  // that show a world unit at depth 0
    float m_Row = 0;                 // in which the world's height 0 is seen
    bool m_IsUpright = true, m_IsFlat = true;
    Rect m_Seen{-1e6f, -1e6f, 2e6f, 2e6f};  // of the world, at depth 0
    float m_Large = 1e6f;                   // area in the world from which on a picture covers much of the screen
};

}  // namespace engine
