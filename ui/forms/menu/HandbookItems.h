/*
 * Row data and row views for the handbook's lists. The form builds the data structs and hands them
 * to a `CommonItemList` as shared pointers, and the matching item takes its struct back through
 * `BindData`. Potions and relics nest two deep: a group of one rank is itself a row that holds an
 * inner list. The structs refer to config rows by pointer or reference instead of copying them, so
 * those rows must outlive the lists.
 */
#pragma once

#include <string>
#include <vector>

#include "config/Enums.h"
#include "config/rows/CardRows.h"
#include "config/rows/ItemRows.h"
#include "engine/data/Enum.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/battle/cards/CardItem.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

class UIHandbookDetailForm;

ENUM(EHandbookType, Potion, Card, Remains);

struct CardRaceItemData : toolkit::CommonItemData {
    CardRaceItemData(std::string name, config::RaceType raceType, std::string iconRaceIcon, bool isUnlock)
        : Name(std::move(name)), RaceType(raceType), IconRaceIcon(std::move(iconRaceIcon)), IsUnlock(isUnlock) {}
    std::string Name;
    config::RaceType RaceType;
    // Empty when the race's number lies past the end of the form's list of pictures.
    std::string IconRaceIcon;
    // One unlocked hero is enough to open the troupe.
    bool IsUnlock;
};

/// A troupe, whose cards the handbook shows when it is selected.
class CardRaceItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Picture> Icon;
    engine::Ref<engine::Label> Name;
    engine::Ref<engine::Object> Chosen;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    void Select(bool selected) override;
};

struct HandbookCardItemData : toolkit::CommonItemData {
    explicit HandbookCardItemData(const config::CardData_Config& card) : Card(card) {}
    // Being a reference, it can't be null or be pointed at another card later.
    const config::CardData_Config& Card;
};

/// A card; its back until the player has met it.
class HandbookCardItem : public toolkit::CommonItem {
public:
    engine::Ref<battle::CardItem> _cardItem;
    engine::Ref<engine::Object> _cardBack;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
};

/// The potions or the relics of one rank.
struct HandbookPoAndReOuterItemData : toolkit::CommonItemData {
    using Potions = std::vector<const config::Potion_Config*>;
    using Relics = std::vector<const config::Remains_Config*>;

    // The element type of the vector chooses between the two constructors, so the form can fill
    // both kinds of group with the same generic code.
    HandbookPoAndReOuterItemData(Potions potionConfigs, int rank, UIHandbookDetailForm& form);
    HandbookPoAndReOuterItemData(Relics remainsConfigs, int rank, UIHandbookDetailForm& form);

    Potions PotionConfigs;
    Relics RemainsConfigs;
    EHandbookType HandbookType;
    engine::Ref<UIHandbookDetailForm> HandbookDetailForm;
    // Taken from the first row of the group; a group without rows counts as rank 1.
    int Rank;
    std::string Title1, Title2;

private:
    void GenerateTitles();
};

class HandbookPoAndReOuterItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Label> title1, title2;
    engine::Ref<toolkit::CommonItemList> itemList;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
};

// There is no constructor to fill it: both pointers start as null, and a row left as it is doesn't
// count as hidden.
struct HandbookPosionAndRemainsItemData : toolkit::CommonItemData {
    const config::Potion_Config* PotionConfig = nullptr;
    const config::Remains_Config* RemainsConfig = nullptr;
    /// The player hasn't met it yet.
    bool IsHide = false;
};

/// A potion or a relic; a dark shape until the player has met it.
class HandbookPosionAndRemainsItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Picture> Icon, IconHide;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
};

}  // namespace forms
