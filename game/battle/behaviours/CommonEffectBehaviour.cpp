#include "game/battle/behaviours/CommonEffectBehaviour.h"

#include "boot/log/Logger.h"
#include "engine/core/Ended.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/heroes/Phantoms.h"
#include "game/battle/stage/CustomEntityLogicBase.h"
#include "game/battle/stage/StageRoles.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

namespace {

/// The blow of the large figure behind a hero.
constexpr int PhantomStrike = 40;

EffectManager& Effects() {
    return runtime::CustomGameEntry::Get<EffectManager>();
}

}  // namespace

engine::Task<> CommonEffectBehaviour::AddAttackEffect(int effectId, CustomEntityLogicBase* target, CampType targetCamp,
                                                      float lifeTime, float speed) {
    CustomEntityLogicBase* entity = EntityLogic();
    const config::EntityDataConfig* row = EffectManager::RowOf(effectId);
    if (!row) {
        const auto* soldier = entity ? entity->Owner().Get<SoldierRole>() : nullptr;
        boot::Logger::Error(" 生物的攻击特效没配：" + (soldier ? soldier->SoldierName() : std::string()));
        return engine::Ended();
    }
    if (row->IsTargetSelf) target = entity;
    return AddEffect(row, lifeTime, target, targetCamp, speed);
}

engine::Task<> CommonEffectBehaviour::AddEffect(const config::EntityDataConfig* entityData, float lifeTime,
                                                CustomEntityLogicBase* target, CampType targetCamp, float speed) {
    if (!entityData) co_return;
    if (!target) target = EntityLogic();
    Detach(Effects().SpawnEffectByEntityTable(entityData->Id, target, targetCamp, nullptr, target, speed));
    co_await engine::Delay(static_cast<int>(lifeTime * 1000));
}

engine::Task<> CommonEffectBehaviour::AddBuffEffect(int effectId, CampType campType, float delay,
                                                    CustomEntityLogicBase* target, engine::Value effectParams) {
    if (effectId == 0) co_return;
    const ShownEntity shown(target ? target : EntityLogic());
    co_await engine::Delay(static_cast<int>(delay * 1000));
    if (!shown) co_return;
    co_await Effects().SpawnEffectByEntityTable(effectId, shown.Get(), campType, nullptr, std::move(effectParams), 1);
}

engine::Task<> CommonEffectBehaviour::AddBuffGlobalEffect(int effectId, CampType campType,
                                                          CustomEntityLogicBase* target, float delay,
                                                          engine::Value effectParams) {
    if (effectId == 0) co_return;
    const CampType opponent = campType == CampType::Player ? CampType::Enemy : CampType::Player;
    if (effectId == PhantomStrike) {
        if (const bool isDone = co_await Phantoms::Strike(opponent, target); isDone) {
            boot::Logger::Debug("xxxxxxxxxxxxxxxxx法天象地攻击特效释放者: " + engine::NameOf(campType));
            co_return;
        }
    }
    co_await engine::Delay(static_cast<int>(delay * 1000));
    co_await Effects().SpawnEffectByEntityTable(effectId, nullptr, campType, nullptr, std::move(effectParams), 1);
}

}  // namespace game
