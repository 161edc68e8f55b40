#pragma once

#include <cmath>

namespace engine {

constexpr float Pi = 3.14159265358979f;

struct Vector2 {
    float x = 0, y = 0;

    /// Across (0) or up (1).
    constexpr float& operator[](int axis) { return axis == 0 ? x : y; }
    constexpr float operator[](int axis) const { return axis == 0 ? x : y; }

    constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vector2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vector2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr bool operator==(const Vector2&) const = default;
    float Length() const { return std::hypot(x, y); }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

    constexpr Vector2 XY() const { return {x, y}; }
    constexpr Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator*(Vector3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr bool operator==(const Vector3&) const = default;
    constexpr float Dot(Vector3 o) const { return x * o.x + y * o.y + z * o.z; }
    constexpr Vector3 Cross(Vector3 o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
    float Length() const { return std::sqrt(Dot(*this)); }
};

/// A rotation.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr bool operator==(const Quaternion&) const = default;
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }

    /// First the other rotation, then this one.
    constexpr Quaternion operator*(Quaternion o) const {
        return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x,
                w * o.z + x * o.y - y * o.x + z * o.w, w * o.w - x * o.x - y * o.y - z * o.z};
    }
    constexpr Vector3 operator*(Vector3 v) const {
        const Vector3 axis{x, y, z};
        const Vector3 t = axis.Cross(v) * 2;
        return v + t * w + axis.Cross(t);
    }

    /// Degrees about x, y and z; z is applied first, then x, then y.
    static Quaternion Euler(Vector3 degrees);
    Vector3 ToEuler() const;
    /// The rotation that turns the three axes into these, which stand at right angles and have length 1.
    static Quaternion FromAxes(Vector3 x, Vector3 y, Vector3 z);
    /// Between two rotations on the shorter way, t from 0 to 1.
    static Quaternion Slerp(Quaternion from, Quaternion to, float t);
};

constexpr float Lerp(float from, float to, float t) {
    return from + (to - from) * t;
}
constexpr Vector2 Lerp(Vector2 from, Vector2 to, float t) {
    return from + (to - from) * t;
}
constexpr Vector3 Lerp(Vector3 from, Vector3 to, float t) {
    return from + (to - from) * t;
}

}  // namespace engine
