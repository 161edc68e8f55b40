#pragma once

#include "config/rows/ItemRows.h"
#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/battle/cards/CardItem.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace battle {

/// What a `UIAwardChooseItem` shows.
class UIAwardChooseItemData : public engine::Shared {
public:
    const config::Item_Config* ItemConfig;
    /// It was taken: its place stays empty.
    bool IsSelect = false;

    explicit UIAwardChooseItemData(const config::Item_Config& itemConfig) : ItemConfig(&itemConfig) {}
    engine::Color QualityColor() const;
    std::string GetTypeName() const;
};

/// Something that is offered or was won: a card, a relic, a potion or a boss's skill, with its name and its tip.
///
///     <row name="ItemList" parts="CommonItemList" Item="UIAwardChooseItem"/>
///     records.push_back(CommonItemData::Create(std::make_shared<UIAwardChooseItemData>(item)));
///     FlyToOwner(…, item.GetAnimationObj(), …);                                  // when it is taken
class UIAwardChooseItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Picture> Icon;
    engine::Ref<engine::Label> TextItemTypeName, TextItemName;
    engine::Ref<battle::CardItem> CardItem;
    /// What lies behind anything but a card.
    engine::Ref<engine::Object> Goods;
    /// Below it stands what it does, where the layout has room for that.
    engine::Ref<engine::Object> Board;
    engine::Ref<engine::RichLabel> Words;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    /// Shows what it holds, or that it was taken.
    void ShowByData();
    /// What flies away when it is taken.
    engine::Component& GetAnimationObj() const;
    /// It comes, or goes. Nothing happens while it isn't seen.
    engine::Task<> PlayScaleAnim(bool isShow);

    /// What the layout sets, of derived classes too.
    static void Describe(auto& part) {
        using Item = UIAwardChooseItem;
        part("Icon", &Item::Icon)("TextItemTypeName", &Item::TextItemTypeName)("TextItemName", &Item::TextItemName);
        part("CardItem", &Item::CardItem)("Goods", &Item::Goods);
        part("Board", &Item::Board).Optional();
        part("Words", &Item::Words).Optional();
    }

private:
    void SetItemIconAndName(const config::Item_Config& item);
    void Explain(const config::Item_Config& item);

    std::shared_ptr<UIAwardChooseItemData> _data;
};

}  // namespace battle
