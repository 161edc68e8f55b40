/*
 * Cuts a text into trimmed lines and words and hands them to a callback one at a time. Words and
 * lines are views, so the text must outlive their use.
 */
#include "engine/art/ArtText.h"

#include <fmt/format.h>

#include "engine/core/Error.h"
#include "engine/data/Text.h"

namespace engine {

std::string ArtLine::Word(std::size_t word) const {
    if (word >= words.size())
        throw Error(fmt::format("The line has {} words, at least {} are needed", words.size(), word + 1));
    return std::string(words[word]);
}

float ArtLine::Number(std::size_t word) const {
    const std::string digits = Word(word);
    const auto value = ReadNumber<float>(digits);
    if (!value) throw Error(fmt::format("\"{}\" is no number", digits));
    return *value;
}

std::string_view ArtLine::After(std::size_t count) const {
    if (count >= words.size()) return {};
    // Works only because the words are views into `text`: the distance between the two pointers is
    // the offset.
    return text.substr(words[count].data() - text.data());
}

void ReadArtLines(std::string_view file, std::string_view text, const std::function<void(const ArtLine&)>& read) {
    // Skipped lines count too, so the number matches the file.
    for (int number = 1; !text.empty(); ++number) {
        const std::size_t end = std::min(text.find('\n'), text.size());
        const std::string_view line = Trimmed(text.substr(0, end));
        // A last line without a line break ends at the text's size, and one more would overshoot.
        text.remove_prefix(std::min(end + 1, text.size()));
        if (line.empty() || line[0] == '#') continue;
        try {
            read({line, Split(line)});
        } catch (const Error& why) {
            throw Error(fmt::format("{}:{}: {}", file, number, why.what()));
        }
    }
}

}  // namespace engine
