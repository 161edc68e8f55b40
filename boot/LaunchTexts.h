#pragma once

#include <map>
#include <string>

#include <fmt/format.h>

#include "engine/core/Value.h"
#include "engine/data/Record.h"

namespace boot {

/// What the launch says, before there are any tables with texts. The code has it in Chinese, "Settings/LaunchTexts" in
/// the other languages.
struct LaunchTexts : engine::Shared {
    using Texts = std::map<std::string, std::string>;
    RECORD(LaunchTexts);
    FIELD(Texts, English);

    /// In the language in use, with these values in place of each "{}".
    template <class... T>
    static std::string Say(const std::string& chinese, const T&... values) {
        return fmt::format(fmt::runtime(InLanguage(chinese)), values...);
    }

private:
    static const std::string& InLanguage(const std::string& chinese);
};

}  // namespace boot
