#pragma once

#include <functional>

#include "engine/draw/DrawList.h"
#include "engine/math/Color.h"
#include "engine/ui/LayoutGroup.h"

namespace engine {

/// Something that an element shows in its rectangle. Canvases draw all of them in the order of the tree, parents before
/// children.
class Graphic : public Component {
public:
    Color color;
    /// Whether the pointer stops here. What lies behind gets nothing then.
    bool catchesPointer = true;
    /// Its own way of being drawn, shared or not; none: as it is.
    std::shared_ptr<Material> material;

    RectTransform& Area() const;
    /// Where it is drawn: its object's place, raised with the button that it belongs to.
    Affine Place() const;
    float Lift() const { return m_Lift; }
    /// How it is drawn: its colour and material, darker in a group that lies in the dark, and paler while the control
    /// that it belongs to is barred.
    Look Looks() const;

    virtual void Draw(DrawList& list) {}
    /// Drawn after all children of its object.
    virtual bool IsOnTop() const { return false; }
    /// Whether a point in its own space belongs to it.
    virtual bool Covers(Vector2 point) const { return Area().Local().Contains(point); }
    /// Gives another object the same picture: for copies that only show.
    virtual void CopyTo(engine::Object& other) const = 0;

    void Attached() override;
    void Destroyed() override;

protected:
    void CopyBasics(Graphic& other) const;

private:
    friend class DrawOrder;

    float m_Lift = 0, m_Shade = 0;
    bool m_IsPale = false;
    mutable RectTransform* m_Area = nullptr;
};

/// A graphic of own triangles. `Rebuild` asks for them again before the next drawing.
class MeshGraphic : public Graphic {
public:
    struct Mesh {
        std::vector<Vertex> vertices;  ///< in the units of the element
        std::vector<std::uint32_t> triangles;
    };
    std::shared_ptr<Texture> texture;

    void Rebuild() { m_Built = false; }
    virtual void Build(Mesh& mesh) = 0;

    void Draw(DrawList& list) override;
    void CopyTo(engine::Object&) const override {}

private:
    Mesh m_Mesh;
    bool m_Built = false;
};

/// On an element or above it: may refuse a point that the pointer wants to touch, as the hole in a mask does.
struct PointerFilter {
    virtual ~PointerFilter() = default;
    /// The pointer's place in pixels, and in the units of this element.
    virtual bool Accepts(Vector2 screen, Vector2 local) const = 0;
};

/// Shows what is below it only inside its own rectangle.
class RectMask : public Component {
public:
    Padding inset;
    Rect Inside() const;
};

/// Shows what is below it only where its image is opaque.
class PictureMask : public Component {
public:
    /// Whether the image itself is drawn too.
    bool showsPicture = true;
};

}  // namespace engine
