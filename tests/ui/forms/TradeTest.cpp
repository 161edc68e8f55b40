// Shop, workshop and fusion as a player uses them, and what the run and its save hold after each step. Each deal is
// saved with what it leaves of the shop; whoever dies finds both.
#include <gmock/gmock.h>

#include <numeric>

#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MainlineTables.h"
#include "engine/files/Files.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Remote.h"
#include "engine/window/Input.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/SceneManager.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/AppTest.h"
#include "support/LoadedGame.h"
#include "ui/battle/bar/FlyToOwner.h"
#include "ui/forms/trade/ShopItems.h"
#include "ui/forms/trade/UICardRemoveOrComposeForm.h"
#include "ui/forms/trade/UICommonPokerSelectForm.h"
#include "ui/forms/trade/UIComposeForm.h"
#include "ui/forms/trade/UICostTipForm.h"
#include "ui/forms/trade/UIDeleteAwardChooseForm.h"
#include "ui/forms/trade/UIShopForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"
#include "ui/toolkit/tips/HoverTipTrigger.h"

using namespace forms;
using config::ItemType;
using engine::PointerButton;
using engine::Remote;
using game::DataContainer;
using game::Tables;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::FormData;
using runtime::GameEntry;
using runtime::UIExtension;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using Settings = runtime::GameConfig::SettingData;

namespace {

// The helpers that take a stop compare it with Shop alone, so whatever isn't Shop is handled as
// the workshop.
constexpr int Shop = 1141, Workshop = 1142;
// These are ids from the game's tables. The tests also count on from them: HeartWarmer + i gives
// six different potions, and relic 16, the ticket that makes the shop cheaper, is handed out
// together with 17.
constexpr int HeartWarmer = 1, SeasonTicket = 16;

/// What one owns.
struct Goods {
    int gold = 0;
    std::vector<std::string> cards;
    // Potions are kept by pocket and not packed together: an empty pocket holds 0, so a first
    // potion is expected at potions[0] and not at the end.
    std::vector<int> potions, relics;
    // Only the number of saved fusion records is compared. It falls again when a fused card leaves
    // the deck and the run is written, which is how a test sees that nothing of it stays behind.
    std::size_t merged = 0;
    // The lists are compared in order, so an expected card or relic has to be pushed to the back,
    // where the run puts a new one. The same goods in another order count as a difference.
    bool operator==(const Goods&) const = default;
    // GoogleTest finds this by the type of its argument and prints both sides with it when a
    // comparison fails. Without it one would see raw bytes.
    friend void PrintTo(const Goods& goods, std::ostream* out) {
        *out << goods.gold << " gold, cards " << testing::PrintToString(goods.cards) << ", potions "
             << testing::PrintToString(goods.potions) << ", relics " << testing::PrintToString(goods.relics) << ", "
             << goods.merged << " merged";
    }
};

// Each test gets a new run with hero 1 and works on the real forms. Goods is the common measure: a
// test takes Owned() beforehand, changes that copy as the deal should, and compares it with the
// run in memory and with what is on disk.
class TradeTest : public tests::AppTest {
protected:
    TradeTest() {
        // The old data has to go before the game is loaded, or a save left by another run would be
        // taken up instead of a new beginning.
        runtime::LocalDataSaveUtil::DeleteAllData();
        GameEntry::Localization().Language = engine::Language::English;
        tests::LoadGame();
        // With the lessons marked as done, no help form lies over the one under test.
        // AnEventPinsForNothing takes the second mark back to see its help form.
        Settings::SetIsTutorIsFinished(true);
        Settings::SetIsTutorOpenComposeFinished(true);
        game::Run().InitPersistenceData(false);
        game::Hero().InitMainLineRole(1);
    }
    ~TradeTest() override {
        runtime::LocalDataSaveUtil::DeleteAllData();
        // The settings are static and outlive the fixture, so they are put back to their defaults
        // for whatever test comes next.
        Settings::Data() = {};
    }

    game::BattleRoleData& Hero() { return game::Hero(); }
    template <class T>
    T* Form(EUIFormId id) {
        // This gives null when no such form is open, and tests use it as a question. ShopForm()
        // follows the pointer unasked, so call that only while the shop is open.
        return UIExtension::GetUI<T>(id);
    }
    UIShopForm& ShopForm() { return *Form<UIShopForm>(EUIFormId::UIShopForm); }
    // The thirty frames give the form time to react. Where two presses must fall into the same
    // frame, tests press the button itself instead.
    void Press(const std::string& path) {
        Remote::Press(path);
        Frames(30);
    }
    void Open(EUIFormId form, const engine::Value& data = {}) {
        UIExtension::OpenUI(form, FormData(data));
        Frames(60);
    }
    /// He comes to that stop, where the run is saved. Another one follows it.
    void ComeTo(int stop, int gold) {
        // Gold is set before the run is written, so memory and save agree from the start. Nothing
        // else is reset: cards, relics and potions from an earlier stop stay with him.
        Hero().Gold = gold;
        const int pool = Tables().TBPool->GetFirstPoolId(0);
        // The workshop follows even on the workshop, so leaving either stop must end with Workshop
        // as the current id.
        game::Way().SetMainLine(pool, 0, {stop, Workshop});
        game::Run().WriteCacheDataToLocalStorage();
        Frames(2);
        Open(stop == Shop ? EUIFormId::UIShopForm : EUIFormId::UICardRemoveOrComposeForm);
        Frames(10);  // its ways out wait for a second
    }
    void Die() {
        // Death drops what is in memory and takes the run up again from its save, so only what was
        // written survives. The forms go first, and the pile is built last because it is made from
        // the deck that was just read.
        GameEntry::UI().CloseAllLoadedUIForms();
        game::Run().InitPersistenceData(false);
        game::Cards().InitPlayerPokerPile();
        Frames(2);
    }

