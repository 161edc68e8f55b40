#include "game/battle/stage/CharacterUIComponent.h"

#include "engine/ui/Parts.h"
#include "game/battle/stage/StageRoles.h"
#include "runtime/constants/BusinessConstants.h"

namespace game {

namespace words = runtime::BusinessConstants;

void CharacterUIComponent::Enabled() {
    handleKey->HoverEnter = [this] { TriggerPointerEnter(); };
    handleKey->HoverExit = [this] { TriggerPointerExit(); };
    const auto& attachTip = TheNeighbours().attachTip;
    if (!attachTip) return;
    attachTip(*characterGoldHoverTipTrigger, words::Localization_Chips, words::Localization_Enemy_Gold, Owner());
    attachTip(*characterFuelHoverTipTrigger, words::Localization_Fuel, words::Localization_FuelDes, Owner());
}

void CharacterUIComponent::TriggerPointerEnter() {
    engine::PointerEvent event;
    auto* tip = HoverTipTrigger ? HoverTipTrigger->Get<engine::PointerEnterHandler>() : nullptr;
    if (tip) tip->OnPointerEnter(event);
}

void CharacterUIComponent::TriggerPointerExit() {
    engine::PointerEvent event;
    auto* tip = HoverTipTrigger ? HoverTipTrigger->Get<engine::PointerExitHandler>() : nullptr;
    if (tip) tip->OnPointerExit(event);
}

void CharacterUIComponent::AddHandleKeysRow(int customRow, toolkit::HandleKeysConfigList& handleKeysConfigList) {
    handleKeysConfigList.AddHandleKeysRow(toolkit::KeysBelow(Owner()), customRow, 0);
    handleKeysConfigList.Init(0);
}

static const engine::Part<CharacterUIComponent> Known("CharacterUIComponent", [](auto& part) {
    using Panel = CharacterUIComponent;
    part("Health", &Panel::Health)("HPSlider", &Panel::HPSlider)("HPText", &Panel::HPText);
    part("textDamageReduce", &Panel::textDamageReduce)("fuelObj", &Panel::fuelObj)("fuelText", &Panel::fuelText);
    part("damageReduceObj", &Panel::damageReduceObj)("characterGold", &Panel::characterGold);
    part("characterGoldHoverTipTrigger", &Panel::characterGoldHoverTipTrigger)("BuffItemList", &Panel::BuffItemList);
    part("TipsPoint", &Panel::TipsPoint)("PlayerCircle", &Panel::PlayerCircle)("EnemyCircle", &Panel::EnemyCircle);
    part("HoverTipTrigger", &Panel::HoverTipTrigger)("handleKey", &Panel::handleKey);
    part("characterFuelHoverTipTrigger", &Panel::characterFuelHoverTipTrigger)("PvpRoot", &Panel::PvpRoot);
    part("PvpCupCount", &Panel::PvpCupCount)("PvpPlayerName", &Panel::PvpPlayerName);
});

}  // namespace game
