#include "engine/art/ArtText.h"

#include <fmt/format.h>

#include <charconv>

#include "engine/core/Error.h"

namespace engine {

std::string ArtLine::Word(std::size_t word) const {
    if (word >= words.size())
        throw Error(fmt::format("The line has {} words, at least {} are needed", words.size(), word + 1));
    return std::string(words[word]);
}

float ArtLine::Number(std::size_t word) const {
    const std::string digits = Word(word);
    const char* begin = digits.data() + (digits.front() == '+' ? 1 : 0);
    float value = 0;
    const auto [end, problem] = std::from_chars(begin, digits.data() + digits.size(), value);
    if (problem != std::errc() || end != digits.data() + digits.size())
        throw Error(fmt::format("\"{}\" is no number", digits));
    return value;
}

std::string_view ArtLine::After(std::size_t count) const {
    if (count >= words.size()) return {};
    return text.substr(words[count].data() - text.data());
}

void ReadArtLines(std::string_view file, std::string_view text, const std::function<void(const ArtLine&)>& read) {
    constexpr std::string_view blanks = " \t\r";
    for (int number = 1; !text.empty(); ++number) {
        const std::size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));

        const std::size_t first = line.find_first_not_of(blanks);
        if (first == std::string_view::npos || line[first] == '#') continue;
        line = line.substr(first, line.find_last_not_of(blanks) + 1 - first);

        ArtLine words{line, {}};
        for (std::string_view rest = line; !rest.empty();) {
            const std::size_t stop = std::min(rest.find_first_of(blanks), rest.size());
            words.words.push_back(rest.substr(0, stop));
            rest.remove_prefix(std::min(rest.find_first_not_of(blanks, stop), rest.size()));
        }
        try {
            read(words);
        } catch (const Error& why) {
            throw Error(fmt::format("{}:{}: {}", file, number, why.what()));
        }
    }
}

}  // namespace engine
