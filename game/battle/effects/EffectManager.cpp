/*
 * Turns rows of the effect table into effects on the stage, with their sounds, and keeps track of
 * what was shown. A request goes through SpawnEffect, which builds the data and then shows it at
 * once, after the row's delay, or when the parent has landed. Show starts the sound and asks the
 * entity component for an EffectEntity; the event that answers files it under its row, where
 * HideAllEffectByTypeId finds it. Entering and leaving a scene start and end that bookkeeping,
 * together with the effects still waiting.
 */
#include "game/battle/effects/EffectManager.h"

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/ConfigComponent.h"
#include "config/tables/HeroTables.h"
#include "config/tables/MonsterTables.h"
#include "engine/core/Application.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/scene/EntityComponentExtension.h"
#include "runtime/sound/SoundManager.h"
#include "runtime/time/TimerComponent.h"

namespace game {

namespace {

using engine::Quaternion;
using engine::Vector3;

/// What some delays are divided by. A halted game counts as one of normal speed.
float TimeScale() {
    // The result is a divisor, so a speed of 0 must not get through.
    const float speed = engine::Application::The().Clock().Speed();
    return speed > 0 ? speed : 1;
}

void LogMissingRow(int entityId) {
    boot::Logger::Error(fmt::format("Can not load entity '{}' from data table.", entityId));
}

}  // namespace

// Null when the config component, its tables or the row is missing, so callers must check before
// they read from it.
const config::EntityDataConfig* EffectManager::RowOf(int entityId) {
    const auto* config = engine::Find<config::ConfigComponent>();
    return config && config->Tables ? config->Tables->TBEntity->GetOrDefault(entityId) : nullptr;
}

// The effect itself is started without waiting for it; the task lasts until the hit. With no row
// it ends at once, and onShowEntitySuccess isn't called.
engine::Task<> EffectManager::SpawnEffectByEntityTable(int entityId, CustomEntityLogicBase* parentEntity,
                                                       CampType campType, Shown onShowEntitySuccess,
                                                       engine::Value effectParams, float speed) {
    const config::EntityDataConfig* row = RowOf(entityId);
    if (!row) {
        LogMissingRow(entityId);
        co_return;
    }
    const bool isPlayer = campType == CampType::Player;
    // An angle of 30 about y becomes 210 for a player's effect on a parent or an enemy's effect
    // off one, and stays 30 in the other two cases.
    Vector3 angles = isPlayer ? row->RotationPlayer : row->RotationEnemy;
    // A parent of the player's side is mirrored itself; off a parent, the enemy's side is the other way round.
    if (row->IsOnParent == isPlayer) angles.y += 180;
    SpawnEffect(entityId, row->LifeTime, row->Positon, Quaternion::Euler(angles), row->Scale,
                row->IsOnParent ? parentEntity : nullptr, std::move(effectParams), std::move(onShowEntitySuccess),
                speed);
    // The hit comes at the row's trigger time, else at the end of its life, else after 300 ms:
    // 0.25 seconds gives a wait of 250. It is counted from the request, so the row's DelayOffset
    // runs within it and doesn't lengthen it.
    const float moment = row->DemageTriggerTime != 0 ? row->DemageTriggerTime : row->LifeTime;
    const int wait = moment != 0 ? static_cast<int>(moment * 1000) : 300;
    co_await engine::Delay(wait);
}

void EffectManager::SpawnEffect(int entityId, float lifeTime, Vector3 pos, Quaternion rotation, Vector3 effectScale,
                                CustomEntityLogicBase* parentEntity, engine::Value effectParams,
                                Shown onShowEntitySuccess, float speed) {
    const config::EntityDataConfig* row = RowOf(entityId);
    if (!row) {
        LogMissingRow(entityId);
        return;
    }
    // The life time is divided by this below, so 0 and negative speeds become 1.
    speed = speed > 0 ? speed : 1;
    // A row with a life above zero overrules the caller. If the row says 3, the caller 5 and the
    // speed is 2, the effect lasts 3 / 2 = 1.5 seconds.
    if (lifeTime == 0 || row->LifeTime > 0) lifeTime = row->LifeTime;
    auto effect = std::make_shared<EffectEntityData>(
        runtime::EntityComponentExtension::GenEntityId(), row->Id,
        runtime::BusinessConstants::AssetGroupName::BusinessAssets, row->AssetName, lifeTime / speed, pos, rotation,
        effectScale, parentEntity, speed, std::move(effectParams), std::move(onShowEntitySuccess));
    const engine::Scope::Use inside(m_Scene);  // it comes whatever becomes of its caller
    // The delay is looked at first: an effect with both a delay and a parent waits for its time
    // and not for the landing.
    if (row->DelayOffset > 0) {
        Detach(ShowLater(std::move(effect)));
    } else if (parentEntity) {
        parentEntity->OnceLanded([this, effect] { Show(effect); });
    } else {
        Show(std::move(effect));
    }
}

// The data is shared, so it outlives the caller's copy while this waits. An offset of 0.5 seconds
// at game speed 2 waits 250 ms.
engine::Task<> EffectManager::ShowLater(std::shared_ptr<EffectEntityData> effect) {
    co_await engine::Delay(static_cast<int>(effect->EntityDataConfig->DelayOffset * 1000 / TimeScale()));
    Show(std::move(effect));
}

// The parent is tested before the sound, so an effect that comes too late is neither heard nor
// seen. EffectEntity::OnShow tests him again, since he may also go while the entity loads.
void EffectManager::Show(std::shared_ptr<EffectEntityData> effect) {
    if (effect->HasParent && !effect->ParentEntity) return;  // whom it was meant for has gone
    const config::EntityDataConfig& row = *effect->EntityDataConfig;
    // Ids below 1 mean a silent effect. The number is copied out of the row so that the timer's
    // callback needs nothing of this call.
    if (row.EffectSoundId >= 1) {
        const int sound = row.EffectSoundId;
        if (row.EffectSoundDelayTime > 0) {
            const auto delay = static_cast<int>(row.EffectSoundDelayTime * 1000 / TimeScale());
            runtime::GameEntry::Timer().AddOnceTimer(delay,
                                                     engine::On([sound] { runtime::SoundManager::PlaySound(sound); }));
        } else {
            runtime::SoundManager::PlaySound(sound);
        }
    }
    runtime::EntityComponentExtension::ShowEntity<EffectEntity>(
        runtime::GameEntry::Entity(), runtime::BusinessConstants::EntityGroupName::Effect, 1, effect);
}

void EffectManager::HideEffectEntity(EffectEntity& effectEntity) {
    HideEffectEntity(effectEntity.Id());
}

// This takes the id of the instance on the stage, not that of its row; for a row there is
// HideAllEffectByTypeId.
void EffectManager::HideEffectEntity(int entityId) {
    runtime::GameEntry::Entity().HideEntity(entityId);
}

void EffectManager::HideAllEffectByTypeId(int typeId) {
    const auto found = _effectEntityDic.find(typeId);
    if (found == _effectEntityDic.end()) return;
    // A copy, so that the loop stays valid even if hiding an effect leads to a change of the list.
    const auto effects = found->second;
    for (const auto& effect : effects) {
        // An instance may show another effect by now.
        if (effect && effect->Available() && effect->Data() && effect->Data()->EntityId == typeId) {
            HideEffectEntity(*effect);
        }
    }
}

// Leaving first drops earlier subscriptions and lists, so that entering twice in a row doesn't
// file an effect twice.
void EffectManager::OnEnterScene() {
    OnLeaveScene();
    _sceneLoaded = true;
    auto& events = runtime::GameEntry::Event();
    events.Subscribe<engine::EntityShown>(engine::On<&EffectManager::OnShowEntitySuccess>(this));
    events.Subscribe<engine::EntityShowFailed>(engine::On<&EffectManager::OnShowEntityFailure>(this));
}

void EffectManager::OnLeaveScene() {
    _sceneLoaded = false;
    const engine::Scope::Use inside(WhileAlive());  // not in that of the procedure that leaves
    // A fresh scope takes the place of the old one, which ends the effects still waiting in it, so
    // they don't turn up in the next scene.
    m_Scene = engine::Scope();
    _effectEntityDic.clear();
    auto& events = runtime::GameEntry::Event();
    events.Unsubscribe<engine::EntityShown>(engine::On<&EffectManager::OnShowEntitySuccess>(this));
    events.Unsubscribe<engine::EntityShowFailed>(engine::On<&EffectManager::OnShowEntityFailure>(this));
}

// The event tells of entities of other kinds too, so the type is tested before the cast. An
// instance used again is added once more, under the row it shows now; its older entries stay,
// which is why HideAllEffectByTypeId compares the row again.
void EffectManager::OnShowEntitySuccess(const engine::Value&, const std::shared_ptr<engine::EntityShown>& event) {
    if (!event->entity || *event->logicType != typeid(EffectEntity)) return;
    auto& effect = static_cast<EffectEntity&>(event->entity->Logic());
    if (effect.Data()) _effectEntityDic[effect.Data()->TypeId()].emplace_back(&effect);
}

void EffectManager::OnShowEntityFailure(const engine::Value&, const std::shared_ptr<engine::EntityShowFailed>& event) {
    boot::Logger::Warning(fmt::format("Show entity failure with error message '{}'.", event->message));
}

}  // namespace game
