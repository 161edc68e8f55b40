#include "game/battle/heroes/Character.h"

#include <cmath>
#include <cstdlib>

#include "boot/events/MessengerInfo.h"
#include "game/battle/heroes/CharacterEnemy.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/buff/BuffManager.h"
#include "game/data/DataContainer.h"
#include "game/data/progress/AchievementManager.h"
#include "game/duel/GameLogic.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/util/TargetSelection.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using config::Attributes;
using config::SkillTriggerType;
using engine::Task;
using engine::Value;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;

CharacterData::CharacterData(int entityId, std::string assetName, game::CampType campType, int maxHp, int curHp)
    : EntityData(entityId, 1, "BusinessAssets", std::move(assetName)), CampType(campType), MaxHp(maxHp), m_CurHp(0) {
    SetCurHp(curHp);
}

void Character::OnShow(const Value& userData) {
    CustomEntityLogicBase::OnShow(userData);
    BeginAnotherLife();
    m_Data = userData.Is<CharacterData>() ? userData.As<CharacterData>() : nullptr;
    if (m_Data) InitSkill(false);
}

void Character::OnHide(bool isShutdown, const Value& userData) {
    BeginAnotherLife();
    m_Data = nullptr;
    CustomEntityLogicBase::OnHide(isShutdown, userData);
}

BuffOwner Character::GetBuffOwner() const {
    return {config::TargetRangeType::Player, const_cast<Character*>(this), CampType()};
}

void Character::UpdateCharacter() {
    if (!m_Data) return;
    auto info = engine::ReferencePool::Acquire<boot::MessengerInfo>();
    info->intParam1 = std::max(0, m_Data->CurHp());
    info->intParam2 = m_Data->ExportMaxHp();
    info->intParam3 = static_cast<int>(CampType());
    GameEntry::Messenger().SendEvent(AZorvEventName::EVENT_ON_ROLE_HP_CHANGE, info);
}

Task<> Character::OnHit(int attackHp, ObserverRef enemy, bool isSoldierAttack, float, bool isCostGoldDamage,
                        bool isAchievement) {
    auto& duel = CustomGameEntry::Get<GameLogic>();
    const LogicEntityBase* side = duel.GetEntityBase(CampType());
    if (!m_Data || !side) co_return;
    const float damaged = side->PlayerEffectRatio * static_cast<float>(attackHp - side->CurrentDamageReduce());
    const int damage = std::max(0, static_cast<int>(std::floor(damaged)));
    const int before = m_Data->CurHp();
    m_Data->SetCurHp(before - damage);
    if (before >= 1 && CheckDead() && CampType() == game::CampType::Enemy) {
        AchievementData& achievements = CustomGameEntry::Get<DataContainer>().BattleRoleData->AchievementData;
        if (isCostGoldDamage) achievements.SetIsCostGoldKillEnemy();
        if (isAchievement) achievements.SetIsPoisonKillEnemy();
    }
    UpdateCharacter();
    if (CheckDead() && !duel.GameInBattle()) duel.ForceEndTurn();

    const ObserverRef self(this);
    if (isSoldierAttack) co_await TriggerManager::Fire(SkillTriggerType::OnAttackCharacter, enemy, damage);
    co_await TriggerManager::Fire(SkillTriggerType::OnCharHurt, self, enemy);
    if (!isSoldierAttack) {
        co_await CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
        co_return;
    }
    const auto attack = std::make_shared<SoldierAttackRoleEventData>(damage, enemy);
    co_await TriggerManager::FireAndWait(SkillTriggerType::OnCharBeAttacked, self, attack);
}

Task<> Character::DoRecoverHp(int recoverHp) {
    if (!m_Data) co_return;
    m_Data->SetCurHp(m_Data->CurHp() + recoverHp);
    UpdateCharacter();
}

Task<> Character::DoDie() {
    const ObserverRef self(this);
    co_await engine::Delay(200);
    if (!self) co_return;
    CustomGameEntry::Get<PlayerEntityManager>().RemoveEntity(CampType());
    Die();
}

Task<> Character::DoRevive() {
    if (!m_Data) co_return;
    m_Data->SetCurHp(0);
    CustomGameEntry::Get<BuffManager>().PlayerReviveRemoveBuff(this);
    co_await DoRecoverHp(std::max(1, m_Data->ExportMaxHp() / 2));
}

