/*
 * Sends log lines to their readers in two steps. Write drops those below the set level and gives
 * the rest to the sink, or without one prefixes the level's name and passes them to Print. Print
 * strips rich-text marks for the file and the terminal, while listeners get the text unchanged.
 * All settings live in one static State, made at first use, so logging works even while other
 * statics are being built.
 */
#include "engine/core/Log.h"

#include <algorithm>
#include <cstdio>
#include <memory>
#include <vector>

#include "engine/core/Error.h"

namespace engine {

namespace {

struct Closer {
    void operator()(std::FILE* file) const { std::fclose(file); }
};

struct State {
    LogLevel lowest = LogLevel::Debug;
    Log::Sink sink;
    std::unique_ptr<std::FILE, Closer> file;
    bool terminal = true;
    LogChannel leastOnTerminal = LogChannel::Normal;
    // Held weakly: the handle that Listen returns is the owner, and dropping it ends the
    // listening. Expired entries stay until the next Listen sweeps them out.
    std::vector<std::weak_ptr<Log::Listener>> listeners;
};

State& The() {
    static State state;
    return state;
}

// Indexed by the value of LogLevel, so the order must match that enum.
constexpr const char* Names[] = {"DEBUG", "INFO", "WARNING", "ERROR", "FATAL"};

/// Rich-text marks are for consoles that draw them; a terminal and a file get the bare words.
std::string WithoutMarks(const std::string& text) {
    std::string bare;
    for (std::size_t at = 0; at < text.size(); ++at) {
        if (text[at] == '<') {
            const std::size_t end = text.find('>', at);
            // A '<' that is never closed gives an empty mark, which matches nothing, so the
            // character is kept: "<b>Hi</b> a<b" becomes "Hi a<b".
            const std::string_view mark(text.data() + at, end == std::string::npos ? 0 : end - at + 1);
            if (mark.starts_with("<color=") || mark == "</color>" || mark == "<b>" || mark == "</b>") {
                // Stands on the '>' now; the loop's own step moves past it.
                at = end;
                continue;
            }
        }
        bare += text[at];
    }
    return bare;
}

}  // namespace

bool Log::Keeps(LogLevel level) {
    return level >= The().lowest;
}

void Log::Write(LogLevel level, const std::string& message) {
    if (!Keeps(level)) return;
    if (The().sink) {
        The().sink(level, message);
        return;
    }
    const LogChannel channel = level <= LogLevel::Info      ? LogChannel::Normal
                               : level == LogLevel::Warning ? LogChannel::Warning
                                                            : LogChannel::Error;
    Print(channel, std::string(Names[static_cast<int>(level)]) + " " + message);
}

void Log::Failure(const std::string& what) {
    try {
        // Throws the exception being handled once more, to sort it by type below. Outside a catch
        // block there is none, and this would end the program.
        throw;
    } catch (const Cancelled&) {
    } catch (const std::exception& why) {
        Write(LogLevel::Error, what + ": " + why.what());
    } catch (...) {
        Write(LogLevel::Error, what + ", for an unknown reason");
    }
}

void Log::SetLevel(LogLevel lowest) {
    The().lowest = lowest;
}
void Log::SetSink(Sink sink) {
    The().sink = std::move(sink);
}

void Log::Print(LogChannel channel, const std::string& text) {
    State& state = The();
    // Channels compare by their order in the enum: with Warning as the least, Normal texts still
    // reach the file and the listeners.
    const bool onTerminal = state.terminal && channel >= state.leastOnTerminal;
    if (onTerminal || state.file) {
        const std::string bare = WithoutMarks(text) + "\n";
        if (state.file) std::fputs(bare.c_str(), state.file.get());
        if (onTerminal) std::fputs(bare.c_str(), channel == LogChannel::Normal ? stdout : stderr);
    }
    // Walks a copy, because a listener may call Listen, which erases from and adds to the
    // original. One added meanwhile hears the next text first, and the locked pointer keeps a
    // listener alive through its own call even if it drops its handle.
    const auto listeners = state.listeners;
    for (const auto& listener : listeners) {
        if (const auto hears = listener.lock()) (*hears)(channel, text);
    }
}

std::shared_ptr<void> Log::Listen(Listener listener) {
    auto& listeners = The().listeners;
    std::erase_if(listeners, [](const auto& gone) { return gone.expired(); });
    auto kept = std::make_shared<Listener>(std::move(listener));
    listeners.push_back(kept);
    return kept;
}

bool Log::IsHeard() {
    const State& state = The();
    return state.terminal || state.file ||
           std::ranges::any_of(state.listeners, [](const auto& listener) { return !listener.expired(); });
}

bool Log::OpenFile(const std::string& path) {
    auto& file = The().file;
    // Any earlier file is closed by this, also when the new one can't be opened; then no file is
    // written at all.
    file.reset(std::fopen(path.c_str(), "w"));
    if (file) std::setvbuf(file.get(), nullptr, _IOLBF, 0);  // its last lines matter most after a crash
    return file != nullptr;
}

void Log::SetTerminal(bool on, LogChannel least) {
    The().terminal = on;
    The().leastOnTerminal = least;
}

void Log::Flush() {
    std::fflush(stdout);
    if (The().file) std::fflush(The().file.get());
}

}  // namespace engine
