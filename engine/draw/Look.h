#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Value.h"
#include "engine/math/Color.h"

namespace engine {

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;
    constexpr bool operator==(const Vector4&) const = default;
};

/// How a picture is changed while it is drawn. `amount` is how much of it, from 0 (as it is) to 1, `accent` its colour.
enum class Effect {
    Plain,
    Grey,        ///< without its colours
    Outline,     ///< a line of the accent's colour around it; amount 1 is 8 pixels of the texture
    Dissolve,    ///< eaten away in spots with a burning edge; gone at 1
    Flash,       ///< towards the accent's colour: white for a hit
    Hologram,    ///< printed in the accent's colour alone, with moving lines
    Silhouette,  ///< its outline filled with the accent's colour, nothing of the picture
    Shine,       ///< a bright band that crosses it; amount is how far it has come
    Hole,        ///< a dark screen with a hole: see `Material`
    Ring,        ///< a bright ring that grows from the centre; amount is its radius
};
constexpr int EffectCount = static_cast<int>(Effect::Ring) + 1;

enum class Blend { Normal, Add, Multiply };

/// An effect with values that can be set and tweened by name. Several pictures can share one.
///
/// Every material knows "_Alpha" (opacity, 1), "_Amount" and "_GlowGlobal" (adds light). `Effect::Hole` knows
/// "_MaskType" (0 circles, 1 rectangle, 2 rounded rectangle), "_Origin" (centre x, y, then radius and 0, or width and
/// height), "_TopOri" (a second circle) and "_Raid" (corner radius), in UI units from the centre of the picture's
/// rectangle. The hole may be wider by a "_Margin" on all sides and have a "_Line" of that width around it, in the
/// accent's colour. A radius of 0 is no hole. `Effect::Ring` takes its amount from "_WaveDistanceFromCenter". Other
/// names are kept and change nothing.
class Material : public Shared {
public:
    explicit Material(Effect effect = Effect::Plain, std::string name = {}) : name(std::move(name)), effect(effect) {}

    std::string name;
    Effect effect;
    Blend blend = Blend::Normal;
    Color accent;

    /// 0 when it was never set, but 1 for "_Alpha".
    float Float(std::string_view property) const { return Vector(property).x; }
    void SetFloat(std::string_view property, float value) { SetVector(property, {value, 0, 0, 0}); }
    Vector4 Vector(std::string_view property) const;
    void SetVector(std::string_view property, Vector4 value);

private:
    std::vector<std::pair<std::string, Vector4>> m_Values;
};

/// Everything about the colours of one thing that is drawn.
struct Look {
    Color tint;  ///< multiplies the picture; its `a` is the opacity
    Effect effect = Effect::Plain;
    float amount = 1;
    Color accent;
    Blend blend = Blend::Normal;
    float glow = 0;  ///< light added on top, for all effects
    /// Values of `Effect::Hole`: kind, corner radius, margin and line; first shape; second circle.
    std::array<Vector4, 3> values{};

    Look() = default;
    Look(Color tint) : tint(tint) {}
    Look(Color tint, Effect effect, float amount = 1, Color accent = {})
        : tint(tint), effect(effect), amount(amount), accent(accent) {}
    Look(Color tint, const Material& material);

    Look Faded(float opacity) const {
        Look faded = *this;
        faded.tint.a *= opacity;
        return faded;
    }
};

}  // namespace engine
