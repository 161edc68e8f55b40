/*
 * Turns a row of the skill tables into an ability that can be checked, paid for and carried out.
 * CanExecute is the gate and changes nothing: it asks where the card lies, whether there is a
 * target, and about price and cooldown. Execute notes the use, pays, runs the effects in the order
 * of the row and then gives the buffs. It puts the former use back when the price can't be paid or
 * the skill is taken back. Monster skills have no m_Row, so they skip price and cooldown and act
 * by buffs alone.
 */
#include "game/duel/skills/SkillBase.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/battle/heroes/CharacterEnemy.h"
#include "game/battle/heroes/CharacterPlayer.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/battle/round/GameBattleBuffLogic.h"
#include "game/buff/BuffManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/table/CardEffectsManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using boot::Logger;
using config::DurationType;
using config::EffectType;
using config::ResourceType;
using config::SkillTriggerType;
using engine::Task;
using engine::Value;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

// Why not, as the player is told
constexpr int TooFewCoins = 20026, TooFewHp = 20027, CoolsDown = 20028, NothingToPeek = 20030, NoCard = 20041;

// The result is false in every case, so a check can end in this call or put it behind `||`; only
// the tip depends on the flag.
bool Refuse(int text, bool isShowTip) {
    if (isShowTip) runtime::UIExtension::OpenTipsLocalization(text);
    return false;
}

const GameInningData& Words() {
    return Duel().GameInningData;
}

}  // namespace

// The type of the row found picks the constructor, and that one sets the matching row pointer. An
// unknown id gives null, which callers have to check.
std::shared_ptr<SkillBase> SkillBase::Create(game::SkillConfigType skillConfigType, int skillId,
                                             ObserverRef skillObserver) {
    const auto& tables = Tables();
    const bool isMonster = skillConfigType == game::SkillConfigType::MonsterSkill;
    if (isMonster) {
        const auto* row = tables.TBMonsterSkill->GetOrDefault(skillId);
        if (row) return std::make_shared<SkillBase>(*row, std::move(skillObserver));
    } else {
        const auto* row = tables.TbSkill->GetOrDefault(skillId);
        if (row) return std::make_shared<SkillBase>(*row, std::move(skillObserver));
    }
    Logger::Error(fmt::format("{}不存在 skillId ： {}！！！", isMonster ? "怪物技能" : "Skill 表", skillId));
    return nullptr;
}

// m_BuffIds refers to the list inside the row, and the two public constructors keep the row's
// address, so the row must outlive the skill. The observer is copied, not moved, because both the
// field and the trigger need it.
template <class Row>
SkillBase::SkillBase(const Row& row, TriggerContentType contentType, ObserverRef skillObserver)
    : m_Id(row.Id),
      m_NameId(row.NameId),
      m_DescId(row.DescId),
      m_Kind(row.SkillTypeEnums),
      m_BuffIds(row.Buffs),
      m_Observer(skillObserver),
      m_Trigger(row.TriggerId, contentType, skillObserver) {
    Status = ExecutableStatus::Init;
}

SkillBase::SkillBase(const config::Skill_Config& row, ObserverRef skillObserver)
    : SkillBase(row, TriggerContentType::SKill, std::move(skillObserver)) {
    m_Row = &row;
}

SkillBase::SkillBase(const config::MonsterSkill_Config& row, ObserverRef skillObserver)
    : SkillBase(row, TriggerContentType::MonsterSKill, std::move(skillObserver)) {
    m_MonsterRow = &row;
}

std::string SkillBase::SkillName() const {
    return GameEntry::Localization().GetString(m_NameId);
}

// The static list gives monster skills something to refer to that outlives the call.
const std::vector<int>& SkillBase::EffectIds() const {
    static const std::vector<int> none;
    return m_Row ? m_Row->Effects : none;
}

CampType SkillBase::SkillOwnerCamp() const {
    return m_Observer ? m_Observer->GetSkillOwner().CampType : CampType::None;
}

// Only the counter that the row's cooldown type names is compared. Used in round 3 and asked in
// round 5, a round cooldown gives 2. A counter still at -1 gives -1, as do potions, monster skills
// and other duration types.
int SkillBase::SkillCurrentCoolDownAmount() const {
    if (!m_Row || m_Kind == config::SkillType::PotionActiveSkill) return -1;
    const auto since = [](int used, int now) { return used < 0 ? -1 : now - used; };
    switch (m_Row->CoolDownType) {
        case DurationType::Round:
            return since(m_LastUse.Round, Words().CurRound());
        case DurationType::Cycle:
            return since(m_LastUse.Cycle, Words().CurCycle);
        case DurationType::Game:
            return since(m_LastUse.Game, Words().CurGame);
        default:
            return -1;
    }
}

