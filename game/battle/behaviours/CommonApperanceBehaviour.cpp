#include "game/battle/behaviours/CommonApperanceBehaviour.h"

#include "engine/core/Ended.h"
#include "engine/motion/Tween.h"
#include "game/battle/behaviours/SoldierAnimationBehaviour.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/soldiers/SoldierPanel.h"
#include "game/battle/stage/CustomEntityLogicBase.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

void CommonApperanceBehaviour::CollectionSpriteRenders() {
    _spriteRenderers.clear();
    if (!EntityLogic()) return;
    for (engine::Puppet* figure : EntityLogic()->Owner().GetAllInChildren<engine::Puppet>()) {
        _spriteRenderers.emplace_back(figure);
    }
}

engine::Task<> CommonApperanceBehaviour::DrovelSpriteAlpha(float alpha, float duration) {
    CollectionSpriteRenders();
    std::vector<engine::Task<>> fades;
    for (const auto& figure : _spriteRenderers) {
        fades.push_back(engine::Tween::Value(figure, figure->color.a, alpha, duration, [figure](float now) {
                            if (figure) figure->color.a = now;
                        }).Wait());
    }
    co_await engine::AllEnd(std::move(fades));
}

engine::Task<> CommonApperanceBehaviour::PlayAnimation(const char* name) {
    auto* animation = EntityLogic() ? EntityLogic()->Find<SoldierAnimationBehaviour>() : nullptr;
    return animation ? animation->PlayAnimation(name, 0, true, 1) : engine::Ended();
}

SoldierPanel* CommonApperanceBehaviour::Numbers() const {
    return EntityLogic() ? EntityLogic()->Owner().GetInChildren<SoldierPanel>() : nullptr;
}

engine::Task<> CommonApperanceBehaviour::ToShadow() {
    return PlayAnimation("hologram");
}

engine::Task<> CommonApperanceBehaviour::ToEntity() {
    return PlayAnimation("un_hologram");
}

engine::Task<> CommonApperanceBehaviour::ToEffectDisappear(CampType campType) {
    if (SoldierPanel* numbers = Numbers()) numbers->Disappear();
    Detach(runtime::CustomGameEntry::Get<EffectManager>().SpawnEffectByEntityTable(
        runtime::BusinessConstants::EntityDataId::card_dissapper, EntityLogic(), campType, nullptr, {}, 1));
    co_await PlayAnimation("dissapper");
    co_await engine::Delay(300);
}

engine::Task<> CommonApperanceBehaviour::ToEffectUnDisappear() {
    if (SoldierPanel* numbers = Numbers()) numbers->Appear();
    co_await PlayAnimation("undissapper");
    co_await engine::Delay(300);
}

}  // namespace game