Task<> Character::SetNewResource(std::string resource) {
    if (m_Data) m_Data->NewResourceName = std::move(resource);
    co_return;
}

Task<> Character::RefreshBuffAttribute(std::shared_ptr<BuffBase> buff, AttributeAmounts attrDic, bool fixedAttribute) {
    const ObserverRef self(this);
    for (const auto& [attribute, amount] : attrDic) {
        LogicEntityBase* side = self ? CustomGameEntry::Get<GameLogic>().GetEntityBase(CampType()) : nullptr;
        if (!side || !m_Data) co_return;
        const auto add = [&](int& fixed, int& floating) { (fixedAttribute ? fixed : floating) += amount; };
        switch (attribute) {
            case Attributes::SelfPointMax: {
                auto info = engine::ReferencePool::Acquire<boot::MessengerInfo>();
                info->intParam1 = static_cast<int>(CampType());
                info->intParam2 = amount;
                GameEntry::Messenger().SendEventNotReturn(AZorvEventName::EVENT_MAX_POINT_CHANGE, info);
                side->FixedMaxCardPoint += amount;
                break;
            }
            case Attributes::SelfPlayerCoin:
            case Attributes::OpponentCoin:
                co_await MoveGold(amount);
                break;
            case Attributes::LuckyRatio:
            case Attributes::ReflectRatio:
            case Attributes::RaceRatio:
            case Attributes::DeathrattleRatio:
            case Attributes::HealRatio:
            case Attributes::PlayerEffectRatio:
                side->AddRatioAttrByType(attribute, amount);
                break;
            case Attributes::SelfHPMax:
                add(m_Data->FixedMaxHp, m_Data->FloatMaxHp);
                UpdateCharacter();
                break;
            case Attributes::SwapNumMax:
                add(side->FixedSwapNum, side->FloatSwapNum);
                side->UpdateCurrentPalmingTimesWhenMaxChange(amount);
                break;
            case Attributes::PurchaseDiscount:
                side->FixedPurchaseDiscount += amount;
                break;
            case Attributes::DamageReduce:
                add(side->FixedDamageReduce, side->FloatDamageReduce);
                UpdateCharacter();
                break;
            case Attributes::PlayerDamage:
                // Whoever has fallen can't be hurt once more: two who hurt back would never end.
                if (!CheckDead()) {
                    const bool isPoison = CustomGameEntry::Get<AchievementManager>().HasBuffId(buff->BuffId());
                    co_await OnHit(std::abs(amount), buff->BuffObserver, false, 1, false, isPoison);
                }
                break;
            case Attributes::PlayerRecover:
                co_await DoRecoverHp(std::abs(amount));
                break;
            case Attributes::Fuel:
                add(side->FixedFuel, side->FloatFuel);
                UpdateCharacter();
                break;
            case Attributes::SwapNum:
                side->SetCurrentPalmingTimes(side->CurrentPalmingTimes() + amount);
                break;
            default:
                break;
        }
    }
}

/// From the opponent, or to him when the amount is negative.
Task<> Character::MoveGold(int amount) {
    CharacterEnemy* enemy = CustomGameEntry::Get<PlayerEntityManager>().CharacterEnemyEntityLogic();
    if (!enemy) co_return;
    const auto& duel = CustomGameEntry::Get<GameLogic>();
    const float player = duel.player->PlayerEffectRatio, other = duel.enemy->PlayerEffectRatio;
    const bool playerGains = (CampType() == game::CampType::Player) == (amount > 0);
    const float ratio = playerGains ? (player < other ? other : 1) : (player > other ? player : 1);
    const int moved = std::abs(amount);
    const auto run = CustomGameEntry::Get<DataContainer>().BattleRoleData;
    if (playerGains) {
        const bool isPaid = co_await enemy->ConsumeGold(moved, ResourceChangeType::EnemyBuffLost, ratio);
        if (isPaid) Detach(run->AddGold(moved, ResourceChangeType::PlayerBuffAdd, ratio));
    } else {
        Detach(enemy->AddGold(moved, ResourceChangeType::EnemyBuffAdd, ratio));
        co_await run->ConsumeGold(moved, ResourceChangeType::PlayerBuffLost, true, ratio);
    }
}

}  // namespace game
