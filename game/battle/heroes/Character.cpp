// Who a hero is to the rules, and what buffs change of him.
#include "game/battle/heroes/Character.h"

#include <cstdlib>

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/buff/BuffBase.h"
#include "game/data/DataContainer.h"
#include "game/data/progress/AchievementManager.h"
#include "game/duel/GameLogic.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using config::Attributes;
using engine::Task;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;

// The const_cast is needed because a const method hands out an owner that can be changed. The camp
// is None while he has no data.
BuffOwner Character::GetBuffOwner() const {
    return {config::TargetRangeType::Player, const_cast<Character*>(this), CampType()};
}

Task<> Character::OnTriggerBuff(std::shared_ptr<BuffBase>) {
    Log("被触发Buff了");
    co_return;
}

// Whoever isn't of the player's camp gets the enemy's label, also a hero whose data is gone.
void Character::Log(const char* what) const {
    boot::Logger::Info(std::string(CampType() == game::CampType::Player ? "主角" : "敌人") + what);
}

// Applies the amounts one after another, waiting for blows, healing and gold before it takes the
// next. The map is a copy, so it holds through those waits.
Task<> Character::RefreshBuffAttribute(std::shared_ptr<BuffBase> buff, AttributeAmounts attrDic, bool fixedAttribute) {
    const ObserverRef self(this);
    for (const auto& [attribute, amount] : attrDic) {
        // Looked up anew for each attribute, since the waits below give the hero, his side or his
        // data time to go. What is left of the map is then dropped.
        LogicEntityBase* side = self ? Duel().GetEntityBase(CampType()) : nullptr;
        if (!side || !m_Data) co_return;
        // One amount goes to the fixed or the floating part, as fixedAttribute says. Cases that
        // don't call this ignore that flag.
        const auto add = [&](int& fixed, int& floating) { (fixedAttribute ? fixed : floating) += amount; };
        switch (attribute) {
            case Attributes::SelfPointMax: {
                // The message carries the change, not the new maximum.
                GameEntry::Messenger().SendEventNotReturn(AZorvEventName::EVENT_MAX_POINT_CHANGE,
                                                          boot::MessengerInfo::Numbers(CampType(), amount));
                side->FixedMaxCardPoint += amount;
                break;
            }
            // Both names lead to the same transfer; its direction comes from the sign and from
            // whose hero this is.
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
                // What comes back with him from his last duel, or ends, is no blow.
                if (amount < 0 && buff && buff->Status == ExecutableStatus::IsExecuting) {
                    // A loss of 5 arrives as -5 and is shown as a blow of 5.
                    co_await ShowBlow(-amount, 1);
                } else {
                    UpdateCharacter();
                }
                break;
            case Attributes::SwapNumMax:
                add(side->FixedSwapNum, side->FloatSwapNum);
                // Called after the maximum has been changed, and told by how much, so that the
                // swaps left can follow it.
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
                    // Unlike the case of SelfHPMax, this one needs a buff. It counts as poison if
                    // an enemy owns the buff and the achievements list its id.
                    const bool isPoison = buff->BuffOwnerCampType == game::CampType::Enemy &&
                                          CustomGameEntry::Get<AchievementManager>().HasBuffId(buff->BuffId());
                    // The sign doesn't matter: -4 and 4 both strike for 4. Whoever the buff names
                    // as its observer is passed on as the striker.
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
                // Changes the swaps he has now, while SwapNumMax above changes how many he may
                // have.
                side->SetCurrentPalmingTimes(side->CurrentPalmingTimes() + amount);
                break;
            default:
                break;
        }
    }
}

/// From the opponent, or to him when the amount is negative.
Task<> Character::MoveGold(int amount) {
    // Gold moves between two sides, so without an enemy on the stage nothing is paid or gained.
    CharacterEnemy* enemy = Heroes().CharacterEnemyEntityLogic();
    if (!enemy) co_return;
    const auto& duel = Duel();
    const float player = duel.player->PlayerEffectRatio, other = duel.enemy->PlayerEffectRatio;
    // True for a positive amount on the player's hero and for a negative one on the enemy's.
    const bool playerGains = (CampType() == game::CampType::Player) == (amount > 0);
    // The ratio of the side that pays counts if it is the higher one, else 1. With 1 for the
    // player and 1.5 for the enemy, gold going to the player is moved at 1.5 and gold going to the
    // enemy at 1.
    const float ratio = playerGains ? (player < other ? other : 1) : (player > other ? player : 1);
    const int moved = std::abs(amount);
    const auto run = Run().BattleRoleData;
    if (playerGains) {
        // The enemy pays first, and the player gets his gold only if that succeeded. The gain is
        // detached, so the buff doesn't wait for it.
        const bool isPaid = co_await enemy->ConsumeGold(moved, ResourceChangeType::EnemyBuffLost, ratio);
        if (isPaid) Detach(run->AddGold(moved, ResourceChangeType::PlayerBuffAdd, ratio));
    } else {
        // Here the enemy's gain starts first and doesn't hang on the player's payment, which is
        // the part that is waited for.
        Detach(enemy->AddGold(moved, ResourceChangeType::EnemyBuffAdd, ratio));
        co_await run->ConsumeGold(moved, ResourceChangeType::PlayerBuffLost, true, ratio);
    }
}

}  // namespace game
