#pragma once

#include <string>

#include "boot/log/Logger.h"
#include "config/rows/BuffRows.h"
#include "config/rows/CardRows.h"
#include "config/rows/ItemRows.h"
#include "config/rows/MonsterRows.h"
#include "engine/math/Color.h"
#include "game/base/EBuffCustomType.h"
#include "game/util/Collections.h"

/// What rows of the tables are called and look like.
namespace game {

/// The faces of cards, by their sets.
ENUM(EColor, CardFront1 MEANS("#501D26"), CardFront2 MEANS("#344A28"), CardFront3 MEANS("#3A1C4C"));

namespace Util {

// Names, in the player's language
/// The creature that the card becomes; null, with an error line, when the card names none.
const config::MonsterData_Config* GetMonsterByCardDataConfig(const config::CardData_Config* card);
/// Empty when the card has no creature.
std::string MonsterNameByCardDataConfig(const config::CardData_Config* card);
std::string MonsterNameByCardId(int cardId);
/// Throws when there is no such ability.
std::string MonsterSkillNameById(int skillId);

// Colours
/// From 1 to 6; white for any other rank.
engine::Color GetQualityColorByRank(int rank);
/// That of the potion, relic or card behind the item. Throws when that is missing; white without an item.
engine::Color GetQualityColorByItem(const config::Item_Config* item);
/// From green at 0 over yellow to red at 1.
engine::Color ColorLerpFromGreenToRed(float t);
/// From hexadecimal digits without "#". White when there are none, invisible when they can't be read.
engine::Color GetColorByString(const std::string& color);
/// What MEANS says of an enum's member, or its name.
template <engine::NamedEnum E>
std::string GetDescription(E value) {
    return engine::TextOf(value);
}
/// The colour that describes an enum's member; white, with an error line, when it isn't described by one.
template <engine::NamedEnum E>
engine::Color GetDescriptionColor(E value) {
    const std::string description = GetDescription(value);
    const auto color = engine::Color::Parse(description);
    if (!color) boot::Logger::Error("ColorUtility.TryParseHtmlString failed, description: " + description);
    return color.value_or(engine::Color{});
}
inline engine::Color GetColor(EColor value) {
    return GetDescriptionColor(value);
}
/// By the name of the member.
inline engine::Color GetEnumColor(const std::string& name) {
    return GetColor(GetEnumValue<EColor>(name));
}

// Effects
/// What flies from a soldier when its buff acts; empty when nothing does.
std::string GetSoldierFlyEffectAssetName(EBuffCustomType eBuffCustomType);
/// The same, unless the buff brings an effect of its own.
std::string GetSoldierFlyEffectAssetName(const config::BuffData_Config* buffDataCfg, EBuffCustomType eBuffCustomType);

/// No item is equipment.
constexpr bool CheckIsEquipment(int /*itemId*/) {
    return false;
}

}  // namespace Util
}  // namespace game
