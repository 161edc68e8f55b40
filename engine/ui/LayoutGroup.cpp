#include "engine/ui/LayoutGroup.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Object.h"

namespace engine {

namespace {

float Before(const Padding& p, int axis) {
    return axis == 0 ? p.left : p.top;
}
float Total(const Padding& p, int axis) {
    return axis == 0 ? p.left + p.right : p.top + p.bottom;
}

/// Whether anything on it says how large it wants to be.
bool HasWishes(const RectTransform& element, int axis) {
    for (const auto& component : element.Owner().Components()) {
        if (!component->IsEnabled()) continue;
        if (CastTo<SizeSource>(component.get())) return true;
        if (auto* own = CastTo<LayoutElement>(component.get())) {
            if (own->preferred[axis] >= 0 || own->min[axis] >= 0) return true;
        }
    }
    return false;
}

/// An object with arrangers that are awake.
struct Arranged {
    Object* object;
    int arrangers = 1, depth = 0;
    std::uint64_t seen = 0;  // its changes when it was last arranged

    bool HasChanged() const { return object->Changes() != seen; }
};
std::vector<Arranged> Awake;

void Arrange(Object& one, int axis) {
    auto* rect = one.Get<RectTransform>();
    if (!rect) return;
    if (auto* fitter = one.Get<SizeFitter>(); fitter && fitter->IsEnabled()) {
        if (axis == 0 ? fitter->width : fitter->height) rect->SetSize(axis, Wanted(*rect, axis).preferred);
    }
    if (auto* group = one.Get<LayoutGroup>(); group && group->IsEnabled()) group->Arrange(axis);
}

/// `start` counts from the left or from the top.
void Place(const RectTransform& group, RectTransform& child, int axis, float start, float size) {
    child.PlaceInParent(axis, axis == 0 ? start : group.Height() - start - size, size);
}

}  // namespace

void Arranger::Enabled() {
    const auto known = std::ranges::find(Awake, &Owner(), &Arranged::object);
    if (known != Awake.end()) {
        ++known->arrangers;
    } else {
        Awake.push_back({&Owner()});
    }
}

void Arranger::Disabled() {
    const auto known = std::ranges::find(Awake, &Owner(), &Arranged::object);
    if (known != Awake.end() && --known->arrangers == 0) Awake.erase(known);
}

std::vector<RectTransform*> LayoutGroup::Placed() const {
    std::vector<RectTransform*> placed;
    for (const auto& child : Owner().Children()) {
        if (!child->IsActive()) continue;
        auto* rect = child->Get<RectTransform>();
        if (!rect) continue;
        const auto* element = child->Get<LayoutElement>();
        if (!element || !element->ignored) placed.push_back(rect);
    }
    return placed;
}

WantedSize Wanted(const RectTransform& element, int axis) {
    WantedSize wanted;
    bool said = false;
    const LayoutElement* own = nullptr;
    for (const auto& component : element.Owner().Components()) {
        if (!component->IsEnabled()) continue;
        if (auto* source = CastTo<SizeSource>(component.get())) {
            const WantedSize size = source->Wants(axis);
            wanted.min = std::max(wanted.min, size.min);
            wanted.preferred = std::max(wanted.preferred, size.preferred);
            wanted.flexible = std::max(wanted.flexible, size.flexible);
            said = true;
        } else if (!own) {
            own = CastTo<LayoutElement>(component.get());
        }
    }
    if (!said) wanted.preferred = element.OwnSize()[axis];
    if (own) {
        if (own->min[axis] >= 0) wanted.min = own->min[axis];
        if (own->preferred[axis] >= 0) wanted.preferred = own->preferred[axis];
        if (own->flexible[axis] >= 0) wanted.flexible = own->flexible[axis];
    }
    wanted.preferred = std::max(wanted.preferred, wanted.min);
    return wanted;
}

WantedSize LinearGroup::Wants(int axis) const {
    WantedSize sum;
    const auto children = Placed();
    for (const RectTransform* child : children) {
        const bool controls = axis == 0 ? controlsWidth : controlsHeight;
        WantedSize one = Wanted(*child, axis);
        if (!controls && !HasWishes(*child, axis)) one = {one.preferred, one.preferred, 0};
        if (axis == m_Axis) {
            sum.min += one.min;
            sum.preferred += one.preferred;
            sum.flexible += one.flexible;
        } else {
            sum.min = std::max(sum.min, one.min);
            sum.preferred = std::max(sum.preferred, one.preferred);
            sum.flexible = std::max(sum.flexible, one.flexible);
        }
    }
    const float gaps = axis == m_Axis && !children.empty() ? spacing * (children.size() - 1) : 0;
    sum.min += Total(padding, axis) + gaps;
    sum.preferred += Total(padding, axis) + gaps;
    return sum;
}

void LinearGroup::Arrange(int axis) {
    auto children = Placed();
    if (children.empty()) return;
    if (reversed) std::ranges::reverse(children);
    const RectTransform& area = Area();
    const bool controls = axis == 0 ? controlsWidth : controlsHeight;
    const bool fills = axis == 0 ? fillsWidth : fillsHeight;
    const float room = area.Size()[axis] - Total(padding, axis);
    const float align = alignment[axis];

    std::vector<WantedSize> wanted;
    std::vector<bool> sized;
    for (const RectTransform* child : children) {
        wanted.push_back(Wanted(*child, axis));
        sized.push_back(controls || HasWishes(*child, axis));
        if (!sized.back()) wanted.back().min = wanted.back().preferred = child->OwnSize()[axis];
        if (fills && sized.back()) wanted.back().flexible = std::max(wanted.back().flexible, 1.0f);
    }

    if (axis != m_Axis) {
        for (std::size_t i = 0; i < children.size(); ++i) {
            const WantedSize& one = wanted[i];
            float size = one.preferred;
            if (sized[i]) size = one.flexible > 0 ? std::max(room, one.min) : std::clamp(room, one.min, one.preferred);
            Place(area, *children[i], axis, Before(padding, axis) + (room - size) * align, size);
        }
        return;
    }

    const float gaps = spacing * (children.size() - 1);
    float least = gaps, preferred = gaps, flexible = 0;
    for (const WantedSize& one : wanted) {
        least += one.min;
        preferred += one.preferred;
        flexible += one.flexible;
    }
    // Between the least and the preferred sizes all shrink alike; above, the flexible ones grow.
    const float t = preferred > least ? std::clamp((room - least) / (preferred - least), 0.0f, 1.0f) : 1;
    const float extra = std::max(room - preferred, 0.0f);
    const float used = std::min(std::max(room, least), preferred);
    float at = Before(padding, axis) + (flexible > 0 && extra > 0 ? 0 : (room - used) * align);
    for (std::size_t i = 0; i < children.size(); ++i) {
        float size = Lerp(wanted[i].min, wanted[i].preferred, t);
        if (flexible > 0) size += extra * wanted[i].flexible / flexible;
        Place(area, *children[i], axis, at, size);
        at += size + spacing;
    }
}

int GridGroup::ColumnsFor(int count) const {
    if (columns > 0) return columns;
    if (rows > 0) return std::max(1, (count + rows - 1) / rows);
    const float room = Area().Width() - padding.left - padding.right + spacing.x;
    return std::max(1, static_cast<int>(std::floor((room + 0.001f) / std::max(1.0f, cell.x + spacing.x))));
}

WantedSize GridGroup::Wants(int axis) const {
    const int count = static_cast<int>(Placed().size());
    const int across = ColumnsFor(count);
    const int lines = axis == 0 ? std::min(across, count) : (count + across - 1) / across;
    const float size = Total(padding, axis) + lines * cell[axis] + std::max(0, lines - 1) * spacing[axis];
    const bool breaks = axis == 0 && columns == 0 && rows == 0;  // it makes do with less
    return {breaks ? Total(padding, axis) + cell[axis] : size, size, 0};
}

void GridGroup::Arrange(int axis) {
    const auto children = Placed();
    const int count = static_cast<int>(children.size());
    if (count == 0) return;
    const RectTransform& area = Area();
    const int across = ColumnsFor(count);
    const int down = columns == 0 && rows > 0 ? rows : (count + across - 1) / across;
    const int lines = axis == 0 ? std::min(across, count) : down;
    const float used = lines * cell[axis] + (lines - 1) * spacing[axis];
    const float room = area.Size()[axis] - Total(padding, axis);
    const float start = Before(padding, axis) + (room - used) * alignment[axis];
    for (int i = 0; i < count; ++i) {
        const bool byColumn = columns == 0 && rows > 0;
        const int column = byColumn ? i / rows : i % across, row = byColumn ? i % rows : i / across;
        const int line = axis == 0 ? column : row;
        Place(area, *children[i], axis, start + line * (cell[axis] + spacing[axis]), cell[axis]);
    }
}

void ArrangeNow(Object& object) {
    // Widths first, from outside to inside; heights may depend on them.
    for (int axis = 0; axis < 2; ++axis) {
        object.Visit([axis](Object& one) {
            if (one.IsActive()) Arrange(one, axis);
        });
    }
}

void ArrangeChanged() {
    if (std::ranges::none_of(Awake, &Arranged::HasChanged)) return;
    for (Arranged& one : Awake) {
        one.depth = 0;
        for (const Object* at = one.object; at; at = at->Parent()) ++one.depth;
    }
    std::ranges::stable_sort(Awake, {}, &Arranged::depth);
    // As above. Those further inside may change only now, when they get their room.
    for (int axis = 0; axis < 2; ++axis) {
        for (const Arranged& one : Awake) {
            if (one.HasChanged()) Arrange(*one.object, axis);
        }
    }
    for (Arranged& one : Awake) one.seen = one.object->Changes();
}

}  // namespace engine