    // The run in memory and the save are both read through here, so a difference between Owned()
    // and Saved() comes from the data and not from two ways of counting.
    static Goods GoodsOf(const game::BattleRoleDataPersistenceData& hero, const game::PokerPersistenceData& deck,
                         const game::PotionPersistenceData& potions, const game::RemainsPersistenceData& relics,
                         const game::ComposePokerPersistenceData& merged) {
        Goods goods{hero.Gold, {}, potions.Potions, relics.Remains, merged.ComposePokerSerDataList.size()};
        for (const auto& card : deck.SinglePokerDeckDatas) goods.cards.push_back(card.PokerLocalizationId);
        return goods;
    }
    Goods Owned() {
        return GoodsOf(Hero(), *game::Run().PokerDeckData, *game::Run().PotionData, *game::Run().RemainsData,
                       *game::Run().ComposePokerData);
    }
    // The save is read anew at each call and followed without a check, so something must have been
    // written before. ComeTo does that; a test that only calls Open has to write for itself.
    static Goods Saved() {
        std::vector<std::string> lost;
        const auto saved = runtime::LocalDataSaveUtil::GetReadable<game::PersistenceData>(
            runtime::BusinessConstants::Common::GamePersistenceData, lost);
        return GoodsOf(saved->BattleRoleDataPersistenceData, saved->PokerPersistenceData, saved->PotionPersistenceData,
                       saved->RemainsPersistenceData, saved->ComposePokerPersistenceData);
    }

    /// The n-th thing of that kind that is on the shelves.
    ShopItem& Ware(ItemType type, int index = 0) {
        // The index counts down only at things of the right kind, because && doesn't reach it
        // otherwise. With index 1 the first potion fails 1 == 0 and leaves 0, and the second
        // potion matches.
        for (auto* item : ShopForm().Owner().GetAllInChildren<ShopItem>()) {
            if (DataOf(*item).ItemConfig->ItemType == type && index-- == 0) return *item;
        }
        // The exception ends the test at once, so callers may use the result without asking
        // whether it was found.
        throw engine::Error("there is no such thing");
    }
    static ShopItemData& DataOf(const ShopItem& item) { return *item.GetData()->GetData<ShopItemData>(); }
    // Sold things keep their place and are listed too. Equal lists therefore mean that no new
    // goods have come, and not that nothing was bought.
    std::vector<int> OnShelves() {
        std::vector<int> ids;
        for (auto* item : ShopForm().Owner().GetAllInChildren<ShopItem>()) ids.push_back(DataOf(*item).ItemConfig->Id);
        return ids;
    }
    /// As a player does who can't wait.
    static void PressTwice(ShopItem& ware) {
        // No frame passes between the two presses, so the second one comes before the form has had
        // a frame to redraw. It must neither be paid nor give a second piece.
        ware.GetClickButton()->Press();
        ware.GetClickButton()->Press();
    }
    /// What the floating message says, if there is one.
    std::string Told() {
        // A message needs a moment to appear. An empty answer means that no tip form is open.
        Frames(2);
        const std::string path = "UITipsForm/TxtM_Content";
        return Remote::Find(path) ? Remote::Read(path) : "";
    }
    std::string PictureOf(const std::string& name) const { return runtime::BusinessConstants::GetComposePicPath(name); }
    /// The card with that place among those that are offered.
    void PickCard(int index) { Press("UICommonPokerSelectForm/CommonPokerSelectItem#" + std::to_string(index)); }
    // This fills both places and stops before the fusion, so a test can look at what is foreseen
    // or go back. The order matters: the second place can't be pressed until the first one is
    // filled.
    void Pin(int first, int second) {
        Press("UIComposeForm/Btn_ComposeItem1");
        PickCard(first);
        Press("UICommonPokerSelectForm/Btn_Confirm");
        Press("UIComposeForm/Btn_ComposeItem2");
        PickCard(second);
        Press("UICommonPokerSelectForm/Btn_Confirm");
    }

    /// What a player may do at a stop, and what that makes of his goods.
    using Step = std::function<void(Goods& expected)>;
    /// Does these in each order. Once all are done he goes on; else he dies after some of them.
    void InEachOrder(int stop, const std::vector<Step>& steps) {
        std::vector<std::size_t> order(steps.size());
        // next_permutation runs through all orders only if it starts from the sorted one, and it
        // reports false once it has come back to it.
        std::iota(order.begin(), order.end(), 0);
        std::size_t life = 0;
        do {
            GameEntry::UI().CloseAllLoadedUIForms();
            ComeTo(stop, 500);
            // What he owns is taken anew in each life, after ComeTo has set his gold to 500, since
            // the goods of earlier lives are still with him.
            Goods expected = Owned();
            // The number of steps done changes from order to order. With four steps and 24 orders
            // it runs 1, 2, 3, 4, 0, 1 and so on. With two steps it is 1, then 2: he dies after
            // the first step, and the next time does both in the other order and leaves.
            const std::size_t done = ++life % (steps.size() + 1);
            for (std::size_t i = 0; i < done; ++i) {
                steps[order[i]](expected);
                EXPECT_EQ(Owned(), expected);
                // The save is compared after each single step and not just at the end, so a deal
                // that is written only on leaving would show here.
                EXPECT_EQ(Saved(), expected);
            }
            if (done < steps.size()) {
                Die();
                EXPECT_EQ(Owned(), expected);
                // In a do-while loop, continue jumps to the condition, so the next order is still
                // taken.
                continue;
            }
            Press(stop == Shop ? "UIShopForm/Btn_Back" : "UICardRemoveOrComposeForm/Btn_Next");
            EXPECT_EQ(Owned(), expected);
            EXPECT_EQ(Saved(), expected);
            // Leaving must cost nothing, be saved, close the form and move him on by exactly one
            // stop.
            EXPECT_FALSE(ShownForm(stop));
            EXPECT_EQ(game::Way().CurrentMainLineId(), Workshop) << "one stop further, not two";
        } while (std::ranges::next_permutation(order).found);
    }
    static bool ShownForm(int stop) {
        return UIExtension::HasUIForm(stop == Shop ? EUIFormId::UIShopForm : EUIFormId::UICardRemoveOrComposeForm);
    }
};

/// Stands for the overlay on which things fly: they stay in the air until the test lets them land.
struct Flights : engine::Component {
    // Each entry shares the token of one flight. When the last owner lets go of it the thing
    // lands, so clearing this list is how a test ends all flights at once.
    std::vector<std::shared_ptr<battle::Landed>> inTheAir;

