// Whole duels, each played with one device alone, by somebody who only looks at the screen.
#include <gmock/gmock.h>

#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"
#include "game/Game.h"
#include "game/battle/round/GameBattleLogic.h"
#include "support/AppTest.h"
#include "support/DuelOnScreen.h"

using namespace game;
using engine::Get;
using engine::Input;
using engine::Key;
using engine::Object;
using engine::PadButton;
using engine::Remote;
using engine::Vector2;

namespace {

// Walk compares its path with this one, because the pile is closed with the back button and not by
// going to its mask.
constexpr const char* PileForm = "UIPokerPileForm/Btn_mask";

// Play decides what to press and when, the same for all devices. Each test only supplies a
// function that presses a path with its own device, and keys and pad share Walk to move the focus
// there first.
class WholeDuelTest : public tests::AppTest {
protected:
    /// Presses what the path names, with whatever the player has in his hands.
    using Device = std::function<void(const std::string& path)>;

    WholeDuelTest() {
        duel.Enrich();
        duel.Open();
    }

    // The winner may be decided while the duel is still valid, so either sign is enough.
    bool IsOver() {
        return !Duel().CheckValid() ||
               runtime::CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData.GameWinState != GameWinState::None;
    }

    /// Draws up to 16 points and stands, and once in the duel does everything else that there is to do.
    void Play(const Device& press) {
        // Whatever is pressed gets erased, and the first entry that can be pressed goes first. An
        // entry that never becomes pressable stays and fails the check at the end.
        std::vector<std::string> once{"DuelPotionList/btn#1", "skillItem1/Button", "Btn_BattleSpeed",
                                      "palmingCardDeck/0",    "palmingBtn",        "PlayerArea/darwPileBtn",
                                      "bossSkillItem1/Button"};
        const auto canPress = [](const std::string& path) { return Remote::CanPress(path); };
        const std::string questions[] = {"UIBattlePokerSelectForm/Btn_Confirm", PileForm, "playerLayout/0"};
        // A duel that gets stuck ends here and fails below, instead of running forever.
        for (int steps = 0; !IsOver() && steps < 3000; ++steps) {
            Frames(10);
            // Questions come before anything else, since the duel may be waiting for the answer.
            const auto question = std::ranges::find_if(questions, canPress);
            if (question != std::end(questions)) {
                press(*question);
                Frames(40);
            }
            // Being able to stand is the sign that it is the player's turn; until then only
            // questions are answered.
            if (!Remote::CanPress("standBtn")) continue;
            const auto next = std::ranges::find_if(once, canPress);
            if (next != once.end()) {
                press(*next);
                once.erase(next);
            } else {
                // At 15 points he still draws, at 16 he stands. He also stands if drawing isn't
                // possible, or the turn would never end.
                const bool isEnough = Cards().GetCurrentCardPointByCamp(CampType::Player) > 15;
                press(isEnough || !Remote::CanPress("hitBtn") ? "standBtn" : "hitBtn");
            }
        }
        EXPECT_TRUE(IsOver());
        EXPECT_THAT(once, testing::IsEmpty());
        EXPECT_FALSE(Remote::Find("UIPokerPileForm"));
    }

    /// Goes on to the right, which leads through all rows, until he is there.
    void Walk(const std::string& path, const std::function<void(PadButton)>& press) {
        if (path == PileForm) return press(PadButton::B);
        const Object& target = Remote::Need(path);
        for (int steps = 0; steps < 100; ++steps) {
            const Object* focus = Get<engine::Pointers>().Selected();
            // The path may name something inside the focused element or something around it, so
            // both directions count as having arrived.
            if (focus && (focus->IsInside(target) || target.IsInside(*focus))) return press(PadButton::A);
            press(PadButton::Right);
            // The focus gets time to move before it is looked at again; otherwise a step could be
            // counted twice and the target passed.
            Frames(15);
        }
        FAIL() << path << " can't be reached";
    }

    tests::DuelOnScreen duel{1, 11};
};

TEST_F(WholeDuelTest, ByMouse) {
    Play([](const std::string& path) { Remote::Press(path); });
}

TEST_F(WholeDuelTest, ByTouch) {
    Play([this](const std::string& path) {
        Object& element = Remote::Need(path);
        const engine::Rect area = engine::RectTransform::On(element).Local();
        // A tenth of the width from the left edge and half way up: for an area that starts at
        // -100, -50 and measures 200 by 100 that is the point -80, 0.
        const Vector2 place = Get<engine::Ui>().ToScreen(element, area.Min() + Vector2{0.1f, 0.5f} * area.Size());
        constexpr int Finger = 0;
        Get<Input>().PressPointer(place, engine::PointerButton::Left, Finger);
        // Short enough for a click. A finger that rests much longer asks for a tip instead.
        Frames(4);
        Get<Input>().ReleasePointer(place, engine::PointerButton::Left, Finger);
    });
}

TEST_F(WholeDuelTest, ByKeys) {
    Play([this](const std::string& path) {
        // Walk speaks in pad buttons and sends only A, B and Right, so these three are all that
        // has to be translated.
        Walk(path, [](PadButton button) {
            Remote::PressKey(button == PadButton::A   ? Key::Enter
                             : button == PadButton::B ? Key::Backspace
                                                      : Key::Right);
        });
    });
}

TEST_F(WholeDuelTest, ByPad) {
    Play([this](const std::string& path) { Walk(path, [](PadButton button) { Get<Input>().PressPad(button); }); });
}

}  // namespace
