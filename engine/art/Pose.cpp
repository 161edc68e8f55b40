#include "engine/art/Pose.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float HipHeight = 28;

/// Clockwise, y down.
Vector2 Turned(Vector2 v, float degrees) {
    const float a = degrees * Pi / 180, c = std::cos(a), s = std::sin(a);
    return {v.x * c - v.y * s, v.x * s + v.y * c};
}

/// Where the parts end up when the pins pop out.
constexpr std::array<PartPlace, SlotCount> Heap = {{
    {{-30, -16}, 64},   // back
    {{-70, -8}, 84},    // what the rear hand held
    {{-56, -10}, 80},   // rear arm
    {{50, -8}, 84},     // front leg
    {{-16, -8}, -84},   // rear leg
    {{0, -14}, 80},     // body
    {{4, -12}, 80},     // belt
    {{64, -14}, 74},    // weapon
    {{26, -10}, 96},    // front arm
    {{-46, -34}, -24},  // head
    {{-46, -34}, -24},  // under the hat
    {{14, -62}, 28},    // hat
}};

}  // namespace

Hold HoldOf(std::string_view flag) {
    if (flag == "shoot") return Hold::Shoot;
    if (flag == "thrust") return Hold::Thrust;
    if (flag == "guard") return Hold::Guard;
    if (flag == "carry") return Hold::Carry;
    if (flag == "wave") return Hold::Wave;
    return Hold::Swing;
}

Pose Pose::Holding(Hold hold) const {
    Pose held = *this;
    const bool windingUp = frontArm < -120;
    switch (hold) {
        case Hold::Swing:
            break;
        case Hold::Shoot:
        case Hold::Thrust:
            held.weapon *= std::abs(weapon) > 35 ? 0.12f : 0.4f;
            held.frontArm = windingUp ? -58 : std::min(frontArm, -80.0f);
            break;
        case Hold::Guard:
            held.weapon *= 0.1f;
            held.frontArm = windingUp ? -20 : std::min(frontArm, -62.0f);
            break;
        case Hold::Carry:
            held.weapon *= 0.2f;
            held.frontArm = windingUp ? -24 : std::min(frontArm, -74.0f);
            break;
        case Hold::Wave:
            held.weapon = windingUp ? 78 : weapon * 0.5f + 8;
            held.frontArm = windingUp ? -52 : std::min(frontArm, -75.0f);
            break;
    }
    return held;
}

Pose Lerp(const Pose& a, const Pose& b, float t) {
    Pose between;
    between.step = Lerp(a.step, b.step, t);
    between.stretch = Lerp(a.stretch, b.stretch, t);
    for (const auto member : {&Pose::body, &Pose::head, &Pose::back, &Pose::frontArm, &Pose::rearArm, &Pose::weapon,
                              &Pose::frontLeg, &Pose::rearLeg, &Pose::squash, &Pose::hat, &Pose::pile, &Pose::hurt}) {
        between.*member = Lerp(a.*member, b.*member, t);
    }
    return between;
}

std::array<PartPlace, SlotCount> PlaceParts(const Pose& pose) {
    const Vector2 hips = Vector2{0, -HipHeight} + pose.step;
    const auto onBody = [&](float x, float y) { return hips + Turned({x, y * pose.squash}, pose.body); };
    std::array<PartPlace, SlotCount> parts;
    const auto at = [&](Slot slot) -> PartPlace& { return parts[static_cast<int>(slot)]; };

    at(Slot::Back) = {onBody(-8, -28), pose.body + pose.back};
    at(Slot::RearArm) = {onBody(-20, -36), pose.body + pose.rearArm};
    at(Slot::FrontLeg) = {hips + Vector2{12, 0}, pose.frontLeg};
    at(Slot::RearLeg) = {hips + Vector2{-13, 0}, pose.rearLeg};
    at(Slot::Body) = at(Slot::Belt) = {hips, pose.body};
    at(Slot::FrontArm) = {onBody(19, -36), pose.body + pose.frontArm};
    constexpr Vector2 hand{0, 27};
    const auto inHand = [&](Slot arm) { return at(arm).place + Turned(hand, at(arm).turn); };
    at(Slot::Weapon) = {inHand(Slot::FrontArm), pose.body + pose.weapon};
    at(Slot::RearWeapon) = {inHand(Slot::RearArm), pose.body - pose.weapon * 0.5f};
    at(Slot::Head) = at(Slot::UnderHair) = {onBody(0, -42), pose.body * 0.5f + pose.head};
    at(Slot::Hair) = {at(Slot::Head).place, at(Slot::Head).turn + pose.hat};

    if (pose.pile > 0) {
        // They pop up a little before they fall.
        const float hop = std::sin(std::min(pose.pile, 1.0f) * Pi) * 16;
        for (int i = 0; i < SlotCount; ++i) {
            parts[i].place = Lerp(parts[i].place, Heap[i].place, pose.pile) - Vector2{0, hop};
            parts[i].turn = Lerp(parts[i].turn, Heap[i].turn, pose.pile);
        }
    }
    return parts;
}

}  // namespace engine