// -1 counts as over. With a cooldown of 2 and a use in round 3, rounds 3 and 4 give 0 and 1 and
// are refused, and round 5 gives 2 and passes.
bool SkillBase::SkillCoolDownIsOver() const {
    const int amount = SkillCurrentCoolDownAmount();
    return amount == -1 || amount >= CoolDownAmount();
}

// The first check that fails ends it, so at most one tip opens. It is asked silently while
// possible answers are collected, and again with tips just before the skill is queued.
bool SkillBase::CanExecute(const Value& userData, bool isShowTip, SkillTriggerType skillTriggerType) const {
    // A card's abilities belong to the hand that it lies in, or is on its way to.
    if (const auto* card = m_Observer.As<Poker>()) {
        const EDeckName pile = card->DestPokerPileName;
        if (pile != EDeckName::OwnHand && pile != EDeckName::EnemyHand) return false;
    }
    // Having effects is enough here; buffs are searched for a target only when there are none. An
    // unknown buff id is therefore reported only for skills that live by buffs alone.
    if (!m_Observer || (EffectIds().empty() && !BuffsFindSomebody(userData, skillTriggerType))) return false;
    // This has to come before the price check, which reads m_Row without asking whether it is
    // null.
    if (m_MonsterRow) return true;
    // These kinds get two more checks, for a dead hero and for cards to act on. The others go by
    // price and cooldown only.
    const bool isUsed = m_Kind == config::SkillType::RoleActiveSkill ||
                        m_Kind == config::SkillType::PotionActiveSkill || m_Kind == config::SkillType::BossActiveSkill;
    // Once a hero lies there, it is too late for anything, also for a potion that waits for its turn.
    if (isUsed && GameBattleBuffLogic::CheckPlayerOrEnemyDie()) return false;
    if (!CanBePaid(isShowTip)) return false;
    if (!SkillCoolDownIsOver()) {
        // Other kinds are refused without a word to the player, even when tips are wanted.
        return Refuse(CoolsDown, isShowTip && m_Kind == config::SkillType::RoleActiveSkill);
    }
    return !isUsed || EffectsFindCards(isShowTip);
}

// One id without a row refuses the whole skill, even after a target was found, so the loop goes on
// to the last id. Once somebody is found, the remaining ids are only looked up. An empty list
// finds nobody.
bool SkillBase::BuffsFindSomebody(const Value& userData, SkillTriggerType skillTriggerType) const {
    const auto& buffs = CustomGameEntry::Get<BuffManager>();
    bool found = false;
    for (const int id : m_BuffIds) {
        if (!Tables().TbBuff->GetOrDefault(id)) {
            Logger::Error(fmt::format("{}  技能《{}》 ID:{}Buff {} 找不到配置表,所以技能无法执行！！！",
                                      TriggerManager::GetTriggerName(skillTriggerType, userData), SkillName(), m_Id,
                                      id));
            return false;
        }
        found = found || buffs.FindsSomebody(id, m_Observer);
    }
    return found;
}

// Needs m_Row. Nothing is taken here; Pay does that later and asks this again first. Having
// exactly the price is enough: 5 HP pass for a cost of 5.
bool SkillBase::CanBePaid(bool isShowTip) const {
    const int cost = m_Row->CostAmount;
    const CampType side = SkillOwnerCamp();
    if (cost == 0 || side == CampType::None) return true;
    const bool isPlayer = side == CampType::Player;
    const CharacterEnemy* enemy = isPlayer ? nullptr : Heroes().CharacterEnemyEntityLogic();
    // Without an enemy on the stage there is nobody to charge, so the skill counts as payable, and
    // Pay then takes nothing for coins.
    if (!isPlayer && !enemy) return true;
    switch (m_Row->CostType) {
        case ResourceType::Coin:
            return (isPlayer ? Hero().Gold : enemy->Gold) >= cost || Refuse(TooFewCoins, isShowTip && isPlayer);
        case ResourceType::Diamond:
            // An enemy passes whatever the price, and Pay doesn't charge him for this type either.
            return !isPlayer || Hero().Diamond >= cost || Refuse(TooFewCoins, isShowTip);
        case ResourceType::HP:
            return Heroes().GetRoleCurHpByCampType(side) >= cost || Refuse(TooFewHp, isShowTip && isPlayer);
        default:
            return true;
    }
}