    Flights() {
        for (const boot::EventId event :
             {AZorvEventName::EVENT_ON_FLYCARD_TO_OWNER, AZorvEventName::EVENT_ON_FLYREMAINS_TO_OWNER,
              AZorvEventName::EVENT_ON_FLYPOTION_TO_OWNER}) {
            GameEntry::Messenger().RegisterEvent(event, engine::On<&Flights::Begin>(this));
        }
    }
    // The token travels in param3 of the event. Taking a copy of it is what keeps the thing in the
    // air after the sender is done.
    engine::Value Begin(const engine::Value& flight) {
        inTheAir.push_back(flight.As<boot::MessengerInfo>()->param3.As<battle::Landed>());
        return flight;
    }
};

}  // namespace

TEST_F(TradeTest, AStopThatHasJustComeIsNotPassedOver) {
    for (const int stop : {Shop, Workshop}) {
        ComeTo(stop, 0);
        EXPECT_TRUE(game::Scenes().MapNodeComplete(true));  // the one before
        // Whatever was reported while he arrived and the stop before was completed doesn't count.
        // The check below is about the press alone.
        errors.clear();
        const std::string wayOut = stop == Shop ? "UIShopForm/Btn_Back" : "UICardRemoveOrComposeForm/Btn_Next";
        // The button is pressed directly as soon as the node before has been reported complete.
        // That report must not be taken for this stop's own, so the form has to be there still
        // after three frames.
        Remote::Need(wayOut).Get<engine::Button>()->Press();
        Frames(3);
        EXPECT_TRUE(ShownForm(stop));
        EXPECT_THAT(errors, IsEmpty());
        GameEntry::UI().CloseAllLoadedUIForms();
        Frames(60);
    }
}

TEST_F(TradeTest, WhoGoesOnPressingLosesNothingInItsFirstSecond) {
    const std::string wayOut = "UIShopForm/Btn_Back";
    for (const int pace : {24, 42, 60}) {
        // The phase is how many frames before the opening his last press was. Together with the
        // pace it moves his presses to different places in the form's first second.
        for (const int phase : {0, 20}) {
            SCOPED_TRACE(testing::Message() << pace << ' ' << phase);
            ComeTo(Shop, 0);
            GameEntry::UI().CloseAllLoadedUIForms();
            // He gets money only after the shop has been closed again. From here on, any change
            // from 300 means that one of his key presses has bought something.
            Hero().Gold = 300;
            CustomGameEntry::Get<toolkit::CustomControlManager>().SetIsUseHandle(true);
            Remote::PressKey(engine::Key::Enter);
            Frames(phase + 1);
            UIExtension::OpenUI(EUIFormId::UIShopForm);
            ASSERT_TRUE(Until([&] { return Remote::Find(wayOut); }));
            int frames = 0;
            // With pace 42 and phase 20 he presses at frames 22, 64, 106 and so on. The press at
            // 22 must be ignored and a later one must count. The limit of 240 ends the loop if
            // none does, and then the upper bound below fails.
            for (int next = pace - phase; Hero().Gold == 300 && frames < 240; ++frames) {
                EXPECT_FALSE(frames < 55 && Remote::CanPress(wayOut)) << frames;
                if (frames == next) Remote::PressKey(engine::Key::Enter);
                // The next press is set only after the key was sent. The other way round, frames
                // would no longer equal next and no key would be pressed.
                if (frames == next) next += pace;
                Frames(1);
            }
            EXPECT_GE(frames, 60) << "he has bought what he hasn't seen";
            EXPECT_LT(frames, 180) << "nobody hears him";
            GameEntry::UI().CloseAllLoadedUIForms();
        }
    }
    ComeTo(Shop, 100);
    for (int i = 0; i < 3; ++i) {
        Remote::TryPress("UIShopForm/Btn_Refresh");
        Frames(25);
    }
    // The second and third tries come 25 and 50 frames after the first, within the second in which
    // new goods can't be exchanged. He could pay the next price of 19 from his 85, so it is the
    // waiting that stops him and not his purse.
    EXPECT_EQ(Hero().Gold, 100 - 15) << "he has paid for new goods again, and hasn't seen the first";
    // The deck is closed by a click beside it, and below lies that button.
    const engine::Vector2 at = Remote::PlaceOf(Remote::Need("UIShopForm/Btn_Refresh"));
    Frames(90);
    Remote::Press("UIShopForm/Btn_ShowAllCard");
    Frames(90);
    // Raw clicks at the same spot: one closes the deck, and the others, 20 and 40 frames later,
    // fall on the refresh button below. Gold stays at 85, so closing the deck must start the
    // waiting anew.
    for (int i = 0; i < 3; ++i) {
        engine::Get<engine::Input>().PressPointer(at);
        engine::Get<engine::Input>().ReleasePointer(at);
        Frames(20);
    }
    EXPECT_FALSE(Remote::Find("UICommonPokerSelectForm"));
    EXPECT_EQ(Hero().Gold, 100 - 15);
}

