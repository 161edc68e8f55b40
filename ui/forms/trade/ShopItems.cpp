#include "ui/forms/trade/ShopItems.h"

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/road/Trade.h"
#include "game/util/HoverTips.h"
#include "game/util/Lookups.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "game/util/UtilsExtension.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"

namespace forms {

using game::Hero;
using runtime::GameEntry;

namespace {

template <class T>
void DescribeItem(engine::Part<T>& part) {
    part("TextPrice", &T::TextPrice)("TooDear", &T::TooDear)("SellOut", &T::SellOut)("tipTrigger", &T::tipTrigger);
}

const engine::Part<ShopCardItem> KnownCard("ShopCardItem", [](auto& part) {
    DescribeItem(part);
    part("CardItem", &ShopCardItem::CardItem);
});
const engine::Part<ShopRemainsAndPotionItem> KnownThing("ShopRemainsAndPotionItem", [](auto& part) {
    using Item = ShopRemainsAndPotionItem;
    DescribeItem(part);
    part("Icon", &Item::Icon)("TextItemName", &Item::TextItemName)("Goods", &Item::Goods);
    part("itemType", &Item::itemType);
});

}  // namespace

ShopCardItemData::ShopCardItemData(const config::Item_Config& itemConfig, std::size_t place, bool hasBuy)
    : ShopItemData(itemConfig, place, hasBuy), CardDataConfig(game::Tables().TbCard->Get(itemConfig.ReferenceId1)) {}

int ShopItemData::Price() const {
    return game::Trade::Price(Place);
}

void ShopItem::Created() {
    CommonItem::Created();
    m_PriceColor = TextPrice->color;
}

void ShopItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    CommonItem::BindData(currentIndex, itemData);
    const auto data = itemData ? itemData->GetData<ShopItemData>() : nullptr;
    if (!data) return;
    const int price = data->Price();
    const bool isTooDear = !Hero().CheckConsumeGold(price);
    TextPrice->SetText(std::to_string(price));
    TextPrice->color = isTooDear ? runtime::BusinessConstants::Color::Red : m_PriceColor;
    TooDear->SetActive(isTooDear);
    SellOut->SetActive(data->HasBuy);
    if (engine::Button* button = GetClickButton()) button->SetEnabled(!data->HasBuy);
    tipTrigger->SetActive(!data->HasBuy);
    if (!data->HasBuy) game::Util::CreateHover(data->ItemConfig, &Owner());
    ShowWare(*data);
}

void ShopCardItem::ShowWare(const ShopItemData& data) {
    CardItem->Init(static_cast<const ShopCardItemData&>(data).CardDataConfig);
    CardItem->Owner().GetOrAdd<engine::CanvasGroup>().opacity = data.HasBuy ? 0 : 1;
}

void ShopRemainsAndPotionItem::ShowWare(const ShopItemData& data) {
    const config::Item_Config& item = *data.ItemConfig;
    const config::Tables& tables = game::Tables();
    const auto show = [&](const std::string& picture, int nameId) {
        game::UtilExtensionsSetSprite::SetSpriteByPrefix(*Icon, picture);
        TextItemName->SetText(GameEntry::Localization().GetString(nameId));
    };
    itemType->SetText(game::UtilsExtension::GetTypeName(item.ItemType));
    if (item.ItemType == config::ItemType::Remains) {
        const auto& relic = tables.TbRemains->Get(item.ReferenceId1);
        show(relic.ValidResourceName(), relic.NameId);
    } else {
        const auto& potion = tables.TBPotion->Get(item.ReferenceId1);
        show(potion.ResourceName, potion.NameId);
    }
    TextItemName->color = game::Util::GetQualityColorByItem(&item);
    Goods->GetOrAdd<engine::CanvasGroup>().opacity = data.HasBuy ? 0 : 1;
}

}  // namespace forms
