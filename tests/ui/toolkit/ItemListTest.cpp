/*
 * Drives item lists, a grid generator and a pool built from layout text, one application frame at
 * a time. The records' callbacks append short lines to one shared log, and Take() hands that log
 * over and empties it, so an expectation sees exactly what happened since the previous Take(), in
 * order. What appears before the first Frame() was therefore done inside the call itself. The
 * generator and pool tests look at the resulting objects instead of the log.
 */
#include <gmock/gmock.h>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Label.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/entry/GameEntry.h"
#include "ui/toolkit/lists/CommonItemList.h"
#include "ui/toolkit/lists/ItemGenerator.h"
#include "ui/toolkit/lists/SimplePool.h"

using namespace engine;
using runtime::GameEntry;
using testing::ElementsAre;
using testing::HasSubstr;
using namespace toolkit;

namespace {

constexpr const char* Form = R"(<form name="Form">
  <scroll name="ItemList_Goods" anchor="center" size="300,200" parts="CommonItemList" layout="column" gap="10">
    <template name="Item"><button name="Entry" size="300,90" parts="CommonItem" text="77"/></template>
  </scroll>
  <scroll name="ItemList_Late" at="0,0,300,200" parts="CommonItemList" ItemNamePath="Entry"/>
  <scroll name="ItemList_Never" at="0,0,300,200" parts="CommonItemList" ItemNamePath="Nowhere"/>
</form>)";

class ItemListTest : public testing::Test {
protected:
    // The members are built before this body runs, so the application already exists when layouts
    // and texts are registered. The asset added here is what ItemNamePath="Entry" finds later;
    // "Nowhere" gets no such asset, which makes that list's loading fail.
    ItemListTest() {
        GameEntry::UI();
        GameEntry::Localization().AddRawString("77", "goods");
        auto& layouts = Get<Layouts>();
        layouts.Add("Form", Form);
        layouts.Add("Entry", R"(<button name="Entry" size="300,90" parts="CommonItem"/>)");
        GameEntry::Resource().Index().Add(runtime::AssetUtility::UI::GetAsyncItemsAsset("Entry"),
                                          [] { return Get<Layouts>().Get("Entry"); });
        form = &layouts.Make("Form", &Get<Ui>().Root());
        list = form->Find("ItemList_Goods")->Get<CommonItemList>();
        list->RegisterSelectedCallBack([this](CommonItem& item, const auto& all) {
            Say("selected " + std::to_string(item.Index()) + " of " + std::to_string(all.size()));
        });
    }

    // The payload of a record is its index as an int, which AClickSelects relies on when it asks
    // for a string and expects an Error.
    std::vector<CommonItemDataPtr> Records(int count) {
        std::vector<CommonItemDataPtr> records;
        for (int i = 0; i < count; ++i) {
            const auto record = CommonItemData::Create(i);
            record->OnBindDataAction = [this](int index, CommonItem&) { Say("bind " + std::to_string(index)); };
            // Losing the selection is left out of the log, so a change from 0 to 1 shows up as "on
            // 1" alone.
            record->OnSelectedAction = [this](int index, bool selected, CommonItem&) {
                if (selected) Say("on " + std::to_string(index));
            };
            records.push_back(record);
        }
        return records;
    }
    void Say(std::string what) { said.push_back(std::move(what)); }
    std::vector<std::string> Take() { return std::exchange(said, {}); }

    // Declared before the application and so destroyed after it: a callback that still speaks
    // while the application goes down finds the log alive.
    std::vector<std::string> said;
    Application app{{}};
    Object* form;
    CommonItemList* list;
};

}  // namespace

