// The cubes' game, played by pointer and by keys from its first page to its last.
#include <gmock/gmock.h>

#include "engine/debug/DebuggerComponent.h"
#include "engine/files/SettingComponent.h"
#include "engine/sound/SoundComponent.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"
#include "played/PlayedGame.h"
#include "tools/cube/UICubeForm.h"

using cube::Cell;
using cube::CubeBoard;
using cube::CubeItem;
using cube::GameRoot;
using engine::Remote;
using runtime::GameEntry;

namespace {

// Plays through Input and Remote as a player would, and looks into the running game through
// Field() to choose clicks and check results. OpenFromConsole() or Open() has to come first, since
// Field() needs a GameRoot.
class CubeGameTest : public tests::PlayedGame {
protected:
    /// By the first button of the console's page.
    void OpenFromConsole() {
        auto& input = engine::Get<engine::Input>();
        input.PressKey(engine::Key::F12);
        GameEntry::Debugger().ShowPage("Samples");
        Frames(5);
        // The button's exact place isn't known here, so the pointer clicks along x = 260 in steps
        // of 10, from 900 to 710, until a click closes the console.
        for (float y = 900; y > 700 && GameEntry::Debugger().IsOpen(); y -= 10) {
            input.PressPointer({260, y});
            Frames(2);
            input.ReleasePointer({260, y});
            Frames(2);
        }
        ASSERT_TRUE(app->FrameUntil([] { return Remote::Find("UICubeForm"); }, 60));
        Frames(40);
    }
    void Open(int winScore = 0) {
        cube::UICubeForm::Open(winScore);
        ASSERT_TRUE(app->FrameUntil([] { return Remote::Find("UICubeForm"); }, 60));
        Frames(40);
    }
    /// Past the rules, which are shown once.
    void Begin() {
        StartToMenu();
        // Errors on the way to the menu don't count for these tests. Without HasTips the form
        // shows its rules again, which gives HelpGoOn to press.
        errors.clear();
        for (const char* kept : {"HasTips", "isFirstLogin"}) GameEntry::Setting().Remove(kept);
        OpenFromConsole();
        Remote::Press("UICubeForm/HelpGoOn");
        Frames(3);
    }
    static cube::HandleFightWindow& Field() { return *GameRoot::Instance->fightWin; }

    void Click(Cell cell) {
        // The place is worked out from the cube itself at each click. Press and release lie a
        // frame apart, and three more frames let the game answer; what the click sets off may go
        // on longer, which IsProcess tells.
        const engine::Vector2 place = engine::Get<engine::Ui>().ToScreen(Field().Item(cell.x, cell.y)->Owner(), {});
        engine::Get<engine::Pointers>().HasLooked();
        engine::Get<engine::Input>().PressPointer(place);
        Frames(1);
        engine::Get<engine::Input>().ReleasePointer(place);
        Frames(3);
    }
    static bool WasHeard(const std::string& name) {
        // Slash and dot make it a whole file name: bomb finds /bomb.wav but not /bomb2.wav.
        return std::ranges::any_of(GameEntry::Sound().Heard(),
                                   [&](const auto& one) { return one.path.find("/" + name + ".") != name.npos; });
    }
    /// The click that pays most.
    static std::vector<Cell> Best() {
        // Asks the board what a click on each cell would clear and keeps the longest list; on a
        // tie the first stays. If no click clears anything the result is empty, and front() must
        // not be used.
        const CubeBoard board = Field().Board();
        std::vector<Cell> best;
        for (int x = 0; x < CubeBoard::Size; ++x) {
            for (int y = 0; y < CubeBoard::Size; ++y) {
                if (auto cells = board.Cleared({x, y}); cells.size() > best.size()) best = std::move(cells);
            }
        }
        return best;
    }
    /// A board whose only group lies on top; a click on it mostly leaves none.
    static void LeaveOneGroup() {
        // Neighbours differ by 1 along x and by 2 along y, modulo 5, so no two of a kind touch.
        for (int x = 0; x < CubeBoard::Size; ++x) {
            for (int y = 0; y < CubeBoard::Size; ++y) Field().Item(x, y)->SetIconData((x + 2 * y) % 5);
        }
        // These three were 0, 1, 2 and become 1, 1, 1. Below them lie 3, 4, 0 and beside them a 3,
        // so the group is exactly three cubes.
        for (int x = 0; x < 3; ++x) Field().Item(x, 5)->SetIconData(1);
    }
    /// Until new cubes are dealt.
    void RunOutOfGroups() {
        // Cubes that fill the gap may happen to form a new group, hence up to 20 tries. The run
        // stops once no group is left, which is the state the callers want.
        for (int i = 0; i < 20 && Field().IsRun(); ++i) {
            ASSERT_TRUE(app->FrameUntil([] { return !Field().IsProcess; }, 60));
            LeaveOneGroup();
            Click({1, 5});
        }
        ASSERT_FALSE(Field().IsRun());
    }
};

}  // namespace

