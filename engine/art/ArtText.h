#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// One line of a text file of drawings, poses or figures, cut into words. Empty lines and those that begin with "#"
/// never get here.
struct ArtLine {
    std::string_view text;  ///< without blanks at both ends
    std::vector<std::string_view> words;

    /// Throws `Error` when there are fewer words or the word is no number.
    float Number(std::size_t word) const;
    std::string Word(std::size_t word) const;
    /// All after that many words.
    std::string_view After(std::size_t words) const;
};

/// Hands over each line. An error thrown by `read` gets "file:line: " in front of it.
void ReadArtLines(std::string_view file, std::string_view text, const std::function<void(const ArtLine&)>& read);

}  // namespace engine
