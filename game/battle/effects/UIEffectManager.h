#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/core/Flow.h"
#include "engine/scene/Object.h"

namespace game {

/// Short effects above all forms: sprays of coins, things that fly from here to there. Each is known by the path of its
/// layout, lasts as long as its caller says, and is kept for the next time. What can't be loaded is logged and missing.
///
/// Places without a parent are places of the world.
class UIEffectManager : public engine::FrameworkComponent {
public:
    using Effect = engine::Ref<engine::Object>;

    /// The caller has it until he destroys it.
    engine::Task<Effect> SpawnEffectByAssetName(std::string assetName, engine::Vector3 locaPosition,
                                                engine::Ref<engine::Object> parent = {});
    /// For that many seconds, which neither the game's speed nor a pause touches.
    engine::Task<Effect> SpawnEffect(std::string assetName, engine::Vector3 locaPosition, float lifeTime,
                                     engine::Ref<engine::Object> parent = {});
    /// `count` pieces a second that stream to the target.
    engine::Task<> SpawnUIParticleEffect(std::string assetName, int count, float lifeTime, engine::Vector3 locaPosition,
                                         engine::Ref<engine::Object> target);
    /// In an arc from here to there. Ends when the flight has begun.
    engine::Task<> SpawnBezierCurveEffect(std::string assetName, engine::Vector3 startPosition,
                                          engine::Vector3 targetPosition, float lifeTime);

    /// `curveHeight` is how far the arc's middle point lies above the higher end, in world units.
    engine::Task<> FireObject(engine::Vector3 startPosition, engine::Vector3 targetPosition, Effect firedObject,
                              float journeyTime, float curveHeight);
    engine::Task<> ScaleObject(Effect objectTransform, float startScale, float endScale, float duration);

private:
    engine::Task<> AutoHide(std::string assetName, Effect asset, float lifeTime);
    void HideEffect(const std::string& assetName, engine::Object& asset);
    void AddEffect(const std::string& assetName, engine::Object& effect);
    Effect TryGetEffect(const std::string& assetName);

    std::map<std::string, std::deque<Effect>> EffectDict;
};

}  // namespace game
