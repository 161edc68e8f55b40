#include "ui/toolkit/looks/FlyAnimComp.h"

#include <algorithm>

#include "engine/ui/Parts.h"
#include "engine/ui/Picture.h"
#include "runtime/sound/SoundManager.h"

namespace toolkit {

using engine::Object;
using engine::RectTransform;
using engine::Ref;
using engine::Task;
using engine::Tween;
using engine::Vector2;
using engine::Vector3;

static const engine::Part<FlyAnimComp> Known("FlyAnimComp", [](auto& part) {
    using Fly = FlyAnimComp;
    part("m_StartTf", &Fly::m_StartTf)("m_EndTf", &Fly::m_EndTf)("m_ItemGenerator", &Fly::m_ItemGenerator);
    part("m_Duration", &Fly::m_Duration)("m_Interval", &Fly::m_Interval)("controlPointHeight",
                                                                         &Fly::controlPointHeight);
});

Task<> FlyAnimComp::Play(int itemCount, ItemGenerator::Setup setupItemFunc) {
    constexpr int Shuffle = 20005;
    runtime::SoundManager::PlaySound(Shuffle);
    _setupItemFunc = std::move(setupItemFunc);
    ItemGenerator::Setup setup = [this](Ref<Object> item, int index) { return SetupItem(std::move(item), index); };
    const engine::Scope::Use inside(WhileAlive());
    return m_ItemGenerator->Excute(std::move(setup), itemCount);
}

Task<> FlyAnimComp::SetupItem(Ref<Object> item, int index) {
    item->SetWorldPosition(m_StartTf->WorldPosition());
    if (auto* picture = item->Get<engine::Picture>()) picture->Show(CardBack());
    const Vector3 scale = m_ItemGenerator->GetScale(*m_StartTf);
    item->SetScale(scale);
    if (_setupItemFunc) co_await _setupItemFunc(item, index);
    co_await engine::Delay(index * m_Interval);

    const Vector2 start = RectTransform::On(*m_StartTf).Size(), end = RectTransform::On(*m_EndTf).Size();
    const float fit = std::min(end.x / start.x, end.y / start.y);
    const Tween grows = Tween::Scale(item, fit * scale.x, m_Duration).Ease(m_ScaleCurve);
    const Tween flies = MoveAlongBezierCurve(*item);
    co_await grows;
    co_await flies;
    if (item) item->SetActive(false);
}

/// Through a point beside the middle of the way, to the right of who flies it.
Tween FlyAnimComp::MoveAlongBezierCurve(Object& item) const {
    const Vector3 from = m_ItemGenerator->GetLocalPosInParent(*m_StartTf);
    const Vector3 to = m_ItemGenerator->GetLocalPosInParent(*m_EndTf);
    const Vector3 way = to - from;
    const float length = way.Length();
    Vector3 side;
    if (length > 0.00001f) side = Vector3{way.y, -way.x, 0} / length;
    if (const float flat = side.Length(); flat > 0.00001f) side = side / flat;
    return Tween::Path(item, {(from + to) / 2 + side * controlPointHeight, to}, m_Duration);
}

}  // namespace toolkit