TEST_F(TradeTest, GoldDeckAndSaveAgreeInEachOrder) {
    // With all pockets full, buying a potion becomes the step that must change nothing, in
    // whatever order it comes.
    for (int i = 0; i < game::PotionData::PotionSlotCount; ++i) game::Run().PotionData->AddPotion(HeartWarmer);
    const auto buy = [this](ItemType type) -> Step {
        return [this, type](Goods& expected) {
            ShopItem* ware = &Ware(type);
            // Things already sold stay on the shelves, so the search goes on to the first one of
            // its kind that hasn't been bought. If there is none, Ware throws.
            for (int i = 1; DataOf(*ware).HasBuy; ++i) ware = &Ware(type, i);
            const config::Item_Config& item = *DataOf(*ware).ItemConfig;
            PressTwice(*ware);
            Frames(3);
            if (type == ItemType::Potion) return;  // his pockets are full
            // The table price is what he pays only while nothing makes the shop cheaper. With a
            // SeasonTicket one would have to read the price from the ware, as
            // WhatIsBoughtIsPaidAndIsHis does.
            expected.gold -= item.Price;
            if (type == ItemType::Remains) expected.relics.push_back(item.ReferenceId1);
            if (type == ItemType::Card)
                expected.cards.push_back(game::Run().PokerDeckData->PokerLocalizationIds().back());
        };
    };
    const Step newGoods = [this](Goods& expected) {
        // The cost is read before the press because each refresh raises it, and afterwards the
        // label shows the next one.
        expected.gold -= std::stoi(Remote::Read("UIShopForm/TxtM_RefreshCost"));
        Press("UIShopForm/Btn_Refresh");
    };
    InEachOrder(Shop, {buy(ItemType::Card), buy(ItemType::Potion), buy(ItemType::Remains), newGoods});

    const Step cut = [this](Goods& expected) {
        expected.gold -= std::stoi(Remote::Read("UICardRemoveOrComposeForm/TxtM_RemoveCost"));
        Press("UICardRemoveOrComposeForm/Btn_Remove");
        PickCard(1);
        const auto& picker = *Form<UICommonPokerSelectForm>(EUIFormId::UICommonPokerSelectForm);
        // Whom he has chosen must be read before the confirmation, since that cuts the card and
        // clears the choice. Erasing by id takes out every match, so this relies on each card in
        // the deck having its own id.
        std::erase(expected.cards, picker.SelectedPokers().front()->PokerLocalizationId);
        Press("UICommonPokerSelectForm/Btn_Confirm");
        Press("UICommonPokerSelectForm/Btn_Back");
        // The card he cuts may be a fused one from an earlier visit, and its record then goes too.
        // The count is therefore taken from the run, and it is the comparison with the save that
        // tests it.
        expected.merged = game::Run().ComposePokerData->ComposePokerSerDataList.size();
    };
    const Step pin = [this](Goods& expected) {
        expected.gold -= std::stoi(Remote::Read("UICardRemoveOrComposeForm/TxtM_BuffCost"));
        Press("UICardRemoveOrComposeForm/Btn_Compose");
        Pin(2, 3);
        // The two cards are noted before the fusion, which takes them from the deck. The new one
        // is read afterwards from the back, because its id doesn't exist earlier.
        for (const std::string& card : Form<UIComposeForm>(EUIFormId::UIComposeForm)->Chosen()) {
            std::erase(expected.cards, card);
        }
        Press("UIComposeForm/Btn_Fusion");
        Press("UIComposeForm/Btn_Back");
        expected.cards.push_back(game::Run().PokerDeckData->PokerLocalizationIds().back());
        expected.merged = game::Run().ComposePokerData->ComposePokerSerDataList.size();
    };
    // Deck and prices carry over from visit to visit, so later rounds cut and fuse with dearer
    // costs and with fused cards already in the deck.
    for (int i = 0; i < 3; ++i) InEachOrder(Workshop, {cut, pin});
}

// The shop ---------------------------------------------------------------------------------------------------------

TEST_F(TradeTest, WhatIsBoughtIsPaidAndIsHis) {
    game::Run().RemainsData->AddRemains(SeasonTicket);
    ComeTo(Shop, 300);
    const std::vector<int> shelves = OnShelves();
    ASSERT_THAT(shelves, SizeIs(10));
    Goods expected = Owned();
    // Who reads buys nothing: neither with the right button, nor with a finger that rests there.
    auto& input = engine::Get<engine::Input>();
    for (const char* part : {"UIShopForm/ShopCardItem", "UIShopForm/ShopCardItem/TextPrice"}) {
        const engine::Vector2 place = Remote::PlaceOf(Remote::Need(part));
        // Pointer -1 with the right button is the mouse, and pointer 0 with the left one is a
        // finger. Both are held for 40 frames, over the ware and over its price, since a text
        // lying on top may take the press for itself.
        for (const auto& [button, pointer] : {std::pair{PointerButton::Right, -1}, {PointerButton::Left, 0}}) {
            input.PressPointer(place, button, pointer);
            Frames(40);
            input.ReleasePointer(place, button, pointer);
            Frames(5);
            EXPECT_EQ(Owned(), expected) << part;
            input.PressPointer({5, 5});  // which closes the tip
            input.ReleasePointer({5, 5});
        }
    }
    for (const ItemType type : {ItemType::Card, ItemType::Potion, ItemType::Remains}) {
        // The second piece of each kind is bought, so that after his death one can tell whether
        // the save knows which piece was sold and not merely that one was.
        ShopItem& ware = Ware(type, 1);
        const config::Item_Config& item = *DataOf(ware).ItemConfig;
        // The label is the price that counts, with the ticket's discount in it. It is read before
        // buying and must be what leaves his purse.
        const int price = std::stoi(ware.TextPrice->Text());
        EXPECT_LT(price, item.Price);
        PressTwice(ware);
        Frames(5);
        expected.gold -= price;
        if (type == ItemType::Card) expected.cards.push_back(game::Run().PokerDeckData->PokerLocalizationIds().back());
        if (type == ItemType::Potion) expected.potions[0] = item.ReferenceId1;
        if (type == ItemType::Remains) expected.relics.push_back(item.ReferenceId1);
        EXPECT_EQ(Owned(), expected);
        EXPECT_EQ(Saved(), expected);
        EXPECT_TRUE(ware.SellOut->IsActive());
        EXPECT_EQ(OnShelves(), shelves) << "nothing new without being paid for";
    }
    Die();
    // The form is opened without ComeTo, which would set up the stop anew. The shelves must come
    // back from the save, with the same goods and the same one sold.
    Open(EUIFormId::UIShopForm);
    EXPECT_EQ(OnShelves(), shelves);
    EXPECT_TRUE(Ware(ItemType::Card, 1).SellOut->IsActive());
    EXPECT_FALSE(Ware(ItemType::Card, 0).SellOut->IsActive());
}

