// How long a player waits in a duel on the screen.
#include <gtest/gtest.h>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/ui/Remote.h"
#include "game/Game.h"
#include "runtime/saves/GameConfig.h"
#include "support/DuelOnScreen.h"

using namespace game;
using engine::Remote;

namespace {

/// Seconds of a cycle in which both sides draw six small cards.
struct Pace {
    double deal = 0;  ///< from "Begin" until he can draw
    double draw = 0;  ///< until a card that he draws is in play, and everything has answered it
    double fight = 0;
    double next = 0;  ///< from the end of the fight until he can draw again

    double Sum() const { return deal + draw + fight + next; }
    friend void PrintTo(const Pace& pace, std::ostream* out) {
        *out << fmt::format("deal {:.1f}, draw {:.1f}, fight {:.1f}, next deal {:.1f}", pace.deal, pace.draw,
                            pace.fight, pace.next);
    }
};

// Asks the button and not the state of the duel, since the wait is over for the player only when
// he can press.
bool IsHisTurn() {
    return Remote::CanPress("hitBtn");
}

// Each run has an application of its own, so the two speeds don't influence each other.
Pace Play(int speed) {
    engine::Application app{{}};
    // Unscaled time is what passes for the player, so a higher speed really gives smaller numbers.
    // A wait that runs out is reported, and the run goes on.
    const auto secondsUntil = [&app](const std::function<bool()>& condition) {
        const double begin = app.Clock().Time(engine::TimeKind::Unscaled);
        EXPECT_TRUE(app.FrameUntil(condition, 60 * 60));
        return app.Clock().Time(engine::TimeKind::Unscaled) - begin;
    };
    const auto secondsTo = [&](GameLogicState state) {
        return secondsUntil([state] { return Duel().GameInningData.CurPlayerState() == state; });
    };
    tests::DuelOnScreen duel{1, 11};
    runtime::GameConfig::SettingData::Data().BattleSpeed = speed;
    engine::Application::The().Clock().SetSpeed(static_cast<float>(speed));
    duel.Open();
    secondsUntil([] { return Remote::CanPress("UIBattlePokerSelectForm/Btn_Confirm"); });
    Pace pace;
    Remote::Press("UIBattlePokerSelectForm/Btn_Confirm");
    // The wait for the deal is taken in two parts, because the piles can be stacked only after the
    // choice is over and before the cards are dealt.
    pace.deal = secondsUntil([] { return !Duel().GameInningData.IsBattlePokerSelecting; });
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        // Small cards come first, so that four draws don't bring him over the limit and Draw can
        // be pressed after each.
        duel.Stack(*duel.Piles(side).DrawPile,
                   {1002, 1102, 1202, 1003, 1103, 1203, 1008, 1008, 1003, 1003, 1003, 1003});
    }
    pace.deal += secondsUntil(&IsHisTurn);
    for (int cards = 2; cards < 6; ++cards) {
        Remote::Press("hitBtn");
        // The slowest of the four draws counts. The time from here until Draw opens again is left
        // out.
        pace.draw = std::max(pace.draw, secondsTo(GameLogicState::PlayerWaitingNextRound));
        secondsUntil(&IsHisTurn);
    }
    Remote::Press("standBtn");
    secondsTo(GameLogicState::Battling);
    // Both sides must really hold six cards, or the length of the fight would say nothing.
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        EXPECT_EQ(duel.Piles(side).HandPile->GetCount(), 6);
    }
    pace.fight = secondsTo(GameLogicState::TurnEnd);
    pace.next = secondsUntil(&IsHisTurn);
    return pace;
}

}  // namespace

TEST(PaceTest, ThePlayerIsNotKeptWaiting) {
    const Pace usual = Play(1), fast = Play(3);
    SCOPED_TRACE(testing::PrintToString(usual) + "; at the highest speed " + testing::PrintToString(fast));
    EXPECT_LT(usual.deal, 5.5);
    EXPECT_LT(usual.draw, 1.5);
    EXPECT_LT(usual.fight, 20);
    EXPECT_LT(usual.next, 5);
    // Fails if a part of the waiting ignores the speed. A cycle of 24 seconds should take 8 at
    // speed 3; if 1.5 of them stayed fixed it would take 7.5 + 1.5 = 9, a ratio of only 2.67.
    EXPECT_NEAR(usual.Sum() / fast.Sum(), 3, 0.1);
}