TEST_F(ItemListTest, BindsOneRecordAFrame) {
    // Without the immediate flag, record 0 is bound in the call and the others follow one per
    // frame. Slot 1 is selected in the frame after its own binding, before record 2 is bound, and
    // the callback comes one frame after the last binding.
    list->ApplyData(Records(3), 1, false, false, [this] { Say("all"); });
    EXPECT_EQ(list->GetItemCount(), 3) << "all entries stand at once";
    EXPECT_THAT(Take(), ElementsAre("bind 0"));
    app.Frame();
    EXPECT_THAT(Take(), ElementsAre("bind 1"));
    app.Frame();
    EXPECT_THAT(Take(), ElementsAre("on 1", "selected 1 of 3", "bind 2"));
    app.Frame();
    EXPECT_THAT(Take(), ElementsAre("all"));
    EXPECT_EQ(Remote::Read("Form/Entry#1"), "goods") << "templates hold the numbers of texts";

    // With the immediate flag, the bindings and the callback all happen within the call, and -1
    // selects nothing.
    list->ApplyData(Records(2), -1, true, false, [this] { Say("all"); });
    EXPECT_THAT(Take(), ElementsAre("bind 0", "bind 1", "all"));

    // What is switched off or shrinks in the meantime ends the binding, not the program.
    list->ApplyData(Records(9), -1);
    form->SetActive(false);
    app.Frame();
    // Applying an empty set replaces the binding of nine records after two of them and calls back
    // at once. The two frames that follow must stay silent, or the old binding would still be
    // running.
    list->ApplyData({}, 0, false, false, [this] { Say("empty"); });
    EXPECT_THAT(Take(), ElementsAre("bind 0", "bind 1", "empty"));
    app.Frame();
    app.Frame();
    EXPECT_THAT(Take(), ElementsAre());
}

TEST_F(ItemListTest, EntriesAreUsedAgainInTheOrderInWhichTheyWentAway) {
    list->ApplyData(Records(5), -1, true);
    const auto before = list->GetAllItem();
    // Entries 0 and 1 keep their places, while 2, 3 and 4 are switched off and kept. Growing to
    // five again takes them back as 4, 3, 2, hence the order expected below.
    list->ApplyData(Records(2), -1, true);
    EXPECT_FALSE(before[4]->Owner().IsActive());
    // The last argument reverses the order of the children, not that of GetAllItem(): index 0 is
    // still the first item but the last child.
    list->ApplyData(Records(5), -1, true, true);
    const auto now = list->GetAllItem();
    EXPECT_THAT(now, ElementsAre(before[0], before[1], before[4], before[3], before[2]));
    EXPECT_EQ(list->Parent().Children().back().get(), &now[0]->Owner()) << "in reverse, the first one comes last";

    list->IsDestroyItemOnDisable = true;
    form->SetActive(false);
    EXPECT_EQ(list->GetItemCount(), 0);
    // The held reference turns false once its entry is destroyed, so it can be tested without
    // touching the dead object.
    EXPECT_FALSE(before[0]);
}

TEST_F(ItemListTest, AClickSelects) {
    list->ApplyData(Records(2), 0, true);
    app.Frame();
    Take();
    // The number after # counts from one, so Entry#2 is the item with index 1.
    Remote::Press("Form/Entry#2");
    app.Frame();
    app.Frame();
    EXPECT_THAT(Take(), ElementsAre("on 1", "selected 1 of 2"));
    // With two records the slots are 0 and 1. Slot 2 is out of range, so the call is ignored and
    // the selection stays at 1.
    list->Select(2);
    EXPECT_THAT(Take(), ElementsAre());
    EXPECT_EQ(list->CurrentSelectedSlot(), 1);
    list->SelectEmpty();
    EXPECT_EQ(list->CurrentSelectedSlot(), -1);
    EXPECT_THROW(list->GetItem(0)->GetData()->GetData<std::string>(), Error) << "the payload is a number";
}

TEST_F(ItemListTest, WhatStillShowsAnOldRecordTakesNoClick) {
    list->ApplyData(Records(3), -1, true);
    Take();
    // Just record 0 is bound in this call. Item 1 still shows its record from the first set, and a
    // click on it must not report a selection for data that has been replaced.
    list->ApplyData(Records(2), -1);
    list->GetItem(1)->GetClickButton()->Press();
    EXPECT_THAT(Take(), ElementsAre("bind 0"));
    app.Frame();
    list->GetItem(1)->GetClickButton()->Press();
    EXPECT_THAT(Take(), ElementsAre("bind 1", "on 1", "selected 1 of 2"));
}

TEST_F(ItemListTest, EntriesAreLoadedWhenTheyAreNeeded) {
    auto& late = *form->Find("ItemList_Late")->Get<CommonItemList>();
    auto& never = *form->Find("ItemList_Never")->Get<CommonItemList>();
    std::string error;
    const auto listening = Log::Listen([&](LogChannel, const std::string& line) { error += line; });
    late.ApplyData(Records(2), -1, true, false, [this] { Say("late"); });
    never.ApplyData(Records(2), -1, true, false, [this] { Say("never"); });
    // Even with the immediate flag the count is 0 here, because the entry has to be loaded first;
    // bindings and callback follow within two frames.
    EXPECT_EQ(late.GetItemCount(), 0);
    app.Frame();
    app.Frame();
    EXPECT_THAT(Take(), ElementsAre("bind 0", "bind 1", "late"));
    // A failed load creates no entries and doesn't call back. It shows in the log alone, so code
    // that waits for the callback would wait on.
    EXPECT_EQ(never.GetItemCount(), 0);
    EXPECT_THAT(error, HasSubstr("LoadAsyncItem "));
    late.ApplyData(Records(3), -1, true);
    EXPECT_EQ(late.GetItemCount(), 3) << "the second time they are there";
}

