#pragma once

#include "game/base/Observer.h"
#include "ui/toolkit/tips/HoverTipTrigger.h"

namespace config {
struct Item_Config;
}

/// Tips for everything that the player can point at.
namespace game::Util {

/// What a tip is about, and what its id is.
enum class HoverType {
    None,
    Potion,       ///< in `TBPotion`
    Remains,      ///< a relic, in `TbRemains`
    Card,         ///< in `TbCard`; the observer is the card in play, if it is in play
    Creature,     ///< a soldier: the observer, whatever the id
    Buff,         ///< in `TbBuff`
    SKill,        ///< in `TbSkill`
    DarwPile,     ///< a pile, by whose it is: 1 the player's, 2 the enemy's
    DiscardPile,  ///< likewise
    Character,    ///< a hero: the observer, whatever the id
    PalmingCard,  ///< as a card, but up the sleeve
    RemovePile,   ///< as the other piles
};

/// Gives an element its tip: its `HoverTipTrigger`, or that of an element below it, shows it from now on. The tip is
/// put together each time it opens, so it always tells how things stand.
///
///     Util::CreateHoverByHoverType(poker->CardId(), Util::HoverType::Card, &Owner(), poker.get());
///
/// With an observer it also tells what he has gained since.
void CreateHoverByHoverType(int id, HoverType hoverType, engine::Object* self, ObserverRef buffObserver = {});
/// The tip of the potion, relic or card behind an item. Others have none.
void CreateHover(const config::Item_Config* itemConfig, engine::Object* self);

/// What such a tip tells now. Rows that are missing are left out, with a line in the log.
toolkit::HoverTipEntries HoverEntries(int id, HoverType hoverType, const ObserverRef& buffObserver = {});

}  // namespace game::Util
