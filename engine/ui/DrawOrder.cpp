#include "engine/ui/DrawOrder.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/motion/ClipRunner.h"
#include "engine/scene/Object.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Ui.h"

namespace engine {

void DrawOrder::Refresh() {
    if (auto* clips = engine::Find<ClipRunner>()) clips->Show();
    const bool same =
        m_Seen == Object::TreeVersion() &&
        std::ranges::all_of(
            m_Orders,
            [](const auto& known) { return std::pair(known.first->ownOrder, known.first->order) == known.second; }) &&
        std::ranges::all_of(m_Units, [](const auto& known) { return known.first->order == known.second; });
    if (same) return;
    m_Seen = Object::TreeVersion();
    m_Orders.clear();
    m_Units.clear();
    m_Entries.clear();
    m_Groups.clear();
    m_Clips.clear();
    for (Canvas* canvas : Get<Ui>().Canvases()) {
        if (canvas->inWorld == m_InWorld && !canvas->Outer()) {
            Walk(canvas->Owner(), {nullptr, canvas, canvas->order, -1, -1, nullptr});
        }
    }
    std::ranges::stable_sort(m_Entries, {}, &Entry::order);
}

void DrawOrder::Walk(Object& object, Entry inherited) {
    if (!object.IsActive()) return;
    const std::size_t first = m_Entries.size();
    const SortingGroup* unit = nullptr;
    const int outerOrder = inherited.order;
    Component* mask = nullptr;
    bool maskShown = true;
    for (const auto& component : object.Components()) {
        if (!component->IsAwake()) continue;
        if (auto* graphic = CastTo<Graphic>(component.get())) {
            m_Entries.push_back({graphic, nullptr, 0, -1, -1, nullptr});
        } else if (auto* canvas = CastTo<Canvas>(component.get())) {
            inherited.canvas = canvas;
            if (canvas->ownOrder) {
                inherited.order = canvas->order;
                inherited.clip = -1;  // what is lifted above the rest leaves the masks around it too
            }
            m_Orders.push_back({canvas, {canvas->ownOrder, canvas->order}});
        } else if (auto* sorting = CastTo<SortingGroup>(component.get())) {
            unit = sorting;
            m_Units.push_back({sorting, sorting->order});
        } else if (auto* group = CastTo<CanvasGroup>(component.get())) {
            m_Groups.push_back({group, inherited.group, 1, 0, true});
            inherited.group = static_cast<int>(m_Groups.size()) - 1;
        } else if (auto* control = CastTo<Selectable>(component.get())) {
            inherited.control = control;
        } else if (CastTo<RectMask>(component.get())) {
            mask = component.get();
        } else if (auto* picture = CastTo<PictureMask>(component.get())) {
            mask = component.get();
            maskShown = picture->showsPicture;
        }
    }
    // An element's own pictures are not cut by its own mask.
    std::vector<Entry> onTop;
    for (std::size_t i = first; i < m_Entries.size();) {
        Graphic* graphic = std::exchange(m_Entries[i], inherited).graphic;
        m_Entries[i].graphic = graphic;
        if (graphic->IsOnTop()) {
            onTop.push_back(m_Entries[i]);
            m_Entries.erase(m_Entries.begin() + static_cast<std::ptrdiff_t>(i));
        } else {
            ++i;
        }
    }
    if (!maskShown) m_Entries.resize(first);
    if (mask) {
        m_Clips.push_back({mask, inherited.clip, inherited.clip < 0 ? 1 : m_Clips[inherited.clip].depth + 1});
        inherited.clip = static_cast<int>(m_Clips.size()) - 1;
    }
    for (const auto& child : object.Children()) Walk(*child, inherited);
    m_Entries.insert(m_Entries.end(), onTop.begin(), onTop.end());
    if (unit) {
        const auto begin = m_Entries.begin() + static_cast<std::ptrdiff_t>(first);
        std::stable_sort(begin, m_Entries.end(), [](const Entry& a, const Entry& b) { return a.order < b.order; });
        for (auto entry = begin; entry != m_Entries.end(); ++entry) entry->order = outerOrder + unit->order;
    }
}

void DrawOrder::SumGroups() {
    for (Group& one : m_Groups) {
        one.opacity = one.group->opacity;
        one.shade = one.group->shade;
        one.catches = one.group->catchesPointer;
        if (one.outer < 0 || one.group->alone) continue;
        one.opacity *= m_Groups[one.outer].opacity;
        one.shade = std::max(one.shade, m_Groups[one.outer].shade);
        one.catches &= m_Groups[one.outer].catches;
    }
}

void DrawOrder::Begin(DrawList& list, int clip) const {
    Component& mask = *m_Clips[clip].mask;
    if (auto* rect = CastTo<RectMask>(&mask)) {
        list.Clip(mask.Owner().World(), rect->Inside());
    } else if (auto* picture = mask.Owner().Get<engine::Picture>(); picture && picture->Shown()) {
        list.Mask(mask.Owner().World(), picture->Area().Local(), *picture->Shown(), picture->IsSliced());
    } else {
        list.Clip(mask.Owner().World(), RectTransform::On(mask.Owner()).Local());
    }
}

/// Leaves the masks that no longer hold and enters the new ones.
void DrawOrder::SetClip(DrawList& list, int from, int to) const {
    std::vector<int> enter;
    const auto depth = [this](int clip) { return clip < 0 ? 0 : m_Clips[clip].depth; };
    while (from != to) {
        if (depth(from) >= depth(to)) {
            list.Unclip();
            from = m_Clips[from].outer;
        } else {
            enter.push_back(to);
            to = m_Clips[to].outer;
        }
    }
    for (auto clip = enter.rbegin(); clip != enter.rend(); ++clip) Begin(list, *clip);
}

void DrawOrder::Draw(DrawList& list) {
    Refresh();
    SumGroups();
    int clip = -1;
    const int before = list.SetOrder(0);
    const float full = list.Opacity();
    for (const Entry& entry : m_Entries) {
        const float opacity = entry.group < 0 ? 1 : m_Groups[entry.group].opacity;
        if (opacity <= 0 || entry.graphic->color.a <= 0) continue;
        list.SetOrder(entry.order);
        list.SetOpacity(full * opacity);
        entry.graphic->m_Shade = entry.group < 0 ? 0 : m_Groups[entry.group].shade;
        entry.graphic->m_IsPale = entry.control && entry.control->IsPale();
        entry.graphic->m_Lift = entry.control ? entry.control->Lift() : 0;
        if (entry.clip != clip) {
            SetClip(list, clip, entry.clip);
            clip = entry.clip;
        }
        entry.graphic->Draw(list);
    }
    SetClip(list, clip, -1);
    list.SetOpacity(full);
    list.SetOrder(before);
}

bool DrawOrder::Inside(int clip, const Ray& ray) const {
    for (; clip >= 0; clip = m_Clips[clip].outer) {
        const Component& mask = *m_Clips[clip].mask;
        const auto point = ray.OnPlane(mask.Owner().World());
        const auto* rect = CastTo<const RectMask>(&mask);
        if (!point || !(rect ? rect->Inside() : RectTransform::On(mask.Owner()).Local()).Contains(*point)) return false;
    }
    return true;
}

bool DrawOrder::Test(const Entry& entry, Vector2 screen, const Ray& ray, Hit& hit) const {
    if (!entry.graphic->catchesPointer || !entry.canvas->catchesPointer) return false;
    if (entry.group >= 0 && !m_Groups[entry.group].catches) return false;
    const auto point = ray.OnPlane(entry.graphic->Owner().World());
    if (!point || !entry.graphic->Covers(*point) || !Inside(entry.clip, ray)) return false;
    for (const Object* at = &entry.graphic->Owner(); at; at = at->Parent()) {
        for (const auto& component : at->Components()) {
            const auto* filter = CastTo<const PointerFilter>(component.get());
            if (!filter || !component->IsAwake()) continue;
            const auto local = ray.OnPlane(at->World());
            if (!local || !filter->Accepts(screen, *local)) return false;
        }
        if (at == &entry.canvas->Owner()) break;
    }
    hit = {entry.graphic, *point};
    return true;
}

std::vector<DrawOrder::Hit> DrawOrder::At(Vector2 screen, const View& view) {
    Refresh();
    SumGroups();
    const Ray ray = view.Behind(screen);
    std::vector<Hit> hits;
    Hit hit{};
    for (auto entry = m_Entries.rbegin(); entry != m_Entries.rend(); ++entry) {
        if (Test(*entry, screen, ray, hit)) hits.push_back(hit);
    }
    return hits;
}

const DrawOrder::Hit* DrawOrder::TopAt(Vector2 screen, const View& view) {
    Refresh();
    SumGroups();
    const Ray ray = view.Behind(screen);
    for (auto entry = m_Entries.rbegin(); entry != m_Entries.rend(); ++entry) {
        if (Test(*entry, screen, ray, m_Top)) return &m_Top;
    }
    return nullptr;
}

std::vector<Graphic*> DrawOrder::Shown() {
    Refresh();
    SumGroups();
    std::vector<Graphic*> shown;
    for (const Entry& entry : m_Entries) {
        if (entry.group < 0 || m_Groups[entry.group].opacity > 0) shown.push_back(entry.graphic);
    }
    return shown;
}

}  // namespace engine
