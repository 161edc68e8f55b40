#include "game/buff/BuffKinds.h"

#include <fmt/format.h>

#include "game/battle/behaviours/CommonEffectBehaviour.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/heroes/Character.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/util/BattleReportUtil.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using config::Attributes;
using engine::Task;
using engine::Value;
using runtime::CustomGameEntry;

namespace {

/// The cloud in which a hero becomes somebody else.
constexpr int Transformation = 43;

using Tasks = std::vector<Task<>>;

/// What is taken back, or comes back in a later duel: wounds and healing happen only once.
AttributeAmounts Lasting(const AttributeAmounts& amounts) {
    AttributeAmounts lasting;
    for (const auto& [attribute, amount] : amounts) {
        if (attribute != Attributes::PlayerDamage && attribute != Attributes::PlayerRecover) {
            lasting.Set(attribute, amount);
        }
    }
    return lasting;
}

CommonEffectBehaviour* EffectsOf(const ObserverRef& who) {
    auto* entity = who.As<CustomEntityLogicBase>();
    return entity ? entity->Find<CommonEffectBehaviour>() : nullptr;
}

CampType SideOf(const ObserverRef& who) {
    return who->GetBuffOwner().CampType;
}

/// What is seen of a buff: on whoever carries it, on each on whom it acts, and once over the stage. Ends when all of it
/// has landed.
Task<> ShowEffects(const BuffBase& buff) {
    const auto& row = buff.BuffDataConfig();
    Tasks effects;
    const auto show = [&](const ObserverRef& who, int effectId) {
        CommonEffectBehaviour* behaviour = effectId ? EffectsOf(who) : nullptr;
        if (behaviour) effects.push_back(behaviour->AddBuffEffect(effectId, SideOf(who), 0, nullptr, {}));
    };
    show(buff.BuffObserver, row.Target1Animation);
    for (const ObserverRef& who : buff.BuffLastExcuteEffecters) show(who, row.Target2Animation);
    if (row.GlobalAnimationEffect && !buff.BuffLastExcuteEffecters.empty()) {
        const ObserverRef& first = buff.BuffLastExcuteEffecters.front();
        if (CommonEffectBehaviour* behaviour = EffectsOf(first)) {
            effects.push_back(behaviour->AddBuffGlobalEffect(row.GlobalAnimationEffect, SideOf(first),
                                                             first.As<CustomEntityLogicBase>(), 0, {}));
        }
    }
    co_await AllEnd(std::move(effects));
}

}  // namespace

std::shared_ptr<BuffBase> MakeBuff(const config::BuffData_Config& row, ObserverRef owner, ObserverRef provider,
                                   std::shared_ptr<SkillBase> skill, const BuffBase::Kept* kept) {
    const auto make = [&]<class Kind>(std::type_identity<Kind>) -> std::shared_ptr<BuffBase> {
        return std::make_shared<Kind>(row, owner, provider, skill, kept);
    };
    switch (row.BuffType) {
        case config::ChangeType::ChangePlayerAttribute:
            return make(std::type_identity<BuffChangeCharacterAttribute>());
        case config::ChangeType::ChangeCreatureAttribute:
            return make(std::type_identity<BuffChangeCreatureAttribute>());
        case config::ChangeType::CardDestory:
            return make(std::type_identity<BuffCardDestory>());
        case config::ChangeType::ChangeCard:
            return make(std::type_identity<BuffChangeCard>());
        case config::ChangeType::ChangeUnit:
            return make(std::type_identity<BuffPlayerUnit>());
        default:
            return make(std::type_identity<BuffEmpty>());
    }
}

// Cards

Task<> BuffCardDestory::Execute(Value) {
    for (const ObserverRef& who : BuffLastExcuteEffecters) {
        if (auto* card = who.As<Poker>()) card->RemoveFromPokerPile();
    }
    co_return;
}

Task<> BuffChangeCard::Execute(Value) {
    Tasks shown;
    for (const ObserverRef& who : BuffLastExcuteEffecters) {
        auto* card = who.As<Poker>();
        if (!card) continue;
        card->ChangeCardAttribute(FixedAttribute, FloatAttributes);
        shown.push_back(card->ChangeCardPointAnim(card->ExportCardPoint(), true));
    }
    co_await AllEnd(std::move(shown));
}

void BuffChangeCard::OnLost() {
    for (const ObserverRef& who : BuffTotalExcuteEffecters) Detach(CrossGameBuffEffecterSetAttr(who));
}

