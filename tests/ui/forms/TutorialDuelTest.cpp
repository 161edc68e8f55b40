// The first duel, by somebody who does only what the tutorial allows.
#include <gmock/gmock.h>

#include <map>

#include "engine/core/Log.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Remote.h"
#include "engine/window/Input.h"
#include "game/flow/GuideItem.h"
#include "game/flow/GuideManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "support/DuelOnScreen.h"

using engine::Remote;
using game::GuideManager;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::UIExtension;
using Settings = runtime::GameConfig::SettingData;

namespace {

/// How a player answers the overlay.
enum class Way { Skips, Mouse, Pad };
struct Player {
    Way way;
    double seconds;  ///< in which he reads
};
void PrintTo(const Player& player, std::ostream* out) {
    *out << (player.way == Way::Skips ? "Skips" : player.way == Way::Mouse ? "Mouse" : "Pad") << player.seconds;
}

class TutorialDuelTest : public testing::TestWithParam<Player> {
protected:
    TutorialDuelTest() {
        engine::Log::SetTerminal(false);
        scene.emplace();
        scene->Speak(engine::Language::English);
        scene->Teach();
        scene->Open();
    }
    ~TutorialDuelTest() override {
        scene.reset();
        Settings::Data() = {};
        engine::Log::SetTerminal(true);
    }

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

bool Press(const std::string& path) {
    const bool canPress = Remote::Find(path) && Remote::CanPress(path);
    if (canPress) Remote::Press(path);
    return canPress;
}

/// What the words ask for, done where the hole is.
void DoWithMouse(int step) {
    static const std::map<int, std::string> elements{{2, "hitBtn"},       {7, "standBtn"}, {11, "PalmingPileBtn"},
                                                     {12, "palmingBtn"}, {15, "standBtn"}, {14, "DuelPotionList/btn#1"}};
    if (Press("UIGuideForm/Btn_Click")) return;
    if (step == 13) {
        Detach(Remote::Drag("playerCardDeck/0", engine::Vector2{260, 0}));
    } else {
        Press(elements.at(step));
    }
}

/// A does everything; a card in the hand is lifted with it and moved with the cross.
void DoWithPad(int step, bool isLifted) {
    const engine::Object* focus = engine::Get<engine::Pointers>().Selected();
    EXPECT_NE(focus ? focus->Name() : "", "Btn_Skip") << "step " << step << " can be done, not only skipped";
    engine::Get<engine::Input>().PressPad(step == 13 && isLifted ? engine::PadButton::Right : engine::PadButton::A);
}

}  // namespace

TEST_P(TutorialDuelTest, ShowsAllStepsInTheirOrder) {
    std::vector<int> seen;
    const auto& clock = app.Clock();
    double next = 0;
    int shown = 0, times = 0;
    for (int frame = 0; frame < 60 * 400 && Due() != 0; ++frame) {
        app.Frame();
        const double time = clock.Time(engine::TimeKind::Unscaled);
        if (!Remote::Find("UIGuideForm")) {
            shown = 0;
            // Between the steps there is only one thing to do.
            if (frame % 30 == 0) Press("UIBattlePokerSelectForm/Btn_Confirm");
            continue;
        }
        if (Due() != shown) {
            shown = Due();
            next = time + GetParam().seconds;
            seen.push_back(shown);
            times = 0;
        }
        if (time < next) continue;
        next = time + 0.7;
        if (GetParam().way == Way::Mouse) DoWithMouse(shown);
        if (GetParam().way == Way::Pad) DoWithPad(shown, times++ % 2 == 1);
        if (GetParam().way == Way::Skips && !Press("UIGuideForm/Btn_Click")) Press("UIGuideForm/Btn_Skip");
    }
    EXPECT_THAT(seen, testing::ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16));
}
