#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "game/battle/round/GameBattleLogic.h"
#include "support/DuelScene.h"

using namespace game;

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

TEST(DuelTest, ItIsPlayedToItsEnd) {
    engine::Application app{{}};
    tests::DuelScene scene;
    scene.Begin();
    auto& chooser = scene.Table().Chooser;
    chooser.Asked.Add(engine::On([&](const CardChoice& question) {
        for (const auto& card : question.Cards) {
            if (!question.IsComplete()) chooser.Press(*card);
        }
        chooser.Confirm();
    }));
    const auto opening = scene.Phases().OpeningPhase();
    ASSERT_TRUE(app.FrameUntil([&] { return opening.Done(); }));
    scene.Duel().StartFsm();
    PlainPlayer player{scene.Duel(), scene.Cards()};
    int frames = 0;
    while (scene.Duel().CheckValid() && frames++ < 200'000) {
        player.Play();
        app.Frame();
    }
    EXPECT_FALSE(scene.Duel().CheckValid()) << "nobody has won yet, cycle " << scene.Duel().GameInningData.CurCycle;
}

}  // namespace
