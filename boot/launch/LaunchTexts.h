#pragma once

#include <map>
#include <string>
#include <vector>

#include <fmt/format.h>

#include "engine/core/Value.h"
#include "engine/data/Record.h"
#include "engine/net/HttpClient.h"

namespace boot {

/// What the launch says, before there are any tables with texts. The code has it in Chinese, "Settings/LaunchTexts" in
/// the other languages.
struct LaunchTexts : engine::Shared {
    using Texts = std::map<std::string, std::string>;
    RECORD(LaunchTexts);
    FIELD(Texts, English);
    /// Lines for the player to read while he waits.
    FIELD(std::vector<std::string>, Advice);

    /// In the language in use, with these values in place of each "{}".
    template <class... T>
    static std::string Say(const std::string& chinese, const T&... values) {
        return fmt::format(fmt::runtime(InLanguage(chinese)), values...);
    }
    /// What the player is told of a request that failed: one sentence, whatever the server sent. The log has the rest.
    static std::string Tell(engine::HttpOutcome failure);
    /// One of the lines, by chance; empty when there are none.
    static std::string AnyAdvice();

private:
    static const std::string& InLanguage(const std::string& chinese);
};

}  // namespace boot