TEST_F(TradeTest, WhatHeCantPayStaysThere) {
    ComeTo(Shop, 20);
    const Goods before = Owned();
    PressTwice(Ware(ItemType::Card));
    EXPECT_EQ(Told(), "You can't afford that.");
    EXPECT_EQ(Owned(), before);
    EXPECT_TRUE(Ware(ItemType::Card).TooDear->IsActive());

    // New goods: 15, then 19
    EXPECT_EQ(Remote::Read("UIShopForm/TxtM_RefreshCost"), "15");
    const std::vector<int> shelves = OnShelves();
    ShopForm().m_Btn_Refresh->Press();
    ShopForm().m_Btn_Refresh->Press();
    Frames(5);
    EXPECT_NE(OnShelves(), shelves);
    // Two presses in one frame are paid once: 20 - 15 = 5. The next refresh costs 19, so the
    // button must then be closed to him.
    EXPECT_EQ(Hero().Gold, 5);
    EXPECT_EQ(Remote::Read("UIShopForm/TxtM_RefreshCost"), "19");
    EXPECT_FALSE(Remote::CanPress("UIShopForm/Btn_Refresh"));

    // 40 % off, in whole gold
    EXPECT_FALSE(ShopForm().DiscountGo->IsActive());
    game::Run().RemainsData->AddRemains(SeasonTicket);
    ShopForm().RefreshUI();
    EXPECT_EQ(Remote::Read("UIShopForm/TxtM_Discount"), "40%");
    // He pays 60 % of the price: 25 gives 15 and 35 gives 21, where a fraction cut off too early
    // would show as one gold less. A price of 1 would be 0.6 and stays 1, so nothing becomes free
    // by rounding, while 0 stays 0.
    for (const auto& [price, lower] : {std::pair{25, 15}, {35, 21}, {45, 27}, {60, 36}, {1, 1}, {0, 0}}) {
        EXPECT_EQ(Hero().PriceInShop(price), lower) << price;
    }
}

TEST_F(TradeTest, WhatFliesToHimIsHisAlready) {
    auto& flights = engine::Object::Create("Overlay").Add<Flights>();
    // Entries are numbered from 1, so this counts upwards until a number isn't found. It tells
    // what the bar shows, which may differ from what the run holds.
    const auto shown = [&](const char* entry) {
        int count = 0;
        while (Remote::Find(fmt::format("UIShopForm/{}#{}", entry, count + 1))) ++count;
        return count;
    };
    // Five potions leave one of the six pockets free. The potion bought next fills it while it is
    // still flying, so the second one must be refused although the bar still shows a free place.
    for (int i = 0; i < 5; ++i) game::Run().PotionData->AddPotion(HeartWarmer);
    ComeTo(Shop, 1000);
    const int relics = shown("RemainsItem"), potions = shown("PotionIcon");
    const std::string cards = Remote::Read("UIShopForm/TxtM_BattleCardNum");
    PressTwice(Ware(ItemType::Potion));
    const int gold = Hero().Gold;
    PressTwice(Ware(ItemType::Potion, 1));
    EXPECT_EQ(Told(), "Your pockets are full. Pour something away first!");
    EXPECT_EQ(Hero().Gold, gold);
    const int relic = DataOf(Ware(ItemType::Remains)).ItemConfig->ReferenceId1;
    PressTwice(Ware(ItemType::Remains));
    PressTwice(Ware(ItemType::Card));
    Frames(5);
    // One flight each for the potion, the relic and the card. The potion that was refused must not
    // have started one.
    ASSERT_THAT(flights.inTheAir, SizeIs(3));
    EXPECT_EQ(game::Run().PotionData->PotionCount(), 6);
    EXPECT_TRUE(game::Run().RemainsData->HasRemains(relic));
    EXPECT_EQ(Saved(), Owned());

    // New goods don't offer it again, however soon he asks for them.
    for (int i = 0; i < 10; ++i) {
        Hero().Gold = 1000;
        // The handler is called directly, past the button and its waiting, with no frame between
        // the rounds. The gold is filled up each time because the cost keeps rising.
        ShopForm().Btn_RefreshEvent();
        for (int j = 0; j < 3; ++j) EXPECT_NE(DataOf(Ware(ItemType::Remains, j)).ItemConfig->ReferenceId1, relic);
    }
    // The bar shows it when it is there.
    Frames(5);
    EXPECT_EQ(shown("RemainsItem"), relics);
    EXPECT_EQ(shown("PotionIcon"), potions);
    EXPECT_EQ(Remote::Read("UIShopForm/TxtM_BattleCardNum"), cards);
    flights.inTheAir.clear();
    Frames(5);
    EXPECT_EQ(shown("RemainsItem"), relics + 1);
    EXPECT_EQ(shown("PotionIcon"), potions + 1);
    EXPECT_NE(Remote::Read("UIShopForm/TxtM_BattleCardNum"), cards);
}

// The workshop -----------------------------------------------------------------------------------------------------

TEST_F(TradeTest, CardsAreCutOutForMoreAndMoreGold) {
    ComeTo(Workshop, 200);
    const Goods before = Owned();
    Goods expected = before;
    // Each call goes through the picker once: it compares the price shown there, takes the chosen
    // cards out of the expected goods and checks the run after the confirmation. The picker must
    // be closed before the next call.
    const auto cut = [&](const std::vector<int>& cards, int price) {
        Press("UICardRemoveOrComposeForm/Btn_Remove");
        for (const int card : cards) PickCard(card);
        EXPECT_EQ(Remote::Read("UICommonPokerSelectForm/CostDiamondText"), "-" + std::to_string(price));
        for (const auto& card : Form<UICommonPokerSelectForm>(EUIFormId::UICommonPokerSelectForm)->SelectedPokers()) {
            std::erase(expected.cards, card->PokerLocalizationId);
        }
        expected.gold -= price;
        Press("UICommonPokerSelectForm/Btn_Confirm");
        EXPECT_EQ(Owned(), expected);
    };
    // One too many puts back the first.
    cut({1, 3, 4}, 30 + 38);
    // Three cards are picked where two are allowed, so card 1 goes back and 3 and 4 are cut. Two
    // at once cost 30 + 38 = 68, yet the next cut costs 38 and not 47.
    EXPECT_EQ(expected.cards.size() + 2, before.cards.size());
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UICommonPokerSelectForm)) << "no more today";
    EXPECT_EQ(Remote::Read("UICardRemoveOrComposeForm/RemoveCountLabel"), "0/2");
    EXPECT_EQ(Remote::Read("UICardRemoveOrComposeForm/TxtM_RemoveCost"), "38") << "two at once count as one";
    EXPECT_FALSE(Remote::CanPress("UICardRemoveOrComposeForm/Btn_RemoveShow"));
    EXPECT_EQ(Saved(), expected);
    Die();
    Open(EUIFormId::UICardRemoveOrComposeForm);
    EXPECT_EQ(Remote::Read("UICardRemoveOrComposeForm/RemoveCountLabel"), "0/2") << "he has been here before";
    Press("UICardRemoveOrComposeForm/Btn_Next");
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UICardRemoveOrComposeForm));

    // One by one; the picker stays as long as there is more to cut.
    GameEntry::UI().CloseAllLoadedUIForms();
    // A new stop allows two cuts again, while the price goes on from where it was. He comes with
    // 200 - 68 = 132 and pays 38, then 47, which leaves 47.
    ComeTo(Workshop, expected.gold);
    cut({2}, 38);
    ASSERT_TRUE(UIExtension::HasUIForm(EUIFormId::UICommonPokerSelectForm));
    Press("UICommonPokerSelectForm/Btn_Back");
    cut({2}, 47);
    EXPECT_EQ(Hero().Gold, 200 - 68 - 38 - 47);

    Hero().Gold = 58;
    GameEntry::UI().CloseAllLoadedUIForms();
    // After 30, 38 and 47 the next cut costs 59. With 58 he is one short, and the picker must not
    // open at all.
    ComeTo(Workshop, 58);
    Press("UICardRemoveOrComposeForm/Btn_Remove");
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UICommonPokerSelectForm)) << "59 by now";
}

