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
};

Result Play(const std::string& options) {
    const std::string folder = std::getenv("TEST_TMPDIR"), log = folder + "/log.txt";
    const int status = std::system((BRIMTAL_PROGRAM " " + options + " --log " + log + " > /dev/null 2>&1").c_str());
    return {WEXITSTATUS(status), Files::Read(log)};
}

/// A run with a window, which is closed as soon as the log has that word.
int PlayAndClose(const std::string& word) {
    const std::string folder = std::getenv("TEST_TMPDIR"), log = folder + "/closed.txt";
    Files::Delete(log);
    const std::string script = BRIMTAL_PROGRAM " --log " + log +
                               " > /dev/null 2>&1 & game=$!; for i in $(seq 600); do grep -q " + word + " " + log +
                               " && break; sleep 0.05; done; kill -TERM $game; wait $game";
    return WEXITSTATUS(std::system(script.c_str()));
}

}  // namespace

TEST(ProgramTest, TwoRunsSayTheSame) {
    const Result first = Play("--headless --frames 300");
    EXPECT_EQ(first.exitCode, 0);
    EXPECT_THAT(first.log, HasSubstr("ProcedureLauncher"));
    EXPECT_THAT(first.log, HasSubstr("结束加载数据表")) << "the game loads its tables";
    EXPECT_THAT(first.log, testing::Not(HasSubstr("FATAL")));
    EXPECT_EQ(Play("--headless --frames 300").log, first.log);
}

TEST(ProgramTest, CanBeClosedAtAnyTime) {
    for (const char* word : {"ProcedureLauncher", "开始登录"}) EXPECT_EQ(PlayAndClose(word), 0) << word;
}
