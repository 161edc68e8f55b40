// The first duel, by somebody who does only what the tutorial allows.
#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/ui/Remote.h"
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

class TutorialDuelTest : public testing::TestWithParam<double> {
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

INSTANTIATE_TEST_SUITE_P(AfterSeconds, TutorialDuelTest, testing::Values(0.02, 10.0));

}  // namespace

TEST_P(TutorialDuelTest, ShowsAllStepsInTheirOrder) {
    std::vector<int> seen;
    const auto& clock = app.Clock();
    double shownAt = 0;
    int shown = 0;
    for (int frame = 0; frame < 60 * 400 && Due() != 0; ++frame) {
        app.Frame();
        if (!Remote::Find("UIGuideForm")) {
            shown = 0;
            // Between the steps there is only one thing to do.
            const char* begin = "UIBattlePokerSelectForm/Btn_Confirm";
            if (frame % 30 == 0 && Remote::Find(begin) && Remote::CanPress(begin)) Remote::Press(begin);
            continue;
        }
        const double time = clock.Time(engine::TimeKind::Unscaled);
        if (Due() != shown) {
            shown = Due();
            shownAt = time;
            seen.push_back(shown);
        }
        if (time - shownAt < GetParam()) continue;
        if (Remote::Find("UIGuideForm/Btn_Click") && Remote::CanPress("UIGuideForm/Btn_Click")) {
            Remote::Press("UIGuideForm/Btn_Click");
        } else if (Remote::Find("UIGuideForm/Btn_Skip") && Remote::CanPress("UIGuideForm/Btn_Skip")) {
            Remote::Press("UIGuideForm/Btn_Skip");
        }
    }
    EXPECT_THAT(seen, testing::ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16));
}
