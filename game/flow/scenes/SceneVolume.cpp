/*
 * Darkens the scene through the alpha of one shade, at once or eased over half a second.
 */
#include "game/flow/scenes/SceneVolume.h"

#include "engine/ui/Parts.h"

namespace game {

static const engine::Part<SceneVolume> Known("SceneVolume", [](auto& part) { part("Shade", &SceneVolume::Shade); });

namespace {

constexpr float Darkest = 0.35f, EaseSeconds = 0.5f;

}  // namespace

void SceneVolume::SetWeight(float weight) {
    m_Weight = weight;
    // Weight 1 leaves the shade invisible, 0.5 gives alpha 0.175 and 0 gives 0.35.
    Shade->color.a = Darkest * (1 - weight);
}

void SceneVolume::EaseTo(float weight) {
    // Repeating the same goal doesn't restart the ease.
    if (weight == m_Wanted) return;
    m_Wanted = weight;
    const engine::Ref<SceneVolume> volume(this);
    m_Ease.Kill();
    m_Ease =
        engine::Tween::Value(volume, m_Weight, weight, EaseSeconds, [volume](float now) { volume->SetWeight(now); });
}

}  // namespace game
