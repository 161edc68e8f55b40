#include "ui/forms/road/PotionOrRemainsItem.h"

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/flow/forms/EventGetAwardFormData.h"
#include "game/util/HoverTips.h"
#include "game/util/Lookups.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "game/util/UtilsExtension.h"
#include "runtime/entry/GameEntry.h"

namespace forms {

using config::ItemType;
using game::Util::HoverType;
using runtime::GameEntry;

static const engine::Part<PotionOrRemainsItem> Known("PotionOrRemainsItem",
                                                     [](auto& part) { PotionOrRemainsItem::Describe(part); });

void PotionOrRemainsItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    CommonItem::BindData(currentIndex, itemData);
    const auto data = itemData ? itemData->GetData<game::PotionOrRemainsData>() : nullptr;
    if (data) ShowView(data->RowId(), data->ItemType);
}

void PotionOrRemainsItem::ShowView(int dataId, ItemType type) {
    cardGo->SetActive(type == ItemType::Card);
    potionOrRemainsGo->SetActive(type != ItemType::Card);
    itemName->SetText("");
    itemType->SetText(game::UtilsExtension::GetTypeName(type));
    const auto& tables = game::Tables();
    if (type == ItemType::Remains) {
        const auto* relic = tables.TbRemains->GetOrDefault(dataId);
        if (!relic) return;
        Show(*relic, relic->ValidResourceName());
        game::Util::CreateHoverByHoverType(dataId, HoverType::Remains, &Owner());
    } else if (type == ItemType::Potion) {
        const auto* potion = tables.TBPotion->GetOrDefault(dataId);
        if (!potion) return;
        Show(*potion, potion->ResourceName);
        game::Util::CreateHoverByHoverType(dataId, HoverType::Potion, &Owner());
    }
}

template <class Row>
void PotionOrRemainsItem::Show(const Row& row, const std::string& picture) {
    game::UtilExtensionsSetSprite::SetSpriteByPrefix(*icon, picture);
    itemName->SetText(GameEntry::Localization().GetString(row.NameId));
    itemName->color = game::Util::GetQualityColorByRank(row.Rank);
}

}  // namespace forms