TEST_F(ItemListTest, ScrollsToTheSelectedEntry) {
    list->ApplyData(Records(20), -1, true);  // which aren't in their places yet
    const auto& view = *form->Find("ItemList_Goods")->Get<ScrollView>();
    // The place runs from 1 at the top to 0 at the bottom, in proportion to the index: entry 10 of
    // 0 to 19 belongs at 1 - 10/19, about 0.47.
    for (const auto& [index, place] : {std::pair{19, 0.0f}, {0, 1.0f}, {10, 1 - 10 / 19.0f}}) {
        list->GetItem(index)->ScrollToSelected();
        for (int i = 0; i < 14; ++i) app.Frame();
        EXPECT_NEAR(view.VerticalPlace(), place, 0.01f) << index;
    }
}

TEST_F(ItemListTest, AGeneratorKeepsItsCopiesAndKnowsTheNextPlace) {
    auto& layouts = Get<Layouts>();
    layouts.Add("Relics", R"(<form name="Relics">
        <grid name="Items" at="0,0,560,400" cell="100,100" gap="10,10" parts="ItemGenerator" parentTransform="Items">
          <box name="Ornament" ignored="true"/>
          <template name="itemPrefab"><box name="Relic" size="100,100"/></template>
        </grid></form>)");
    Object& items = *layouts.Make("Relics", &Get<Ui>().Root()).Find("Items");
    auto& generator = *items.Get<ItemGenerator>();
    // The generator's task needs frames to get on, so they are run until it is done, and one more
    // passes before positions are measured.
    const auto fill = [&](int count) {
        auto task = generator.Excute(nullptr, count);
        app.FrameUntil([&] { return task.Done(); });
        task.Result();
        app.Frame();
    };
    // The grid is 560 wide, which fits five cells of 100 with gaps of 10 (540). After six items
    // the next is index 6, in column 1 of the second row: {1, -1}. Copies beyond the count are
    // kept, so existing stays 6 when five or three are wanted. With rows = 1 nothing wraps, and
    // the place after five is {5, 0}.
    struct Case {
        int count, existing;
        Vector2 next;  // in cells from the first one
        int rows = 0;
    };
    for (const Case& each :
         {Case{6, 6, {1, -1}}, {5, 6, {0, -1}}, {3, 6, {3, 0}}, {7, 7, {2, -1}}, {5, 7, {5, 0}, 1}}) {
        items.Get<engine::GridGroup>()->rows = each.rows;
        fill(each.count);
        EXPECT_EQ(generator.childCount(), each.existing);
        EXPECT_EQ(items.Children().back()->Name(), "Ornament");
        const Vector2 first = items.Find("Item_0")->WorldPosition().XY();
        const Vector2 way = generator.GetGridFirstUnVisibleItemPos() - first;
        // A step is a cell and its gap, 110 in the layout and 1.1 in world units, so the division
        // leaves whole cells.
        EXPECT_LT((way / 1.1f - each.next).Length(), 0.01f) << each.count;
    }
}

TEST_F(ItemListTest, APoolHandsOutWhatItHas) {
    SimplePool<CommonItem> pool;
    EXPECT_THROW(pool.Get(form), Error);
    // The wanted component sits on a child of the prefab's root. The pool finds it there.
    pool.SetPrefab(Get<Layouts>().Read(R"(<box name="Slot"><button name="Card" parts="CommonItem"/></box>)", "slot"));
    const Ref<CommonItem> first(&pool.Get(form)), second(&pool.Get(form));
    pool.ReturnAllToPool();
    EXPECT_FALSE(second->Owner().IsInside(*form));
    // After everything has gone back, the next request gets the first object again. The second
    // stays unused, so ReleaseAll() destroys it and spares the first, which is in use.
    EXPECT_EQ(&pool.Get(form), first.Get());
    EXPECT_THAT(pool.Using(), ElementsAre(first));
    pool.ReleaseAll();
    EXPECT_TRUE(first && !second);
}