TEST_F(TradeTest, ThePickerOffersWhatItIsTold) {
    const auto& deck = game::Run().PokerDeckData->PlayerPokerLocalizationDatas();
    const auto form = [&] { return Form<UICommonPokerSelectForm>(EUIFormId::UICommonPokerSelectForm); };
    const auto offered = [&] { return form()->m_ItemList_PokerPileList->DataCount(); };
    using Data = game::CommonPokerSelectFormData;

    Open(EUIFormId::UICommonPokerSelectForm, Data::ToLookAt(deck));
    EXPECT_EQ(offered(), std::ssize(deck));
    PickCard(2);
    // A deck that is opened to look at takes no choice, so picking a card leaves the selection
    // empty.
    EXPECT_THAT(form()->SelectedPokers(), IsEmpty());
    form()->m_Btn_ClickEmpty->Press();
    Frames(20);
    ASSERT_FALSE(form()) << "a click beside the cards closes it";

    game::Pokers chosen;
    const auto choice = std::make_shared<Data>(
        deck, 1, 30005, [&](const game::Pokers& cards) { chosen = cards; }, true);
    // A card for which this gives false isn't offered. One ace and two cards with point 3 are left
    // out, which makes the three that are subtracted below.
    choice->PredicatePoker = [](const game::Poker& card) { return card.CardPoint() != 3; };
    Open(EUIFormId::UICommonPokerSelectForm, choice);
    EXPECT_EQ(offered(), std::ssize(deck) - 3) << "no ace, no 3";
    // Confirming with nothing chosen must neither call back nor close the form.
    Press("UICommonPokerSelectForm/Btn_Confirm");
    EXPECT_THAT(chosen, IsEmpty()) << "one is to be chosen";
    PickCard(1);
    PickCard(1);
    EXPECT_THAT(form()->SelectedPokers(), IsEmpty()) << "put back";
    // While a choice is due, a click beside the cards doesn't close the picker. The next pick
    // would find no form if it did.
    form()->m_Btn_ClickEmpty->Press();
    PickCard(2);
    Press("UICommonPokerSelectForm/Btn_Confirm");
    EXPECT_THAT(chosen, SizeIs(1));
    ASSERT_TRUE(form()) << "he may look on";

    // What is opened meanwhile isn't closed by that.
    UIExtension::OpenUI(EUIFormId::UICommonPokerSelectForm, FormData(Data::ToLookAt(deck)));
    // After a choice the picker stays a while before it closes. These frames let that moment pass,
    // and the form opened anew must outlive it and show the whole deck.
    Frames(120);
    ASSERT_TRUE(form());
    EXPECT_EQ(offered(), std::ssize(deck));
}

// Fusion -----------------------------------------------------------------------------------------------------------

TEST_F(TradeTest, TwoCardsBecomeOneThatWasSeenBefore) {
    ComeTo(Workshop, 145);
    const Goods before = Owned();
    const auto form = [&] { return Form<UIComposeForm>(EUIFormId::UIComposeForm); };
    // A fused card gets its own row in the card table, already while it is only foreseen. Counting
    // these rows shows whether going back has taken the row out again.
    const auto mergedRows = [] {
        return std::ranges::count_if(Tables().TbCard->DataList(), &config::CardData_Config::IsCompose);
    };
    Press("UICardRemoveOrComposeForm/Btn_Compose");
    EXPECT_FALSE(Remote::CanPress("UIComposeForm/Btn_ComposeItem2")) << "one after the other";
    Press("UIComposeForm/Btn_ComposeItem1");
    const int offered =
        Form<UICommonPokerSelectForm>(EUIFormId::UICommonPokerSelectForm)->m_ItemList_PokerPileList->DataCount();
    EXPECT_EQ(offered, std::ssize(before.cards) - 1) << "no ace";
    Press("UICommonPokerSelectForm/Btn_Back");
    EXPECT_FALSE(Remote::CanPress("UIComposeForm/Btn_Fusion"));

    // He sees who it will be, and thinks better of it.
    Pin(1, 2);
    EXPECT_TRUE(form()->Foreseen->IsActive());
    EXPECT_TRUE(form()->composeImage->texture);
    EXPECT_EQ(Owned(), before);
    EXPECT_EQ(mergedRows(), 1);
    Press("UIComposeForm/Btn_Back");
    EXPECT_EQ(Owned(), before);
    EXPECT_EQ(mergedRows(), 0);

    Press("UICardRemoveOrComposeForm/Btn_Compose");
    // The place is empty when the form is opened again, so its tip must have forgotten the card he
    // had laid there before.
    EXPECT_THAT(form()->m_Btn_ComposeItem1->Owner().Get<toolkit::HoverTipTrigger>()->Entries(), IsEmpty())
        << "no card lies there any more";
    Pin(1, 2);
    // The name is noted before the fusion. The card on the table, and the one read from the save
    // after his death, must both be the one he was shown.
    const std::string name = Remote::Read("UIComposeForm/Foreseen/Name");
    // Whatever is pressed at once, it is one fusion, and the two are gone.
    form()->m_Btn_Fusion->Press();
    form()->m_Btn_Fusion->Press();
    Frames(5);
    const Goods after = Owned();
    EXPECT_EQ(after.gold, 145 - 40);
    // Two cards go and one comes, so the deck is shorter by one. A second fusion from the double
    // press would show in gold, cards and merged alike.
    EXPECT_EQ(after.cards.size(), before.cards.size() - 1);
    EXPECT_EQ(after.merged, 1U);
    EXPECT_EQ(Saved(), after);
    const std::string made = after.cards.back();
    EXPECT_TRUE(engine::Files::Exists(PictureOf(made)));
    // The run and the save are complete after five frames. These further ones are for the form,
    // which takes longer to show the finished card.
    Frames(200);
    EXPECT_EQ(Remote::Read("UIComposeForm/cardItem3/creatureText"), name);
    EXPECT_EQ(Remote::Read("UIComposeForm/TxtM_ComposeCount"), "0/1");
    EXPECT_FALSE(Remote::CanPress("UIComposeForm/Btn_ComposeItem1"));
    Press("UIComposeForm/Btn_Back");
    EXPECT_EQ(Remote::Read("UICardRemoveOrComposeForm/ComposeCountLabel"), "0/1");
    EXPECT_EQ(Remote::Read("UICardRemoveOrComposeForm/TxtM_BuffCost"), "50");

    // It keeps its face, and goes with it.
    Die();
    EXPECT_EQ(Owned(), after);
    Open(EUIFormId::UICardRemoveOrComposeForm);
    EXPECT_EQ(Remote::Read("UICardRemoveOrComposeForm/ComposeCountLabel"), "0/1");
    // The card is looked up in the pile that Die has built from the save, so its name and picture
    // must have been saved with it and not just kept in memory.
    const auto card = game::Cards().GetPokerPileInfo(game::CampType::Player)->FindByLocalizationId(made);
    ASSERT_TRUE(card);
    EXPECT_EQ(card->MonsterName(), name);
    EXPECT_EQ(card->MonsterIconName(), made);
    EXPECT_TRUE(engine::Files::Exists(PictureOf(made)));
    game::Run().PokerDeckData->RemovePokersByPokerList({card});
    game::Run().WriteCacheDataToLocalStorage();
    Frames(1);
    EXPECT_EQ(Saved().merged, 0U);
    // With the card gone from the deck, the next write drops its record and also deletes its
    // picture from disk.
    EXPECT_FALSE(engine::Files::Exists(PictureOf(made)));
}

