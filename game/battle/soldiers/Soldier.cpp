/*
 * Works out a soldier's values for the rules, changes them when abilities hurt or help him, and
 * takes him out of the field when he dies. The Export methods add up three layers whenever they're
 * asked: the card, m_Data and the sums in m_Buffs. ChangeAttribute handles damage and healing
 * first, then the other amounts, then calls UpdateByData. Triggers fired on the way can end the
 * entity or give it another card, so a reference to himself is tested after such waits.
 */
#include "game/battle/soldiers/Soldier.h"

#include <algorithm>
#include <cstdlib>

#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "config/Tables.h"
#include "engine/entity/EntityComponent.h"
#include "engine/ui/Canvas.h"
#include "game/Game.h"
#include "game/battle/behaviours/CommonBattleBehaviour.h"
#include "game/battle/round/BattleReportUtil.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffBase.h"
#include "game/data/DataContainer.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using config::Attributes;
using config::SkillTriggerType;
using engine::Task;
using runtime::CustomGameEntry;

namespace {

constexpr int Most = 999, MostCombo = 99;

int Bounded(int amount) {
    return std::clamp(amount, -Most, Most);
}

/// What a battle's report calls these changes.
constexpr std::pair<Attributes, const char*> FixedChanges[] = {{Attributes::CreatureAttack, " 攻击力变化"},
                                                               {Attributes::DamageReduce, " 伤害减免"},
                                                               {Attributes::HitCombo, " 连击"},
                                                               {Attributes::HolyShield, " 圣盾"},
                                                               {Attributes::AttackFirst, " 先攻"},
                                                               {Attributes::RatioTypeAddAttr, " 生物系数加成"}};
// Enhance and CreatureHP stand only in this list because ChangeAttribute takes them from the float
// amounts alone.
constexpr std::pair<Attributes, const char*> FloatChanges[] = {
    {Attributes::Enhance, "增强变化"},         {Attributes::CreatureHP, "生物血量变化"},
    {Attributes::CreatureAttack, " 攻击变化"}, {Attributes::DamageReduce, " 伤害减免"},
    {Attributes::HitCombo, " 连击"},           {Attributes::HolyShield, " 圣盾"},
    {Attributes::AttackFirst, " 先攻"},        {Attributes::RatioTypeAddAttr, " 生物系数加成"}};

}  // namespace

game::CampType Soldier::EnemyCampType() const {
    return CampType() == game::CampType::Player ? game::CampType::Enemy : game::CampType::Player;
}

std::string Soldier::SoldierName() const {
    return m_Data ? m_Data->Poker->MonsterName() : "没名字";
}

// Enhancement counts for attack as well as for hit points. As TakeDamage lowers FixedEnhance,
// wounds weaken the blow too: from attack 5 and 5 hit points, a damage of 3 leaves 2 and 2. Attack
// stops at 1, while ExportHp has no lower limit.
int Soldier::ExportAttack() const {
    if (!m_Data) return 1;
    return std::clamp(m_Data->CurAttack + m_Buffs.FixedAttack + m_Buffs.FloatAttack + m_Buffs.FixedEnhance +
                          m_Buffs.FloatEnhance + m_Data->Poker->PokerAttack(),
                      1, Most);
}

int Soldier::ExportHp() const {
    if (!m_Data) return 0;
    return std::min(
        Most, m_Data->CurHp + m_Buffs.FixedEnhance + m_Buffs.FloatEnhance + m_Buffs.FloatHp + m_Data->Poker->PokerHP());
}

// FixedEnhance is left out, since it holds wounds and healing; the maximum stays where it is when
// he's hurt.
int Soldier::ExportMaxHp() const {
    return m_Data ? std::min(Most, m_Data->BasicHealth() + m_Buffs.FloatEnhance + m_Buffs.FloatHp) : 0;
}

// May be negative, and then it adds to damage: 3 against a reduction of -2 makes 5.
int Soldier::ExportDamageReduce() const {
    const int own = m_Data ? m_Data->Poker->PokerDamageReduce() : 0;
    return own + m_Buffs.FixedDamageReduce + m_Buffs.FloatDamageReduce;
}

// More than a query: for the player's side, calling it also passes the combo on to the achievement
// data.
int Soldier::ExportHitCombo() const {
    const int own = m_Data ? m_Data->Poker->PokerHitCombo() : 0;
    const int combo = std::min(MostCombo, own + m_Buffs.FixedHitCombo + m_Buffs.FloatHitCombo);
    if (CampType() == game::CampType::Player) {
        Hero().AchievementData.SetMaxHitCombo(combo);
    }
    return combo;
}

void Soldier::SetHasTriggerDie(bool hasTriggerDie) {
    if (m_Data) m_Data->HasTriggerDie = hasTriggerDie;
}

// Wounds and wonders

