#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "game/Game.h"
#include "game/battle/round/GameBattleLogic.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "support/DuelScene.h"

using namespace game;
using runtime::AZorvEventName;
using runtime::GameEntry;

namespace {

/// Draws up to a number of points, then stands.
struct PlainPlayer {
    GameLogic& duel;
    PokerManager& cards;
    int enough = 16;

    void Play() {
        if (!duel.Controls.IsInteractive()) return;
        if (duel.Controls.CanDraw() && cards.GetCurrentCardPointByCamp(CampType::Player) < enough) {
            duel.OnClickDrawCard();
        } else {
            duel.OnClickEndTurn();
        }
    }
};

class DuelTest : public testing::Test {
protected:
    DuelTest() {
        const auto listener = [this] {
            if (std::exchange(fails, false)) throw engine::Error("a listener");
        };
        GameEntry::Messenger().RegisterEvent(AZorvEventName::EVENT_ENEMY_OR_PLAYER_CHANGE, engine::On(listener));
        scene.Begin();
        auto& chooser = scene.Table().Chooser;
        chooser.Asked.Add(engine::On([&](const CardChoice& question) {
            for (const auto& card : question.Cards) {
                if (!question.IsComplete()) chooser.Press(*card);
            }
            chooser.Confirm();
        }));
        scene.Await(scene.Phases().OpeningPhase());
        Duel().StartFsm();
    }

    bool fails = false;
    engine::Application app{{}};
    tests::DuelScene scene;
};

TEST_F(DuelTest, ItIsPlayedToItsEnd) {
    PlainPlayer player{Duel(), Cards()};
    int frames = 0;
    while (Duel().CheckValid() && frames++ < 200'000) {
        player.Play();
        app.Frame();
    }
    EXPECT_FALSE(Duel().CheckValid()) << "nobody has won yet, cycle " << Duel().GameInningData.CurCycle;
}

TEST_F(DuelTest, AnOpeningDealThatIsCutShortLeavesTheNextOneAlone) {
    GameLogic& duel = Duel();
    const GameInningData& words = duel.GameInningData;
    const auto hand = [&] { return Cards().GetHandPokersByCampType(CampType::Player).size(); };
    ASSERT_TRUE(app.FrameUntil([&] { return hand() == 1 && words.curCampType() == CampType::Enemy; }));
    duel.ForceEndTurn();
    EXPECT_TRUE(app.FrameUntil([&] { return words.CurCycle == 1 && duel.Controls.IsInteractive(); }, 60 * 600));
    EXPECT_EQ(hand(), 2);
    EXPECT_TRUE(duel.Controls.CanBet());
}

TEST_F(DuelTest, AListenerThatFailsDoesNotStopIt) {
    const GameInningData& words = Duel().GameInningData;
    ASSERT_TRUE(app.FrameUntil([&] { return words.CurEnemyState() == GameLogicState::EnemyWaitingNextRound; }));
    fails = true;
    EXPECT_TRUE(app.FrameUntil([&] { return Duel().Controls.IsInteractive(); }));
    EXPECT_FALSE(fails);
}

}  // namespace
