// A duel on the road, with whatever a player may do in one.
#include "engine/ui/Pointers.h"
#include "engine/ui/Selectable.h"
#include "engine/window/Input.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/SceneManager.h"
#include "game/table/CardTable.h"
#include "played/PlayedGame.h"
#include "runtime/entry/CustomGameEntry.h"

using engine::Remote;
using runtime::CustomGameEntry;
using namespace game;

namespace {

// A test starts with SetOut or with CountDraws, which calls it. Their ASSERTs, like those in Play,
// leave only the helper they stand in, so the test itself goes on after a failure unless it asks
// HasFailure.
class DuelTest : public tests::PlayedGame {
protected:
    static constexpr int HeartWarmer = 1, StrawBoss = 1103;

    static int Points() { return Cards().GetCurrentCardPointByCamp(CampType::Player); }
    // CheckValid has to come first: once the duel is over, the second half is not asked at all.
    static bool IsMine() { return Duel().CheckValid() && Duel().Controls.IsInteractive(); }

    void SetOut() {
        StartRun();
        auto& run = game::Run();
        // Has to be in the bag before the duel begins; HasRoomForEverything drinks it there.
        run.PotionData->AddPotion(HeartWarmer);
        run.MainLineData->SelectMainLineIds({StrawBoss, 1141}, 0);
        ASSERT_TRUE(Scenes().GoToMainlineHandle());
        PlayTo("ProcedureBattleScene");
        ASSERT_TRUE(Until([] { return CustomGameEntry::Get<CardTable>().Chooser.Question(); }));
        Frames(60);
        // Drops what was reported on the way here, so that a later look at the errors speaks of
        // the duel alone.
        errors.clear();
    }
    /// In a duel in which nobody spills, each press on "Draw" counts.
    void CountDraws() {
        SetOut();
        Play("press UIBattlePokerSelectForm/Btn_Confirm");
        ASSERT_TRUE(Until(&IsMine));
        Duel().player->FixedMaxCardPoint += 100;
        // Counts clicks that reach the button and not cards, so a press that slips through shows
        // up whether or not a card follows it.
        Remote::Need("hitBtn").Get<engine::Button>()->Clicked.Add(engine::On([this] { ++drawn; }));
        Frames(60);
    }
    // Gives up after 60 * 120 = 7200 frames. A false result is no failure by itself, so callers
    // assert it.
    bool Until(const std::function<bool()>& condition) { return app->FrameUntil(condition, 60 * 120); }
    // Runs the script by turning frames until it is done. A step that fails comes out of Result()
    // as an exception and is noted without stopping the test.
    void Play(const std::string& steps) {
        const auto played = engine::PlayScript(steps, "steps");
        ASSERT_TRUE(Until([&] { return played.Done(); })) << steps;
        EXPECT_NO_THROW(played.Result());
    }

    int drawn = 0;
};

}  // namespace

TEST_F(DuelTest, WhoPalmsByHeartNeverDraws) {
    CountDraws();
    // Places are kept as bare points, because the loop below presses whatever lies there at that
    // time and not a button by its name.
    const engine::Vector2 sleeve = Remote::PlaceOf(Remote::Need("PalmingPileBtn"));
    Play("press PalmingPileBtn\nuntil palmingBtn\nwait 30");
    const engine::Vector2 palm = Remote::PlaceOf(Remote::Need("palmingBtn"));
    // The first moment finds the sleeve still open from the script above; the other two shut it
    // first and wait for the draw button to come back.
    const std::string shut = "press palmingHideBtn\nuntil hitBtn\nwait 60\n",
                      look = "press PlayerArea/darwPileBtn\nwait 40";
    // Over an open pile, and while a card flies until soon
    for (const std::string& moment : {look, shut + look, shut + "press hitBtn\nwait 40"}) {
        SCOPED_TRACE(moment);
        Play(moment);
        // Only now, since the third moment presses the draw button itself and that click has been
        // counted.
        drawn = 0;
        const int times = Duel().player->CurrentPalmingTimes();
        // Four presses, 25 frames apart. They may not reach the draw button, yet at least one of
        // them must use up a palming, or the test would pass by pressing nothing.
        for (const engine::Vector2 place : {sleeve, palm, sleeve, palm}) {
            engine::Get<engine::Input>().PressPointer(place);
            engine::Get<engine::Input>().ReleasePointer(place);
            Frames(25);
        }
        EXPECT_EQ(drawn, 0);
        EXPECT_LT(Duel().player->CurrentPalmingTimes(), times);
        ASSERT_TRUE(Until(&IsMine));
    }
}

