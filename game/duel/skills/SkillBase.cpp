#include "game/duel/skills/SkillBase.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/ConfigComponent.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "engine/text/LocalizationComponent.h"
#include "game/battle/heroes/CharacterEnemy.h"
#include "game/battle/heroes/CharacterPlayer.h"
#include "game/battle/heroes/PlayerEntityManager.h"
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

bool Refuse(int text, bool isShowTip) {
    if (isShowTip) runtime::UIExtension::OpenTipsLocalization(text);
    return false;
}

BattleRoleData& Run() {
    return *CustomGameEntry::Get<DataContainer>().BattleRoleData;
}

PlayerEntityManager& Heroes() {
    return CustomGameEntry::Get<PlayerEntityManager>();
}

const GameInningData& Duel() {
    return CustomGameEntry::Get<GameLogic>().GameInningData;
}

}  // namespace

std::shared_ptr<SkillBase> SkillBase::Create(game::SkillConfigType skillConfigType, int skillId,
                                             ObserverRef skillObserver) {
    const auto& tables = *GameEntry::Config().Tables;
    const bool isMonster = skillConfigType == game::SkillConfigType::MonsterSkill;
    const auto* row = isMonster ? nullptr : tables.TbSkill->GetOrDefault(skillId);
    const auto* monsterRow = isMonster ? tables.TBMonsterSkill->GetOrDefault(skillId) : nullptr;
    if (!row && !monsterRow) {
        Logger::Error(fmt::format("{}不存在 skillId ： {}！！！", isMonster ? "怪物技能" : "Skill 表", skillId));
        return nullptr;
    }
    return std::make_shared<SkillBase>(row, monsterRow, std::move(skillObserver));
}

SkillBase::SkillBase(const config::Skill_Config* row, const config::MonsterSkill_Config* monsterRow,
                     ObserverRef skillObserver)
    : m_Row(row), m_MonsterRow(monsterRow), m_Observer(std::move(skillObserver)) {
    if (row) Read(*row, TriggerContentType::SKill);
    if (monsterRow) Read(*monsterRow, TriggerContentType::MonsterSKill);
    Status = ExecutableStatus::Init;
}

template <class Row>
void SkillBase::Read(const Row& row, TriggerContentType contentType) {
    m_Id = row.Id;
    m_NameId = row.NameId;
    m_DescId = row.DescId;
    m_Kind = row.SkillTypeEnums;
    m_BuffIds = &row.Buffs;
    m_Trigger = std::make_unique<Trigger>(row.TriggerId, contentType, m_Observer);
}

std::string SkillBase::SkillName() const {
    return GameEntry::Localization().GetString(m_NameId);
}

const std::vector<int>& SkillBase::EffectIds() const {
    static const std::vector<int> none;
    return m_Row ? m_Row->Effects : none;
}

CampType SkillBase::SkillOwnerCamp() const {
    return m_Observer ? m_Observer->GetSkillOwner().CampType : CampType::None;
}

int SkillBase::SkillCurrentCoolDownAmount() const {
    if (!m_Row || m_Kind == config::SkillType::PotionActiveSkill) return -1;
    const auto since = [](int used, int now) { return used < 0 ? -1 : now - used; };
    switch (m_Row->CoolDownType) {
        case DurationType::Round:
            return since(m_UsedInRound, Duel().CurRound());
        case DurationType::Cycle:
            return since(m_UsedInCycle, Duel().CurCycle);
        case DurationType::Game:
            return since(m_UsedInGame, Duel().CurGame);
        default:
            return -1;
    }
}

bool SkillBase::SkillCoolDownIsOver() const {
    const int amount = SkillCurrentCoolDownAmount();
    return amount == -1 || amount >= CoolDownAmount();
}

bool SkillBase::CanExecute(const Value&, bool isShowTip, SkillTriggerType) const {
    if (!m_Observer || (EffectIds().empty() && !BuffsFindSomebody())) return false;
    if (m_MonsterRow) return true;
    // A card's abilities belong to the hand that it lies in, or is on its way to.
    if (const auto* card = m_Observer.As<Poker>()) {
        const EDeckName pile = card->DestPokerPileName;
        if (pile != EDeckName::OwnHand && pile != EDeckName::EnemyHand) return false;
    }
    if (!CanBePaid(isShowTip)) return false;
    if (!SkillCoolDownIsOver()) {
        return Refuse(CoolsDown, isShowTip && m_Kind == config::SkillType::RoleActiveSkill);
    }
    const bool isUsed = m_Kind == config::SkillType::RoleActiveSkill ||
                        m_Kind == config::SkillType::PotionActiveSkill || m_Kind == config::SkillType::BossActiveSkill;
    return !isUsed || EffectsFindCards(isShowTip);
}

