/*
 * Lends out interface effects by asset name and takes them back for reuse. A spawn first looks
 * among the idle objects in EffectDict and loads one if there is none, then places it and switches
 * it on. SpawnEffect also starts AutoHide, which returns the object to the store when its time is
 * up; the particle and arc effects build on that. An object is in EffectDict only while it is
 * idle, and since it may be destroyed meanwhile, references are tested after a wait or on being
 * taken out.
 */
#include "game/battle/effects/UIEffectManager.h"

#include <algorithm>
#include <cmath>

#include "boot/log/Logger.h"
#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/stage/Particles.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/time/TimerComponent.h"

namespace game {

namespace {

using engine::Vector3;

// Root of the effect layer: parent of idle objects and of effects for which no parent was given.
engine::Object* Home() {
    return runtime::UIExtension::GetUIGroupRootTransform(runtime::EUIGroupName::UIEffect);
}

// Changes z within the parent and leaves x and y as they are.
void SetLocalDepth(engine::Object& object, float z) {
    Vector3 place = object.Position();
    place.z = z;
    object.SetPosition(place);
}

}  // namespace

// Takes the object that has been idle longest, dropping those destroyed in the meantime. A name
// with nothing left loses its entry, and null tells the caller to load.
UIEffectManager::Effect UIEffectManager::TryGetEffect(const std::string& assetName) {
    const auto found = EffectDict.find(assetName);
    while (found != EffectDict.end() && !found->second.empty()) {
        const Effect oldest = found->second.front();
        found->second.pop_front();
        if (oldest) return oldest;
    }
    if (found != EffectDict.end()) EffectDict.erase(found);
    return nullptr;
}

void UIEffectManager::AddEffect(const std::string& assetName, engine::Object& effect) {
    EffectDict[assetName].emplace_back(&effect);
}

// The object is switched off before it moves home and is stored last, so what TryGetEffect hands
// out is already hidden and under the root.
void UIEffectManager::HideEffect(const std::string& assetName, engine::Object& asset) {
    engine::Object* home = Home();
    if (!home) {
        boot::Logger::Error(" uiEffectRoot is null");
        return;
    }
    asset.SetActive(false);
    asset.SetParent(home, true);
    AddEffect(assetName, asset);
}

engine::Task<UIEffectManager::Effect> UIEffectManager::SpawnEffectByAssetName(std::string assetName,
                                                                              Vector3 locaPosition,
                                                                              engine::Ref<engine::Object> parent) {
    // Kept as a reference, not a bare pointer, because the parent may go while the asset loads.
    const engine::Ref<engine::Object> place = parent ? parent.Get() : Home();
    Effect effect = TryGetEffect(assetName);
    if (effect) {
        effect->SetParent(place.Get(), true);
    } else {
        effect = co_await runtime::ResourceComponentExtension::LoadAssetAsync(runtime::GameEntry::Resource(), assetName,
                                                                              place.Get());
    }
    if (!effect) {
        boot::Logger::Error(" asset is null：" + assetName);
        co_return effect;
    }
    // Off while it is moved, so that a reused object comes on at its new place and not at its last
    // one.
    effect->SetActive(false);
    // With a parent the position is local to it, without one it is in the world.
    if (parent) {
        effect->SetPosition(locaPosition);
    } else {
        effect->SetWorldPosition(locaPosition);
    }
    effect->SetActive(true);
    co_return effect;
}

// The life time starts once the object is there, so loading doesn't use it up.
engine::Task<UIEffectManager::Effect> UIEffectManager::SpawnEffect(std::string assetName, Vector3 locaPosition,
                                                                   float lifeTime, engine::Ref<engine::Object> parent) {
    const Effect effect = co_await SpawnEffectByAssetName(assetName, locaPosition, parent);
    if (!effect) {
        boot::Logger::Error(" asset is null：" + assetName);
        co_return effect;
    }
    const engine::Scope::Use inside(WhileAlive());  // it comes back whatever becomes of its caller
    Detach(AutoHide(assetName, effect, lifeTime));
    co_return effect;
}

// 1.5 seconds become 1500 ms. What comes to less than one millisecond, or is negative, gives a
// length of 0 or below and lasts one frame.
engine::Task<> UIEffectManager::AutoHide(std::string assetName, Effect asset, float lifeTime) {
    const auto length = static_cast<std::int64_t>(lifeTime * 1000);
    runtime::TimerComponent& timer = runtime::GameEntry::Timer();
    if (length > 0) {
        (void)co_await timer.OnceTimerAsync(length);
    } else {
        (void)co_await timer.FrameAsync();
    }
    if (asset) HideEffect(assetName, *asset);
}

engine::Task<> UIEffectManager::SpawnUIParticleEffect(std::string assetName, int count, float lifeTime,
                                                      Vector3 locaPosition, engine::Ref<engine::Object> target) {
    const Effect effect = co_await SpawnEffect(assetName, locaPosition, lifeTime);
    if (!effect) co_return;
    auto* emitter = effect->GetInChildren<engine::Particles>();
    if (!emitter) {
        boot::Logger::Error("The effect has no particles: " + assetName);
        co_return;
    }
    emitter->rate = static_cast<float>(count);
    emitter->attractor = target;
    emitter->Play();
}

// Flight and AutoHide get the same lifeTime, so the object goes back to the store at about the
// time it arrives. The flight is detached, and the caller isn't held up by it.
engine::Task<> UIEffectManager::SpawnBezierCurveEffect(std::string assetName, Vector3 startPosition,
                                                       Vector3 targetPosition, float lifeTime) {
    const Effect effect = co_await SpawnEffect(assetName, startPosition, lifeTime);
    if (!effect) co_return;
    SetLocalDepth(*effect, 0);
    const engine::Scope::Use inside(WhileAwake());
    Detach(FireObject(startPosition, targetPosition, effect, lifeTime, 4.5f));
}

engine::Task<> UIEffectManager::FireObject(Vector3 startPosition, Vector3 targetPosition, Effect firedObject,
                                           float journeyTime, float curveHeight) {
    const Vector3 &from = startPosition, &to = targetPosition;
    // The control point of a quadratic curve, which the path bends towards but doesn't reach. From
    // (0, 0) to (4, 2) with height 4.5 it lies at (2, 6.5), and halfway the object is at (2,
    // 3.75).
    const Vector3 over{(from.x + to.x) / 2, std::max(from.y, to.y) + curveHeight, (from.z + to.z) / 2};
    for (float elapsed = 0; elapsed < journeyTime && firedObject;) {
        const float step = engine::Application::The().Clock().Delta();
        // Time is counted before the screen is tested, so an unseen flight still ends when due and
        // goes on from where it would have been.
        elapsed += step;
        if (!engine::Screen::IsSeen()) {
            co_await engine::NextFrame();
            continue;
        }
        const float t = elapsed / journeyTime;
        const Vector3 place = from * ((1 - t) * (1 - t)) + over * (2 * (1 - t) * t) + to * (t * t);
        // Must be read before the object is moved, as it is the step from its last place to the
        // new one. Below the tiny limit the direction means nothing, and the old angle stays. The
        // 90 degrees taken off make the object's top lead: flying straight up gives 90 - 90 = 0.
        const Vector3 way = place - firedObject->WorldPosition();
        if (way.Length() > 1e-5f) {
            firedObject->SetEuler({0, 0, std::atan2(way.y, way.x) * 180 / engine::Pi - 90});
        }
        firedObject->SetWorldPosition(place);
        // Setting the world position may change the local depth, so it is put back to 0
        // afterwards.
        SetLocalDepth(*firedObject, 0);
        firedObject->SetRotation(firedObject->Rotation() * engine::Quaternion::Euler({0, 0, step * 10}));
        co_await engine::NextFrame();
    }
}

// Both factors apply to the scale found at the start: an object of scale 2 going from 0.5 to 1
// grows from 1 to 2. The clamp makes the last step land exactly on endScale. With a duration of 0
// or less the loop doesn't run and the scale stays.
engine::Task<> UIEffectManager::ScaleObject(Effect objectTransform, float startScale, float endScale, float duration) {
    const Vector3 whole = objectTransform ? objectTransform->Scale() : Vector3{1, 1, 1};
    for (float time = 0; time < duration && objectTransform;) {
        time += engine::Application::The().Clock().Delta();
        const float done = std::clamp(time / duration, 0.0f, 1.0f);
        objectTransform->SetScale(whole * engine::Lerp(startScale, endScale, done));
        co_await engine::NextFrame();
    }
}

}  // namespace game