TEST_F(TradeTest, AnEventPinsForNothing) {
    Hero().Gold = 0;
    const Goods before = Owned();
    Settings::SetIsTutorOpenComposeFinished(false);
    // Form data without any settings stands for the event: the cost reads -0, and he can fuse with
    // no gold at all.
    Open(EUIFormId::UIComposeForm, std::make_shared<game::UIComposeFormData>());
    Press("UIComposeHelpForm/Btn_Close");
    EXPECT_TRUE(Settings::IsTutorOpenComposeFinished());
    EXPECT_EQ(Remote::Read("UIComposeForm/CostDiamondText"), "-0");
    Pin(3, 1);
    // What was foreseen is gone with a save: somebody comes all the same.
    game::Run().WriteCacheDataToLocalStorage();
    Press("UIComposeForm/Btn_Fusion");
    EXPECT_EQ(Owned().cards.size(), before.cards.size() - 1);
    // The workshop's price rises with this count, so a fusion given by an event must leave it
    // alone.
    EXPECT_EQ(Hero().WholeGameComposeCardCount, 0) << "no other one gets dearer";
    EXPECT_FALSE(Remote::CanPress("UIComposeForm/Btn_Fusion"));
}

// Giving up --------------------------------------------------------------------------------------------------------

TEST_F(TradeTest, SoManyHaveToGo) {
    for (int i = 0; i < 6; ++i) game::Run().PotionData->AddPotion(HeartWarmer + i);
    // These are pockets counted from 0, not ids. Of the potions 1 to 6 this leaves 1, 0, 3, 0, 0,
    // 6, so the form has three to offer and must skip the gaps.
    for (const int empty : {1, 3, 4}) game::Run().PotionData->RemovePotion(empty);
    Open(EUIFormId::UIDeleteAwardChooseForm, std::make_shared<game::DeleteAwardChooseFormData>(ItemType::Potion, 2));
    const auto press = [&](int item) {
        Press("UIDeleteAwardChooseForm/DeleteAwardChooseItem#" + std::to_string(item));
    };
    press(1);
    EXPECT_EQ(Remote::Read("UIDeleteAwardChooseForm/TxtM_Name"),
              "Chosen: <color=green>1</color> / <color=red>2</color> ");
    // The button looks closed but can still be pressed, since it has to answer with the message
    // below.
    EXPECT_TRUE(Remote::Need("UIDeleteAwardChooseForm/Btn_Confirm").Get<engine::Button>()->IsPale());
    Press("UIDeleteAwardChooseForm/Btn_Confirm");
    EXPECT_EQ(Told(), "Count again: that's not the right number.");
    press(2);
    press(3);
    Press("UIDeleteAwardChooseForm/Btn_Confirm");
    // Item 1 was chosen first, and the third choice put it back. So items 2 and 3 go, which lie in
    // pockets 2 and 5, and the potion in pocket 0 stays where it is.
    EXPECT_THAT(game::Run().PotionData->PotionIds(), ElementsAre(HeartWarmer, 0, 0, 0, 0, 0));
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIDeleteAwardChooseForm));

    const std::vector<int> resident = game::Run().RemainsData->Remains;
    for (const int relic : {16, 17}) game::Run().RemainsData->AddRemains(relic);
    Open(EUIFormId::UIDeleteAwardChooseForm, std::make_shared<game::DeleteAwardChooseFormData>(ItemType::Remains, 1));
    // Only the two relics he has just been given are offered. Those he had from the beginning
    // can't be given up, so they don't appear in the list.
    EXPECT_EQ(Form<UIDeleteAwardChooseForm>(EUIFormId::UIDeleteAwardChooseForm)->ItemList->DataCount(), 2);
    press(1);
    Press("UIDeleteAwardChooseForm/Btn_Confirm");
    EXPECT_EQ(game::Run().RemainsData->RemainsCount(), std::ssize(resident) + 1);
    EXPECT_FALSE(game::Run().RemainsData->HasRemains(16));
}

