#include "engine/ui/LoopView.h"

#include <algorithm>

#include "engine/scene/Object.h"
#include "engine/ui/LayoutGroup.h"

namespace engine {

ScrollView* LoopView::View() {
    if (!m_View) m_View = Owner().Get<ScrollView>();
    return m_View && m_View->content ? m_View.Get() : nullptr;
}

bool LoopView::IsVertical() {
    return View()->vertical;
}

void LoopView::Init(int count, Provider provider) {
    m_Provider = std::move(provider);
    SetCount(count);
}

void LoopView::SetCount(int count, bool toStart) {
    m_Count = std::max(count, 0);
    m_Lengths.assign((m_Count + Lanes() - 1) / Lanes(), 0.0f);
    for (auto& [index, item] : m_Shown) PutAway(item);
    m_Shown.clear();
    if (!View()) return;
    Resize();
    if (toStart) m_View->SetPlace({0, 1});
    Arrange();
}

void LoopView::RefreshShown() {
    for (auto& [index, item] : m_Shown) PutAway(item);
    m_Shown.clear();
    if (View()) Arrange();
}

void LoopView::PutAway(Item& item) {
    if (!item.object) return;
    item.object->SetActive(false);
    m_Idle.push_back(item);
}

Object* LoopView::NewItem(const std::string& name) {
    const auto found =
        std::ranges::find_if(templates, [&](const auto& one) { return one && (name.empty() || one->Name() == name); });
    if (found == templates.end() || !View()) return nullptr;
    m_LastKind = (*found)->Name();
    for (std::size_t i = 0; i < m_Idle.size(); ++i) {
        if (m_Idle[i].kind != m_LastKind || !m_Idle[i].object) continue;
        Object* item = m_Idle[i].object.Get();
        m_Idle.erase(m_Idle.begin() + static_cast<std::ptrdiff_t>(i));
        item->SetActive(true);
        return item;
    }
    return &(*found)->Make(&m_View->content->Owner());
}

Object* LoopView::ItemAt(int index) const {
    const auto found = m_Shown.find(index);
    return found == m_Shown.end() ? nullptr : found->second.object.Get();
}

std::vector<Object*> LoopView::Shown() const {
    std::vector<Object*> shown;
    for (const auto& [index, item] : m_Shown) {
        if (item.object) shown.push_back(item.object.Get());
    }
    return shown;
}

float LoopView::LengthOf(int line) {
    const Vector2 cell = Cell();
    if (cell != Vector2{}) return IsVertical() ? cell.y : cell.x;
    if (m_Lengths[line] > 0) return m_Lengths[line];
    if (m_Usual <= 0 && !templates.empty() && templates[0]) {
        Object& probe = templates[0]->Make(&m_View->content->Owner());
        const Vector2 size = RectTransform::On(probe).Size();
        m_Usual = IsVertical() ? size.y : size.x;
        probe.Destroy();
    }
    return std::max(m_Usual, 1.0f);
}

float LoopView::StartOf(int line) {
    const float between = IsVertical() ? gap.y : gap.x;
    float start = padding;
    for (int i = 0; i < line; ++i) start += LengthOf(i) + between;
    return start;
}

void LoopView::Resize() {
    const int lines = static_cast<int>(m_Lengths.size());
    const float between = IsVertical() ? gap.y : gap.x;
    m_View->content->SetSize(IsVertical() ? 1 : 0, lines == 0 ? 0 : StartOf(lines) - between + padding);
}

void LoopView::Place(Object& item, int index) {
    auto& area = RectTransform::On(item);
    const Vector2 cell = Cell();
    const bool down = IsVertical();
    const float start = StartOf(RowOf(index));
    area.SetAnchors({0, 1}, {0, 1});
    if (cell != Vector2{}) area.SetSizeDelta(cell);
    const Vector2 size = area.Size(), room = m_View->content->Size();
    // Lanes stand in the middle of what room there is.
    const float step = down ? size.x + gap.x : size.y + gap.y;
    const float used = Lanes() * step - (down ? gap.x : gap.y);
    const float side = std::max(0.0f, ((down ? room.x : room.y) - used) / 2) + ColumnOf(index) * step;
    const Vector2 corner = down ? Vector2{side, start} : Vector2{start, side};
    area.SetAnchoredPosition({corner.x + size.x * area.Pivot().x, -corner.y - size.y * (1 - area.Pivot().y)});
}

/// False when its length is another one than was thought, so that all behind it has moved.
bool LoopView::Show(int index) {
    if (m_Shown.contains(index)) return true;
    Object* item = m_Provider ? m_Provider(*this, index) : nullptr;
    if (!item) {
        m_Shown[index] = {};
        return true;
    }
    m_Shown[index] = {item, m_LastKind};
    ArrangeNow(*item);
    const Vector2 size = RectTransform::On(*item).Size();
    const float before = LengthOf(RowOf(index));
    m_Lengths[RowOf(index)] = IsVertical() ? size.y : size.x;
    return Cell() != Vector2{} || m_Lengths[RowOf(index)] == before;
}

void LoopView::Arrange() {
    const bool down = IsVertical();
    const int lines = static_cast<int>(m_Lengths.size());
    for (int tries = 0; tries < 8; ++tries) {
        const float from = Moved(), to = from + Seen();
        int first = 0;
        float at = padding;
        const float between = down ? gap.y : gap.x;
        while (first < lines && at + LengthOf(first) <= from) at += LengthOf(first++) + between;
        int last = first;
        while (last < lines && at < to) at += LengthOf(last++) + between;

        const int begin = first * Lanes(), end = std::min(last * Lanes(), m_Count);
        for (auto item = m_Shown.begin(); item != m_Shown.end();) {
            if (item->first >= begin && item->first < end) {
                ++item;
                continue;
            }
            PutAway(item->second);
            item = m_Shown.erase(item);
        }
        bool asThought = true;
        for (int i = begin; i < end; ++i) asThought &= Show(i);
        if (asThought) break;
        Resize();
    }
    for (const auto& [index, item] : m_Shown) {
        if (item.object) Place(*item.object, index);
    }
    m_SeenPlace = m_View->content->AnchoredPosition();
    m_SeenSize = m_View->View().Size();
}

float LoopView::Moved() {
    const Vector2 place = View()->content->AnchoredPosition();
    return IsVertical() ? place.y : -place.x;
}

float LoopView::Seen() {
    return IsVertical() ? View()->View().Height() : View()->View().Width();
}

template <class Start>
void LoopView::MoveTo(Start start) {
    m_View->StopMovement();
    // Entries that come into sight may turn out longer than was thought.
    for (float before = -1, now = 0; before != now;) {
        before = now;
        const float length = IsVertical() ? m_View->content->Height() : m_View->content->Width();
        now = std::clamp(start(), 0.0f, std::max(length - Seen(), 0.0f));
        m_View->SetContentAnchoredPosition(IsVertical() ? Vector2{0, now} : Vector2{-now, 0});
        Arrange();
    }
}

void LoopView::ScrollTo(int index) {
    if (!View() || m_Count == 0) return;
    const int line = RowOf(std::clamp(index, 0, m_Count - 1));
    MoveTo([&] { return StartOf(line) - padding; });
}

void LoopView::Reveal(int index) {
    if (!View() || m_Count == 0) return;
    const int line = RowOf(std::clamp(index, 0, m_Count - 1));
    MoveTo([&] {
        const float start = StartOf(line), end = start + LengthOf(line);
        return std::min(std::max(Moved(), end + padding - Seen()), start - padding);
    });
}

int LoopView::FirstInSight() {
    if (!View()) return -1;
    for (const auto& [index, item] : m_Shown) {
        if (item.object && StartOf(RowOf(index)) >= Moved() - 1) return index;
    }
    return -1;
}

void LoopView::LateStep() {
    if (!m_Provider || !View()) return;
    if (m_SeenPlace == m_View->content->AnchoredPosition() && m_SeenSize == m_View->View().Size()) return;
    Arrange();
}

void LoopView::Destroyed() {
    m_Shown.clear();
    m_Idle.clear();
}

}  // namespace engine
