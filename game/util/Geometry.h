#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/math/Affine.h"
#include "engine/scene/Object.h"

/// Numbers that go round, places on the stage and how things stand. Angles are in degrees; the ground is x and z.
namespace game::Util {

using engine::Affine;
using engine::Quaternion;
using engine::Vector2;
using engine::Vector3;

// Numbers
/// Neither NaN nor beyond a million millions.
inline bool IsSaneNumber(float f) {
    return std::abs(f) <= 1e12f;
}
inline void ReverseByte(std::vector<std::uint8_t>& bytes) {
    std::ranges::reverse(bytes);
}
/// From one range to another; it may lie outside of both.
constexpr float Remap(float value, float from1, float to1, float from2, float to2) {
    return (value - from1) / (to1 - from1) * (to2 - from2) + from2;
}

// Numbers that begin anew after each `period`, as hours and angles do. It can't be 0.
/// What is left of it, never negative.
template <class T>
T Mod(T x, std::type_identity_t<T> period = 1) {
    T rest;
    if constexpr (std::is_integral_v<T>) {
        rest = x % period;
    } else {
        rest = std::fmod(x, period);
    }
    return rest < 0 ? rest + period : rest;
}
/// How far it is from `low` up to `high`. With `skipWrap` both lie in the first period already.
template <class T>
T CyclicDiff(T high, std::type_identity_t<T> low, std::type_identity_t<T> period = 1, bool skipWrap = false) {
    if (!skipWrap) high = Mod(high, period), low = Mod(low, period);
    return low <= high ? high - low : high + period - low;
}
/// Whoever goes up from `reference` meets `compared` first.
template <class T>
bool CyclicIsLower(T compared, std::type_identity_t<T> comparedTo, std::type_identity_t<T> reference,
                   std::type_identity_t<T> period = 1) {
    const auto way = [&](T to) { return to < reference ? to - reference + period : to - reference; };
    return way(Mod(compared, period)) < way(Mod(comparedTo, period));
}
/// Between them on the shorter way.
float CyclicLerp(float a, float b, float t, float period);

// Directions
/// No longer than that.
Vector3 Clamp(Vector3 v, float length);
Vector3 ProjectOntoPlane(Vector3 v, Vector3 normal);
/// As high as the reference, seen along `up`.
Vector3 SetHeight(Vector3 v, Vector3 reference, Vector3 up);
constexpr Vector3 GetHighest(Vector3 a, Vector3 b, Vector3 upVector) {
    return a.Dot(upVector) >= b.Dot(upVector) ? a : b;
}
constexpr Vector3 GetLowest(Vector3 a, Vector3 b, Vector3 upVector) {
    return a.Dot(upVector) <= b.Dot(upVector) ? a : b;
}
// A step towards `to`, no larger than that angle or length
Vector3 ConstantSlerp(Vector3 from, Vector3 to, float angle);
Quaternion ConstantSlerp(Quaternion from, Quaternion to, float angle);
inline Vector3 ConstantLerp(Vector3 from, Vector3 to, float length) {
    return from + Clamp(to - from, length);
}
/// On the curve from `a` to `d` that b and c bend; t from 0 to 1.
Vector3 Bezier(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t);
/// Where a line meets a sphere, in lengths of its direction, the nearer one first. Nothing when it misses.
std::optional<std::pair<float, float>> GetLineSphereIntersections(Vector3 lineStart, Vector3 lineDir,
                                                                  Vector3 sphereCenter, float sphereRadius);

// How things stand
constexpr Affine CreateMatrix(Vector3 right, Vector3 up, Vector3 forward, Vector3 position) {
    return {right, up, forward, position};
}
constexpr Affine CreateMatrixPosition(Vector3 p) {
    return {.place = p};
}
constexpr Affine MatrixFromQuaternionPosition(Quaternion q, Vector3 p) {
    return Affine::From(p, q, {1, 1, 1});
}
constexpr Affine MatrixFromQuaternion(Quaternion q) {
    return MatrixFromQuaternionPosition(q, {});
}
inline Quaternion QuaternionFromMatrix(const Affine& m) {
    return Quaternion::FromAxes(m.x, m.y, m.z);
}
constexpr void TranslateMatrix(Affine& m, Vector3 p) {
    m.place = m.place + p;
}
/// Between two of them, t from 0 to 1: turned on the shorter way, moved on the straight one.
Affine MatrixSlerp(const Affine& a, const Affine& b, float t);
/// How an object stands, seen from another one.
inline Affine RelativeMatrix(const engine::Object& t, const engine::Object& relativeTo) {
    return relativeTo.World().Inverse() * t.World();
}
constexpr Vector3 TransformVector(const Affine& m, Vector3 v) {
    return m.Direction(v);
}
inline Vector3 TransformVector(const engine::Object& t, Vector3 v) {
    return t.World().Direction(v);
}
/// Turns and places an object within its parent.
void TransformFromMatrix(const Affine& matrix, engine::Object& trans);

// Distances
constexpr float GetSqrMagnitude(float x, float y, float z = 0) {
    return x * x + y * y + z * z;
}
constexpr float GetSqrDistance(Vector3 src, Vector3 target) {
    return (target - src).Dot(target - src);
}
inline float GetDistance(Vector3 src, Vector3 target) {
    return std::sqrt(GetSqrDistance(src, target));
}
// Over the ground
constexpr float Get2DSqrDistance(float x1, float z1, float x2, float z2) {
    return GetSqrMagnitude(x2 - x1, z2 - z1);
}
constexpr float Get2DSqrDistance(Vector3 pos1, Vector3 pos2) {
    return Get2DSqrDistance(pos1.x, pos1.z, pos2.x, pos2.z);
}
inline float Get2DDistance(float x1, float z1, float x2, float z2) {
    return std::sqrt(Get2DSqrDistance(x1, z1, x2, z2));
}
inline float Get2DDistance(Vector3 pos1, Vector3 pos2) {
    return std::sqrt(Get2DSqrDistance(pos1, pos2));
}

// Places
constexpr Vector2 GetVector2(Vector3 src) {
    return {src.x, src.z};
}
constexpr Vector3 GetForwardPos(Vector3 src, Vector3 forward, float forwarddis) {
    return src + forward * forwarddis;
}
/// Over the ground towards the target, the shorter the steeper the way there; nothing when it is here.
Vector3 GetDirection(Vector3 src, Vector3 target);
/// So far from `start` towards `end`; `start` when they are one.
Vector3 GetBetweenPointFromStart(Vector3 start, Vector3 end, float distance);
Vector2 GetBetweenPointFromStartVector2D(Vector3 start, Vector3 end, float distance);
Vector2 GetTransSurroundPosByRadius(Vector3 center, float radius, float angle);
// By chance
/// Within a circle around nothing.
Vector3 GetRandomCircleVector3(float dis);
/// On a quarter of that circle, and 1 high.
Vector3 GetRandom2dSphereVector3(float dis);
Vector2 GetVec2SurroundPosByRadius(Vector2 center, float radius);
inline Vector2 GetTransRandomPosByRadius(Vector3 center, float radius) {
    return GetVec2SurroundPosByRadius(GetVector2(center), radius);
}

}  // namespace game::Util