TEST_F(CubeGameTest, IsPlayedToItsEnd) {
    Begin();
    reader.reset();  // no other number has five digits
    EXPECT_EQ(GameEntry::Setting().GetInt("coin"), 8888);
    int score = 0, specials = 0;
    while (!Remote::Find("UICubeForm/EndAgain")) {
        if (!Field().IsRun() || Field().IsProcess) {
            Frames(1);
            continue;
        }
        const std::vector<Cell> best = Best();
        // Has to be read before the click, which clears the cell. Kinds from Colours upwards are
        // the special cubes.
        specials += Field().Board().At(best.front()) >= CubeBoard::Colours;
        Click(best.front());
        // The clock may run out during the frames of the click itself, so the click is then left
        // out of the sum.
        if (Field().SecondsLeft() == 0) break;  // too late
        score += static_cast<int>(best.size()) * Field().cubeScore;
        ASSERT_EQ(Field().Score(), score);
    }
    Frames(3);
    EXPECT_GT(specials, 5);
    for (const char* sound : {"battle2", "s_1", "bomb", "lighting", "cubeclick"}) EXPECT_TRUE(WasHeard(sound)) << sound;
    EXPECT_EQ(Field().SecondsLeft(), 0);
    EXPECT_EQ(Remote::Read("UICubeForm/txtCurrent"), std::to_string(score));
    EXPECT_EQ(Remote::Read("UICubeForm/txtHistory"), std::to_string(score));
    EXPECT_TRUE(Remote::Find("UICubeForm/imgRecord"));
    EXPECT_EQ(GameEntry::Setting().GetInt("score"), score);

    Remote::Press("UICubeForm/EndAgain");
    Frames(60);
    EXPECT_TRUE(Field().IsRun());
    EXPECT_EQ(Field().Score(), 0);
    Remote::Press("UICubeForm/btnMenu");
    Frames(3);
    Remote::Press("UICubeForm/PauseLeave");
    Frames(10);
    EXPECT_FALSE(Remote::Find("UICubeForm"));
    EXPECT_THAT(errors, testing::IsEmpty());

    // The goal is out of reach and nobody clicks, so the clock runs down to a defeat, which must
    // not replace the record.
    Open(score + 10'000);
    EXPECT_FALSE(Remote::Find("UICubeForm/HelpGoOn")) << "he knows the rules";
    EXPECT_FALSE(Remote::Find("UICubeForm/btnMenu")) << "nobody pauses a video";
    ASSERT_TRUE(app->FrameUntil([] { return Remote::Find("UICubeForm/ResultLeave"); }, 70 * 60));
    EXPECT_TRUE(Remote::Find("UICubeForm/FailBg"));
    EXPECT_EQ(GameEntry::Setting().GetInt("score"), score) << "the record stays";
}

TEST_F(CubeGameTest, MissesCostWhatHitsEarn) {
    Begin();
    const auto hit = [this] {
        LeaveOneGroup();
        Click({0, 5});
        // The click may have left no group, and then the run stands still until new cubes are
        // dealt.
        app->FrameUntil([] { return Field().IsRun() && !Field().IsProcess; }, 200);
    };
    for (int i = 0; i < 4; ++i) hit();
    EXPECT_EQ(Field().SkillPoints(), 4);
    LeaveOneGroup();
    // No neighbour of this cube is like it, so the click is a miss and costs two points: 4 becomes
    // 2, then 0, and the third miss leaves it at 0.
    Click({0, 0});
    EXPECT_EQ(Field().SkillPoints(), 2);
    for (int i = 0; i < 2; ++i) Click({0, 0});
    EXPECT_EQ(Field().SkillPoints(), 0);
    for (int i = 0; i < 4; ++i) hit();
    LeaveOneGroup();
    // After four hits this is the fifth: it brings the points back to 0 and yields one special
    // cube. LeaveOneGroup() has just overwritten every cube, so the one counted below comes from
    // this hit.
    Click({0, 5});
    EXPECT_EQ(Field().SkillPoints(), 0);
    int specials = 0;
    for (const auto& column : Field().Board().kinds) {
        specials +=
            static_cast<int>(std::ranges::count_if(column, [](int kind) { return kind >= CubeBoard::Colours; }));
    }
    EXPECT_EQ(specials, 1);
}

TEST_F(CubeGameTest, NewCubesComeWhenNoGroupIsLeft) {
    Begin();
    RunOutOfGroups();
    const int seconds = Field().SecondsLeft();
    // Pausing in the middle of a deal: the new cubes still arrive within the 300 frames, but
    // neither the run nor the clock may start again before PauseGoOn.
    Remote::Press("UICubeForm/btnMenu");
    Frames(300);
    EXPECT_FALSE(Field().IsRun()) << "the clock runs behind a page";
    EXPECT_EQ(Field().SecondsLeft(), seconds);
    EXPECT_TRUE(Field().Board().IsPlayable());
    Remote::Press("UICubeForm/PauseGoOn");
    Frames(3);
    EXPECT_TRUE(Field().IsRun());

    RunOutOfGroups();
    Remote::Press("UICubeForm/btnMenu");
    Frames(3);
    Remote::Press("UICubeForm/PauseAgain");
    Frames(3);
    // A copy, to be compared 200 frames later. If a deal begun in the game before still reached
    // this one, the two would differ.
    const CubeBoard fresh = Field().Board();
    Frames(200);
    EXPECT_EQ(Field().Board().kinds, fresh.kinds) << "the wave of the game before";

    RunOutOfGroups();
    // Leaves in the middle of a deal; what is still to come of it must not cause errors once the
    // fight is gone.
    GameRoot::Instance->ExitFight();
    Frames(200);
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(CubeGameTest, KeysReachEveryCube) {
    StartToMenu();
    GameEntry::Setting().Remove("HasTips");
    Open();
    auto& input = engine::Get<engine::Input>();
    const auto press = [&](engine::Key key) {
        input.PressKey(key);
        Frames(45);
    };
    press(engine::Key::Enter);  // keys are in use from now on
    // The press before only changed over to keys; this one closes the rules.
    press(engine::Key::Enter);
    ASSERT_TRUE(Field().IsRun()) << "past the rules";
    LeaveOneGroup();
    // The three steps have to end on a cube of the top group. A score of three cubes proves it, as
    // a miss would earn nothing.
    for (const engine::Key way : {engine::Key::Down, engine::Key::Right, engine::Key::Up}) press(way);
    press(engine::Key::Enter);
    EXPECT_EQ(Field().Score(), 3 * Field().cubeScore);
    press(engine::Key::Escape);
    EXPECT_TRUE(Remote::Find("UICubeForm/PauseGoOn"));
    press(engine::Key::Escape);
    app->FrameUntil([] { return Field().IsRun(); }, 200);
    // Lays the group on the same cells again, so Enter without a step clears three more only if
    // the focus is still among them.
    LeaveOneGroup();
    press(engine::Key::Enter);
    EXPECT_EQ(Field().Score(), 6 * Field().cubeScore) << "the focus has stayed where it was";
}