TEST_F(DuelTest, WhoGoesOnPressingWhereHePalmedSeesHisTurnFirst) {
    CountDraws();
    // Frames between two presses. At 18 and 24 at least one press falls into the 30 frames in
    // which the turn is his again; at 36 there may be none.
    for (const int pace : {18, 24, 36}) {
        SCOPED_TRACE(pace);
        Play("press PalmingPileBtn\nuntil palmingBtn\nwait 60");
        const engine::Vector2 palm = Remote::PlaceOf(Remote::Need("palmingBtn"));
        int seen = 0;  // frames since it is his turn again
        // Ends after 30 frames in a row that are his, or after 1200 in all.
        for (int frame = 0; seen < 30 && frame < 1200; ++frame) {
            if (frame % pace == 0) {
                engine::Get<engine::Input>().PressPointer(palm);
                engine::Get<engine::Input>().ReleasePointer(palm);
            }
            Frames(1);
            // The first frames don't count, as the turn may still look like his just after the
            // first press. Losing the turn sets the count back to 0.
            seen = frame > 10 && IsMine() ? seen + 1 : 0;
        }
        // The count is not reset between the paces, so one stray draw fails the later ones too.
        EXPECT_EQ(drawn, 0);
        Frames(120);
    }
}

TEST_F(DuelTest, HasRoomForEverything) {
    SetOut();
    Play("press UIBattlePokerSelectForm/Btn_Confirm");
    ASSERT_TRUE(Until(&IsMine));
    Frames(60);
    const int begun = Points();
    // Looks into the draw pile and shuts it, changes the speed, then uses a skill and picks the
    // card it is meant for. The points are read before and after, so nothing else in here may
    // draw.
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

    auto& sleeve = Cards().GetPokerPileInfo(CampType::Player)->PalmingPile;
    // Keeps hold of the card itself, to recognise it once it has changed piles. The sleeve must
    // not be empty here, as front() needs an element.
    const auto hidden = sleeve->GetPokers().front();
    Frames(30);
    Play("press PalmingPileBtn\nuntil palmingBtn\nwait 30\npress palmingBtn\nwait 10");
    ASSERT_TRUE(Until(&IsMine));
    EXPECT_EQ(hidden->DestPokerPileName, EDeckName::OwnHand);
    Frames(60);
    Play("press DuelPotionList/btn#1\nwait 10");
    ASSERT_TRUE(Until(&IsMine));
    // The list keeps the place of a potion that was drunk: its first entry is still there, but
    // empty.
    const auto potions = game::Run().PotionData->PotionConfigs();
    EXPECT_FALSE(potions.front()) << "it is empty";

    // A card is in the air when the turn ends.
    Frames(60);
    // The pointer stays down until the "release" below, so the card hangs on it while the turn
    // changes.
    Play("hold playerCardDeck/0\nwait 2");
    auto& input = engine::Get<engine::Input>();
    input.MovePointer(input.Pointer() + engine::Vector2{150, 60});
    Frames(10);
    // Called directly, because the pointer is busy with the card and can't press a button.
    Duel().OnClickEndTurn();
    ASSERT_TRUE(Until([] { return Duel().GameInBattle(); }));
    Play("release");

    // On to its end. When his cards are shuffled anew, another one may join them.
    const std::string more = "UIBattleAddPokerToDrawForm";
    // True when there is something to do: the duel is over, it is his turn, or he is asked for a
    // card.
    const auto isAsked = [&] { return !Duel().CheckValid() || IsMine() || Remote::Find(more); };
    // HasFailure stops the loop, as a failed Play only returns here. The last check tells a
    // finished duel from a question to answer.
    while (!HasFailure() && Until(isAsked) && Duel().CheckValid()) {
        Frames(60);
        if (Remote::Find(more)) {
            // The form may want a card before it can be confirmed; one is picked only if the
            // button can't be pressed yet.
            if (!Remote::CanPress(more + "/Btn_Confirm")) Play("press " + more + "/BattleAddPokerToDrawItem#1\nwait 5");
            Play("press " + more + "/Btn_Confirm\nuntil no " + more);
            continue;
        }
        // Stands from 16 points on and draws up to 15, unless no card may be drawn.
        Play(Points() > 15 || !Duel().Controls.CanDraw() ? "press standBtn" : "press hitBtn");
        // Without this the next round could find the same turn still open and answer it twice.
        ASSERT_TRUE(Until([] { return !IsMine(); }));
    }
    EXPECT_FALSE(Duel().CheckValid()) << "somebody has won";
    EXPECT_THAT(errors, testing::IsEmpty());
}
