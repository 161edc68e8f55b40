/*
 * Gives a character's panel its hover texts for gold and fuel, and offers the panel to key
 * navigation. The table at the end ties part names to the fields, among them the two triggers that
 * Enabled hands on, so these have to be bound before it runs.
 */
#include "game/battle/stage/CharacterUIComponent.h"

#include "engine/ui/Parts.h"
#include "runtime/constants/BusinessConstants.h"
#include "ui/toolkit/tips/HoverTipTrigger.h"

namespace game {

namespace words = runtime::BusinessConstants;

void CharacterUIComponent::Enabled() {
    using Tip = toolkit::HoverTipTrigger;
    Tip::CreateText(characterGoldHoverTipTrigger.Get(), words::Localization_Chips, words::Localization_Enemy_Gold);
    Tip::CreateText(characterFuelHoverTipTrigger.Get(), words::Localization_Fuel, words::Localization_FuelDes);
}

void CharacterUIComponent::AddHandleKeysRow(int customRow, toolkit::HandleKeysConfigList& handleKeysConfigList) {
    // The row is added before Init, so that the list already holds this panel's keys when it is
    // initialised.
    handleKeysConfigList.AddHandleKeysRow(toolkit::KeysBelow(Owner()), customRow, 0);
    handleKeysConfigList.Init(0);
}

// A new field needs an entry here to be bound by name. The strings repeat the field names, so
// renaming a field means looking after its string as well.
static const engine::Part<CharacterUIComponent> Known("CharacterUIComponent", [](auto& part) {
    using Panel = CharacterUIComponent;
    part("Health", &Panel::Health)("HPSlider", &Panel::HPSlider)("HPText", &Panel::HPText);
    part("textDamageReduce", &Panel::textDamageReduce)("fuelObj", &Panel::fuelObj)("fuelText", &Panel::fuelText);
    part("damageReduceObj", &Panel::damageReduceObj)("characterGold", &Panel::characterGold);
    part("characterGoldHoverTipTrigger", &Panel::characterGoldHoverTipTrigger)("BuffItemList", &Panel::BuffItemList);
    part("TipsPoint", &Panel::TipsPoint)("PlayerCircle", &Panel::PlayerCircle)("EnemyCircle", &Panel::EnemyCircle);
    part("HoverTipTrigger", &Panel::HoverTipTrigger);
    part("characterFuelHoverTipTrigger", &Panel::characterFuelHoverTipTrigger)("PvpRoot", &Panel::PvpRoot);
    part("PvpCupCount", &Panel::PvpCupCount)("PvpPlayerName", &Panel::PvpPlayerName);
});

}  // namespace game
