#include "game/battle/behaviours/CommonBattleBehaviour.h"

#include "engine/art/Puppet.h"
#include "engine/core/Application.h"
#include "engine/core/Ended.h"
#include "engine/core/Random.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "game/battle/behaviours/FeedbackPlayerBehaviour.h"
#include "game/battle/behaviours/SoldierAnimationBehaviour.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/stage/CustomEntityLogicBase.h"
#include "game/battle/stage/StageOrder.h"
#include "game/battle/stage/StageRoles.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

namespace {

constexpr int HitEffect = 9;
constexpr float HitBack = 1.05f;

/// Away from the foe: figures look left unless they are mirrored.
float Backwards(const engine::Object& entity) {
    return entity.Scale().x > 0 ? 1.0f : -1.0f;
}

/// Who strikes or is struck covers the others for that moment.
void StepForward(const CustomEntityLogicBase& entity) {
    if (auto* order = entity.Owner().Get<StageOrder>()) order->ToFront(1);
}

void SpawnHitEffect(float x, CustomEntityLogicBase* parent) {
    runtime::CustomGameEntry::Get<EffectManager>().SpawnEffect(HitEffect, 0, {x, 0.5f, 0}, {}, {2, 2, 2}, parent, {},
                                                               nullptr, 1);
}

}  // namespace

void CommonBattleBehaviour::UpdateData(const engine::Value& data) {
    CustomEntityLogicBase* entity = EntityLogic();
    if (!entity) return;
    auto* animator = data.Find<engine::Animator>();
    if (!animator) animator = entity->Owner().Get<engine::Animator>();
    if (!animator) return;
    entity->RemoveBehaviour<SoldierAnimationBehaviour>();
    CustomEntityLogicBaseExtension::AddCustomBehaviour<SoldierAnimationBehaviour>(*entity, animator);
}

engine::Task<> CommonBattleBehaviour::PlayAnimation(std::string animationName, float boolDuration, bool triggerValue,
                                                    float animationSpeed) {
    auto* animation = EntityLogic() ? EntityLogic()->Find<SoldierAnimationBehaviour>() : nullptr;
    if (!animation) return engine::Ended();
    StepForward(*EntityLogic());
    return animation->PlayAnimation(std::move(animationName), boolDuration, triggerValue, animationSpeed);
}

engine::Task<> CommonBattleBehaviour::Hit(bool, bool buffHit, bool hitBack, float speed, float backDuration) {
    CustomEntityLogicBase* entity = EntityLogic();
    if (!entity) co_return;
    entity->OnceLanded([this, entity, speed] {
        if (auto* feedback = entity->Find<FeedbackPlayerBehaviour>()) Detach(feedback->PlaySoldierHitEffect(speed));
        Detach(PlayAnimation("hit", 0, true, 1));
    });
    engine::Object& object = entity->Owner();
    if (!hitBack || buffHit) co_return;
    const float to = object.WorldPosition().x + HitBack * Backwards(object);
    const engine::Tween back = engine::Tween::MoveWorldX(object, to, backDuration);
    co_await back;
}

engine::Task<> CommonBattleBehaviour::SoldierDieEffect() {
    CustomEntityLogicBase* entity = EntityLogic();
    if (!entity) co_return;
    entity->OnceLanded([this, entity] { Scatter(*entity); });
    co_await engine::Delay(1000);
}

void CommonBattleBehaviour::Scatter(CustomEntityLogicBase& entity) {
    engine::Object& object = entity.Owner();
    const float way = Backwards(object);
    const engine::Vector3 here = object.WorldPosition();
    engine::Random& random = engine::RandomOf(engine::RandomStream::Pictures);
    if (auto* figure = engine::Screen::IsSeen() ? object.GetInChildren<engine::Puppet>() : nullptr) {
        for (const engine::PuppetPart* part : figure->Parts()) {
            const float far = random.Range(4.0f, 6.0f), high = random.Range(1.0f, 3.0f);
            const engine::Vector3 to{here.x + way * far, here.y, here.z};
            _flights.push_back(engine::Tween::JumpWorld(part->Owner(), to, high, 1, 1));
            const engine::Vector3 turn{0, 0, random.Range(-400.0f, 400.0f)};
            _flights.push_back(engine::Tween::Spin(part->Owner(), turn, 1).Relative());
        }
    }
    SpawnHitEffect(1.4f, &entity);
}

void CommonBattleBehaviour::Clear() {
    AbstractBehaviourBase::Clear();
    for (engine::Tween& flight : _flights) flight.Kill();
    _flights.clear();
}

engine::Task<> CommonBattleBehaviour::CharacterHit(float attackHp, float speed) {
    CustomEntityLogicBase* entity = EntityLogic();
    if (!entity) co_return;
    const ShownEntity shown(entity);
    SpawnHitEffect(0.4f, entity->Owner().Get<CharacterRole>() ? entity : nullptr);
    co_await PlayAnimation("hit", 0, true, 1);
    auto* feedback = shown ? shown->Find<FeedbackPlayerBehaviour>() : nullptr;
    if (feedback) co_await feedback->PlayCharacterEnemyDieEffect(attackHp, speed);
}

}  // namespace game
