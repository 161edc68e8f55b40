#pragma once

#include "engine/data/Enum.h"

/// The enums of the tables. Their names are data: table sources, amount texts and keywords spell them as they stand
/// here, odd spellings included. Their numbers are what the table files and the saves hold.
namespace config {

// Buffs and effects

ENUM(ChangeType, None, ChangePlayerAttribute, ChangeCreatureAttribute, CardDestory, ChangeCard, AddBuff, AddEffect,
     ChangeUnit);

/// How a further copy of a buff combines with the one that its owner has.
ENUM(StackType, None, Duration, Add, Stack, Cover, Only);

ENUM(DurationType, None, Round, Cycle, Game, Time);

/// Target spec: whose.
ENUM(TargetType, None, Own, Enemy, Both, All, Self);

/// Target spec: taken from where.
ENUM(TargetRangeType, None, Hand, Draw, Drop, Creature, Card, Player, Palming, GameBuffOwner, Remove);

/// Target spec: chosen how.
ENUM(TargetSelectType, None, All, Self, Random, Sequential, Specified, First, Last, Front, Back, NewCreature, RandomEx,
     BuffOwner, AllEx, SelfCreatureCard);

/// Kinds of troupes. Their order is that of the troupes in the race table.
ENUM(RaceType, None, Demon, Forest, Noble, Robert, Barbar, Myth, Nemo);

ENUM(RatioType, None, Const, RaceCount, CreatureCount, LuckyRatio, ReflectRatio, RaceRatio, DeathrattleRatio,
     HealRatio);

ENUM(EffectType, None, Insert, Draw, Drop, Shuffle, CardChange, Copy, Peek, Swap, Bet, SuperBet, Compare,
     DiscardAndDraw, SwapDraw, DrawAndDrop, PalmSwap, AddPoint, PalmN, OnlyCompare);

ENUM(Attributes, None = 0, PlayerHP = 2, CreatureAttack = 3, CreatureHP = 4, CardPoint = 5, isCardDestoryed = 6,
     isCardVisible = 7, SelfPointSum = 8, OpponentPointSum = 9, SelfHandCount = 10, OpponentHandCount = 11,
     SelfPointMax = 12, OpponentPointMax = 13, SelfPlayerCoin = 14, SelfPlayerMind = 15, SelfPointReachMax = 16,
     LuckyRatio = 17, ReflectRatio = 18, RaceRatio = 19, DeathrattleRatio = 20, HealRatio = 21, SelfHPMax = 22,
     SwapNumMax = 23, OpponentCoin = 24, PurchaseDiscount = 25, SelfPointEven = 26, SelfPointOdd = 27, CumSpend = 28,
     CumKill = 29, CumRound = 30, CumCoin = 31, DamageReduce = 32, HitCombo = 33, SelfPointBust = 34,
     OpponentPointBust = 35, AbsPointDiff = 36, SelfPlayerDiamond = 37, SelfRace = 38, CreatureRecover = 39,
     HolyShield = 40, AttackFirst = 41, MaxPointChangeValue = 42, RatioTypeAddAttr = 43, PalmingTag = 44,
     CumCoinTimeGain = 45, CumCoinGameGain = 46, CumCoinTimeReduce = 47, CumCoinGameReduce = 48, CreatureMaxHP = 49,
     Consume = 50, CreatureDamage = 51, Enhance = 52, PlayerDamage = 53, PlayerRecover = 54, PlayerEffectRatio = 55,
     Fuel = 56, PalmNum = 57, SwapNum = 58, PlayerUnit = 59);

// Skills and creatures

ENUM(SkillType, None, RoleActiveSkill, RolePassiveSkill, RemainsPassiveSkill, PokerPassiveSkill, SoldierPassiveSkill,
     PotionActiveSkill, BossActiveSkill);

/// The moments of a duel that skills, buffs and triggers wait for.
ENUM(SkillTriggerType, None = 0, OnActiveSkill = 1, OnPokerDraw = 2, OnPokerToSoldier = 3, OnPokerDrop = 4,
     OnSoldierAttak = 5, OnSoldierBeAttacked = 6, OnSoldierKill = 7, OnSoldierDead = 8, OnBattleStart = 9,
     OnSoldierBuffed = 10, OnGameStart = 11, OnGetBuff = 12, OnDrawedOut = 13, OnGameEnd = 14, OnBattleEnd = 15,
     OnCharBeAttacked = 16, OnCharShuffle = 17, CycleStartState = 18, CycleEndState = 19, OnCharHurt = 20, WinCard = 21,
     LoseCard = 22, DrawCard = 23, OnSoldierHurt = 24, OnSwapCard = 25, Resident = 26, BeforeSoldierAttak = 27,
     OnAttackCharacter = 28, OnCoinReduce = 29, OnCoinGain = 30, HolyShieldDisapper = 31, OnSoldierBeAttackedHurt = 32,
     OnSoldieBeSummon = 33, BeforePokerPointPK = 34, AfterPokerPointPK = 35, BeforeWinCard = 36, BeforeLoseCard = 37,
     CompareEqual = 38);

ENUM(MutationType, None, Bad, Good);

ENUM(SoldierAnimation, None, Run, Idle, AttackNormal, AttackBow, AttackMagic, DebuffStun, Death, SkillBow, SkillNormal,
     SkillMagic);

// Items and resources

ENUM(ResourceType, None, Coin, Diamond, HP, Mind, Head, Hand, Eye, HPMax);
constexpr bool IsBodyPart(ResourceType type) {
    return type == ResourceType::Head || type == ResourceType::Hand || type == ResourceType::Eye;
}

/// What an item refers to; Remains are relics.
ENUM(ItemType, None, Potion, Remains, Card, Skill);

/// Which part of the hero's figure an item replaces.
ENUM(BodyType, None, Head, Hair, Helmet, Clothes, Pants, Armor, Cloak, WeaponL, WeaponR);

// The route of a run

/// Kind of a node; JYMonster is an elite.
ENUM(MainlineType, None, Boss, Event, JYMonster, Monster, Shop, Tutor, WorkShop);

/// Detailed kind of a node. WorkShop has another number than in MainlineType.
ENUM(MainlineTypeName, None, Boss, Event, JYMonster, Monster, Shop, WorkShop, Gamble, Mythrune, Potion, Shield_Attack,
     Copy_Merge, Upgrade, Playerup, Debt, Spring);

ENUM(EventType, None = 0, DeleteCard = 1, UpgradeCard = 2, DuplicateCard = 3, Pay = 4, Sacrifice = 5, Choice = 6,
     Restore = 7, RandomChoice = 8, Battle = 9, ChangeCard = 10, ChangePlayer = 11, DeletePotion = 13,
     DeleteRemains = 14, CardEvolution = 15, CardMerge = 16, RemainsMerge = 17, PotionMerge = 18, QuitGame = 19,
     ChoiceDeletePotion = 20, ChoiceDeleteRemains = 21, DropChoice = 22);

/// Which progress counter an achievement looks at.
ENUM(AchievementCondition, None, Level, Race, KillEnemy, Gold, CostGoldKillEnemy, PoisonKillEnemy, HitCombo,
     SacrificeOneGame, PvpCount, PvpFailCount, PvpWinCount, PvpLevel, HandCountBeat, RejectRevive, PveLevel);

}  // namespace config
