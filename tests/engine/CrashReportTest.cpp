/*
 * Crashes child processes on purpose, once by a signal and once by an exception, and checks what
 * they print, how they end and the crash.txt they leave. CrashReport::Install runs inside the
 * child, so the test program keeps its own handlers, and the parent reads the report from disk
 * afterwards.
 */
#include "engine/core/CrashReport.h"

#include <gmock/gmock.h>
#include <signal.h>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

using namespace engine;
using testing::HasSubstr;

namespace {

std::string FolderFor(const char* test) {
    const std::string folder = testing::TempDir() + "brimtal-crash-" + test;
    Files::MakeFolder(folder);
    return folder;
}

}  // namespace

TEST(CrashReportDeathTest, SignalLeavesReport) {
    const std::string folder = FolderFor("signal");
    const auto crash = [&folder] {
        CrashReport::Install(folder);
        for (int i = 0; i < 100; ++i) Log::Write(LogLevel::Info, "line " + std::to_string(i));
        raise(SIGSEGV);
    };
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGSEGV), "had to stop: Segmentation fault .report: .*crash.txt");
    const std::string report = Files::Read(folder + "/crash.txt");
    EXPECT_THAT(report,
                testing::AllOf(HasSubstr("Signal: Segmentation fault"), HasSubstr("CrashReport"),
                               HasSubstr("line 60\n"), HasSubstr("line 99\n"), testing::Not(HasSubstr("line 59\n"))));
    Files::Delete(folder);
}

TEST(CrashReportDeathTest, UncaughtExceptionGivesOneLine) {
    const std::string folder = FolderFor("exception");
    const auto read = [] { throw Error("the table is empty"); };
    // With noexcept the exception ends in std::terminate. Without it GoogleTest would catch the
    // exception as it leaves the statement.
    const auto fail = [&]() noexcept {
        CrashReport::Install(folder);
        read();
    };
    EXPECT_EXIT(fail(), testing::ExitedWithCode(1), "^Brimtal had to stop: the table is empty .report: [^\n]*\n$");
    EXPECT_THAT(Files::Read(folder + "/crash.txt"), HasSubstr("Error: the table is empty"));
    Files::Delete(folder);
}
