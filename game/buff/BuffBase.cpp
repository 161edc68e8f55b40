/*
 * Carries one buff through its life: the level it has, the time it has left, and what each
 * effecter has got from it. The record m_Given ties this together: HasActedOn looks people up in
 * it, CrossGameExcute adds to it, and OnLost empties it by handing the amounts back negated
 * through the virtual Give. CountDown only reports that the level is used up; removing the buff is
 * left to its caller. ExecuteDone comes after the kind's own Execute and starts the card effects
 * of the row, then the buffs that are passed on.
 */
#include "game/buff/BuffBase.h"

#include <algorithm>
#include <utility>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "engine/core/Random.h"
#include "engine/text/LocalizationComponent.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "game/duel/skills/SkillBase.h"
#include "game/table/CardEffectsManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"

namespace game {

using boot::Logger;
using config::Attributes;
using config::DurationType;
using engine::Task;
using engine::Value;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

// Taken once in the constructor and stored, so the side stays known after the observer himself has
// gone.
CampType SideOf(const ObserverRef& who) {
    return who ? who->TriggerObserverCampType() : CampType::None;
}

}  // namespace

// With kept, the id, level, residual and accumulated float amounts go on from the save; without it
// the buff starts at level 1 with the full DurationAmount. Members are initialized in the order of
// their declaration, so BuffObserver and Provider must stay declared before the camps and
// m_Trigger, which read the members because the parameters have been moved from.
BuffBase::BuffBase(const config::BuffData_Config& row, ObserverRef owner, ObserverRef provider,
                   std::shared_ptr<game::SkillBase> skill, const Kept* kept)
    : UniqueId(kept ? kept->UniqueId : engine::NewGuid()),
      BuffObserver(std::move(owner)),
      Provider(std::move(provider)),
      BuffProviderCampType(SideOf(Provider)),
      BuffOwnerCampType(SideOf(BuffObserver)),
      SkillBase(std::move(skill)),
      AccumulatedFloatAttributes(kept ? kept->AccumulatedFloatAttributes : AttributeAmounts()),
      m_Row(row),
      m_Trigger(row.TriggerId, TriggerContentType::Buff, BuffObserver),
      m_Level(kept ? kept->Level : 1),
      m_Residual(kept ? kept->ResidualGame : row.DurationAmount) {
    Status = ExecutableStatus::Init;
}

std::string BuffBase::Name() const {
    return GameEntry::Localization().GetString(m_Row.NameId);
}

void BuffBase::SetCurrentLevel(int level) {
    m_Level = std::clamp(level, 0, MaxLevel);
}

// With DurationAmount 3, level 2 and stacking by duration, the third call brings the residual to
// 0, the level to 1 and the residual back to 3; the sixth returns true. Without that stacking the
// residual stays at 0, so the fourth call already takes the last level.
bool BuffBase::CountDown() {
    m_Residual = std::max(0, m_Residual - 1);
    if (m_Residual > 0) return false;
    SetCurrentLevel(m_Level - Demotion);
    if (m_Row.StackType == config::StackType::Duration) m_Residual = m_Row.DurationAmount;
    return m_Level == 0;
}

bool BuffBase::IsCrossGameBuff() const {
    return m_Row.IsLasting();
}

bool BuffBase::IsForeverBuff() const {
    return m_Row.DurationType == DurationType::Game && m_Row.DurationAmount > 98;
}

bool BuffBase::HasActedOn(const ObserverRef& who) const {
    return std::ranges::find(m_Given, who, &Given::Effecter) != m_Given.end();
}

// Amounts add up per effecter: +2 given twice is kept as one entry of 4, which OnLost takes back
// in one go.
void BuffBase::Remember(const ObserverRef& effecter, const AttributeAmounts& floatAmounts) {
    const auto known = std::ranges::find(m_Given, effecter, &Given::Effecter);
    Given& given = known == m_Given.end() ? m_Given.emplace_back(Given{effecter, {}}) : *known;
    given.FloatAmounts.Add(floatAmounts);
}

// An active effecter is left alone. Once he is forgotten, OnLost no longer takes anything back
// from him, and HasActedOn is false for him again.
void BuffBase::RemoveBuffEffecterNotActive(const ObserverRef& effecter) {
    if (effecter && effecter->IsBuffObserverActive()) return;
    std::erase(BuffLastExcuteEffecters, effecter);
    std::erase_if(m_Given, [&](const Given& given) { return given.Effecter == effecter; });
}

bool BuffBase::BuffLastExcuteEffectersAllNotActive() const {
    // Also true for an empty list, so a buff that has not acted yet counts as acting on nobody.
    return std::ranges::none_of(BuffLastExcuteEffecters,
                                [](const ObserverRef& who) { return who && who->IsBuffObserverActive(); });
}

