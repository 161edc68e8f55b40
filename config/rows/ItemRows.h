#pragma once

#include "config/Row.h"

namespace config {

/// Whatever can be won or sold.
struct Item_Config {
    ROW(Item_Config);
    COLUMN(int, Id);
    COLUMN(std::string, ItemName);
    COLUMN(config::ItemType, ItemType);
    ID_OF(TBItem, UpgradeItemId);  ///< what an extra pin makes of it
    TEXT_ID(DescId);
    TEXT_OF(DescId, Desc);
    FIELD_NOTE("by ItemType", int, ReferenceId1);  ///< a row in the table of its type
    COLUMN(int, ReferenceId2);
    COLUMN(int, MaxNum);  ///< how many a run may hold; 0: any number
    COLUMN(int, Price);
    COLUMN(int, IsSell);         ///< above 0: shops sell it
    COLUMN(int, UnlockPackNum);  ///< the card set that it belongs to
    COLUMN(config::BodyType, BodyChange);
    COLUMN(std::string, BodyResource);  ///< a part of a figure: "weapon/umbrella"

    Item_Config() = default;
    /// An item that is in no table: a card or relic to choose from.
    Item_Config(config::ItemType itemType, int referenceId1) : ItemType(itemType), ReferenceId1(referenceId1) {}
};

struct Potion_Config {
    ROW(Potion_Config);
    COLUMN(int, Id);
    TEXT_ID(NameId);
    TEXT_OF(NameId, PotionName);
    TEXT_ID(DescId);
    TEXT_OF(DescId, Desc);
    IDS_OF(TBRace, BanId);  ///< heroes of these troupes never find it
    COLUMN(int, Rank);
    ID_OF(TbSkill, Skill1);
    ID_OF(TbSkill, Skill2);
    PICTURE(ResourceName);

    std::vector<int> GetSkillIds() const;
};

/// A relic.
struct Remains_Config {
    ROW(Remains_Config);
    COLUMN(int, Id);
    TEXT_ID(NameId);
    TEXT_OF(NameId, RemainsName);
    TEXT_ID(DescId);
    TEXT_OF(DescId, Desc);
    ID_OF(TBRace, RaceId);  ///< only heroes of this troupe find it
    IDS_OF(TBRace, BanId);
    COLUMN(int, Rank);
    COLUMN(int, IsVisible);
    ID_OF(TbSkill, Skill1);
    ID_OF(TbSkill, Skill2);
    PICTURE(ResourceName);
    PICTURE(HresourceName);
    COLUMN(config::Attributes, Attribute);  ///< what it changes for good,
    COLUMN(int, Value);                     ///< and by how much
    COLUMN(int, IsResident);
    COLUMN(config::BodyType, BodyChange);
    COLUMN(std::string, BodyResource);  ///< a part of a figure: "weapon/umbrella"

    std::vector<int> GetSkillIds() const;
    const std::string& ValidResourceName() const { return ResourceName; }
};

/// A shop or workshop on the route.
struct Shop_Config {
    ROW(Shop_Config);
    COLUMN(int, Id);
    COLUMN(int, ShopId);
    FIELD_NOTE("LootPool", int, PoolId);
    COLUMN(int, CardSlot);
    COLUMN(int, SoldItem);  ///< 1: a shop; else a workshop
    COLUMN(int, RemainsSlot);
    COLUMN(int, PotionSlot);
    COLUMN(int, DeleteCardCost);
    COLUMN(int, DeleteCardLimit);
    COLUMN(int, UpgradeCardCost);
    COLUMN(int, UpgradeCardLimit);
    COLUMN(int, RefereshCost);
};

/// One thing that a loot pool holds. A pool is the rows of one PoolId.
struct LootPool_Config {
    ROW(LootPool_Config);
    COLUMN(int, Id);
    FIELD_NOTE("LootPool", int, PoolId);
    ID_OF(TBItem, ItemId);
    COLUMN(int, Weight);
};

}  // namespace config
