#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/ui/RectTransform.h"

namespace engine {

/// How large an element wants to be along one axis. Room beyond the preferred sizes goes to those that are flexible.
struct WantedSize {
    float min = 0, preferred = 0, flexible = 0;
};

/// A component that knows how large its element wants to be: texts, pictures, groups.
struct SizeSource {
    virtual ~SizeSource() = default;
    virtual WantedSize Wants(int axis) const = 0;
};

/// What an element wants in place of what its contents want.
class LayoutElement : public Component {
public:
    /// Below 0: as the contents say.
    Vector2 min{-1, -1}, preferred{-1, -1}, flexible{-1, -1};
    /// The group around it leaves it alone.
    bool ignored = false;
};

/// Space between a group's edge and its children.
struct Padding {
    float left = 0, top = 0, right = 0, bottom = 0;
    constexpr bool operator==(const Padding&) const = default;
};

/// Sizes or places rectangles. It does so once a frame when anything on its object or below changed, and at once when
/// `ArrangeNow` is called. Who changes fields of what is arranged already also calls `Object::MarkChanged`.
class Arranger : public Component {
public:
    void Enabled() override;
    void Disabled() override;
};

/// Places the rectangles directly below it. Inactive and ignored ones take no room.
class LayoutGroup : public Arranger, public SizeSource {
public:
    Padding padding;
    /// Where the children stand in room that is left over: 0, 0 at the upper left, 1, 1 at the lower right.
    Vector2 alignment{0, 0};

    virtual void Arrange(int axis) = 0;
    /// The children that it places, in their order.
    std::vector<RectTransform*> Placed() const;
    RectTransform& Area() const { return RectTransform::On(Owner()); }
};

/// Children in a row or a column.
class LinearGroup : public LayoutGroup {
public:
    explicit LinearGroup(int axis) : m_Axis(axis) {}

    float spacing = 0;
    /// Gives the children the size they want and shrinks them when there is too little room; else they keep their own.
    /// Texts and groups always get what they want.
    bool controlsWidth = false, controlsHeight = false;
    /// Shares out all room that is left, whether children are flexible or not.
    bool fillsWidth = false, fillsHeight = false;
    bool reversed = false;

    WantedSize Wants(int axis) const override;
    void Arrange(int axis) override;

private:
    const int m_Axis;
};

class HorizontalGroup : public LinearGroup {
public:
    HorizontalGroup() : LinearGroup(0) {}
};

class VerticalGroup : public LinearGroup {
public:
    VerticalGroup() : LinearGroup(1) {}
};

/// Children in cells of one size, row by row from the upper left.
class GridGroup : public LayoutGroup {
public:
    Vector2 cell{100, 100};
    Vector2 spacing;
    /// Cells in a row; 0: as many as the width has room for.
    int columns = 0;
    /// Instead of columns: so many rows, filled column by column.
    int rows = 0;

    int ColumnsFor(int count) const;
    WantedSize Wants(int axis) const override;
    void Arrange(int axis) override;
};

/// Gives its own element the size that its contents prefer.
class SizeFitter : public Arranger {
public:
    bool width = false, height = false;
};

/// What an element wants, from all that is on it; its own size when nothing there says anything.
WantedSize Wanted(const RectTransform& element, int axis);

/// Arranges an object and all below it. Their final sizes hold when this returns.
void ArrangeNow(Object& object);

/// Lets those groups and fitters do their work that are awake and have changed, or anything below them.
void ArrangeChanged();

}  // namespace engine