Task<> BuffBase::CrossGameExcute(ObserverRef effecter) {
    if (!effecter || HasActedOn(effecter)) co_return;
    if (!IsCrossGameBuff()) {
        Logger::Error(fmt::format(" 本buff不是跨局buff ，无法设置跨局属性 buffId: {}", BuffId()));
        co_return;
    }
    BuffLastExcuteEffecters = {effecter};
    // Recorded before the wait, so that a second call for the same effecter in the meantime stops
    // at HasActedOn.
    Remember(effecter, AccumulatedFloatAttributes);
    co_await CrossGameBuffEffecterSetAttr(effecter);
}

void BuffBase::OnLost() {
    // The exchange empties m_Given first: a second call finds nothing to take back, and changes to
    // the record during the loop cannot disturb it.
    for (Given& given : std::exchange(m_Given, {})) {
        given.FloatAmounts.Negate();
        Detach(Give(given.Effecter, given.FloatAmounts));
    }
}

Task<> BuffBase::ExecuteDone(Value userData) {
    // Holds the buff through the waits below, during which the manager may let go of it.
    const auto self = Self();
    auto event = engine::ReferencePool::Acquire<BuffExcuteDoneEventArgs>();
    event->Buff = self;
    event->UserData = userData;
    GameEntry::Event().Fire(self, std::move(event));

    for (const int id : m_Row.Effects) {
        CardEffectData effect(id, Provider, BuffProviderCampType, SkillBase, TaskId);
        co_await CustomGameEntry::Get<CardEffectsManager>().DoEffect(std::move(effect));
    }
    co_await AddLoopBuff();
    if (CustomGameEntry::GameConfig().userDieImmediately()) {
        co_await CustomGameEntry::Get<SoldierManager>().SoldierCheckDie();
    }
}

Task<> BuffBase::AddLoopBuff() {
    if (m_Row.Buffs.empty()) co_return;
    // The last use has ended it by now, and passes nothing on.
    auto& buffs = CustomGameEntry::Get<BuffManager>();
    if (!buffs.CheckBuffExist(this) || !BuffObserver || !BuffObserver->IsBuffObserverActive()) co_return;
    // A copy, because the buff may act again during the waits and replace its list.
    const ObserverSet effecters = BuffLastExcuteEffecters;
    for (const ObserverRef& effecter : effecters) {
        for (const int id : m_Row.Buffs) {
            const ObserverSet owners = buffs.GetBuffObserversByBuffId(effecter, id);
            // The effecter becomes the provider of the new buff, while the skill and the task id
            // are handed on unchanged.
            for (const ObserverRef& owner : owners) co_await buffs.AddBuff(id, owner, effecter, SkillBase, TaskId);
        }
    }
}

std::vector<EBuffCustomType> BuffBase::BuffCustomTypes() const {
    std::vector<EBuffCustomType> types;
    const auto add = [&](const config::AttributesAndMulti& change) {
        if (change.StringAttributesValue.empty()) return;
        const int amount = ConvertAttributeStringToInt(change.Attributes, change.StringAttributesValue);
        switch (change.Attributes) {
            case Attributes::PlayerHP:
            case Attributes::CreatureHP:
            case Attributes::CreatureRecover:
            case Attributes::PlayerRecover:
                // The sign decides: 5 is shown as Health, -5 as Damage, and 0 adds nothing.
                if (amount) types.push_back(amount > 0 ? EBuffCustomType::Health : EBuffCustomType::Damage);
                break;
            case Attributes::CreatureDamage:
            case Attributes::PlayerDamage:
                if (amount) types.push_back(EBuffCustomType::Damage);  // the tables write how much it is
                break;
            case Attributes::CreatureAttack:
                if (amount) types.push_back(amount > 0 ? EBuffCustomType::AttackStrength : EBuffCustomType::AttackDown);
                break;
            case Attributes::SelfPlayerCoin:
            case Attributes::OpponentCoin:
            case Attributes::CumCoin:
                types.push_back(EBuffCustomType::Coin);
                break;
            default:
                types.push_back(EBuffCustomType::AttackStrength);
        }
    };
    std::ranges::for_each(m_Row.GetFixedAttributesAndMultis(), add);
    std::ranges::for_each(m_Row.GetFloatAttributesAndMultis(), add);
    return types;
}

bool BuffBase::IsDebuff() const {
    // One harmful change is enough, even when the same row also heals.
    return std::ranges::any_of(BuffCustomTypes(), [](EBuffCustomType type) {
        return type == EBuffCustomType::Damage || type == EBuffCustomType::AttackDown;
    });
}

}  // namespace game
