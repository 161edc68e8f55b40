#include "engine/ui/Graphic.h"

#include "engine/scene/Object.h"

namespace engine {

void Graphic::Attached() {
    RectTransform::On(Owner());
}

void Graphic::Destroyed() {
    m_Area = nullptr;
}

RectTransform& Graphic::Area() const {
    if (!m_Area) m_Area = &RectTransform::On(Owner());
    return *m_Area;
}

Affine Graphic::Place() const {
    Affine place = Owner().World();
    place.place = place.Point({0, m_Lift});
    return place;
}

Look Graphic::Looks() const {
    Look look = material ? Look(color, *material) : Look(color);
    if (look.effect != Effect::Plain) return look;
    if (m_Shade > 0) {
        look.effect = Effect::Flash;
        look.amount = m_Shade;
        look.accent = Ink;
    } else if (m_IsPale) {
        // Bleached paper, and no more see-through than before: what lies behind a barred button isn't part of it.
        look.effect = Effect::Flash;
        look.amount = 0.45f;
        look.accent = Color::Hex(0xE6D9BD);
    }
    return look;
}

void Graphic::CopyBasics(Graphic& other) const {
    other.color = color;
    other.material = material;
    other.catchesPointer = false;
}

void MeshGraphic::Draw(DrawList& list) {
    if (!m_Built) {
        m_Mesh.vertices.clear();
        m_Mesh.triangles.clear();
        Build(m_Mesh);
        m_Built = true;
    }
    list.Mesh(Place(), m_Mesh.vertices, m_Mesh.triangles, texture ? texture : Texture::White(), Looks());
}

Rect RectMask::Inside() const {
    const Rect& all = RectTransform::On(Owner()).Local();
    return {all.x + inset.left, all.y + inset.bottom, all.width - inset.left - inset.right,
            all.height - inset.top - inset.bottom};
}

}  // namespace engine
