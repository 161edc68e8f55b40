#include "engine/draw/View.h"

#include <cmath>

namespace engine {

namespace {

float HalfHeightAt(const View& view, float distance) {
    return view.perspective ? distance * std::tan(view.fieldOfView * Pi / 360) : view.size;
}

}  // namespace

float View::DistanceFor(float size, float fieldOfView) {
    return size / std::tan(fieldOfView * Pi / 360);
}

std::array<float, 16> View::Matrix() const {
    const Vector3 right = rotation * Vector3{1, 0, 0}, up = rotation * Vector3{0, 1, 0}, ahead = Forward();
    // From the world to the eye, then to the card's cube. The near side is -1, the far side 1.
    const float half = perspective ? std::tan(fieldOfView * Pi / 360) : size;
    const Vector3 x = right / (half * Aspect()), y = up / half;
    const float depthScale = perspective ? (far + near) / (far - near) : 2 / (far - near);
    const float depthStart = perspective ? -2 * far * near / (far - near) : -(far + near) / (far - near);
    const Vector3 z = ahead * depthScale, w = perspective ? ahead : Vector3{};
    return {x.x,
            y.x,
            z.x,
            w.x,
            x.y,
            y.y,
            z.y,
            w.y,
            x.z,
            y.z,
            z.z,
            w.z,
            -x.Dot(place),
            -y.Dot(place),
            depthStart - z.Dot(place),
            perspective ? -w.Dot(place) : 1};
}

float View::PixelsPerWorld() const {
    const float half = HalfHeightAt(*this, std::abs(place.z));
    return half > 0 ? pixels.y / (2 * half) : UnitsPerWorld;
}

Vector3 View::ToScreen(Vector3 world) const {
    const Vector3 seen = rotation.Inverse() * (world - place);
    const float half = HalfHeightAt(*this, seen.z);
    if (half == 0) return {0, 0, seen.z};
    return {(seen.x / (half * Aspect()) + 1) * pixels.x / 2, (seen.y / half + 1) * pixels.y / 2, seen.z};
}

Vector3 View::ToWorld(Vector3 screen) const {
    const float half = HalfHeightAt(*this, screen.z);
    const Vector3 seen{(screen.x * 2 / pixels.x - 1) * half * Aspect(), (screen.y * 2 / pixels.y - 1) * half, screen.z};
    return place + rotation * seen;
}

Vector2 View::ToViewport(Vector3 world) const {
    const Vector3 screen = ToScreen(world);
    return {screen.x / pixels.x, screen.y / pixels.y};
}

Ray View::Behind(Vector2 screen) const {
    const Vector3 start = ToWorld({screen.x, screen.y, 0});
    return {start, ToWorld({screen.x, screen.y, 1}) - start};
}

std::optional<Vector2> Ray::OnPlane(const Affine& plane) const {
    const Vector3 normal = plane.x.Cross(plane.y);
    const float slope = normal.Dot(direction);
    if (std::abs(slope) < 1e-5f * normal.Length() || normal.Length() == 0) return {};
    const float distance = normal.Dot(plane.place - start) / slope;
    if (distance < 0) return {};
    // Only x and y count: a scale of 0 along z must not spoil the way back.
    const Vector3 hit = start + direction * distance - plane.place;
    const float xx = plane.x.Dot(plane.x), xy = plane.x.Dot(plane.y), yy = plane.y.Dot(plane.y);
    const float hx = hit.Dot(plane.x), hy = hit.Dot(plane.y), area = xx * yy - xy * xy;
    return Vector2{(hx * yy - hy * xy) / area, (hy * xx - hx * xy) / area};
}

}  // namespace engine
