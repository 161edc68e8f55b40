/*
 * Binds one award entry to a potion, a relic, a card, a skill and finally a taken card, and
 * compares the texts it shows. The same entry is used throughout, so each binding must also clear
 * away what the one before it showed.
 */
#include <gmock/gmock.h>

#include "engine/ui/Layouts.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"
#include "support/LoadedGame.h"
#include "ui/battle/lists/UIAwardChooseItem.h"

using namespace battle;
using config::ItemType;
using engine::Remote;

TEST(AwardItemTest, OffersShowWhatTheyAre) {
    engine::Application app{{}};
    tests::LoadGame();
    auto& entry = *engine::Get<engine::Layouts>()
                       .Make("UIAwardChooseItem", &engine::Get<engine::Ui>().Root())
                       .Get<UIAwardChooseItem>();
    const auto show = [&](const config::Item_Config& item, bool isTaken = false) {
        const auto data = std::make_shared<UIAwardChooseItemData>(item);
        data->IsSelect = isTaken;
        entry.BindData(0, toolkit::CommonItemData::Create(data));
        std::string seen;
        // Elements that can't be found are left out, so the result tells which are shown as well
        // as what they say. A potion gives its type and name, a card just the text on its picture.
        for (const char* element : {"TextItemTypeName", "TextItemName", "CardItem/creatureText"}) {
            if (Remote::Find(element)) seen += Remote::Read(element) + "|";
        }
        return seen;
    };
    const config::Item_Config potion(ItemType::Potion, 1), relic(ItemType::Remains, 1), card(ItemType::Card, 1010),
        skill(ItemType::Skill, 2003);
    EXPECT_EQ(show(potion), "药水|暖心汤|");
    EXPECT_EQ(show(relic), "遗物|祖传酒杯|");
    EXPECT_EQ(show(card), "灶王爷|");
    EXPECT_EQ(show(skill), "每次1颗钻石|偷梁换柱|");
    EXPECT_EQ(show(card, true), "") << "an empty place stays where it was taken";
}
