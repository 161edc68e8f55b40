/*
 * Builds the run's bar and single skill items from their layouts, changes the run through the
 * game's own objects, and reads from the screen what became of it. Most changes need some frames
 * before the labels show them, hence the calls of Frames between a change and its check. The
 * fixture holds a duel without beginning it; tests that need one do so themselves.
 */
#include <gmock/gmock.h>

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/SkillTables.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Remote.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Ui.h"
#include "game/Game.h"
#include "game/duel/skills/SkillManager.h"
#include "game/flow/SceneManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "support/AppTest.h"
#include "support/DuelScene.h"
#include "ui/battle/bar/PotionItem.h"
#include "ui/battle/bar/TitleBar.h"
#include "ui/battle/duel/SkillItem.h"
#include "ui/toolkit/tips/HoverTipViewManage.h"

using namespace battle;
using engine::Get;
using engine::Object;
using engine::Remote;
using game::ResourceChangeType;
using runtime::CustomGameEntry;
using Settings = runtime::GameConfig::SettingData;

namespace {

constexpr int HeartWarmer = 1;

class BarTest : public tests::AppTest {
protected:
    // Hangs the new object under the root of the UI, where Remote looks for elements by name.
    Object& Make(const std::string& layout) { return Get<engine::Layouts>().Make(layout, &Get<engine::Ui>().Root()); }

