#include "engine/core/Options.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

#include <fmt/format.h>

#include "engine/core/Error.h"

namespace engine {

namespace {

template <class T>
bool IsNumber(std::string_view word, T& number) {
    const char* end = word.data() + word.size();
    const auto [stop, error] = std::from_chars(word.data(), end, number);
    return error == std::errc() && stop == end;
}

}  // namespace

CommandLine::Entry::Entry(CommandLine* line, std::string form, std::string purpose) : purpose(std::move(purpose)) {
    const std::size_t space = form.find(' ');
    name = form.substr(0, space);
    if (space != std::string::npos) example = form.substr(space + 1);
    line->m_Entries.push_back(this);
}

void CommandLine::Entry::Read(const std::string&, bool& value) const {
    value = true;
}

void CommandLine::Entry::Read(const std::string& word, std::uint64_t& value) const {
    if (!IsNumber(word, value)) throw Error(fmt::format("{} needs a whole number, not \"{}\"", name, word));
}

void CommandLine::Entry::Read(const std::string& word, std::string& value) const {
    const bool isChoice = example.find('|') != std::string::npos;
    if (isChoice &&
        (word.find('|') != std::string::npos || ("|" + example + "|").find("|" + word + "|") == std::string::npos))
        throw Error(fmt::format("{} needs one of {}, not \"{}\"", name, example, word));
    value = word;
}

void CommandLine::Entry::Read(const std::string& word, PixelSize& value) const {
    const std::size_t cross = word.find('x');
    PixelSize size;
    if (cross == std::string::npos || !IsNumber(std::string_view(word).substr(0, cross), size.width) ||
        !IsNumber(std::string_view(word).substr(cross + 1), size.height) || size.width < 1 || size.height < 1)
        throw Error(fmt::format("{} needs a size such as 1920x1080, not \"{}\"", name, word));
    value = size;
}

void CommandLine::Read(const std::vector<std::string>& words) {
    for (std::size_t at = 0; at < words.size(); ++at) {
        Entry* found = nullptr;
        for (Entry* entry : m_Entries) {
            if (entry->name == words[at]) found = entry;
        }
        if (!found) throw Error(fmt::format("There is no option \"{}\"; --help lists them", words[at]));
        if (found->example.empty()) {
            found->Take("");
        } else if (++at < words.size()) {
            found->Take(words[at]);
        } else {
            throw Error(fmt::format("{} needs a value: {} {}", found->name, found->name, found->example));
        }
    }
}

std::optional<int> CommandLine::Read(int count, const char* const* words) {
    const std::vector<std::string> behindName(words + (count > 0), words + count);
    try {
        Read(behindName);
    } catch (const Error& why) {
        fmt::print(stderr, "{}\n", why.what());
        return 2;
    }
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
