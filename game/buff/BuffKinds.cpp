/*
 * Turns the amounts that a buff has worked out into changes on cards, heroes and soldiers.
 * MakeBuff picks the class from the row's BuffType; Execute then picks from the effecters those of
 * the type that it can change and passes them the fixed and float amounts. Give is the way back:
 * it gets float amounts alone, negated when the buff ends or as they were when an effecter returns
 * in a later duel. The kinds for heroes, soldiers and units first wait until ShowEffects has
 * ended, so the numbers change after the effects have landed.
 */
#include "game/buff/BuffKinds.h"

#include <fmt/format.h>

#include "game/battle/behaviours/CommonEffectBehaviour.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/heroes/Character.h"
#include "game/battle/round/BattleReportUtil.h"
#include "game/battle/soldiers/Soldier.h"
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

/// Those among them who are a `T`, one after the other. What happens to one may end another, or the buff.
template <class T>
void ForEach(ObserverSet whom, const auto& act) {
    // The list is taken by value, so act may lead to changes in the buff's own list without
    // disturbing this loop. Observers of another type are passed over silently.
    for (const ObserverRef& who : whom) {
        if (T* one = who.As<T>()) act(*one);
    }
}

/// What is taken back, or comes back in a later duel: wounds and healing happen only once.
AttributeAmounts Lasting(const AttributeAmounts& amounts) {
    // Of PlayerDamage 3 and SelfPlayerCoin 2 only the coins are copied. Without this, the end of a
    // buff would hand the negated damage to the hero as one more change.
    AttributeAmounts lasting;
    for (const auto& [attribute, amount] : amounts) {
        if (attribute != Attributes::PlayerDamage && attribute != Attributes::PlayerRecover) {
            lasting.Set(attribute, amount);
        }
    }
    return lasting;
}

// Null when the observer is no entity, or is one without the behaviour; callers have to test it
// before they show something.
CommonEffectBehaviour* EffectsOf(const ObserverRef& who) {
    auto* entity = who.As<CustomEntityLogicBase>();
    return entity ? entity->Find<CommonEffectBehaviour>() : nullptr;
}

/// What is seen of a buff: on whoever carries it, on each on whom it acts, and once over the stage. Ends when all of it
/// has landed.
Task<> ShowEffects(const BuffBase& buff) {
    // The buff comes by reference and is read by this coroutine, so the caller has to keep it
    // alive until the task ends.
    const auto& row = buff.BuffDataConfig();
    Tasks effects;
    const auto show = [&](const ObserverRef& who, int effectId) {
        // An effect id of 0 in the row means that there is nothing to show.
        CommonEffectBehaviour* behaviour = effectId ? EffectsOf(who) : nullptr;
        if (behaviour)
            effects.push_back(behaviour->AddBuffEffect(effectId, who->TriggerObserverCampType(), 0, nullptr, {}));
    };
    show(buff.BuffObserver, row.Target1Animation);
    for (const ObserverRef& who : buff.BuffLastExcuteEffecters) show(who, row.Target2Animation);
    // Shown through the first effecter, however many there are; without effecters there is no
    // stage effect.
    if (row.GlobalAnimationEffect && !buff.BuffLastExcuteEffecters.empty()) {
        const ObserverRef& first = buff.BuffLastExcuteEffecters.front();
        if (CommonEffectBehaviour* behaviour = EffectsOf(first)) {
            effects.push_back(behaviour->AddBuffGlobalEffect(
                row.GlobalAnimationEffect, first->TriggerObserverCampType(), first.As<CustomEntityLogicBase>(), 0, {}));
        }
    }
    // The effects are gathered first and waited for together, so the wait is not repeated for each
    // of them.
    co_await AllEnd(std::move(effects));
}

}  // namespace

// The result has to be owned by a shared_ptr from the start, because the kinds call Self(), which
// rests on shared_from_this().
std::shared_ptr<BuffBase> MakeBuff(const config::BuffData_Config& row, ObserverRef owner, ObserverRef provider,
                                   std::shared_ptr<SkillBase> skill, const BuffBase::Kept* kept) {
    // The type_identity argument carries the class, so that the template lambda can deduce it from
    // an ordinary call.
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
            // A row whose type has no class here still gets a buff: it can be triggered, counted
            // down and pass on what its row lists.
            return make(std::type_identity<BuffEmpty>());
    }
}

// Cards

Task<> BuffCardDestory::Execute(Value) {
    // There is no Give for this kind, so the one in BuffBase runs at the end and the cards are not
    // brought back.
    ForEach<Poker>(BuffLastExcuteEffecters, [](Poker& card) { card.RemoveFromPokerPile(); });
    co_return;
}

Task<> BuffChangeCard::Execute(Value) {
    Tasks shown;
    ForEach<Poker>(BuffLastExcuteEffecters, [&](Poker& card) {
        // The attributes change before ExportCardPoint is asked, so the animation runs to the new
        // point.
        card.ChangeCardAttribute(FixedAttribute, FloatAttributes);
        shown.push_back(card.ChangeCardPointAnim(card.ExportCardPoint(), true));
    });
    co_await AllEnd(std::move(shown));
}

