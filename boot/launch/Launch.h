#pragma once

#include <functional>
#include <optional>

#include "engine/core/Options.h"
#include "engine/text/LocalizationComponent.h"

namespace boot {

/// A run of the program, from its options to its end: read `Run` from top to bottom.
class Launch {
public:
    /// The words are those of the command line, for a program that starts itself anew.
    Launch(const engine::Options& options, char** words) : m_Options(options), m_Words(words) {}

    /// Returns the program's exit code.
    int Run();

    /// Puts into a new application what every program needs, and starts the first procedure: for tests that bring an
    /// application of their own. What they choose, such as the mode of the resources, they choose before.
    static void Begin();

    /// The language that this run was asked for; nothing when the settings decide.
    static std::optional<engine::Language> Language() { return s_Language; }
    /// This run offers duels with other players, who meet by that server, if there is one.
    static bool HasDuels() { return s_HasDuels; }
    static const std::string& Server() { return s_Server; }
    /// Whether this run's window is as it was asked for, or there is none to be seen; else the settings decide.
    static bool HasOwnWindow() { return s_HasOwnWindow; }
    /// Another run has the save folder. Each keeps the player's progress in memory, so this one says so and ends, and
    /// writes nothing.
    static bool IsSecond() { return s_IsSecond; }

    /// Work of an upper layer, done once in each run before the first procedure, in no particular order:
    ///
    ///     static const boot::Launch::AtStart Known([] { SelectByMaterial::PutOnFigures(); });
    struct AtStart {
        explicit AtStart(std::function<void()> work);
    };

private:
    void OpenWindow() const;
    void ApplyOptions() const;
    void PlayFrames() const;

    static inline std::optional<engine::Language> s_Language;
    static inline bool s_HasOwnWindow = true, s_HasDuels = false, s_IsSecond = false;
    static inline std::string s_Server;
    const engine::Options& m_Options;
    char** m_Words;
};

}  // namespace boot
