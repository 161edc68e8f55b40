#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/rows/CardRows.h"
#include "config/rows/MonsterRows.h"
#include "config/rows/RuleRows.h"
#include "engine/data/Enum.h"
#include "engine/math/Color.h"
#include "engine/ui/Signal.h"
#include "game/base/AttributeAmounts.h"
#include "game/base/Observer.h"

namespace game {

class Card;
class Poker;
class Soldier;

/// The piles. Own is the player's; a drop pile is a discard pile.
ENUM(EDeckName, None, OwnDraw, EnemyDraw, OwnHand, EnemyHand, OwnDrop, EnemyDrop, OwnPalming, EnemyPalming, OwnRemove,
     EnemyRemove);

using Pokers = std::vector<std::shared_ptr<Poker>>;

/// A card in play: a row of the card table, the entry of the deck that it stands for, and what buffs have made of it.
/// Played, it becomes a soldier, whose numbers it goes on to give.
class Poker : public Observer, public std::enable_shared_from_this<Poker> {
public:
    /// `pokerLocalizationId` names the entry of the deck; empty for a card that an effect made.
    static std::shared_ptr<Poker> Create(const config::CardData_Config& cardDataConfig, bool isBack, CampType campType,
                                         std::string pokerLocalizationId);
    /// Only to be looked at: it has no abilities.
    Poker(const config::CardData_Config& row, game::CampType campType, std::string localizationId);
    ~Poker() override;

    /// Its own name among all cards.
    const std::string UniqueId;
    std::string PokerLocalizationId;
    game::CampType CampType{};
    bool IsBack = false;
    /// An effect has put it into its pile.
    bool IsInsert = false;
    /// Goes up the sleeve before other cards.
    bool ExportPalmingTag = false;
    /// From which pile it came, and in which it lies.
    EDeckName SrcPokerPileName{}, DestPokerPileName{};
    /// The row that an ace had at first; 0 for others.
    int AceOriginalCardId = 0;
    /// As it lies on the table; null when it is nowhere to be seen.
    game::Card* Card = nullptr;
    /// Its row is another one: an ace has changed its value.
    engine::Signal<> CardDataConfigChangedEvent;

    const config::CardData_Config* CardDataConfig() const { return m_Row; }
    int CardId() const { return m_Row->Id; }
    int CardPoint() const { return m_Row->CardPoint; }
    const std::string& PokerFace() const { return m_Row->CardFace; }
    bool IsAce() const { return m_Row->CardFace == "A"; }
    /// Counts 11 or 1, as it fits: an ace whose set holds its twin.
    bool HasTwin() const { return m_HasTwin; }
    /// 0 for a card of no set.
    int CardSet() const;
    engine::Color CardColor() const;
    std::string CardBackName() const;

    /// The creature that it becomes; null, with an error line, when its row names none.
    const config::MonsterData_Config* GetMonster() const { return m_Monster; }
    const config::RaceData_Config* RaceDataConfig() const;
    config::RaceType MonsterRaceType() const;
    std::string MonsterName() const;
    std::string MonsterIconName() const { return m_Monster ? m_Monster->ResourceName : ""; }
    int MonsterSKillSlotCount() const { return m_Row->SkillSlotCount(); }
    int MonsterHasSkillCount() const;
    /// The soldier that it has become, or null.
    game::Soldier* Soldier() const;

    // Its numbers, with all that buffs add
    int ExportCardPoint() const { return CardPoint() + CardPointBonus(); }
    int CardPointBonus() const { return m_CardPoint.Sum(); }
    int PokerPoint2Attack() const { return m_Base ? m_Base->BaseAttack : CardPoint(); }
    int PokerPoint2Hp() const { return m_Base ? m_Base->BaseHp : CardPoint(); }
    int PokerAttack() const { return PokerPoint2Attack() + m_CardPoint.Sum() + m_Attack.Sum() + m_Enhance.Sum(); }
    int PokerHP() const { return PokerPoint2Hp() + m_CardPoint.Sum() + m_HP.Sum() + m_Enhance.Sum(); }
    int ExportAttack() const;
    int ExportHp() const;
    int PokerHitCombo() const { return m_Monster ? m_Monster->HitCombo + m_HitCombo.Sum() : 0; }
    int PokerDamageReduce() const { return m_Monster ? m_Monster->DamageReduce + m_DamageReduce.Sum() : 0; }
    bool ExportPokerIsAttackFirst() const { return m_IsAttackFirst || (m_Monster && m_Monster->AttackFirst > 0); }
    bool ExportPokerIsHolyShield() const { return m_HolyShield || (m_Monster && m_Monster->HolyShield > 0); }
    bool ExportPokerIsConsume() const { return m_IsConsume || (m_Monster && m_Monster->Consume > 0); }
    bool PokerIsConsume() const { return m_IsConsume; }
    /// Set, the card gets the buff that says so.
    void SetPokerIsConsume(bool isConsume);

    /// An ace becomes its twin of that value. Any other card stays as it is.
    void SetAceConfig(int cardPoint);
    /// Adds what a buff gives. The fixed amounts stay for good, the float ones are taken back by their negative.
    void ChangeCardAttribute(const AttributeAmounts& fixedAmounts, const AttributeAmounts& floatAmounts);
    engine::Task<> ChangeCardPointAnim(int newCardPoint, bool withAnim);

    /// Takes it out of play for good.
    void RemoveFromPokerPile();
    bool HasDestroyed() const { return m_IsRemoved; }

    game::CampType TriggerObserverCampType() const override { return CampType; }
    TriggerObserverType GetTriggerObserverType() const override { return TriggerObserverType::Poker; }
    std::string LocalizationId() const override { return PokerLocalizationId; }
    engine::Object* GetTransform(bool is3D) const override;
    engine::Task<> BeforeSkillExecute(SkillBase& skill) override;
    SkillOwner GetSkillOwner() const override;
    void InitSkill(bool removeSkill) override;
    bool IsSkillObserverActive() const override { return !m_IsRemoved; }
    BuffOwner GetBuffOwner() const override;
    bool IsBuffObserverActive() const override { return !m_IsRemoved; }
    engine::Task<> OnAddNewBuff(std::shared_ptr<BuffBase> buff) override;
    engine::Task<> OnTriggerBuff(std::shared_ptr<BuffBase> buff) override;
    engine::Task<> OnTriggerBuffDone(std::shared_ptr<BuffBase> buff) override;

private:
    struct Bonus {
        int Fixed = 0, Float = 0;
        int Sum() const { return Fixed + Float; }
    };

    void SetRow(const config::CardData_Config& row);

    const config::CardData_Config* m_Row = nullptr;
    const config::BaseCard_Config* m_Base = nullptr;  ///< for its points
    const config::MonsterData_Config* m_Monster = nullptr;
    Bonus m_CardPoint, m_Attack, m_HP, m_Enhance, m_HitCombo, m_DamageReduce;
    bool m_IsAttackFirst = false, m_HolyShield = false, m_IsConsume = false;
    bool m_HasTwin = false, m_IsRemoved = false;
};

}  // namespace game
