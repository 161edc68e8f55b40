#pragma once

#include <memory>

#include "config/rows/BuffRows.h"
#include "engine/core/Flow.h"
#include "game/duel/cards/PokerPile.h"

namespace game {

class SkillBase;

/// One of the two targets that an effect's row names, seen from the side that the effect belongs to.
struct EffectTarget {
    EffectTarget(const config::TargetSpec& spec, CampType owner);

    CampType Side;
    config::TargetRangeType Range;
    /// Null when the row names none.
    PokerPile* Pile;
    int Amount;
    config::TargetSelectType Select;
};

/// An effect on its way: what its row says, and who wants it.
struct CardEffect {
    const config::Effects_Config& Row;
    CampType Owner;
    ObserverRef SkillObserver;
    std::shared_ptr<game::SkillBase> SkillBase;
    /// Where cards come from, and where they go or which are hit.
    EffectTarget Target1, Target2;
};

// The kinds of effects, each in a file of its own. A row says how many cards in `TargetAmount2`; which of them, or
// where in the pile, in `TargetSelect2`. The result is the cards that were touched: they get the row's buffs.

/// New cards of the row `CardId` come into pile 2. When the row names a target 1, the player picks cards of his hand
/// instead, and they go there.
engine::Task<Pokers> InsertEffect(CardEffect effect);
/// From pile 1 into hand 2, with all that drawing sets off.
engine::Task<Pokers> DrawEffect(CardEffect effect);
/// Out of hand 2 to the discard pile: `All`, `Random`, the card whose ability it is (`Self`), or whichever the player
/// picks (`Specified`).
engine::Task<Pokers> DropEffect(CardEffect effect);
/// Pile 2 goes to the owner's draw pile, which is shuffled.
engine::Task<Pokers> ShuffleEffect(CardEffect effect);
/// Cards of pile 1, or those of soldiers, are copied so many times into pile 2; the copies are the result.
engine::Task<Pokers> CopyEffect(CardEffect effect);
/// Changes nothing by itself: picks the cards of hand 2, or of both, which the buffs will change. The enemy takes any.
engine::Task<Pokers> CardChangeEffect(CardEffect effect);
/// The player looks at the next cards of pile 2; or he turns up hidden cards of the enemy.
engine::Task<Pokers> PeekEffect(CardEffect effect);
/// The top cards of both piles are compared. The higher one goes to its owner's hand, the lower one out of play; both
/// to the hands when they are even. The loser is the result.
engine::Task<Pokers> CompareEffect(CardEffect effect);
/// The same, but both go to the hands.
engine::Task<Pokers> OnlyCompareEffect(CardEffect effect);

/// Cards that didn't exist before join their pile at once. They are shown in the middle of the table, and go there.
engine::Task<> BringNewCards(Pokers cards, EffectTarget to);

}  // namespace game
