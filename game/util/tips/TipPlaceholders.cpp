/*
 * Finds the words in braces in a text and puts what a callback supplies in their place. One scan
 * records each word with its kind of braces and its position, a second step keeps those that carry
 * a buff number or a known name, and Replace stitches the text together by the recorded positions.
 * Fill works apart from this, on "{0}" and doubled braces.
 */
#include "game/util/tips/TipPlaceholders.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/data/Text.h"
#include "runtime/util/StringUtils.h"

namespace game::InteractableTipHandle {

using runtime::StringUtils;

EInteractableTipType Into(std::string_view word) {
    using enum EInteractableTipType;
    constexpr std::pair<std::string_view, EInteractableTipType> Words[] = {
        {"trigger", Trigger},      {"buff", Buff}, {"skill", Skill},      {"effects", Effects},
        {"attribute", Attributes}, {"card", Card}, {"duration", Duration}};
    std::string plain(engine::Trimmed(word));
    // Only A to Z are lowered, so "Trigger" matches too.
    for (char& c : plain) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
    for (const auto& [known, type] : Words) {
        if (plain == known) return type;
    }
    return None;
}

// "buff2" leaves 2 and gives 1; "buff" leaves no number, counts as 0 and gives -1, as do 0 and
// negative numbers.
int HandleBuffStrIndex(std::string_view word) {
    const std::string digits = StringUtils::Replace(word, "buff", "");
    const int number = engine::ReadNumber<int>(engine::Trimmed(digits)).value_or(0);
    return std::max(number, 0) - 1;
}

std::vector<ExtractorKeyWordData> ExtractorKeyWord(std::string_view descStr) {
    std::vector<ExtractorKeyWordData> found;
    std::string open;  // from the first brace on
    std::size_t start = 0;
    for (std::size_t at = 0; at < descStr.size(); ++at) {
        const char c = descStr[at];
        if (c == '{') {
            // A third brace, or one after a word has begun, starts over: "{a{b}" yields only b.
            if (open.size() >= 2) open.clear();
            if (open.empty()) start = at;
            open += c;
        } else if (!open.empty()) {
            const bool isDouble = open.size() >= 3 && open[1] == '{';
            // A double word ends at the second closing brace in a row; "{{a}}" has length 5,
            // braces included.
            const bool isWhole = c == '}' && (!isDouble || open.back() == '}');
            open += c;
            if (!isWhole) continue;
            found.push_back({StringUtils::Replace(StringUtils::Replace(open, "{", ""), "}", ""),
                             isDouble ? EBraceType::Double : EBraceType::Single, start, open.size()});
            open.clear();
        }
    }
    return found;
}

std::vector<ExtractorEnumData> ExtractorEnum(std::string_view descStr) {
    std::vector<ExtractorEnumData> found;
    for (const ExtractorKeyWordData& word : ExtractorKeyWord(descStr)) {
        const int index = HandleBuffStrIndex(word.KeyWord);
        // The number is tried first; plain "buff" has none and falls to Into. Words of neither
        // kind are dropped, so Replace leaves them standing.
        const EInteractableTipType type = index >= 0 ? EInteractableTipType::BuffNum : Into(word.KeyWord);
        if (type != EInteractableTipType::None) found.push_back({word, type, index});
    }
    return found;
}

std::string Replace(const std::string& descStr, const Replacement& replacement) {
    std::string text;
    std::size_t done = 0;
    bool isWhole = true;
    for (const ExtractorEnumData& placeholder : ExtractorEnum(descStr)) {
        const std::optional<std::string> filled = replacement(placeholder);
        // One refusal rejects the whole text, though the callback is still asked about the rest.
        isWhole = isWhole && filled;
        text += descStr.substr(done, placeholder.StartIndex - done) + filled.value_or("");
        done = placeholder.StartIndex + placeholder.StrLength;
    }
    if (isWhole) return text + descStr.substr(done);
    engine::Log::Write(engine::LogLevel::Error, "提取的数据和替换的数据不一致: " + descStr);
    return descStr;
}

std::string Fill(std::string_view format, std::string_view value) {
    std::string text;
    for (std::size_t at = 0; at < format.size(); ++at) {
        const std::string_view rest = format.substr(at);
        if (rest.starts_with("{0}")) {
            text += value;
            at += 2;
        } else {
            text += format[at];
            // "{{0}}" becomes "{0}", because the pair is taken before "{0}" could match.
            if (rest.starts_with("{{") || rest.starts_with("}}")) ++at;
        }
    }
    return text;
}

}  // namespace game::InteractableTipHandle
