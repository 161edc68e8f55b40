/*
 * Turns the words of a command line into typed option values. Each option enters itself into its
 * CommandLine's list while it is constructed; Read then finds the entry by name and calls its
 * Take, which picks the Read overload for its type. Those overloads throw Error on a bad value,
 * and the Read that takes a count turns that into a line on stderr and exit code 2.
 */
#include "engine/core/Options.h"

#include <algorithm>
#include <cstdio>

#include <fmt/format.h>

#include "engine/core/Error.h"
#include "engine/data/Text.h"
#include "engine/net/Address.h"

namespace engine {

CommandLine::Entry::Entry(CommandLine* line, std::string form, std::string purpose) : purpose(std::move(purpose)) {
    // "--frames N" gives the name "--frames" and the example "N". Without a space the whole form
    // is the name, and the empty example marks an option that takes no value.
    const std::size_t space = form.find(' ');
    name = form.substr(0, space);
    if (space != std::string::npos) example = form.substr(space + 1);
    line->m_Entries.push_back(this);
}

void CommandLine::Entry::Read(const std::string&, bool& value) const {
    value = true;
}

void CommandLine::Entry::Read(const std::string& word, std::uint64_t& value) const {
    const auto number = ReadNumber<std::uint64_t>(word);
    if (!number) throw Error(fmt::format("{} needs a whole number, not \"{}\"", name, word));
    value = *number;
}

void CommandLine::Entry::Read(const std::string& word, std::string& value) const {
    // The bars around both sides allow whole choices only: for "en|zh", the word "e" is sought as
    // "|e|" in "|en|zh|" and not found. A word with a bar of its own is refused first, or "en|zh"
    // itself would match.
    const bool isChoice = example.find('|') != std::string::npos;
    if (isChoice &&
        (word.find('|') != std::string::npos || ("|" + example + "|").find("|" + word + "|") == std::string::npos))
        throw Error(fmt::format("{} needs one of {}, not \"{}\"", name, example, word));
    if (example == "ADDRESS" && !IsSafeAddress(word))
        throw Error(fmt::format("{} needs https://…, or http://… on this machine, not \"{}\"", name, word));
    value = word;
}

void CommandLine::Entry::Read(const std::string& word, PixelSize& value) const {
    // Without an 'x' this is the word's length, so the height is read from empty text. The second
    // min keeps substr from starting past the end, where it would throw.
    const std::size_t cross = std::min(word.find('x'), word.size());
    const auto width = ReadNumber<int>(word.substr(0, cross));
    const auto height = ReadNumber<int>(word.substr(std::min(cross + 1, word.size())));
    if (width.value_or(0) < 1 || height.value_or(0) < 1)
        throw Error(fmt::format("{} needs a size such as 1920x1080, not \"{}\"", name, word));
    value = {*width, *height};
}

void CommandLine::Read(const std::vector<std::string>& words) {
    for (std::size_t at = 0; at < words.size(); ++at) {
        Entry* found = nullptr;
        for (Entry* entry : m_Entries) {
            if (entry->name == words[at]) found = entry;
        }
        if (!found) throw Error(fmt::format("There is no option \"{}\"; --help lists them", words[at]));
        if (found->example.empty()) {
            // Takes no value, so the next word is read as an option again.
            found->Take("");
        } else if (++at < words.size()) {
            found->Take(words[at]);
        } else {
            throw Error(fmt::format("{} needs a value: {} {}", found->name, found->name, found->example));
        }
    }
}

std::optional<int> CommandLine::Read(int count, const char* const* words) {
    // Skips the program's name, if there is one; a count of 0 gives an empty list.
    const std::vector<std::string> behindName(words + (count > 0), words + count);
    try {
        Read(behindName);
    } catch (const Error& why) {
        fmt::print(stderr, "{}\n", why.what());
        return 2;
    }
    // Looked for only after all words were read, so a wrong word returns 2 even beside --help.
    if (std::find(behindName.begin(), behindName.end(), "--help") == behindName.end()) return std::nullopt;
    fmt::print("{}", Help());
    return 0;
}

std::string CommandLine::Help() const {
    std::string text;
    for (const Entry* entry : m_Entries)
        text += fmt::format("  {:<26}{}\n", entry->name + " " + entry->example, entry->purpose);
    return text;
}

}  // namespace engine
