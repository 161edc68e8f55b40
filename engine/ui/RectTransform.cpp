#include "engine/ui/RectTransform.h"

#include <algorithm>

#include "engine/scene/Object.h"

namespace engine {

RectTransform::~RectTransform() {
    Join(nullptr);
    for (RectTransform* inner : m_Inner) inner->m_Outer = nullptr;
}

RectTransform& RectTransform::On(engine::Object& object) {
    return object.GetOrAdd<RectTransform>();
}

void RectTransform::Attached() {
    const Vector2 before = Owner().Position().XY();
    Join(Owner().Parent() ? Owner().Parent()->Get<RectTransform>() : nullptr);
    // The object may have stood somewhere already: that place is kept.
    Update(before != Vector2{});
    for (const auto& child : Owner().Children()) {
        if (auto* inner = child->Get<RectTransform>()) {
            inner->Join(this);
            inner->Update();
        }
    }
}

void RectTransform::ParentChanged(bool keptPlace) {
    const Vector2 size = Size();
    Join(Owner().Parent() ? Owner().Parent()->Get<RectTransform>() : nullptr);
    if (keptPlace) {
        const Vector2 outer = m_Outer ? m_Outer->Size() : Vector2{};
        m_SizeDelta = size - outer * (m_AnchorMax - m_AnchorMin);
    }
    Update(keptPlace);
}

void RectTransform::Destroyed() {
    Join(nullptr);
}

void RectTransform::Join(RectTransform* outer) {
    if (outer == m_Outer) return;
    if (m_Outer) std::erase(m_Outer->m_Inner, this);
    m_Outer = outer;
    if (m_Outer) m_Outer->m_Inner.push_back(this);
}

/// Works out the size and the anchored place anew, and passes a changed size on to the rectangles below.
void RectTransform::Update(bool keepPlace) {
    const Rect outer = m_Outer ? m_Outer->m_Rect : Rect{};
    const Vector2 size = outer.Size() * (m_AnchorMax - m_AnchorMin) + m_SizeDelta;
    const Vector2 anchor = m_AnchorMin + (m_AnchorMax - m_AnchorMin) * m_Pivot;
    const Vector2 reference = outer.Min() + outer.Size() * anchor;
    if (reference != m_Reference) {
        const Vector2 move = reference - m_Reference;
        m_Reference = reference;
        if (!keepPlace) Owner().SetPosition(Owner().Position() + Vector3(move));
    }
    if (!m_ByLayout) m_OwnSize = size;
    const Rect rect{-m_Pivot.x * size.x, -m_Pivot.y * size.y, size.x, size.y};
    if (rect == m_Rect) return;
    m_Rect = rect;
    Owner().MarkChanged();
    for (RectTransform* inner : m_Inner) inner->Update();
}

Vector2 RectTransform::AnchoredPosition() const {
    return Owner().Position().XY() - m_Reference;
}
Vector2 RectTransform::OffsetMin() const {
    return AnchoredPosition() - m_SizeDelta * m_Pivot;
}
Vector2 RectTransform::OffsetMax() const {
    return OffsetMin() + m_SizeDelta;
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    m_AnchorMin = min;
    m_AnchorMax = max;
    Update();
}

void RectTransform::SetPivot(Vector2 pivot) {
    m_Pivot = pivot;
    Update();
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    Owner().SetPosition(Vector3(m_Reference + position, Owner().Position().z));
}

void RectTransform::SetSizeDelta(Vector2 delta) {
    m_SizeDelta = delta;
    Update();
}

void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
    m_SizeDelta = max - min;
    Update();
    SetAnchoredPosition(min + m_SizeDelta * m_Pivot);
}

void RectTransform::Fill(float left, float top, float right, float bottom) {
    m_AnchorMin = {0, 0};
    m_AnchorMax = {1, 1};
    SetOffsets({left, bottom}, {-right, -top});
}

void RectTransform::SetSize(Vector2 size) {
    const Vector2 outer = m_Outer ? m_Outer->Size() : Vector2{};
    SetSizeDelta(size - outer * (m_AnchorMax - m_AnchorMin));
}

void RectTransform::SetSize(int axis, float size) {
    const Vector2 outer = m_Outer ? m_Outer->Size() : Vector2{};
    Vector2 delta = m_SizeDelta;
    delta[axis] = size - outer[axis] * (m_AnchorMax[axis] - m_AnchorMin[axis]);
    if (delta != m_SizeDelta) SetSizeDelta(delta);
}

void RectTransform::PlaceInParent(int axis, float start, float size) {
    m_AnchorMin[axis] = m_AnchorMax[axis] = 0;
    m_SizeDelta[axis] = size;
    m_ByLayout = true;
    Update();
    m_ByLayout = false;
    Vector2 position = AnchoredPosition();
    position[axis] = start + size * m_Pivot[axis];
    if (position != AnchoredPosition()) SetAnchoredPosition(position);
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    const Affine& world = Owner().World();
    const Vector2 low = m_Rect.Min(), high = m_Rect.Max();
    return {world.Point(low), world.Point({low.x, high.y}), world.Point(high), world.Point({high.x, low.y})};
}

}  // namespace engine
