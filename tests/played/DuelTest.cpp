// A whole duel with each device, from the map to its end.
#include "engine/ui/Pointers.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/SceneManager.h"
#include "game/table/CardTable.h"
#include "played/PlayedGame.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"

using engine::Remote;
using runtime::CustomGameEntry;
using namespace game;

namespace {

class PlayedDuelTest : public tests::PlayedGame {
protected:
    static constexpr int HeartWarmer = 1, StrawBoss = 1103;

    static GameLogic& Duel() { return CustomGameEntry::Get<GameLogic>(); }
    static int Points() { return CustomGameEntry::Get<PokerManager>().GetCurrentCardPointByCamp(CampType::Player); }
    static bool IsMine() { return Duel().CheckValid() && Duel().Controls.IsInteractive(); }

    void SetOut() {
        StartToMenu();
        runtime::GameConfig::SettingData::SetIsTutorIsFinished(true);
        auto& run = CustomGameEntry::Get<DataContainer>();
        run.ResetGameData(false);
        run.MainLineData->SetAdvanced(0);
        run.BattleRoleData->InitMainLineRole(1);
        run.PotionData->AddPotion(HeartWarmer);
        run.MainLineData->SelectMainLineIds({StrawBoss, 1141}, 0);
        ASSERT_TRUE(CustomGameEntry::Get<SceneManager>().GoToMainlineHandle());
        PlayTo("ProcedureBattleScene");
        ASSERT_TRUE(Until([] { return CustomGameEntry::Get<CardTable>().Chooser.Question(); }));
        Frames(60);
        errors.clear();
    }
    bool Until(const std::function<bool()>& condition) { return app->FrameUntil(condition, 60 * 120); }
    void Play(const std::string& steps) {
        const auto played = engine::PlayScript(steps, "steps");
        ASSERT_TRUE(Until([&] { return played.Done(); })) << steps;
        EXPECT_NO_THROW(played.Result());
    }
};

class DuelTest : public PlayedDuelTest, public testing::WithParamInterface<std::string> {
protected:
    /// Does what this button does, with the device of the test.
    void Use(const std::string& button, const std::string& key, const std::string& pad) {
        Play(GetParam() == "Mouse" ? "press " + button : GetParam() == "Keys" ? "key " + key : "pad " + pad);
    }
    /// Brings the focus there.
    void GoTo(const std::string& button) {
        const auto hasIt = [&] { return engine::Get<engine::Pointers>().Selected() == Remote::Find(button); };
        const std::string device = GetParam() == "Keys" ? "key " : "pad ";
        for (int i = 0; i < 30 && !hasIt(); ++i) Play(device + (i % 4 == 3 ? "Down" : "Right"));
        EXPECT_TRUE(hasIt()) << button;
    }
};
INSTANTIATE_TEST_SUITE_P(By, DuelTest, testing::Values("Mouse", "Keys", "Pad"),
                         [](const auto& info) { return info.param; });

}  // namespace

TEST_P(DuelTest, IsPlayedToItsEnd) {
    SetOut();
    const std::string begin = "UIBattlePokerSelectForm/Btn_Confirm";
    if (GetParam() != "Mouse") GoTo(begin);
    Use(begin, "Enter", "A");
    int cycles = 0;
    while (Until([] { return !Duel().CheckValid() || IsMine(); }) && IsMine() && ++cycles < 40) {
        Frames(30);
        const bool isEnough = Points() > 15 || !Duel().Controls.CanDraw();
        isEnough ? Use("standBtn", "2", "Y") : Use("hitBtn", "1", "X");
        ASSERT_TRUE(Until([] { return !IsMine(); })) << "it was heard";
    }
    EXPECT_FALSE(Duel().CheckValid()) << "somebody has won";
    EXPECT_THAT(errors, testing::IsEmpty());
}

/// Whatever a player may do between his first card and the fight.
TEST_F(PlayedDuelTest, HasRoomForEverythingOnTheWay) {
    SetOut();
    Play("press UIBattlePokerSelectForm/Btn_Confirm");
    ASSERT_TRUE(Until(&IsMine));
    Frames(60);
    const int begun = Points();
    Play(R"(press PlayerArea/darwPileBtn
            until UIPokerPileForm
            wait 30
            press UIPokerPileForm/Btn_mask
            until no UIPokerPileForm
            press Btn_BattleSpeed
            wait 30
            press skillItem1/Button
            until playerLayout/1
            wait 2s
            press playerLayout/1
            until no uiRoot)");
    ASSERT_TRUE(Until(&IsMine));
    EXPECT_EQ(Points(), begun - 3) << "one card counts less";

    auto& sleeve = CustomGameEntry::Get<PokerManager>().GetPokerPileInfo(CampType::Player)->PalmingPile;
    const auto hidden = sleeve->GetPokers().front();
    Frames(30);
    Play("press PalmingPileBtn\nuntil palmingBtn\nwait 30\npress palmingBtn\nwait 10");
    ASSERT_TRUE(Until(&IsMine));
    EXPECT_EQ(hidden->DestPokerPileName, EDeckName::OwnHand);
    Frames(60);
    Play("press DuelPotionList/btn#1\nwait 10");
    ASSERT_TRUE(Until(&IsMine));
    const auto potions = CustomGameEntry::Get<DataContainer>().PotionData->PotionConfigs();
    EXPECT_FALSE(potions.front()) << "it is empty";

    // A card is in the air when the turn ends.
    Frames(60);
    Play("hold playerCardDeck/0\nwait 2");
    auto& input = engine::Get<engine::Input>();
    input.MovePointer(input.Pointer() + engine::Vector2{150, 60});
    Frames(10);
    Duel().OnClickEndTurn();
    ASSERT_TRUE(Until([] { return Duel().GameInBattle(); }));
    Play("release");
    ASSERT_TRUE(Until([] { return !Duel().CheckValid() || IsMine(); }));
    EXPECT_THAT(errors, testing::IsEmpty());
}
