// Each page of each event that the game has, with each of its options, by somebody who has plenty and by somebody who
// has nothing.
#include <gmock/gmock.h>

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/RuleTables.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Remote.h"
#include "game/Game.h"
#include "game/flow/EventOptions.h"
#include "game/flow/SceneManager.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"
#include "support/DuelScene.h"
#include "ui/forms/story/UIGameEventForm.h"

using config::EventSelectionData;
using config::EventType;
using config::ResourceType;
using engine::Remote;
using forms::UIGameEventForm;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;

namespace {

struct Purse {
    int gold, diamonds, hp, maxHp;
    bool operator==(const Purse&) const = default;
    friend void PrintTo(const Purse& purse, std::ostream* out) {
        *out << purse.gold << " gold, " << purse.diamonds << " diamonds, " << purse.hp << "/" << purse.maxHp;
    }
};

class EventsTest : public tests::AppTest {
protected:
    EventsTest() {
        GameEntry::Localization().Language = engine::Language::English;
        scene.emplace();
    }

    game::BattleRoleData& Hero() { return game::Hero(); }
    void Has(const Purse& purse) {
        Hero().Gold = purse.gold;
        Hero().Diamond = purse.diamonds;
        Hero().CurrentHp = purse.hp;
        Hero().MaxHp = purse.maxHp;
    }
    Purse Now() { return {Hero().Gold, Hero().Diamond, Hero().CurrentHp, Hero().MaxHp}; }

    static UIGameEventForm* Form() { return UIExtension::GetUI<UIGameEventForm>(EUIFormId::UIGameEventForm); }
    UIGameEventForm* Open(int page) {
        GameEntry::UI().CloseAllLoadedUIForms();
        auto& scenes = game::Scenes();
        scenes.BattleEventDataCfg = nullptr;                           // no fight goes on here
        app.FrameUntil([&] { return scenes.CanCompleteNode(); }, 60);  // and no stop has just ended
        UIExtension::OpenUI(EUIFormId::UIGameEventForm, runtime::FormData(page));
        app.FrameUntil([] { return Form(); }, 30);
        Frames(10);
        return Form();
    }
    static engine::Button& Option(int index) {
        return *Form()->m_ItemList_Selections->GetItem(index)->GetClickButton();
    }

    std::optional<tests::DuelScene> scene;
};

/// After the cost, or the gain.
Purse Paid(Purse purse, const EventSelectionData& option) {
    const int cost = option.CostAmount;
    if (option.CostType == ResourceType::Coin) purse.gold -= cost;
    if (option.CostType == ResourceType::Diamond) purse.diamonds -= cost;
    if (option.CostType == ResourceType::HP) purse.hp -= cost;
    if (option.CostType == ResourceType::HPMax) purse.maxHp -= cost;
    purse.hp = std::min(purse.hp, purse.maxHp);
    return purse;
}

}  // namespace

TEST_F(EventsTest, EveryOptionCostsAndBringsWhatItSays) {
    constexpr Purse Rich{500, 9, 60, 80}, Poor{0, 0, 1, 1};
    const std::vector<int> potions{game::Run().PotionData->PotionIds()};
    int taken = 0, refused = 0;
    for (const auto* page : game::Tables().TBEvent->DataList()) {
        SCOPED_TRACE(page->Id);
        for (const bool isRich : {true, false}) {
            game::Run().PotionData->RemoveAllPotion();
            for (int i = 0; isRich && i < 3; ++i) game::Run().PotionData->AddPotion(1);
            for (const int relic : {2, 3, 4}) {
                if (isRich && !game::Run().RemainsData->HasRemains(relic)) game::Run().RemainsData->AddRemains(relic);
                if (!isRich && game::Run().RemainsData->HasRemains(relic))
                    game::Run().RemainsData->RemoveRemains(relic);
            }
            const int count =
                page->EventType == EventType::RandomChoice ? 1 : static_cast<int>(page->GetSelectionDatas().size());
            for (int i = 0; i < count; ++i) {
                Has(isRich ? Rich : Poor);
                ASSERT_TRUE(Open(page->Id));
                ASSERT_EQ(Form()->m_ItemList_Selections->DataCount(), count);
                const auto& item = *Form()->m_ItemList_Selections->GetItem(i);
                const EventSelectionData option =
                    std::dynamic_pointer_cast<forms::EventSelectionItemData>(item.GetData())->EventSelectionData;
                SCOPED_TRACE(GameEntry::Localization().GetString(option.SelectionTextId));
                const Purse before = Now();
                const bool canPay = game::EventOptions::CanPay(option);
                EXPECT_TRUE(canPay || !isRich);
                const bool isPressed = Option(i).Press();
                EXPECT_TRUE(isPressed || !isRich);
                Frames(2);
                EXPECT_EQ(Now(), isPressed && canPay ? Paid(before, option) : before);
                EXPECT_GT(Now().hp, 0);
                (isPressed && canPay ? taken : refused)++;
                const bool isOver = isPressed && canPay && (option.JumpTo == 0 || page->IsOverEvent == 1);
                EXPECT_EQ(Form() == nullptr, isOver);
            }
        }
    }
    EXPECT_GT(taken, 60);
    EXPECT_GT(refused, 10);
    // No fight can be gone to here.
    EXPECT_THAT(errors, testing::Each(testing::HasSubstr("There is no way to another scene")));
}

TEST_F(EventsTest, AnOptionIsTakenOnce) {
    Has({62, 1, 62, 80});
    Open(101);
    engine::Button& reachIn = Option(1);
    reachIn.Press();
    reachIn.Press();
    EXPECT_EQ(Now().hp, 56);
    Frames(10);
    EXPECT_EQ(Remote::Read("UIGameEventForm/TxtM_Content"), "Warm. Wet. Worth it.");
    Remote::Press("UIGameEventForm/EventSelectionItem");
    Frames(3);
    EXPECT_EQ(Now().gold, 62 + 25);
    EXPECT_FALSE(Form());
}

TEST_F(EventsTest, ACardThatIsThePriceHasToGo) {
    int prices = 0;
    for (const auto* page : game::Tables().TBEvent->DataList()) {
        if (page->EventType != EventType::DeleteCard) continue;
        SCOPED_TRACE(page->Id);
        const bool isPrice = page->GetSelectionDatas().front().LootPool != 0;
        Open(page->Id);
        ASSERT_TRUE(app.FrameUntil([] { return Remote::Find("UICommonPokerSelectForm/Btn_Confirm"); }, 60));
        EXPECT_EQ(Remote::Find("UICommonPokerSelectForm/Btn_Back") == nullptr, isPrice);
        prices += isPrice;
    }
    EXPECT_GT(prices, 0);
}
