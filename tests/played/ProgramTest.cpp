// Runs the program itself, as a player starts it.
#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/files/Files.h"

using engine::Files;
using testing::HasSubstr;

namespace {

struct Result {
    int exitCode;
    std::string log;
    std::string printed;  // the log too, and what a crash or a sanitizer says
};

/// What follows the program's own words in the shell's command can do something with it meanwhile.
Result Play(const std::string& options, const std::string& meanwhile = "") {
    const std::string folder = std::getenv("TEST_TMPDIR"), log = folder + "/log.txt", printed = folder + "/printed.txt";
    Files::Write(log, "");
    const std::string program = BRIMTAL_PROGRAM " " + options + " --log " + log + " > " + printed + " 2>&1 ";
    const int status = std::system((program + meanwhile).c_str());
    return {WEXITSTATUS(status), Files::Read(log), Files::Read(printed)};
}

/// A run with a window, which is closed as soon as the log has that word.
Result PlayAndClose(const std::string& word) {
    return Play("", "& game=$!; for i in $(seq 600); do grep -q " + word +
                        " $TEST_TMPDIR/log.txt && break; sleep 0.05; done; kill -TERM $game; wait $game");
}

}  // namespace

TEST(ProgramTest, TwoRunsSayTheSame) {
    const Result first = Play("--headless --frames 300");
    EXPECT_EQ(first.exitCode, 0) << first.printed;
    EXPECT_THAT(first.log, HasSubstr("ProcedureLauncher"));
    EXPECT_THAT(first.log, HasSubstr("结束加载数据表")) << "the game loads its tables";
    EXPECT_THAT(first.log, testing::Not(HasSubstr("FATAL")));
    EXPECT_EQ(Play("--headless --frames 300").log, first.log);
}

TEST(ProgramTest, CanBeClosedAtAnyTime) {
    for (const char* word : {"ProcedureLauncher", "开始登录"}) {
        const Result closed = PlayAndClose(word);
        EXPECT_EQ(closed.exitCode, 0) << word << "\n" << closed.printed;
    }
}

TEST(ProgramTest, OneProgramAtATimeHasASaveFolder) {
    const std::string folder = std::getenv("TEST_TMPDIR"), steps = folder + "/steps.txt", first = folder + "/first";
    const std::string program = BRIMTAL_PROGRAM " --language zh --save-folder " + folder + "/shared ";
    const auto run = [](const std::string& command, const std::string& then = "") {
        return WEXITSTATUS(std::system((command + " > /dev/null 2>&1 " + then).c_str()));
    };
    Files::Write(steps, R"(
until UIInitRootForm/Trans_UIDialogForm/TxtM_Content = 游戏已经在运行，请先关闭另一个窗口。
wait 1s
press UIInitRootForm/Trans_UIDialogForm/Btn_Cancel
wait 1s
)");
    run(program + "--frames 6000",
        "& echo $! > " + first + "; until [ -e " + folder + "/shared/InUse ]; do sleep 0.1; done");
    EXPECT_EQ(run(program + "--script " + steps), 0) << "it says so";
    EXPECT_EQ(run(program + "--headless --frames 9"), 1);
    // On a busy machine it takes its time to go.
    run("game=$(cat " + first + "); kill -KILL $game; while [ -e /proc/$game/fd/1 ]; do sleep 0.05; done");
    EXPECT_EQ(run(program + "--headless --frames 9"), 0) << "it is free again";
}

TEST(ProgramTest, MenuByMouseKeysAndGamepadAndWhatWasSetIsFoundAgain) {
    const std::string folder = std::getenv("TEST_TMPDIR");
    const auto play = [&](const std::string& steps) {
        Files::Write(folder + "/steps.txt",
                     "until UILoginForm/Btn_Login\nwait 1s\npress UILoginForm/Btn_Login\n"
                     "until UIDomainForm/Btn_StartGame\nwait 1.5s\n" +
                         steps);
        return Play("--headless --save-folder " + folder + "/menu --script " + folder + "/steps.txt");
    };
    const Result first = play(R"(
expect UIDomainForm/Btn_Setting = 设置
# by gamepad: to the handbook, the settings, and back by B; the first press only shows where the player is
pad Right
wait 0.5s
pad Right
pad A
until UIHandbookForm
wait 0.5s
pad B
wait 0.5s
pad Right
pad Right
pad A
until UISettingForm/TxtM_BgSoundValue = 50%
wait 0.5s
pad B
wait 0.5s
expect no UISettingForm
# by keyboard: less music
key Escape
until UISettingForm/TxtM_BgSoundValue = 50%
wait 0.5s
key Left
key Left
expect UISettingForm/TxtM_BgSoundValue = 40%
# by mouse: another language
press UISettingForm/Dropdown_Language
wait 0.5s
press Dropdown_Language/Option_1
wait 0.5s
press UISettingForm/Btn_Save
wait 1s
expect UIDomainForm/Btn_Setting = Settings
press UIDomainForm/Btn_Quit
wait 1s
)");
    EXPECT_EQ(first.exitCode, 0) << first.printed;

    const Result second = play(R"(
expect UIDomainForm/Btn_Setting = Settings
press UIDomainForm/Btn_Setting
until UISettingForm/TxtM_BgSoundValue = 40%
)");
    EXPECT_EQ(second.exitCode, 0) << second.printed;
}
