#pragma once

#include <array>
#include <string_view>

#include "engine/math/Vector.h"

namespace engine {

/// The places of a puppet where a part hangs, from back to front.
enum class Slot { Back, RearWeapon, RearArm, FrontLeg, RearLeg, Body, Belt, Weapon, FrontArm, Head, UnderHair, Hair };
constexpr int SlotCount = static_cast<int>(Slot::Hair) + 1;

/// How a weapon is used. `Swing` is the usual one, over the shoulder and down.
enum class Hold { Swing, Shoot, Thrust, Guard, Carry, Wave };
Hold HoldOf(std::string_view flag);  ///< "shoot" …; `Swing` for any other word

/// How a puppet stands at one moment: where it has moved and how its joints are turned.
///
/// Angles are degrees, clockwise as seen on a figure that looks right; lengths are units of its drawings, y down.
struct Pose {
    Vector2 step;  ///< of the hips, from where they are when it stands
    float body = 0, head = 0, back = 0, frontArm = 0, rearArm = 0;
    float weapon = 0;  ///< from upright, not from the arm
    float frontLeg = 0, rearLeg = 0;
    float squash = 1;       ///< of the body's height
    float hat = 0;          ///< further than the head, when it swings after it
    Vector2 stretch{1, 1};  ///< of the whole figure about the ground between its feet
    float pile = 0;         ///< 1: all pins are out and the parts lie in a heap
    float hurt = 0;         ///< above 0.5 it has crosses for eyes

    /// The same moment for somebody who holds his weapon like that: a bow is held out, a shield pushed forward.
    Pose Holding(Hold hold) const;
};
Pose Lerp(const Pose& from, const Pose& to, float t);

/// Where a part's own 0 0 lies, seen from the ground between the feet, and how far it is turned.
struct PartPlace {
    Vector2 place;
    float turn = 0;
};
std::array<PartPlace, SlotCount> PlaceParts(const Pose& pose);

}  // namespace engine
