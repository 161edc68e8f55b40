#pragma once

#include <array>
#include <optional>

#include "engine/math/Affine.h"
#include "engine/math/Rect.h"

namespace engine {

/// UI units in a world unit.
constexpr float UnitsPerWorld = 100;

/// What lies behind a point of the screen: a line into the world.
struct Ray {
    Vector3 start, direction;

    /// Where it meets the plane of a rectangle, in the rectangle's own units; nothing when it looks past it.
    std::optional<Vector2> OnPlane(const Affine& plane) const;
};

/// How a part of the world is seen on a screen or a texture: pure arithmetic, valid with and without a window.
///
/// It looks along its own z axis, so smaller z is nearer. Screen points are pixels from the lower left corner; their z
/// is the distance in front of the eye, in world units.
struct View {
    Vector3 place{0, 0, -10};
    Quaternion rotation;
    bool perspective = false;
    float size = 5.4f;       ///< half the height that is seen, in world units (flat view)
    float fieldOfView = 60;  ///< from bottom to top in degrees (perspective)
    float near = 0.3f, far = 1000;
    Vector2 pixels{1920, 1080};

    float Aspect() const { return pixels.x / pixels.y; }
    Vector3 Forward() const { return rotation * Vector3{0, 0, 1}; }

    /// Column by column, as the graphics card wants it.
    std::array<float, 16> Matrix() const;

    /// How many pixels show a world unit at depth 0.
    float PixelsPerWorld() const;

    Vector3 ToScreen(Vector3 world) const;
    Vector3 ToWorld(Vector3 screen) const;
    /// 0, 0 at the lower left, 1, 1 at the upper right.
    Vector2 ToViewport(Vector3 world) const;
    Ray Behind(Vector2 screen) const;
    std::optional<Vector2> OnPlane(Vector2 screen, const Affine& plane) const { return Behind(screen).OnPlane(plane); }

    /// The distance at which a perspective view shows that half height.
    static float DistanceFor(float size, float fieldOfView);
};

}  // namespace engine
