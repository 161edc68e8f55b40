#pragma once

#include <string>

namespace engine {

/// What is left when the program ends against its will: `crash.txt` with the reason, the calls that led there and the
/// last lines of the log, and one line on the terminal that says where it lies. It stays on this device.
class CrashReport {
public:
    /// From now on, for signals and for exceptions that nobody catches, which end the program with exit code 1.
    /// Call it once. The report of an earlier crash stays until the next one.
    static void Install(const std::string& folder);
};

}  // namespace engine
