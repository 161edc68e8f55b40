#pragma once

#include "engine/math/Vector.h"

namespace engine {

/// Where something stands, how it is turned and how large it is, as one map of points: x·X + y·Y + z·Z + place.
struct Affine {
    Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, place;

    constexpr bool operator==(const Affine&) const = default;

    static constexpr Affine From(Vector3 place, Quaternion rotation, Vector3 scale) {
        return {rotation * Vector3{scale.x, 0, 0}, rotation * Vector3{0, scale.y, 0}, rotation * Vector3{0, 0, scale.z},
                place};
    }

    constexpr Vector3 Direction(Vector3 v) const { return x * v.x + y * v.y + z * v.z; }
    constexpr Vector3 Point(Vector3 p) const { return Direction(p) + place; }

    /// First the inner map, then this one.
    constexpr Affine operator*(const Affine& inner) const {
        return {Direction(inner.x), Direction(inner.y), Direction(inner.z), Point(inner.place)};
    }

    /// The way back. A flattened map (scale 0) has none and gives one that sends everything to the origin.
    constexpr Affine Inverse() const {
        const float volume = x.Dot(y.Cross(z));
        const float f = volume == 0 ? 0 : 1 / volume;
        const Vector3 a = y.Cross(z) * f, b = z.Cross(x) * f, c = x.Cross(y) * f;
        Affine back{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
        back.place = -back.Direction(place);
        return back;
    }
};

}  // namespace engine
