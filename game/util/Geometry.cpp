#include "game/util/Geometry.h"

#include <limits>

#include "engine/core/Random.h"

namespace game {

using engine::Affine;
using engine::Quaternion;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float Radians = engine::Pi / 180;
constexpr float Nowhere = 1e-5f;  // a way that leads nowhere

engine::Random& Chance() {
    return engine::RandomOf(engine::RandomStream::General);
}

/// How large a part of the way from one to the other such a step is.
float Share(float angle, float between) {
    return between > angle ? angle / between : 1;
}

/// The nearest of them on the straight line through `along`; nothing for a line without a direction.
Vector3 OnLine(Vector3 v, Vector3 along) {
    const float length = along.Dot(along);
    return length < std::numeric_limits<float>::min() ? Vector3{} : along * (v.Dot(along) / length);
}

}  // namespace

float Util::CyclicLerp(float a, float b, float t, float period) {
    if (std::abs(b - a) <= period / 2) return engine::Lerp(a, b, t);
    (b < a ? a : b) -= period;
    return Mod(engine::Lerp(a, b, t), period);
}

Vector3 Util::Clamp(Vector3 v, float length) {
    const float own = v.Length();
    return own > length ? v * (length / own) : v;
}

Vector3 Util::ProjectOntoPlane(Vector3 v, Vector3 normal) {
    return v - OnLine(v, normal);
}

Vector3 Util::SetHeight(Vector3 v, Vector3 reference, Vector3 up) {
    return ProjectOntoPlane(v, up) + OnLine(reference, up);
}

Vector3 Util::ConstantSlerp(Vector3 from, Vector3 to, float angle) {
    const float ofFrom = from.Length(), ofTo = to.Length(), both = ofFrom * ofTo;
    if (both < 1e-15f) return to;
    const float between = std::acos(std::clamp(from.Dot(to) / both, -1.0f, 1.0f)) / Radians;
    const float t = Share(angle, between), length = engine::Lerp(ofFrom, ofTo, t);
    Vector3 side = ProjectOntoPlane(to, from);
    if (side.Length() < Nowhere * ofTo) {
        if (between < 90) return engine::Lerp(from, to, t);
        // Straight back: any way round will do.
        side = from.Cross(std::abs(from.x) < std::abs(from.y) ? Vector3{1, 0, 0} : Vector3{0, 1, 0});
    }
    const float turned = between * t * Radians;
    return (from / ofFrom * std::cos(turned) + side / side.Length() * std::sin(turned)) * length;
}

Quaternion Util::ConstantSlerp(Quaternion from, Quaternion to, float angle) {
    const float cosine = std::abs(from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w);
    const float between = cosine > 0.999999f ? 0 : 2 * std::acos(cosine) / Radians;
    return Quaternion::Slerp(from, to, Share(angle, between));
}

Vector3 Util::Bezier(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    const Vector3 middle = engine::Lerp(b, c, t);
    return engine::Lerp(engine::Lerp(engine::Lerp(a, b, t), middle, t), engine::Lerp(middle, engine::Lerp(c, d, t), t),
                        t);
}

std::optional<std::pair<float, float>> Util::GetLineSphereIntersections(Vector3 lineStart, Vector3 lineDir,
                                                                        Vector3 sphereCenter, float sphereRadius) {
    const Vector3 way = lineStart - sphereCenter;
    const float a = lineDir.Dot(lineDir), b = way.Dot(lineDir), c = way.Dot(way) - sphereRadius * sphereRadius;
    const float discriminant = b * b - a * c;
    if (discriminant < 0 || a == 0) return std::nullopt;
    const float half = std::sqrt(discriminant);
    return std::pair{(-b - half) / a, (-b + half) / a};
}

Affine Util::MatrixSlerp(const Affine& a, const Affine& b, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    return MatrixFromQuaternionPosition(Quaternion::Slerp(QuaternionFromMatrix(a), QuaternionFromMatrix(b), t),
                                        engine::Lerp(a.place, b.place, t));
}

void Util::TransformFromMatrix(const Affine& matrix, engine::Object& trans) {
    trans.SetRotation(QuaternionFromMatrix(matrix));
    trans.SetPosition(matrix.place);
}

Vector3 Util::GetDirection(Vector3 src, Vector3 target) {
    const float distance = GetDistance(src, target);
    if (distance <= Nowhere) return {};
    return Vector3{target.x - src.x, 0, target.z - src.z} / distance;
}

Vector3 Util::GetBetweenPointFromStart(Vector3 start, Vector3 end, float distance) {
    const float whole = GetDistance(start, end);
    return whole <= Nowhere ? start : engine::Lerp(start, end, distance / whole);
}

Vector2 Util::GetBetweenPointFromStartVector2D(Vector3 start, Vector3 end, float distance) {
    start.y = end.y = 0;
    return GetVector2(GetBetweenPointFromStart(start, end, distance));
}

Vector2 Util::GetTransSurroundPosByRadius(Vector3 center, float radius, float angle) {
    return GetVector2(center) + Vector2{std::cos(angle * Radians), std::sin(angle * Radians)} * radius;
}

Vector3 Util::GetRandomCircleVector3(float dis) {
    const Vector2 place = GetVec2SurroundPosByRadius({}, dis);
    return {place.x, 0, place.y};
}

Vector3 Util::GetRandom2dSphereVector3(float dis) {
    const float x = Chance().Range(0.0f, 1.0f);
    return {x * dis, 1, std::sqrt(1 - x * x) * dis};
}

Vector2 Util::GetVec2SurroundPosByRadius(Vector2 center, float radius) {
    return center + Chance().InsideDisc() * radius;
}

}  // namespace game
