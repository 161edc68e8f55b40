#include "engine/math/Vector.h"

#include <algorithm>

namespace engine {

Quaternion Quaternion::Euler(Vector3 degrees) {
    const Vector3 half = degrees * (Pi / 360);
    const Quaternion x{std::sin(half.x), 0, 0, std::cos(half.x)};
    const Quaternion y{0, std::sin(half.y), 0, std::cos(half.y)};
    const Quaternion z{0, 0, std::sin(half.z), std::cos(half.z)};
    return y * x * z;
}

Vector3 Quaternion::ToEuler() const {
    const float sine = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    const float toDegrees = 180 / Pi;
    if (std::abs(sine) > 0.99999f) {  // straight up or down: y and z turn about the same axis
        return {std::copysign(90.0f, sine), 2 * std::atan2(y, w) * toDegrees, 0};
    }
    return {std::asin(sine) * toDegrees, std::atan2(2 * (w * y + z * x), 1 - 2 * (x * x + y * y)) * toDegrees,
            std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * toDegrees};
}

Quaternion Quaternion::FromAxes(Vector3 x, Vector3 y, Vector3 z) {
    // The largest part comes from the diagonal, the others from what the rotation moves off it: so none loses digits.
    const float ofX = 1 + x.x - y.y - z.z, ofY = 1 - x.x + y.y - z.z, ofZ = 1 - x.x - y.y + z.z,
                ofW = 1 + x.x + y.y + z.z;
    const float most = std::max({ofX, ofY, ofZ, ofW}), f = 0.5f / std::sqrt(most);
    if (most == ofW) return {(y.z - z.y) * f, (z.x - x.z) * f, (x.y - y.x) * f, most * f};
    if (most == ofX) return {most * f, (x.y + y.x) * f, (z.x + x.z) * f, (y.z - z.y) * f};
    if (most == ofY) return {(x.y + y.x) * f, most * f, (y.z + z.y) * f, (z.x - x.z) * f};
    return {(z.x + x.z) * f, (y.z + z.y) * f, most * f, (x.y - y.x) * f};
}

Quaternion Quaternion::Slerp(Quaternion from, Quaternion to, float t) {
    float cosine = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w;
    const float sign = cosine < 0 ? -1.0f : 1.0f;
    cosine *= sign;
    float a = 1 - t, b = t;
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine), sine = std::sin(angle);
        a = std::sin(a * angle) / sine;
        b = std::sin(b * angle) / sine;
    }
    b *= sign;
    const Quaternion mixed{a * from.x + b * to.x, a * from.y + b * to.y, a * from.z + b * to.z, a * from.w + b * to.w};
    const float length = std::sqrt(mixed.x * mixed.x + mixed.y * mixed.y + mixed.z * mixed.z + mixed.w * mixed.w);
    return {mixed.x / length, mixed.y / length, mixed.z / length, mixed.w / length};
}

}  // namespace engine
