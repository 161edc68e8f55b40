#include "ui/toolkit/looks/GuideMask.h"

#include <cmath>

#include "engine/core/Application.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Ui.h"

namespace toolkit {

using engine::Vector2;
using engine::Vector3;
using engine::Vector4;

void GuideMask::Created() {
    _Mask = Owner().Get<engine::Graphic>();
    _materia = std::make_shared<engine::Material>(engine::Effect::Hole, "GuideMask");
    _materia->accent = engine::Color::Hex(0xF2B33D);
    _materia->SetFloat("_Margin", 16);
    _materia->SetFloat("_Line", 6);
    if (_Mask) _Mask->material = _materia;
}

void GuideMask::CloseIn(Shape shape, Vector4 from, Vector4 to) {
    m_Closing.Kill();
    _materia->SetFloat("_MaskType", static_cast<float>(shape));
    _materia->SetVector("_Origin", from);
    // By the same share in each moment: a hole a hundred times as large would let the light in for long.
    const auto between = [](float wide, float narrow, float part) {
        return narrow > 0 ? narrow * std::pow(wide / narrow, 1 - part) : 0;
    };
    const auto show = [material = _materia, from, to, between](float part) {
        material->SetVector("_Origin", {to.x, to.y, between(from.z, to.z, part), between(from.w, to.w, part)});
    };
    m_Closing = engine::Tween::Value(this, 0.0f, 1.0f, 0.5f, show).Ease(engine::Ease::OutExpo).Unscaled();
}

void GuideMask::CreateRectangleMask(Vector2 pos, Vector2 size) {
    CloseIn(Shape::Rectangle, {pos.x, pos.y, size.x * 100, size.y * 100}, {pos.x, pos.y, size.x, size.y});
}

void GuideMask::CreateCircleRectangleMask(Vector2 pos, Vector2 size, float raid) {
    _materia->SetFloat("_Raid", raid);
    CloseIn(Shape::RoundedRectangle, {pos.x, pos.y, size.x * 100, size.y * 100}, {pos.x, pos.y, size.x, size.y});
}

void GuideMask::CreateCircleMask(Vector3 pos, float rad, Vector3 pos1, float rad1) {
    _materia->SetVector("_TopOri", {pos1.x, pos1.y, rad1, 0});
    CloseIn(Shape::Circle, {pos.x, pos.y, 1000, 0}, {pos.x, pos.y, rad, 0});
}

void GuideMask::ResetMask() {
    m_Closing.Kill();
    _materia->SetFloat("_MaskType", static_cast<float>(Shape::Circle));
    _materia->SetVector("_Origin", {});
    _materia->SetVector("_TopOri", {});
}

bool GuideMask::IsRaycastLocationValid(Vector2 sp, const engine::Camera& eventCamera) const {
    if (!target) return true;
    const auto point = eventCamera.View().OnPlane(sp, target->Owner().World());
    return !point || !target->Local().Contains(*point);
}

bool GuideMask::Accepts(Vector2 screen, Vector2 local) const {
    const engine::Camera* camera = target ? engine::Get<engine::Ui>().CameraOf(target->Owner()) : nullptr;
    return !camera || IsRaycastLocationValid(screen, *camera);
}

static const engine::PlainParts<GuideMask> Known;

}  // namespace toolkit
