/*
 * Turns ids and rows of the tables into what the player sees: names, colours and the names of
 * effect assets. The card functions build on one another, from the card's id over its row to the
 * creature's row and then its translated name. Nothing is kept between calls. Ids that may be
 * missing go through `GetOrDefault` and end in an empty result, while those read with `Get` have
 * to be there.
 */
#include "game/util/Lookups.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MonsterTables.h"
#include "engine/data/Text.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using boot::Logger;
using engine::Color;
using runtime::GameEntry;
namespace Constants = runtime::BusinessConstants;

namespace {

/// From rank 1 on.
constexpr std::array QualityColorMap{
    Color{0.8f, 0.8f, 0.8f},          Color{0.1843137f, 0.9803922f, 0.2196078f},  Color{0.08235294f, 0.8235294f, 1},
    Color{0.9921569f, 0.4352941f, 1}, Color{0.9686275f, 0.5450981f, 0.09803922f}, Color{1, 0.2509804f, 0.172549f}};

constexpr Color Green{0, 1, 0}, Yellow{1, 0.92156863f, 0.015686275f}, Red{1, 0, 0};

}  // namespace

const config::MonsterData_Config* Util::GetMonsterByCardDataConfig(const config::CardData_Config* card) {
    if (!card) return nullptr;
    // The number is stored as text. Only text that can't be read as one stops here; a readable
    // number without a row is caught below, with a line of its own in the log.
    const auto id = engine::ReadNumber<int>(card->CardMonster);
    if (!id) {
        Logger::Error<config::MonsterData_Config>(fmt::format("monsterId {} is invalid", card->CardMonster));
        return nullptr;
    }
    const auto* monster = Tables().TbMonster->GetOrDefault(*id);
    if (!monster) {
        Logger::Error<config::MonsterData_Config>(fmt::format("card id {} monsterId {} is not exist", card->Id, *id));
    }
    return monster;
}

std::string Util::MonsterNameByCardDataConfig(const config::CardData_Config* card) {
    const auto* monster = GetMonsterByCardDataConfig(card);
    return monster ? GameEntry::Localization().GetString(monster->MonsterId) : "";
}

// An unknown id gives a null row, which passes through both functions above and comes out as an
// empty name, without a line in the log.
std::string Util::MonsterNameByCardId(int cardId) {
    return MonsterNameByCardDataConfig(Tables().TbCard->GetOrDefault(cardId));
}

std::string Util::MonsterSkillNameById(int skillId) {
    return GameEntry::Localization().GetString(Tables().TBMonsterSkill->Get(skillId).NameId);
}

Color Util::GetQualityColorByRank(int rank) {
    // Checked before the subtraction, since rank 0 less one would wrap around to a huge index.
    const bool known = rank >= 1 && rank <= static_cast<int>(QualityColorMap.size());
    return known ? QualityColorMap[static_cast<std::size_t>(rank) - 1] : Color{};
}

Color Util::GetQualityColorByItem(const config::Item_Config* item) {
    if (!item) return {};
    switch (item->ItemType) {
        case config::ItemType::Potion:
            return GetQualityColorByRank(Tables().TBPotion->Get(item->ReferenceId1).Rank);
        case config::ItemType::Remains:
            return GetQualityColorByRank(Tables().TbRemains->Get(item->ReferenceId1).Rank);
        case config::ItemType::Card:
            return GetQualityColorByRank(Tables().TbCard->Get(item->ReferenceId1).CardRank);
        // Any other type gets the first rank's light grey, unlike a missing item, which is white.
        default:
            return GetQualityColorByRank(1);
    }
}

// Each half of the range is stretched to 0 to 1 for its own blend: 0.25 is halfway from green to
// yellow, 0.75 halfway from yellow to red. The limits hold t below 0 at green and above 1 at red.
Color Util::ColorLerpFromGreenToRed(float t) {
    if (t < 0.5f) return Lerp(Green, Yellow, std::max(2 * t, 0.0f));
    return Lerp(Yellow, Red, std::min(2 * (t - 0.5f), 1.0f));
}

Color Util::GetColorByString(const std::string& color) {
    return color.empty() ? Color{} : Constants::Color::GetColorByString("#" + color);
}

std::string Util::GetSoldierFlyEffectAssetName(EBuffCustomType eBuffCustomType) {
    switch (eBuffCustomType) {
        case EBuffCustomType::Damage:
            return Constants::EntityAsset::UIEffect::SoldierExcuteDamage;
        case EBuffCustomType::Health:
            return Constants::EntityAsset::UIEffect::SoldierExcuteHelth;
        case EBuffCustomType::AttackStrength:
            return Constants::EntityAsset::UIEffect::SoldierExcuteAttackStrength;
        default:
            return "";
    }
}

std::string Util::GetSoldierFlyEffectAssetName(const config::BuffData_Config* buffDataCfg,
                                               EBuffCustomType eBuffCustomType) {
    if (!buffDataCfg) return "";
    if (!buffDataCfg->BulletEffect) return GetSoldierFlyEffectAssetName(eBuffCustomType);
    const auto* entity = Tables().TBEntity->GetOrDefault(buffDataCfg->BulletEffect);
    // An effect that the buff names but the table lacks gives nothing, rather than the effect of
    // the type.
    if (!entity) return "";
    return runtime::AssetUtility::Entity::GetEntityAsset(Constants::AssetGroupName::BusinessAssets, entity->AssetName);
}

}  // namespace game
