#pragma once

#include "game/duel/Observer.h"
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
    Card,         ///< in `TbCard`
    Creature,     ///< a soldier, by the id of his entity
    Buff,         ///< in `TbBuff`
    SKill,        ///< in `TbSkill`
    DarwPile,     ///< a pile, by whose it is: 1 the player's, 2 the enemy's
    DiscardPile,  ///< likewise
    Character,    ///< a hero, who is the observer; the id isn't used
    PalmingCard,  ///< in `TbCard`: a card up the sleeve
    RemovePile,   ///< as the other piles
};

/// Gives an element its tip: its `HoverTipTrigger`, or that of an element below it, shows it from now on. The tip is put
/// together each time it opens, so it always tells how things stand.
///
///     Util::CreateHoverByHoverType(poker->CardId(), Util::HoverType::Card, &Owner(), poker.get());
///
/// With an observer (the card in play, the soldier, the hero) it also tells what he has gained since.
void CreateHoverByHoverType(int id, HoverType hoverType, engine::Object* self, ObserverRef buffObserver = {});
/// The tip of the potion, relic or card behind an item. Others have none.
void CreateHover(const config::Item_Config* itemConfig, engine::Object* self);

}  // namespace game::Util