bool SkillBase::BuffsFindSomebody() const {
    const auto& buffs = CustomGameEntry::Get<BuffManager>();
    bool found = false;
    for (const int id : *m_BuffIds) {
        if (!GameEntry::Config().Tables->TbBuff->GetOrDefault(id)) {
            Logger::Error(
                fmt::format("技能《{}》 ID:{} Buff {} 找不到配置表,所以技能无法执行！！！", SkillName(), m_Id, id));
            return false;
        }
        found = found || buffs.FindsSomebody(id, m_Observer);
    }
    return found;
}

bool SkillBase::CanBePaid(bool isShowTip) const {
    const int cost = m_Row->CostAmount;
    const CampType side = SkillOwnerCamp();
    if (cost == 0 || side == CampType::None) return true;
    const bool isPlayer = side == CampType::Player;
    const CharacterEnemy* enemy = isPlayer ? nullptr : Heroes().CharacterEnemyEntityLogic();
    if (!isPlayer && !enemy) return true;
    switch (m_Row->CostType) {
        case ResourceType::Coin:
            return (isPlayer ? Run().Gold : enemy->Gold) >= cost || Refuse(TooFewCoins, isShowTip && isPlayer);
        case ResourceType::Diamond:
            return !isPlayer || Run().Diamond >= cost || Refuse(TooFewCoins, isShowTip);
        case ResourceType::HP:
            return Heroes().GetRoleCurHpByCampType(side) >= cost || Refuse(TooFewHp, isShowTip && isPlayer);
        default:
            return true;
    }
}

bool SkillBase::EffectsFindCards(bool isShowTip) const {
    for (const int id : EffectIds()) {
        const auto* effect = GameEntry::Config().Tables->TbEffects->GetOrDefault(id);
        if (!effect) continue;
        const bool peeks = effect->EffectType == EffectType::Peek;
        if (!peeks && effect->EffectType != EffectType::Drop && effect->EffectType != EffectType::CardChange &&
            effect->EffectType != EffectType::Copy) {
            continue;
        }
        // The first of these effects decides.
        const Pokers cards = CustomGameEntry::Get<PokerManager>().GetPokersByCampType(
            effect->TargetType2, effect->TargetRange2, SkillOwnerCamp());
        if (cards.empty()) return Refuse(NoCard, isShowTip);
        const bool isEnemysHand =
            effect->TargetType2 == config::TargetType::Enemy && effect->TargetRange2 == config::TargetRangeType::Hand;
        return !peeks || !isEnemysHand || std::ranges::any_of(cards, &Poker::IsBack) ||
               Refuse(NothingToPeek, isShowTip);
    }
    return true;
}

Task<bool> SkillBase::Pay() {
    const int cost = m_Row ? m_Row->CostAmount : 0;
    if (cost == 0) co_return true;
    const CampType side = SkillOwnerCamp();
    const bool isPlayer = side == CampType::Player;
    CharacterEnemy* enemy = Heroes().CharacterEnemyEntityLogic();
    switch (m_Row->CostType) {
        case ResourceType::Coin:
            if (isPlayer) co_return co_await Run().ConsumeGold(cost, ResourceChangeType::PlayerSkillCost, true, 1);
            if (enemy) co_return co_await enemy->ConsumeGold(cost, ResourceChangeType::EnemySkillCost, 0);
            co_return true;
        case ResourceType::Diamond:
            if (isPlayer) co_return co_await Run().ConsumeDiamond(cost, ResourceChangeType::PlayerSkillCost, true);
            co_return true;
        case ResourceType::HP:
            if (Character* hero = Heroes().GetPlayerRole(side)) {
                co_await hero->OnHit(cost, m_Observer, false, 1, false, false);
            }
            co_return true;
        default:
            co_return true;
    }
}

Task<> SkillBase::Execute(Value userData) {
    const GameInningData& duel = Duel();
    m_UsedInGame = duel.CurGame;
    m_UsedInCycle = duel.CurCycle;
    m_UsedInRound = duel.CurRound();
    // What it costs may have gone while it waited for its turn.
    const bool isPaid = co_await Pay();
    if (!isPaid) co_return;

    const auto self = std::static_pointer_cast<SkillBase>(shared_from_this());
    for (const int id : EffectIds()) {
        CardEffectData effect(id, m_Observer, self, userData, TaskId);
        co_await CustomGameEntry::Get<CardEffectsManager>().DoEffect(std::move(effect));
    }
    auto& buffs = CustomGameEntry::Get<BuffManager>();
    for (const int id : *m_BuffIds) {
        const std::vector<ObserverRef> owners = buffs.GetBuffObserversByBuffId(BuffEntityType::Owner, m_Observer, id);
        for (const ObserverRef& owner : owners) co_await buffs.AddBuff(id, owner, m_Observer, self, TaskId);
    }
}

}  // namespace game
