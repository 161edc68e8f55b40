#pragma once

#include <string>
#include <vector>

#include "engine/core/Log.h"

namespace tests {

/// While it lives, what is logged from that level on comes into a list, and nothing is printed.
class Logged {
public:
    explicit Logged(std::vector<std::string>& lines, engine::LogLevel least = engine::LogLevel::Warning) {
        engine::Log::SetSink([&lines, least](engine::LogLevel level, const std::string& line) {
            if (level >= least) lines.push_back(line);
        });
    }
    ~Logged() { engine::Log::SetSink({}); }
    Logged(const Logged&) = delete;
};

}  // namespace tests