Task<> BuffChangeCard::Give(ObserverRef who, AttributeAmounts floatAmounts) {
    auto* card = who.As<Poker>();
    if (!card) co_return;
    // The empty first argument leaves the fixed changes alone: those stay when the buff ends.
    card->ChangeCardAttribute({}, floatAmounts);
    co_await card->ChangeCardPointAnim(card->ExportCardPoint(), false);
}

// Heroes

Task<> BuffChangeCharacterAttribute::Execute(Value) {
    // Keeps the buff alive while the effects are shown, since it may be removed in the meantime;
    // the heroes also get it as the source of the change.
    const auto self = Self();
    co_await ShowEffects(*this);
    Tasks changes;
    // The list is read after the wait, so an effecter who was struck from it while the effects ran
    // gets nothing.
    ForEach<Character>(BuffLastExcuteEffecters, [&](Character& hero) {
        changes.push_back(hero.RefreshBuffAttribute(self, FixedAttribute, true));
        changes.push_back(hero.RefreshBuffAttribute(self, FloatAttributes, false));
    });
    co_await AllEnd(std::move(changes));
}

Task<> BuffChangeCharacterAttribute::Give(ObserverRef who, AttributeAmounts floatAmounts) {
    auto* hero = who.As<Character>();
    // CrossGameExcute comes through here too, so damage and recovery of an earlier duel are not
    // repeated on a hero who returns.
    if (hero) co_await hero->RefreshBuffAttribute(Self(), Lasting(floatAmounts), false);
}

// Soldiers

Task<> BuffChangeCreatureAttribute::Execute(Value) {
    const auto self = Self();
    // The report is written only for a buff that a soldier carries; buffs on heroes or cards leave
    // no line in it.
    if (const auto* owner = BuffObserver.As<Soldier>(); owner && BattleReportUtil::IsRead()) {
        BattleReportUtil::AddBattleReport(fmt::format("{}-{}({})开始执行buff:{}",
                                                      owner->CampType() == CampType::Player ? "玩家" : "敌人",
                                                      owner->SoldierName(), owner->Id(), Name()));
    }
    co_await ShowEffects(*this);
    Tasks changes;
    ForEach<Soldier>(BuffLastExcuteEffecters, [&](Soldier& soldier) {
        // IsDie is asked after the effects have ended, so a soldier who died while they were shown
        // is skipped.
        if (!soldier.IsDie) changes.push_back(soldier.ChangeAttribute(FixedAttribute, FloatAttributes, Provider));
    });
    co_await AllEnd(std::move(changes));
}

Task<> BuffChangeCreatureAttribute::Give(ObserverRef who, AttributeAmounts floatAmounts) {
    auto* soldier = who.As<Soldier>();
    // Runs detached from OnLost, with nobody waiting for it. The dead neither lose nor regain
    // amounts.
    if (soldier && !soldier->IsDie) co_await soldier->ChangeAttribute({}, floatAmounts, Provider);
}

Task<> BuffChangeCreatureAttribute::CrossGameBuffEffecterSetAttr(ObserverRef effecter) {
    // Unlike a normal execution, a return shows just the effect on the effecter, alongside the
    // change of his numbers and not ahead of it; the owner's and the stage effect are left out.
    Tasks changes{Give(effecter, AccumulatedFloatAttributes)};
    if (CommonEffectBehaviour* effects = EffectsOf(effecter); effects && BuffDataConfig().Target2Animation) {
        changes.push_back(effects->AddBuffEffect(BuffDataConfig().Target2Animation, effecter->TriggerObserverCampType(),
                                                 0, nullptr, {}));
    }
    co_await AllEnd(std::move(changes));
}

// Units

Task<> BuffPlayerUnit::Execute(Value) {
    const auto self = Self();
    co_await ShowEffects(*this);
    Tasks changes;
    // Soldiers and heroes may stand in the same list; the two passes sort them by type and share
    // one wait at the end.
    ForEach<Soldier>(BuffLastExcuteEffecters, [&](Soldier& soldier) {
        if (!soldier.IsDie) changes.push_back(soldier.ChangeAttribute(FixedAttribute, FloatAttributes, Provider));
    });
    ForEach<Character>(BuffLastExcuteEffecters, [&](Character& hero) {
        if (hero.IsDie) return;
        changes.push_back(CustomGameEntry::Get<EffectManager>().SpawnEffectByEntityTable(
            Transformation, &hero, hero.CampType(), nullptr, {}, 1));
        // Look and numbers change under cover of the same effect. This kind has no Give of its
        // own, so the end of the buff undoes neither.
        changes.push_back(hero.RefreshBuffAttribute(self, FixedAttribute, true));
        changes.push_back(hero.RefreshBuffAttribute(self, FloatAttributes, false));
        changes.push_back(hero.SetNewResource(BuffDataConfig().Unit));
    });
    co_await AllEnd(std::move(changes));
}

}  // namespace game