void Soldier::Report(const char* what, int amount) const {
    if (!BattleReportUtil::IsRead()) return;
    const char* side = CampType() == game::CampType::Player ? "玩家" : "敌人";
    BattleReportUtil::AddBattleReport(fmt::format("{}-{}({}){}:{}", side, SoldierName(), m_Data->Id(), what, amount));
}

Task<> Soldier::TakeDamage(int damage, ObserverRef skillOwner) {
    m_Buffs.FixedEnhance -= damage;
    Report("受到固定伤害", -damage);
    ShowNumber(damage, "-", {1, 0, 0, 1});
    co_await DoBuffHit(damage, std::move(skillOwner));
}

Task<> Soldier::DoBuffHit(int attackHp, ObserverRef skillOwner) {
    const ObserverRef self(this);
    // TakeDamage has already lowered the hit points, so CheckDie tells whether this damage
    // finished him. The kill trigger for `skillOwner` comes first; the hurt trigger follows even
    // after a deadly hit, as long as the entity is still there.
    if (CheckDie()) co_await TriggerManager::FireAndWait(SkillTriggerType::OnSoldierKill, skillOwner);
    if (!self) co_return;
    if (auto* battle = Find<CommonBattleBehaviour>()) co_await battle->Hit(false, true, true, 1, 0.05f);
    const auto hurt = std::make_shared<SoldierHurtEventData>(SoldierHurtType::Buff, attackHp, skillOwner, self);
    co_await TriggerManager::FireAndWait(SkillTriggerType::OnSoldierHurt, self, hurt);
}

Task<> Soldier::ChangeAttribute(AttributeAmounts fixedAmounts, AttributeAmounts floatAmounts, ObserverRef skillOwner) {
    if (!m_Data) co_return;
    const ObserverRef self(this);  // the entity may serve another card when what this sets off is over
    // Whoever is out of hit points already can't be hurt once more: two who hurt back would never end.
    if (const auto damage = fixedAmounts.Find(Attributes::CreatureDamage); damage && !CheckDie()) {
        // The sign doesn't matter: -4 and 4 both mean 4, and a reduction of 1 leaves 3. The bound
        // applies before the reduction.
        const int taken = std::max(0, std::abs(Bounded(*damage)) - ExportDamageReduce());
        // Damage reduced to nothing doesn't use up the shield.
        if (taken == 0) {
            ShowNumber(0, "-", {1, 0, 0, 1});
        } else if (ExportHolyShield()) {
            Report("圣盾抵挡了一次伤害", -taken);
            // Taken away before the trigger, so an ability that hurts him in answer meets no
            // shield.
            m_Data->HolyShield = false;
            co_await TriggerManager::FireAndWait(SkillTriggerType::HolyShieldDisapper, this);
        } else {
            co_await TakeDamage(taken, skillOwner);
        }
    }
    if (const auto recover = fixedAmounts.Find(Attributes::CreatureRecover); recover && self) {
        if (*recover > 0) {
            // Healing stops at the maximum: with 5 of 8 hit points, a recovery of 6 gives 3. If he
            // stands above the maximum, the negative difference becomes 0.
            const int healed = std::max(0, std::min(Bounded(*recover), ExportMaxHp() - ExportHp()));
            m_Buffs.FixedEnhance += healed;
            if (healed > 0) {
                Report("回血", healed);
                ShowNumber(healed, "+", {0, 1, 0, 1});
            }
        } else if (*recover < 0 && !CheckDie()) {
            // A negative recovery is damage that doesn't ask for the shield: -5 with a reduction
            // of 2 makes 3.
            co_await TakeDamage(std::max(0, -Bounded(*recover) - ExportDamageReduce()), skillOwner);
        }
    }
    if (!self) co_return;
    for (const auto& [attribute, name] : FixedChanges) {
        if (const auto amount = fixedAmounts.Find(attribute)) Report(name, *amount);
    }
    m_Buffs.FixedAttack += fixedAmounts.Get(Attributes::CreatureAttack);
    m_Buffs.FixedDamageReduce += fixedAmounts.Get(Attributes::DamageReduce);
    m_Buffs.FixedHitCombo += fixedAmounts.Get(Attributes::HitCombo);
    ChangeFlags(fixedAmounts);

    for (const auto& [attribute, name] : FloatChanges) {
        if (const auto amount = floatAmounts.Find(attribute)) Report(name, *amount);
    }
    m_Buffs.FloatEnhance += Bounded(floatAmounts.Get(Attributes::Enhance));
    m_Buffs.FloatHp += Bounded(floatAmounts.Get(Attributes::CreatureHP));
    m_Buffs.FloatAttack += floatAmounts.Get(Attributes::CreatureAttack);
    m_Buffs.FloatDamageReduce += floatAmounts.Get(Attributes::DamageReduce);
    m_Buffs.FloatHitCombo += floatAmounts.Get(Attributes::HitCombo);
    // Where both sets name the same flag, the float amount wins, being applied last.
    ChangeFlags(floatAmounts);
    // The attack goes in as the amount, so the line ends like 当前血量:4 攻击:6.
    Report(fmt::format(" 当前血量:{} 攻击", ExportHp()).c_str(), ExportAttack());
    if (fixedAmounts.Get(Attributes::Consume) > 0 || floatAmounts.Get(Attributes::Consume) > 0) {
        m_Data->Poker->SetPokerIsConsume(true);
    }
    co_await UpdateByData(true);
}