Task<> BuffChangeCard::CrossGameBuffEffecterSetAttr(ObserverRef effecter) {
    auto* card = effecter.As<Poker>();
    if (!card) co_return;
    card->ChangeCardAttribute({}, AccumulatedFloatAttributes);
    co_await card->ChangeCardPointAnim(card->ExportCardPoint(), false);
}

// Heroes

Task<> BuffChangeCharacterAttribute::Execute(Value) {
    const auto self = Self();
    co_await ShowEffects(*this);
    Tasks changes;
    for (const ObserverRef& who : ObserverSet(BuffLastExcuteEffecters)) {
        auto* hero = who.As<Character>();
        if (!hero) continue;
        changes.push_back(hero->RefreshBuffAttribute(self, FixedAttribute, true));
        changes.push_back(hero->RefreshBuffAttribute(self, FloatAttributes, false));
    }
    co_await AllEnd(std::move(changes));
}

void BuffChangeCharacterAttribute::OnLost() {
    for (const ObserverRef& who : ObserverSet(BuffTotalExcuteEffecters)) Detach(CrossGameBuffEffecterSetAttr(who));
}

Task<> BuffChangeCharacterAttribute::CrossGameBuffEffecterSetAttr(ObserverRef effecter) {
    auto* hero = effecter.As<Character>();
    if (hero) co_await hero->RefreshBuffAttribute(Self(), Lasting(AccumulatedFloatAttributes), false);
}

// Soldiers

Task<> BuffChangeCreatureAttribute::Execute(Value) {
    const auto self = Self();
    if (const auto* owner = BuffObserver.As<Soldier>()) {
        BattleReportUtil::AddBattleReport(fmt::format("{}-{}({})开始执行buff:{}",
                                                      owner->CampType() == CampType::Player ? "玩家" : "敌人",
                                                      owner->SoldierName(), owner->Id(), Name()));
    }
    co_await ShowEffects(*this);
    Tasks changes;
    for (const ObserverRef& who : ObserverSet(BuffLastExcuteEffecters)) {
        auto* soldier = who.As<Soldier>();
        if (soldier && !soldier->IsDie) {
            changes.push_back(soldier->ChangeAttribute(FixedAttribute, FloatAttributes, Provider));
        }
    }
    co_await AllEnd(std::move(changes));
}

void BuffChangeCreatureAttribute::OnLost() {
    for (const ObserverRef& who : ObserverSet(BuffTotalExcuteEffecters)) {
        auto* soldier = who.As<Soldier>();
        if (soldier && !soldier->IsDie) Detach(soldier->ChangeAttribute({}, AccumulatedFloatAttributes, Provider));
    }
}

Task<> BuffChangeCreatureAttribute::CrossGameBuffEffecterSetAttr(ObserverRef effecter) {
    Tasks changes;
    if (CommonEffectBehaviour* effects = EffectsOf(effecter); effects && BuffDataConfig().Target2Animation) {
        changes.push_back(effects->AddBuffEffect(BuffDataConfig().Target2Animation, SideOf(effecter), 0, nullptr, {}));
    }
    if (auto* soldier = effecter.As<Soldier>()) {
        changes.push_back(soldier->ChangeAttribute({}, AccumulatedFloatAttributes, Provider));
    }
    co_await AllEnd(std::move(changes));
}

// Units

Task<> BuffPlayerUnit::Execute(Value) {
    const auto self = Self();
    co_await ShowEffects(*this);
    Tasks changes;
    for (const ObserverRef& who : ObserverSet(BuffLastExcuteEffecters)) {
        if (auto* soldier = who.As<Soldier>(); soldier && !soldier->IsDie) {
            changes.push_back(soldier->ChangeAttribute(FixedAttribute, FloatAttributes, Provider));
        } else if (auto* hero = who.As<Character>(); hero && !hero->IsDie) {
            changes.push_back(CustomGameEntry::Get<EffectManager>().SpawnEffectByEntityTable(
                Transformation, hero, hero->CampType(), nullptr, {}, 1));
            changes.push_back(hero->RefreshBuffAttribute(self, FixedAttribute, true));
            changes.push_back(hero->RefreshBuffAttribute(self, FloatAttributes, false));
            changes.push_back(hero->SetNewResource(BuffDataConfig().Unit));
        }
    }
    co_await AllEnd(std::move(changes));
}

}  // namespace game
