// The opening of a run, to its end and skipped at any moment.
#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Remote.h"
#include "game/Game.h"
#include "game/flow/scenes/CharacterTransitionScene.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "support/DuelScene.h"

using engine::Remote;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;
using testing::HasSubstr;

namespace {

// The parameter is the moment of the skip in seconds. PlaysToItsEnd is a TEST_F on the same
// fixture and has no parameter, so it must not call GetParam().
class IntroTest : public testing::TestWithParam<double> {
protected:
    IntroTest() {
        GameEntry::Localization().Language = engine::Language::English;
        // Built here and not as a plain member, so that the language is set first and the
        // destructor can take the scene down after the intro.
        scene.emplace();
        // The run goes straight on to its first duel, which nobody can follow from here.
        runtime::GameConfig::SettingData::Data().IsTutorIsFinished = false;
        game::Heroes().OnEnterScene();
        intro = engine::Get<engine::Layouts>()
                    .Make("CharacterTransitionScene", nullptr)
                    .GetInChildren<game::CharacterTransitionScene>();
        UIExtension::OpenUI(EUIFormId::UITransitionSceneSkipForm, runtime::FormData(engine::Ref(intro)));
        app.Frame();
    }
    ~IntroTest() override {
        intro->Owner().Destroy();
        scene.reset();
    }

    void Seconds(double count) {
        // Counts 60 frames to the second and drops any fraction of a frame: 0.1 gives 6 frames, 0
        // gives none.
        for (int i = 0; i < static_cast<int>(count * 60); ++i) app.Frame();
    }
    static std::string Said() { return Remote::Read("UIDialogueForm/TxtM_ContentStyle"); }
    void Click() {
        Remote::Press("UIDialogueForm/Btn_Mask");
        Seconds(0.6);
    }
    static game::CharacterNpc* Boss() { return game::Heroes().CharacterNpcEntityLogic(); }

    engine::Application app{{}};
    std::optional<tests::DuelScene> scene;
    game::CharacterTransitionScene* intro = nullptr;
    int wentOn = 0;
    // Declared last and so destroyed first, before the wentOn that its callback increments. The
    // logged refusal is how the tests see that the intro tried to move on.
    std::shared_ptr<void> listening = engine::Log::Listen([this](engine::LogChannel, const std::string& text) {
        if (text.find("no way to another scene") != text.npos) ++wentOn;
    });
};

INSTANTIATE_TEST_SUITE_P(At, IntroTest, testing::Values(0, 0.1, 2, 5.0, 5.1, 5.85, 5.9, 7, 9));

}  // namespace

TEST_P(IntroTest, IsSkippedToItsLastWords) {
    Seconds(GetParam());
    intro->Skip();
    Seconds(1);
    ASSERT_TRUE(Boss());
    EXPECT_LT(Boss()->Owner().WorldPosition().x, 8) << "he doesn't begin his way anew";
    Click();
    EXPECT_EQ(Said(), "So: fill up, don't spill. And if you fall flat, I'm open all night.");
    // Skipping alone must not move on; that waits until the last words are clicked away, and then
    // happens once, not once for the skip and again for the normal course.
    EXPECT_EQ(wentOn, 0);
    Click();
    EXPECT_FALSE(Remote::Find("UIDialogueForm"));
    Seconds(10);
    EXPECT_EQ(wentOn, 1);
    // He may be gone or merely invisible; the null check comes first to allow both.
    EXPECT_FALSE(Boss() && Boss()->Visible());
}

TEST_F(IntroTest, PlaysToItsEnd) {
    Seconds(5);
    EXPECT_FALSE(Remote::Find("UIDialogueForm"));
    Seconds(3);
    EXPECT_EQ(Said(), "Psst! You with the hat.");
    // Four pages of 6 seconds and a click each; the skip form has to last until the fourth is
    // clicked away.
    for (int page = 0; page < 4; ++page) {
        EXPECT_TRUE(Remote::Find("UITransitionSceneSkipForm"));
        Seconds(6);
        Click();
    }
    EXPECT_FALSE(Remote::Find("UITransitionSceneSkipForm"));
    EXPECT_FALSE(Remote::Find("UIDialogueForm"));
    EXPECT_EQ(wentOn, 1);
}
