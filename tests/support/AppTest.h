#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Application.h"
#include "engine/core/Log.h"

namespace tests {

/// A test with a running program of its own, which has no window and no time but its frames.
class AppTest : public testing::Test {
protected:
    void Frames(int count) {
        while (count-- > 0) app.Frame();
    }
    /// False when it hasn't come true after a minute of the game's time.
    bool Until(const std::function<bool()>& condition) { return app.FrameUntil(condition, 60 * 60); }

    engine::Application app{{}};
    std::vector<std::string> errors;  ///< in the log

private:
    std::shared_ptr<void> m_Listening =
        engine::Log::Listen([this](engine::LogChannel channel, const std::string& text) {
            if (channel == engine::LogChannel::Error) errors.push_back(text);
        });
};

}  // namespace tests
