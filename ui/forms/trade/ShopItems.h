#pragma once

#include "config/rows/CardRows.h"
#include "config/rows/ItemRows.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/battle/cards/CardItem.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// A ware, as `game::Trade::Wares` has it at that place.
struct ShopItemData : engine::Shared {
    const config::Item_Config* ItemConfig;
    std::size_t Place;
    bool HasBuy;

    ShopItemData(const config::Item_Config& itemConfig, std::size_t place, bool hasBuy)
        : ItemConfig(&itemConfig), Place(place), HasBuy(hasBuy) {}
    /// What it costs this hero.
    int Price() const;
};
struct ShopCardItemData : ShopItemData {
    const config::CardData_Config& CardDataConfig;

    ShopCardItemData(const config::Item_Config& itemConfig, std::size_t place, bool hasBuy);
};
struct ShopRemainsAndPotionItemData : ShopItemData {
    using ShopItemData::ShopItemData;
};

/// An entry with a price tag, which turns red when he can't pay. Once it is sold, only its place is left.
class ShopItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Label> TextPrice;
    engine::Ref<engine::Object> TooDear, SellOut, tipTrigger;

    void Created() override;
    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;

    /// What flies to the hero when he buys it.
    virtual engine::Component& Ware() = 0;

protected:
    virtual void ShowWare(const ShopItemData& data) = 0;

private:
    engine::Color m_PriceColor;
};

class ShopCardItem : public ShopItem {
public:
    engine::Ref<battle::CardItem> CardItem;

    engine::Component& Ware() override { return *CardItem; }

protected:
    void ShowWare(const ShopItemData& data) override;
};

class ShopRemainsAndPotionItem : public ShopItem {
public:
    engine::Ref<engine::Picture> Icon;
    engine::Ref<engine::Label> TextItemName, itemType;
    engine::Ref<engine::Object> Goods;

    engine::Component& Ware() override { return *Icon; }

protected:
    void ShowWare(const ShopItemData& data) override;
};

}  // namespace forms
