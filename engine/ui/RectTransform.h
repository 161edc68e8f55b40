#pragma once

#include <array>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

namespace engine {

/// The rectangle of an element on a canvas: where it hangs in its parent's rectangle and how large it is.
///
/// It hangs on anchors, two points given as fractions of the parent. Its size is the distance between them plus
/// `SizeDelta`, its pivot (a fraction of itself) lies `AnchoredPosition` away from the same fraction of the anchored
/// area. The object's local position follows at once, and moving the object moves the rectangle: both are one place.
/// All changes reach the rectangles below within the call. Below an object without a rectangle, the parent's area is
/// a point.
class RectTransform : public Component {
public:
    ~RectTransform() override;

    /// The rectangle of this object; it gets one if it has none.
    static RectTransform& On(engine::Object& object);

    Vector2 AnchorMin() const { return m_AnchorMin; }
    Vector2 AnchorMax() const { return m_AnchorMax; }
    Vector2 Pivot() const { return m_Pivot; }
    Vector2 AnchoredPosition() const;
    Vector2 SizeDelta() const { return m_SizeDelta; }
    /// From the lower left anchor to the lower left corner, and the same at the upper right.
    Vector2 OffsetMin() const;
    Vector2 OffsetMax() const;

    /// These keep the anchored position and the size delta, so the rectangle may move and grow.
    void SetAnchors(Vector2 min, Vector2 max);
    void SetPivot(Vector2 pivot);
    void SetAnchoredPosition(Vector2 position);
    void SetSizeDelta(Vector2 delta);
    void SetOffsets(Vector2 min, Vector2 max);

    /// Covers the parent, but for this much at the left, top, right and bottom.
    void Fill(float left = 0, float top = 0, float right = 0, float bottom = 0);
    /// Gives it this size with the anchors that it has.
    void SetSize(Vector2 size);
    /// One axis only: 0 is the width, 1 the height.
    void SetSize(int axis, float size);
    /// For layout groups: hangs it at the parent's lower left corner, that far from it, with that size. The size that
    /// it had from others is remembered.
    void PlaceInParent(int axis, float start, float size);
    /// The size that it has, or would have without a layout group.
    Vector2 OwnSize() const { return m_OwnSize; }

    Vector2 Size() const { return m_Rect.Size(); }
    float Width() const { return m_Rect.width; }
    float Height() const { return m_Rect.height; }
    /// In the object's own space: the pivot is at 0, 0.
    const Rect& Local() const { return m_Rect; }
    /// Lower left, upper left, upper right, lower right, in the world.
    std::array<Vector3, 4> WorldCorners() const;

    /// The rectangle around it, or null.
    RectTransform* Outer() const { return m_Outer; }

    void Attached() override;
    void ParentChanged(bool keptPlace) override;
    void Destroyed() override;

private:
    void Join(RectTransform* outer);
    void Update(bool keepPlace = false);

    RectTransform* m_Outer = nullptr;
    std::vector<RectTransform*> m_Inner;
    Vector2 m_AnchorMin{0.5f, 0.5f}, m_AnchorMax{0.5f, 0.5f}, m_Pivot{0.5f, 0.5f}, m_SizeDelta{100, 100};
    Vector2 m_Reference;  // the anchored place of the pivot, in the parent's space
    Vector2 m_OwnSize;
    Rect m_Rect;
    bool m_ByLayout = false;
};

}  // namespace engine