void Soldier::ChangeFlags(const AttributeAmounts& amounts) {
    // Find rather than Get: an attribute that isn't named leaves its flag alone, while a 0 takes
    // the shield away.
    if (const auto shield = amounts.Find(Attributes::HolyShield)) m_Data->HolyShield = *shield > 0;
    if (const auto first = amounts.Find(Attributes::AttackFirst)) m_Data->AttackFirst = *first > 0;
    if (const auto ratio = amounts.Find(Attributes::RatioTypeAddAttr)) {
        m_Data->RatioTypeAddAttr = static_cast<config::RatioType>(*ratio);
    }
}

Task<> Soldier::DoDie(bool showDieEffect) {
    const ObserverRef self(this);
    // A second call does nothing, even while the first still plays its effect, because IsDie is
    // set before the first wait.
    if (!m_Data || IsDie) co_return;
    if (BattleReportUtil::IsRead()) {
        BattleReportUtil::AddBattleReport(fmt::format("士兵({}){} 死亡", m_Data->Id(), SoldierName()));
    }
    CustomGameEntry::Get<SoldierManager>().RemoveFromListBySoldier(this);
    OnceLanded([this] { m_Panel->Hide(); });
    auto& stage = runtime::GameEntry::Entity();
    for (const engine::Entity* effect : stage.GetChildEntities(Id())) stage.HideEntity(effect->Id());
    m_Buffs = {};
    m_Data->CurHp = 0;
    IsDie = true;
    // Sent when he has left the line and IsDie is set, so listeners already find him dead.
    runtime::GameEntry::Messenger().SendEvent(runtime::AZorvEventName::EVENT_ON_BUFF_OBSERVER_DIE,
                                              boot::MessengerInfo::Values(ObserverRef(this)));
    if (auto* battle = Find<CommonBattleBehaviour>(); battle && showDieEffect) co_await battle->SoldierDieEffect();
    // During the effect the entity may have gone or got another card, which Die must not hit.
    if (self) Die();
}

// Who he is to the rules

std::string Soldier::LocalizationId() const {
    if (!m_Data) return "";
    // An enemy gets his stored id even when it's empty; only the player's soldier falls back to
    // card and monster, such as 12+305.
    if (!m_Data->PokerLocalizationId.empty() || CampType() != game::CampType::Player)
        return m_Data->PokerLocalizationId;
    return fmt::format("{}+{}", m_Data->Poker->CardId(), m_Data->MonsterDataConfig().MonsterId);
}

engine::Object* Soldier::GetTransform(bool) const {
    const auto* panel = Owner().GetInChildren<engine::Canvas>();
    return panel ? &panel->Owner() : &Owner();
}

SkillOwner Soldier::GetSkillOwner() const {
    // Every camp but Enemy counts as the player's here, whereas Report takes every camp but Player
    // for the enemy's.
    const auto type =
        CampType() == game::CampType::Enemy ? BuffOrSKillOwnerType::EnemySoldier : BuffOrSKillOwnerType::PlayerSoldier;
    return {type, const_cast<Soldier*>(this)};
}

void Soldier::InitSkill(bool removeSkill) {
    CustomGameEntry::Get<SkillManager>().InitSkill(SkillConfigType::MonsterSkill,
                                                   m_Data->MonsterDataConfig().GetSkillIds(), this, removeSkill);
}

BuffOwner Soldier::GetBuffOwner() const {
    const auto side = CampType() == game::CampType::Enemy ? game::CampType::Enemy : game::CampType::Player;
    return {config::TargetRangeType::Creature, const_cast<Soldier*>(this), side};
}

Task<> Soldier::OnAddNewBuff(std::shared_ptr<BuffBase> buff) {
    // Refreshed before the trigger, so abilities that answer it find the new buff counted.
    RefreshBuff();
    co_await TriggerManager::FireAndWait(SkillTriggerType::OnSoldierBuffed, this, buff);
}

Task<> Soldier::OnRemoveBuff(std::shared_ptr<BuffBase>) {
    // Unlike a new buff, a removed one fires no trigger.
    RefreshBuff();
    co_return;
}

}  // namespace game
