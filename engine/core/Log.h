#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel { Debug, Info, Warning, Error, Fatal };
enum class LogChannel { Normal, Warning, Error };

/// The way of every log line, in two stages.
///
/// `Write` is where the engine and the game report: it drops what lies below the set level and hands the rest to one
/// replaceable sink, which gives it its form. `Print` is the console at the end: standard output or error, the log
/// file if there is one, and whoever listens. Never log a token, a password or an identity.
class Log {
public:
    using Sink = std::function<void(LogLevel, const std::string&)>;
    using Listener = std::function<void(LogChannel, const std::string&)>;

    static void Write(LogLevel level, const std::string& message);
    /// Whether such lines aren't dropped. Costly ones that come often needn't be put together else.
    static bool Keeps(LogLevel level);
    /// Within `catch (...)`, for what stops nothing else: writes what failed, and why. `Cancelled` passes in silence.
    static void Failure(const std::string& what);
    static void SetLevel(LogLevel lowest);
    /// An empty sink brings back the plain form, "LEVEL message".
    static void SetSink(Sink sink);

    static void Print(LogChannel channel, const std::string& text);
    /// Hears every printed text, until the returned handle is dropped.
    [[nodiscard]] static std::shared_ptr<void> Listen(Listener listener);
    /// Whether anybody reads what is printed: a terminal, the file, a listener. Costly additions can be left out else.
    static bool IsHeard();

    /// Also writes to this file, from its beginning. False when it can't be opened.
    static bool OpenFile(const std::string& path);
    /// Whether texts go to the terminal, and from which channel on; the file and the listeners hear all of them.
    static void SetTerminal(bool on, LogChannel least = LogChannel::Normal);
    static void Flush();
};

}  // namespace engine
