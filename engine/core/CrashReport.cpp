#include "engine/core/CrashReport.h"

#include <execinfo.h>
#include <fcntl.h>
#include <signal.h>
#include <string.h>
#include <unistd.h>

#include <algorithm>
#include <exception>

#include "engine/core/Log.h"

namespace engine {

namespace {

constexpr int LineCount = 40, LineLength = 240;

/// Filled in advance: a program that crashes can't ask for memory.
struct Prepared {
    char path[1024] = "";
    char lines[LineCount][LineLength] = {};
    unsigned next = 0;
    std::shared_ptr<void> listener;
};
Prepared Report;

void Put(int file, const char* text) {
    if (write(file, text, strlen(text)) < 0) return;  // there is nobody left to tell
}

void KeepLine(const std::string& text) {
    char* line = Report.lines[Report.next++ % LineCount];
    const std::size_t length = std::min<std::size_t>(text.size(), LineLength - 1);
    memcpy(line, text.data(), length);
    line[length] = 0;
}

/// Calls only what is allowed within a signal handler.
void Write(const char* kind, const char* reason) {
    Put(STDERR_FILENO, "Brimtal had to stop: ");
    Put(STDERR_FILENO, reason);
    const int file = open(Report.path, O_WRONLY | O_CREAT | O_TRUNC, 0600);
    if (file < 0) {
        Put(STDERR_FILENO, "\n");
        return;
    }
    for (const char* text : {kind, ": ", reason, "\n\nCalls, innermost first (c++filt makes them readable):\n"})
        Put(file, text);
    void* calls[64];
    backtrace_symbols_fd(calls, backtrace(calls, 64), file);
    Put(file, "\nThe last lines of the log:\n");
    for (unsigned at = Report.next < LineCount ? 0 : Report.next - LineCount; at < Report.next; ++at) {
        Put(file, Report.lines[at % LineCount]);
        Put(file, "\n");
    }
    close(file);
    for (const char* text : {" (report: ", static_cast<const char*>(Report.path), ")\n"}) Put(STDERR_FILENO, text);
}

void OnSignal(int signal) {
    const char* name = sigdescr_np(signal);
    Write("Signal", name ? name : "unknown");
    raise(signal);  // once more, now without this handler: the exit code tells the truth
}

[[noreturn]] void OnTerminate() {
    Log::Flush();
    try {
        if (const auto why = std::current_exception()) std::rethrow_exception(why);
        Write("Error", "std::terminate was called");
    } catch (const std::exception& why) {
        Write("Error", why.what());
    } catch (...) {
        Write("Error", "an exception of unknown kind");
    }
    _exit(1);
}

}  // namespace

void CrashReport::Install(const std::string& folder) {
    strncpy(Report.path, (folder + "/crash.txt").c_str(), sizeof Report.path - 1);
    Report.listener = Log::Listen([](LogChannel, const std::string& text) { KeepLine(text); });

    void* calls[1];
    backtrace(calls, 1);  // the first call loads a library, which a crashed program can't do

    static char stack[64 * 1024];  // of its own, for the case that the usual one is full
    stack_t own{};
    own.ss_sp = stack;
    own.ss_size = sizeof stack;
    sigaltstack(&own, nullptr);

    struct sigaction action {};
    action.sa_handler = OnSignal;
    action.sa_flags = SA_RESETHAND | SA_NODEFER | SA_ONSTACK;
    for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) sigaction(signal, &action, nullptr);
    std::set_terminate(OnTerminate);
}

}  // namespace engine
