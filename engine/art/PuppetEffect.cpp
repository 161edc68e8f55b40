/*
 * Turns a named clip and a moment in it into the cover its puppet is drawn with. Two controllers
 * with the same clips list what can be played; `Show` works out the cover afresh from clip and
 * time and hands it over whole. Nothing is carried from one call to the next, so moments can come
 * in any order. The lengths in the clip table and the times in `Show` belong together and must be
 * changed together.
 */
#include "engine/art/PuppetEffect.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/Animator.h"
#include "engine/scene/Object.h"

namespace engine {
namespace {

struct EffectClip {
    std::string_view name;
    float length;
    bool loops, stays;
};
// Whoever plays one of these waits a fixed time for it, so the lengths only fill it.
constexpr EffectClip Clips[] = {
    {"none", 1, true, false},        {"hit", 0.36f, false, false},     {"impact", 0.4f, false, false},
    {"dissapper", 1, false, true},   {"undissapper", 1, false, false}, {"death", 0.3f, false, true},
    {"hologram", 1.6f, true, false}, {"dark", 1, true, false},         {"select", 0.8f, true, false},
    {"enemyskin", 1, true, false},
};

constexpr Color Warm = Color::Hex(0xF2B33D), Cool = Color::Hex(0x6CC5D6), Burnt = Color::Hex(0xF2B33D);

std::shared_ptr<const AnimationController> MakeController(std::string name) {
    auto controller = std::make_shared<AnimationController>();
    controller->name = std::move(name);
    for (const EffectClip& known : Clips) {
        AnimationClip clip;
        clip.name = known.name;
        clip.length = known.length;
        clip.loops = known.loops;
        clip.stays = known.stays;
        controller->clips.push_back(std::move(clip));
    }
    // The first entry of the table is the idle one, so "none" has to stay in front.
    controller->idle = Clips[0].name;
    return controller;
}

}  // namespace

const std::shared_ptr<const AnimationController>& PuppetEffect::HitController() {
    static const auto controller = MakeController("HitController");
    return controller;
}

const std::shared_ptr<const AnimationController>& PuppetEffect::EnemyHitController() {
    static const auto controller = MakeController("enemyskinHitController");
    return controller;
}

const std::shared_ptr<Material>& PuppetEffect::HitMaterial() {
    static const auto material = std::make_shared<Material>(Effect::Plain, "Hit");
    return material;
}

void PuppetEffect::Show(std::string_view clip, float time) {
    if (!m_Puppet) return;
    // Starts out blank, so "none" or an unknown clip takes away whatever the clip before had set.
    Puppet::Cover cover;
    // The throw is full at 0.05, held there by the clamp until 0.11, half at 0.235 and zero at
    // 0.36, the clip's end.
    if (clip == "hit") {
        // White for a moment, thrown back, then slowly upright again.
        cover.hit = time < 0.05f ? time / 0.05f : std::clamp((0.36f - time) / 0.25f, 0.0f, 1.0f);
        if (time < 0.06f) cover.look = engine::Look({}, Effect::Flash, 0.85f, {1, 1, 1});
    } else if (clip == "impact") {
        cover.look = engine::Look({}, Effect::Flash, std::max(0.0f, 0.8f - 2 * time), Warm);
    } else if (clip == "death" || clip == "dissapper" || clip == "undissapper") {
        // Death is through in 0.3, the other two take 1. "undissapper" runs backwards: at 0.25 it
        // is still 0.75 dissolved.
        const float gone = std::clamp(clip == "death" ? time / 0.3f : time, 0.0f, 1.0f);
        cover.look = engine::Look({}, Effect::Dissolve, clip == "undissapper" ? 1 - gone : gone, Burnt);
    } else if (clip == "hologram") {
        const auto* animator = Owner().Get<Animator>();
        // The controller's name tells the sides apart; without an animator the shadow is warm.
        const bool isEnemy = animator && animator->Controller()->name == EnemyHitController()->name;
        cover.look = engine::Look({}, Effect::Hologram, 0.9f, isEnemy ? Cool : Warm);
    } else if (clip == "dark") {
        cover.look.tint = Color::Hex(0x6F6A80);
    } else if (clip == "select") {
        // Goes from `Warm` halfway to white at 0.4 and back at 0.8, so the loop has no jump.
        cover.rim = Lerp(Warm, {1, 1, 1}, 0.25f - 0.25f * std::cos(time / 0.8f * 2 * Pi));
        cover.hasRim = true;
    } else if (clip == "enemyskin") {
        cover.look.tint = Color::Hex(0xC4E2E0);
    }
    m_Puppet->cover = cover;
}

}  // namespace engine
