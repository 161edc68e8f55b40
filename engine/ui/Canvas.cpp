#include "engine/ui/Canvas.h"

#include <algorithm>
#include <utility>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Ui.h"

namespace engine {

Canvas* Canvas::Outer() const {
    return Owner().Parent() ? Owner().Parent()->GetInParents<Canvas>() : nullptr;
}

Canvas& Canvas::Topmost() {
    Canvas* at = this;
    while (Canvas* outer = at->Outer()) at = outer;
    return *at;
}

int Canvas::DrawnOrder() const {
    const Canvas* at = this;
    while (!at->ownOrder) {
        const Canvas* outer = at->Outer();
        if (!outer) break;
        at = outer;
    }
    return at->order;
}

void Canvas::Enabled() {
    engine::Get<Ui>().Add(*this);
}

void Canvas::Disabled() {
    if (auto* ui = engine::Find<Ui>()) ui->Remove(*this);
}

CanvasGroup::Sum CanvasGroup::Above(const engine::Object& object) {
    Sum sum;
    for (const engine::Object* at = &object; at; at = at->Parent()) {
        const auto* group = at->Get<CanvasGroup>();
        if (!group || !group->IsEnabled()) continue;
        sum.opacity *= group->opacity;
        sum.interactable &= group->interactable;
        sum.catchesPointer &= group->catchesPointer;
        if (group->alone) break;
    }
    return sum;
}

void CanvasScaler::Attached() {
    engine::Get<Screen>().Resized.Add(On(this, [this] { SetIdle(false); }));
    Fit();
}

void CanvasScaler::SetReference(Vector2 resolution) {
    m_Reference = resolution;
    Fit();
}

void CanvasScaler::LateStep() {
    if (engine::Get<Screen>().Version() != m_Seen) Fit();
    SetIdle(true);
}

float CanvasScaler::Scale() const {
    const Vector2 seen = engine::Get<Screen>().Units();
    return std::min(seen.x / m_Reference.x, seen.y / (LeastHeight * m_Reference.y));
}

void CanvasScaler::Fit() {
    const auto& screen = engine::Get<Screen>();
    m_Seen = screen.Version();
    const float scale = Scale();
    Owner().SetScale(Vector3{1, 1, 1} * (scale / UnitsPerWorld));
    auto& area = RectTransform::On(Owner());
    area.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    area.SetSizeDelta(screen.Units() / scale);  // it covers just what is seen
}

void ShrinkToFit::Remember(Vector2 room, Vector2 size) {
    const auto& area = RectTransform::On(Owner());
    const float anchor = Lerp(area.AnchorMin().y, area.AnchorMax().y, area.Pivot().y);
    m_Below = room.y * anchor + area.AnchoredPosition().y - size.y * area.Pivot().y;
    m_Above = room.y - m_Below - size.y;
    m_Height = size.y;
    m_Scale = Owner().Scale();
}

void ShrinkToFit::Fit() {
    auto& area = RectTransform::On(Owner());
    if (!area.Outer() || m_Height <= 0) return;
    const auto& inside = Owner().Children();
    const float needed = byContents && !inside.empty() ? RectTransform::On(*inside.front()).Height() : m_Height;
    const Vector2 seen{area.Outer()->Height(), needed};
    if (std::exchange(m_Seen, seen) == seen) return;
    const float room = seen.x - m_Above - m_Below;
    const float scale = needed > 0 ? std::clamp(room / needed, 0.1f, 1.0f) : 1;
    Owner().SetScale(m_Scale * scale);
    const float low = m_Below + (room - m_Height * scale) / 2;
    area.SetAnchors({area.AnchorMin().x, 0}, {area.AnchorMax().x, 0});
    area.SetSize(1, m_Height);
    area.SetAnchoredPosition({area.AnchoredPosition().x, low + m_Height * scale * area.Pivot().y});
}

void SafeArea::Set(const ScreenMargins& margins) {
    s_Margins = margins;
}

void SafeArea::LateStep() {
    if (m_Seen != s_Margins) Fit();
}

void SafeArea::Fit() {
    m_Seen = s_Margins;
    auto& area = RectTransform::On(Owner());
    area.SetAnchors({m_Seen.left, m_Seen.bottom}, {1 - m_Seen.right, 1 - m_Seen.top});
    area.SetOffsets({0, 0}, {0, 0});
}

}  // namespace engine