// Looks at the row's effects in order and skips unknown ids and types that aren't among these
// four. With Drop before Peek, cards for the Drop are enough and the Peek isn't looked at. A skill
// with none of the four passes.
bool SkillBase::EffectsFindCards(bool isShowTip) const {
    for (const int id : EffectIds()) {
        const auto* effect = Tables().TbEffects->GetOrDefault(id);
        if (!effect) continue;
        const bool peeks = effect->EffectType == EffectType::Peek;
        if (!peeks && effect->EffectType != EffectType::Drop && effect->EffectType != EffectType::CardChange &&
            effect->EffectType != EffectType::Copy) {
            continue;
        }
        // The first of these effects decides.
        const Pokers cards = Cards().GetPokersByCampType(effect->TargetType2, effect->TargetRange2, SkillOwnerCamp());
        if (cards.empty()) {
            if (peeks && isShowTip) Logger::Info("牌堆中没有牌，不能使用偷看技能");
            return Refuse(NoCard, isShowTip);
        }
        const bool isEnemysHand =
            effect->TargetType2 == config::TargetType::Enemy && effect->TargetRange2 == config::TargetRangeType::Hand;
        // Only a peek into the enemy's hand asks for more than one card being there: at least one
        // of them must be IsBack. In a hand of three with a single such card it passes.
        if (!peeks || !isEnemysHand || std::ranges::any_of(cards, &Poker::IsBack)) return true;
        if (isShowTip) Logger::Info("牌堆中没有背面的牌，不能使用偷看技能");
        return Refuse(NothingToPeek, isShowTip);
    }
    return true;
}

// True means that the effects may follow, also when nothing had to be paid.
Task<bool> SkillBase::Pay() {
    const int cost = m_Row ? m_Row->CostAmount : 0;
    // Monster skills leave here with a cost of 0, so the lines below can rely on m_Row.
    if (cost == 0) co_return true;
    // What it costs may have gone while it waited for its turn.
    if (!CanBePaid(true)) co_return false;
    const CampType side = SkillOwnerCamp();
    const bool isPlayer = side == CampType::Player;
    CharacterEnemy* enemy = Heroes().CharacterEnemyEntityLogic();
    switch (m_Row->CostType) {
        case ResourceType::Coin:
            if (isPlayer) co_return co_await Hero().ConsumeGold(cost, ResourceChangeType::PlayerSkillCost, true, 1);
            if (enemy) co_return co_await enemy->ConsumeGold(cost, ResourceChangeType::EnemySkillCost, 0);
            co_return true;
        case ResourceType::Diamond:
            if (isPlayer) co_return co_await Hero().ConsumeDiamond(cost, ResourceChangeType::PlayerSkillCost, true);
            co_return true;
        case ResourceType::HP:
            if (Character* hero = Heroes().GetPlayerRole(side)) {
                // The price in HP is taken as a hit by the skill's own observer. Its outcome isn't
                // asked, so this counts as paid.
                co_await hero->OnHit(cost, m_Observer, false, 1, false, false);
            }
            co_return true;
        default:
            co_return true;
    }
}

// Limited to prices that Execute can give back, which are none at all or diamonds; it has no way
// to return coins or HP.
bool SkillBase::CanBeTakenBack() const {
    const bool isFree = m_Row && (m_Row->CostAmount == 0 || m_Row->CostType == ResourceType::Diamond);
    return isFree && SkillOwnerCamp() == CampType::Player &&
           (m_Kind == config::SkillType::RoleActiveSkill || m_Kind == config::SkillType::BossActiveSkill);
}

Task<> SkillBase::Execute(Value userData) {
    // Noted before it pays: paying may set it off again.
    const GameInningData& duel = Words();
    // The old use is kept for putting back. With a round cooldown of 1, a second attempt during
    // payment finds 0 rounds gone and is refused.
    const Use before = std::exchange(m_LastUse, {duel.CurGame, duel.CurCycle, duel.CurRound()});
    const bool isPaid = co_await Pay();
    if (!isPaid) {
        // A use that couldn't be paid mustn't start the cooldown.
        m_LastUse = before;
        co_return;
    }

    // Keeps the skill alive over the awaits below, even if its observer loses it meanwhile.
    // Effects and buffs get it as their source.
    const auto self = std::static_pointer_cast<SkillBase>(shared_from_this());
    // Cleared before the effects, since a mark left from an earlier use would end this one after
    // its first effect.
    m_IsTakenBack = false;
    for (const int id : EffectIds()) {
        CardEffectData effect(id, m_Observer, SkillOwnerCamp(), self, TaskId);
        co_await CustomGameEntry::Get<CardEffectsManager>().DoEffect(std::move(effect));
        // Asked after each effect. Once taken back, the remaining effects and all buffs are left
        // out, and the cooldown is as it was before.
        if (!m_IsTakenBack) continue;
        m_LastUse = before;
        // Always diamonds, which is right only while callers ask CanBeTakenBack before they call
        // TakeBack.
        if (m_Row->CostAmount > 0) Hero().AddDiamond(m_Row->CostAmount, ResourceChangeType::PlayerSkillCost);
        co_return;
    }
    auto& buffs = CustomGameEntry::Get<BuffManager>();
    for (const int id : m_BuffIds) {
        // Looked up for each buff in turn, so the choice takes in what the buffs before it have
        // changed. The list is a local one because AddBuff is awaited while it is walked.
        const std::vector<ObserverRef> owners = buffs.GetBuffObserversByBuffId(m_Observer, id);
        for (const ObserverRef& owner : owners) co_await buffs.AddBuff(id, owner, m_Observer, self, TaskId);
    }
}

}  // namespace game