    tests::DuelScene duel;
};

TEST_F(BarTest, TheBarFollowsTheRun) {
    game::Way().WorldLevel = 2;
    auto& bar = *Make("RunBar").Get<TitleBar>();
    std::size_t potions = 0, relics = 0;
    // Both actions are set before Init, so they hear of the first filling of the lists. They write
    // to locals of this test, which outlive the frames run here.
    bar.CustomRowAction = [&](auto keys) { potions = keys.size(); };
    bar.OnRemainListRowAction = [&](auto keys) { relics = keys.size(); };
    bar.Init(false, true);
    Frames(20);
    const std::string cards = std::to_string(game::Run().PokerDeckData->PokerIds().size());
    EXPECT_EQ(Remote::Read("TxtM_Health"), "80/80");
    EXPECT_EQ(Remote::Read("TxtM_Gold"), "30");
    EXPECT_EQ(Remote::Read("TxtM_BattleCardNum"), cards);
    EXPECT_EQ(Remote::Read("TxtM_World"), "2-1");
    EXPECT_EQ(relics, 1U) << "what he sets out with";
    EXPECT_GE(potions, 6U) << "a place each";
    // With false as its first argument, Init leaves the speed button out; SpeedGoesRoundAndStays
    // passes true and presses it.
    EXPECT_FALSE(Remote::Find("Btn_BattleSpeed"));
    EXPECT_TRUE(Remote::Find("Btn_RouteMap"));

    // The gold is added by a task that nobody waits for here; the frames below carry it through.
    // 30 + 12 makes 42, and 80 - 5 makes 75.
    Detach(game::Hero().AddGold(12, ResourceChangeType::MainLineAdd));
    game::Hero().ConsumedHp(5);
    game::Run().PokerDeckData->RemovePokerByLocalizationId(game::Run().PokerDeckData->GetLocalizationIdByIndex(0));
    Frames(20);
    EXPECT_EQ(Remote::Read("TxtM_Gold"), "42");
    EXPECT_EQ(Remote::Read("TxtM_Health"), "75/80");
    EXPECT_NE(Remote::Read("TxtM_BattleCardNum"), cards);

    duel.Begin();
    // Takes 10 off the maximum of 80. The health, 75 a moment ago, is shown no higher than the new
    // maximum, hence 70/70.
    duel.Hero().Data()->FixedMaxHp = -10;
    bar.Refresh();
    EXPECT_EQ(Remote::Read("TxtM_Health"), "70/70") << "on the map, too, what counts in the duel";
}

TEST_F(BarTest, ANewRelicIsScrolledTo) {
    auto& bar = *Make("RunBar").Get<TitleBar>();
    bar.Init(false, true);
    Frames(2);
    auto& relics = *game::Run().RemainsData;
    // Adds relics one at a time until there are 9, more than the row can show at once. Rows that
    // aren't visible and relics he already has are passed over, as they would add no entry.
    for (const auto* relic : game::Tables().TbRemains->DataList()) {
        if (relics.RemainsCount() == 9) break;
        if (relic->IsVisible != 1 || relics.HasRemains(relic->Id)) continue;
        // Asked before the relic is added: the place the bar names as the next empty one must be
        // where the new entry then stands, with the scrolling already reckoned in.
        const auto landing = bar.GetRemainsFirstEmptySlotPos();
        relics.AddRemains(relic->Id);
        Frames(5);
        // Entries are numbered from 1, so the newest has the count as its number.
        const std::string newest = "RemainsItem#" + std::to_string(relics.RemainsCount());
        EXPECT_TRUE(Remote::CanPress(newest)) << newest;
        EXPECT_NEAR(Remote::Need(newest).WorldPosition().x, landing.x, 0.001) << newest;
    }
    // With 9 relics the row has moved on so far that the first can no longer be pressed.
    EXPECT_FALSE(Remote::CanPress("RemainsItem#1"));
    // Moves the row back to its beginning, as the player could. The refresh that follows brings no
    // new relic and so must not scroll.
    bar.Relics->Get<engine::ScrollView>()->SetHorizontalPlace(0);
    bar.Refresh();
    Frames(20);
    EXPECT_TRUE(Remote::CanPress("RemainsItem#1")) << "it stays where he has scrolled to";
    // Switching the bar off and on stands for coming to another screen; the next refresh goes to
    // the newest relic again.
    for (const bool isShown : {false, true}) bar.Owner().SetActive(isShown);
    bar.Refresh();
    Frames(5);
    EXPECT_TRUE(Remote::CanPress("RemainsItem#9")) << "each screen begins with the newest";
}

TEST_F(BarTest, AmongPlayersItShowsLivesAndCups) {
    // Set before Init, because the kind of scene decides which parts the bar shows.
    game::Scenes().CurrentSceneType = game::SceneType::Pvp;
    game::Way().WinCount = 2;
    game::Way().LoseCount = 1;
    const int lives = game::Way().MaxLoseCount(), cups = game::Way().MaxWinCount();
    Make("RunBar").Get<TitleBar>()->Init(true, true);
    Frames(5);
    // Lives are counted down from the losses allowed: one loss out of 3 would read 2/3.
    EXPECT_EQ(Remote::Read("TxtM_Health"), std::to_string(lives - 1) + "/" + std::to_string(lives));
    EXPECT_EQ(Remote::Read("TxtM_Cup"), "2/" + std::to_string(cups));
    for (const char* missing : {"Trans_World", "Btn_RouteMap", "PotionItemList"}) EXPECT_FALSE(Remote::Find(missing));
}

TEST_F(BarTest, APotionCanBePouredAway) {
    Make("RunBar").Get<TitleBar>()->Init(false, true);
    // The same potion twice, so that the two can be told apart by their places alone.
    for (int i = 0; i < 2; ++i) game::Run().PotionData->AddPotion(HeartWarmer);
    Frames(20);
    for (const char* potion : {"PotionItem#1", "PotionItem#2"}) {
        Remote::Press(std::string(potion) + "/btn");  // a click on another one asks about that
        Frames(40);
        ASSERT_TRUE(Remote::Find(std::string(potion) + "/Btn_Drop"));
    }
    // Choosing the second potion has taken the question away from the first, so the plain name
    // Btn_Drop below can mean just one button.
    EXPECT_FALSE(Remote::Find("PotionItem#1/Btn_Drop"));
    Remote::Press("Btn_Drop");
    Frames(20);
    // The place poured out becomes 0 and the others don't move up; the list keeps its 6 places.
    EXPECT_THAT(game::Run().PotionData->PotionIds(), testing::ElementsAre(HeartWarmer, 0, 0, 0, 0, 0));
    EXPECT_FALSE(Remote::Find("Btn_Drop"));

    // Tries both orders: first the potion's question is already open when the dialog comes, then
    // the potion is selected after the dialog was asked for, with no frame between them. The
    // dialog must win both times.
    for (const bool isFirst : {true, false}) {
        const auto ask = [] { Remote::Need("PotionItem#1").Get<PotionItem>()->Select(true); };
        if (isFirst) ask();
        Frames(40);
        EXPECT_EQ(Remote::Find("Btn_Drop") != nullptr, isFirst);
        runtime::UIExtension::OpenCommonDialog("Sure?");
        if (!isFirst) ask();  // in the same moment
        Frames(20);
        EXPECT_FALSE(Remote::Find("Btn_Drop")) << "it would lie over the other question";
        // Closes the dialog, so that the second round starts without one.
        Remote::Press("UIDialogForm/Btn_Cancel");
        Frames(60);
    }
}

TEST_F(BarTest, SpeedGoesRoundAndStays) {
    Make("RunBar").Get<TitleBar>()->Init(true, true);
    Frames(2);
    // Speed starts at 1, so three presses go to 2, to 3 and round to 1 again. The setting and the
    // picture on the button must agree after each.
    for (const int speed : {2, 3, 1}) {
        Remote::Press("Btn_BattleSpeed");
        Frames(40);
        EXPECT_EQ(Settings::InBattleSpeed(), speed);
        EXPECT_EQ(Remote::Read("Btn_BattleSpeed"), "icon.speed-" + std::to_string(speed));
    }
}

TEST_F(BarTest, ASkillTellsWhetherItCanBePaid) {
    const auto& rows = *game::Tables().TbSkill;
    constexpr int Switcheroo = 2003, ThumbOnThePip = 101;
    auto& item = *Make("SkillItem").Get<SkillItem>();
    item.SetSkillItem(game::CampType::Player, rows.Get(ThumbOnThePip));
    EXPECT_FALSE(item.CostBadge->IsActive()) << "it is free";
    item.SetSkillItem(game::CampType::Player, rows.Get(Switcheroo));
    // The colour of a price he can pay, kept to compare with. The skill costs 1 diamond.
    const engine::Color enough = item.CostText->color;
    EXPECT_EQ(Remote::Read("CostText"), "1");
    // Spending the diamond leaves him short of the price. No frame is run before the checks that
    // follow, so the item has to change its colour at once.
    Detach(game::Hero().ConsumeDiamond(1, ResourceChangeType::ShopBuy));
    EXPECT_NE(item.CostText->color, enough);
    Detach(game::Hero().AddGold(10, ResourceChangeType::MainLineAdd));
    EXPECT_NE(item.CostText->color, enough) << "gold is no diamond";
    game::Hero().AddDiamond(1, ResourceChangeType::MainLineAdd);
    EXPECT_EQ(item.CostText->color, enough);
}

TEST_F(BarTest, WhatAnotherPlayerUsesIsTold) {
    constexpr int HighCard = 2006;
    duel.Begin();
    const auto& tips = CustomGameEntry::Get<toolkit::HoverTipViewManage>();
    auto& skills = CustomGameEntry::Get<game::SkillManager>();
    Make("SkillItem").Get<SkillItem>()->SetSkillItem(game::CampType::Enemy, game::Tables().TbSkill->Get(HighCard));
    // The tip's view comes some frames later. It must exist and still be hidden, or its being
    // active at the end would prove nothing.
    app.FrameUntil([&] { return tips.HoverTipView(); }, 100);
    ASSERT_FALSE(tips.HoverTipView()->Owner().IsActive());
    // The enemy has to be given the skill before he can use it below.
    skills.InitSkill(game::SkillConfigType::GameSkill, {HighCard}, &duel.Enemy(), false);
    duel.Await(skills.EnemyActiveSkill(HighCard));
    EXPECT_TRUE(tips.HoverTipView()->Owner().IsActive());
}

}  // namespace