TEST_F(TradeTest, APriceIsAskedFor) {
    const auto& thing = *Tables().TBItem->DataList().front();
    std::string answers;
    for (const char* button : {"Btn_Ok", "Btn_Cancel"}) {
        Open(EUIFormId::UICostTipForm,
             std::make_shared<CostTipData>(
                 ECostTipType::ShopCard, thing, [&] { answers += "yes "; }, [&] { answers += "no "; }));
        EXPECT_EQ(Remote::Read("UICostTipForm/TxtM_Cost"), std::to_string(thing.Price));
        Press(std::string("UICostTipForm/") + button);
        EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UICostTipForm));
    }
    // Each button must run its own answer once and not the other's. Both answers are gathered in
    // one string, so an extra call or a wrong order would show too.
    EXPECT_EQ(answers, "yes no ");
}

// By keys ----------------------------------------------------------------------------------------------------------

TEST_F(TradeTest, WhoPressesAOnAPotionPoursNothingAway) {
    ComeTo(Shop, 0);
    game::Run().PotionData->AddPotion(HeartWarmer);
    auto& control = CustomGameEntry::Get<toolkit::CustomControlManager>();
    const auto press = [this](engine::Key key) {
        Remote::PressKey(key);
        Frames(90);
    };
    press(engine::Key::Right);
    // The focus is set on the potion directly, so the test doesn't depend on how many keys lead
    // there from the shop.
    control.GetCurHandleKeysConfig()->GoTo(*Remote::Need("PotionItem#1").Get<toolkit::HandleKey>());
    Frames(100);
    // Enter opens the potion's menu, and a second Enter must close it without harm. Only after
    // Down does it pour the potion away. The harmless round has to come first, because the other
    // one leaves no potion.
    for (const bool isMeant : {false, true}) {
        press(engine::Key::Enter);
        EXPECT_TRUE(Remote::Find("Btn_Drop"));
        if (isMeant) press(engine::Key::Down);
        press(engine::Key::Enter);
        EXPECT_FALSE(Remote::Find("Btn_Drop"));
        EXPECT_EQ(game::Run().PotionData->PotionCount(), isMeant ? 0 : 1);
    }
}

TEST_F(TradeTest, KeysReachAllOfIt) {
    const auto& control = CustomGameEntry::Get<toolkit::CustomControlManager>();
    const auto key = [&](engine::Key pressed) {
        engine::Get<engine::Input>().PressKey(pressed);
        Frames(20);
    };
    // The border is laid inside whatever has the focus, so the name of its parent's object tells
    // what is selected. The answer is empty when nothing is.
    const auto selected = [&] {
        return control.IsSelectedOne() ? control.m_HandleBorder->Owner().Parent()->Name() : "";
    };
    using engine::Key;
    ComeTo(Shop, 300);
    key(Key::Right);
    EXPECT_EQ(selected(), "ShopRemainsAndPotionItem") << "the first that he can buy";
    key(Key::Left);
    EXPECT_EQ(selected(), "Btn_Refresh");
    key(Key::Right);
    key(Key::Enter);
    EXPECT_EQ(game::Run().PotionData->PotionCount(), 1);
    UIExtension::OpenUI(EUIFormId::UISettingForm);
    Frames(30);
    UIExtension::CloseUI(EUIFormId::UISettingForm);
    Frames(30);
    // This is null if the border isn't on a ware at all. After another form has been opened and
    // closed, the focus must return to something he can still buy.
    const auto* ware = control.m_HandleBorder->Owner().Parent()->Get<forms::ShopItem>();
    EXPECT_TRUE(ware && !ware->SellOut->IsActive()) << "where he has bought there is nothing";
    for (const char* below : {"ShopRemainsAndPotionItem", "Btn_Back"}) {
        key(Key::Down);
        EXPECT_EQ(selected(), below);
    }
    key(Key::Digit2);
    Frames(30);
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIShopForm));

    GameEntry::UI().CloseAllLoadedUIForms();
    ComeTo(Workshop, 300);
    key(Key::Enter);
    ASSERT_TRUE(UIExtension::HasUIForm(EUIFormId::UICommonPokerSelectForm));
    Frames(30);
    EXPECT_EQ(selected(), "CommonPokerSelectItem");
    key(Key::Right);
    key(Key::Enter);
    EXPECT_EQ(Remote::Read("UICommonPokerSelectForm/CostDiamondText"), "-30");

    for (const Key toFusion : {Key::Backspace, Key::Right, Key::Enter}) key(toFusion);
    // Each round opens the picker, takes a card and confirms it by key. The focus then has to move
    // on by itself, from the first place to the second and from there to the fusion button.
    for (const char* next : {"Btn_ComposeItem2", "Btn_Fusion"}) {
        Frames(30);  // he looks
        key(Key::Enter);
        Frames(30);
        for (const Key choice : {Key::Right, Key::Enter, Key::Digit1}) key(choice);
        EXPECT_EQ(selected(), next);
    }
    Frames(30);
    key(Key::Enter);
    Frames(200);
    EXPECT_EQ(selected(), "Made") << "he reads what he has got";
}

TEST_F(TradeTest, TheFocusStaysOnTheCardThatHasChanged) {
    const auto& control = CustomGameEntry::Get<toolkit::CustomControlManager>();
    const auto key = [&](engine::Key pressed) {
        engine::Get<engine::Input>().PressKey(pressed);
        Frames(25);
    };
    using engine::Key;
    // The callback redraws the picker while it is still open, as happens when a chosen card is
    // changed and not removed.
    const auto lesson = [](const game::Pokers&) { UICommonPokerSelectForm::RefreshIfOpen(); };
    Open(EUIFormId::UICommonPokerSelectForm,
         std::make_shared<game::CommonPokerSelectFormData>(game::Run().PokerDeckData->PlayerPokerLocalizationDatas(), 1,
                                                           30005, lesson));
    for (const Key choice : {Key::Down, Key::Down, Key::Right, Key::Right, Key::Enter, Key::Digit1}) key(choice);
    Frames(40);
    ASSERT_TRUE(control.IsSelectedOne());
    const auto* card = control.m_HandleBorder->Owner().Parent()->Get<CommonPokerSelectItem>();
    ASSERT_TRUE(card) << "he may look on";
    // This is the place the keys had reached. Redrawing the list must not send the focus back to
    // the first card.
    EXPECT_EQ(card->Index(), 7);
}
