// The first duel, by somebody who does only what the tutorial allows.
#include <gmock/gmock.h>

#include "engine/ui/Remote.h"
#include "game/flow/GuideItem.h"
#include "game/flow/GuideManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "support/DuelOnScreen.h"
#include "support/Hand.h"
#include "support/LoadedGame.h"

using engine::Remote;
using game::GuideManager;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::UIExtension;
using Settings = runtime::GameConfig::SettingData;

namespace {

/// How a player answers the overlay.
enum class Way { Skips, Mouse, Pad };
// One run of the duel: the player's way through the overlay and his patience with a newly shown
// step.
struct Player {
    Way way;
    double seconds;  ///< in which he reads
};
// GoogleTest finds this by its name and prints the parameter with it, so a run is listed as
// "Skips0.02" or "Pad1.5" instead of as bytes.
void PrintTo(const Player& player, std::ostream* out) {
    *out << (player.way == Way::Skips ? "Skips" : player.way == Way::Mouse ? "Mouse" : "Pad") << player.seconds;
}

class TutorialDuelTest : public testing::TestWithParam<Player> {
protected:
    TutorialDuelTest() {
        scene.emplace();
        tests::Speak(engine::Language::English);
        scene->Teach();
        scene->Open();
    }
    ~TutorialDuelTest() override {
        // The scene goes first, while the settings it was played with are still filled.
        scene.reset();
        Settings::Data() = {};
    }

    // Gives 0 once no step is due, which is what ends the loop of the test.
    static int Due() {
        const auto step = CustomGameEntry::Get<GuideManager>().GetGuideItemData();
        return step ? step->TutorConfig->Id : 0;
    }

    engine::Application app{{}};
    std::optional<tests::DuelOnScreen> scene;
};

INSTANTIATE_TEST_SUITE_P(By, TutorialDuelTest,
                         testing::Values(Player{Way::Skips, 0.02}, Player{Way::Skips, 10}, Player{Way::Mouse, 1.5},
                                         Player{Way::Pad, 1.5}));

}  // namespace

TEST_P(TutorialDuelTest, ShowsAllStepsInTheirOrder) {
    std::vector<int> seen;
    const auto& clock = app.Clock();
    double next = 0;
    int shown = 0;
    tests::Hand hand(GetParam().way == Way::Pad ? tests::Hand::Device::Pad : tests::Hand::Device::Mouse);
    // The 24000 frames are only a bound: a step that can't be finished leaves the list below too
    // short instead of hanging the test.
    for (int frame = 0; frame < 60 * 400 && Due() != 0; ++frame) {
        app.Frame();
        // Unscaled time, because a step can stop the game's clock while the player goes on
        // reading.
        const double time = clock.Time(engine::TimeKind::Unscaled);
        if (!Remote::Find("UIGuideForm")) {
            // With 0 here, a step whose overlay goes and comes back is listed twice, and the
            // comparison at the end fails.
            shown = 0;
            // Between the steps there is only one thing to do.
            if (frame % 30 == 0) Remote::TryPress("UIBattlePokerSelectForm/Btn_Confirm");
            continue;
        }
        if (Due() != shown) {
            shown = Due();
            next = time + GetParam().seconds;
            seen.push_back(shown);
        }
        if (time < next) continue;
        next = time + 0.7;
        // Btn_Click is tried first, and a step on which it can't be pressed is left through
        // Btn_Skip. If neither can be pressed yet, the next try follows 0.7 seconds later.
        if (GetParam().way != Way::Skips) {
            hand.Learn(shown);
        } else if (!Remote::TryPress("UIGuideForm/Btn_Click")) {
            Remote::TryPress("UIGuideForm/Btn_Skip");
        }
    }
    EXPECT_THAT(seen, testing::ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16));
}
