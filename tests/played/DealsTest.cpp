// Whoever is killed, goes to the menu or closes the window right after a deal has paid and received, or neither, and
// finds the shop as he left it.
#include <fmt/format.h>

#include "engine/ui/UIComponent.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/flow/SceneManager.h"
#include "played/PlayedGame.h"
#include "runtime/constants/BusinessConstants.h"

using engine::Remote;
using runtime::LocalDataSaveUtil;
using namespace tests::stops;

namespace {

const char* const Save = runtime::BusinessConstants::Common::GamePersistenceData;

enum class Exit { Killed, ByMenu, ByClosing };

// Each round comes to a shop or a workshop, prepares a deal up to its last press, leaves in one of
// three ways and continues the run. Gold() and Belongings() read the data meant for saving, not
// the hero's live state.
class DealsTest : public tests::PlayedGame {
protected:
    /// As it was saved last.
    static int Gold() { return game::Run().PersistenceData.BattleRoleDataPersistenceData.Gold; }
    /// All else that he owns, and what he has left of the shop.
    static std::string Belongings() {
        // Gold stays out, so that price and prize can be compared apart from each other. The shop
        // goes in as JSON, so that a refresh of its goods shows as a change too.
        const game::PersistenceData& run = game::Run().PersistenceData;
        std::string all;
        for (const auto& card : run.PokerPersistenceData.SinglePokerDeckDatas) all += card.PokerLocalizationId + " ";
        for (const auto& card : run.ComposePokerPersistenceData.ComposePokerSerDataList) all += card.LocalizationId;
        return fmt::format("{}| {} | {} | {}", all, fmt::join(run.RemainsPersistenceData.Remains, " "),
                           fmt::join(run.PotionPersistenceData.Potions, " "),
                           engine::ToJson(run.MainLinePersistenceData.Shop).Write());
    }

    void Until(const std::string& path) {
        // A failed ASSERT leaves only this function, so the test wraps ComeTo() and ComeBack() in
        // ASSERT_NO_FATAL_FAILURE to stop as well.
        ASSERT_TRUE(app->FrameUntil([&] { return Remote::Find(path); }, 6000)) << path << "\n" << Remote::List();
        Frames(70);
    }
    static std::string FormOf(int stop) { return stop == Shop ? "UIShopForm" : "UICardRemoveOrComposeForm"; }
    void ComeTo(int stop) {
        runtime::GameEntry::UI().CloseAllLoadedUIForms();
        runtime::GameConfig::SettingData::SetIsTutorOpenComposeFinished(true);
        game::Way().CurrentMainLinePoolId = FirstStage;
        game::Way().SelectMainLineIds({stop}, 0);
        game::Hero().Gold = 500;
        // Brings the 500 into the saved data, from which the test reads the purse before the deal.
        game::Run().WriteCacheDataToLocalStorage();
        game::Scenes().GoToMainlineHandle();
        Until(FormOf(stop));
    }
    void ComeBack(Exit way, int stop) {
        if (way == Exit::ByMenu) {
            game::Scenes().SettingGotoMainScene();
            PlayTo("ProcedureMainScene");
        } else {
            // A kill is acted out: the saved data is read before End(), which may save once more,
            // and is put back afterwards, so the next start finds what was stored at the moment of
            // the kill. When the window is closed, whatever End() saves stands.
            const auto saved = LocalDataSaveUtil::GetData<game::PersistenceData>(Save);
            End();
            if (way == Exit::Killed) LocalDataSaveUtil::SetDataByPlatform(Save, *saved);
            StartToMenu();
        }
        Until("UIDomainForm/Btn_Continue");
        Remote::Press("UIDomainForm/Btn_Continue");
        Until("UIRouteChoiceForm/Btn_Cover");
        Remote::Press("UIRouteChoiceForm/Btn_Cover");
        Until(FormOf(stop));
    }

    void Press(const std::string& path) {
        Remote::Press(path);
        Frames(30);
    }
    void Pick(int card) { Press(fmt::format("UICommonPokerSelectForm/CommonPokerSelectItem#{}", card)); }
    /// Each makes all ready; the last press of the deal is its result.
    std::string Cut() {
        Press("UICardRemoveOrComposeForm/Btn_Remove");
        Pick(2);
        // Returned rather than pressed, so that the test can count its frames from this press.
        return "UICommonPokerSelectForm/Btn_Confirm";
    }
    std::string Pin() {
        Press("UICardRemoveOrComposeForm/Btn_Compose");
        for (const char* place : {"UIComposeForm/Btn_ComposeItem1", "UIComposeForm/Btn_ComposeItem2"}) {
            Press(place);
            Pick(3);
            Press("UICommonPokerSelectForm/Btn_Confirm");
        }
        return "UIComposeForm/Btn_Fusion";
    }
};

}  // namespace

TEST_F(DealsTest, PriceAndPrizeStayTogether) {
    struct Deal {
        int stop;
        std::function<std::string()> prepare;
    };
    // For deals that need no preparation; the inner lambda keeps its own copy of the pointer, as
    // it is called only later.
    const auto press = [](const char* button) { return [=] { return std::string(button); }; };
    const Deal deals[] = {
        {Shop, press("UIShopForm/ShopCardItem#1")},
        {Shop, press("UIShopForm/ShopRemainsAndPotionItem#1")},
        {Shop, press("UIShopForm/ShopRemainsAndPotionItem#4")},
        {Shop, press("UIShopForm/Btn_Refresh")},
        {Workshop, [this] { return Cut(); }},
        {Workshop, [this] { return Pin(); }},
    };
    StartRun();
    constexpr int PressTakes = 2;  // frames
    std::size_t life = 0;
    for (const int frames : {0, 1, 2, 3, 12, 60}) {
        for (const Exit way : {Exit::Killed, Exit::ByMenu, Exit::ByClosing}) {
            // Eighteen lives share six deals. With life % 6 alone each deal would meet a single
            // way, because the ways repeat every three. Moving on by one after every six lives
            // breaks that: deal 0 comes in life 0 (killed), 11 (closing) and 16 (by the menu).
            const std::size_t which = (life + life / std::size(deals)) % std::size(deals);
            ++life;
            SCOPED_TRACE(fmt::format("deal {}, {} frames, way {}", which, frames, static_cast<int>(way)));
            const Deal& deal = deals[which];
            ASSERT_NO_FATAL_FAILURE(ComeTo(deal.stop));
            // The preparation runs first, so before already holds whatever it has changed.
            const std::string last = deal.prepare(), before = Belongings();
            const int purse = Gold();
            Remote::Press(last);
            Frames(frames);
            const std::string left = Belongings();
            ASSERT_NO_FATAL_FAILURE(ComeBack(way, deal.stop));
            // Both or neither: a smaller purse must go with changed belongings, however early he
            // left.
            EXPECT_EQ(Gold() < purse, Belongings() != before);
            // From three frames on, neither is no longer accepted: the deal must have been paid
            // for, and what he owned before leaving must be there again.
            if (frames > PressTakes) {
                EXPECT_LT(Gold(), purse);
                EXPECT_EQ(Belongings(), left);
            }
        }
    }
}
