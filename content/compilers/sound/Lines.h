#pragma once

#include <functional>
#include <string>

namespace sounds {

/// Hands over the lines of a file that aren't empty, without the blanks at their ends and without comments: these begin
/// with # at the margin or between spaces; f# is a note. Whatever `read` throws then says where it was. Throws `Error`
/// when there is no such file.
void ReadLines(const std::string& path, const std::function<void(const std::string& line)>& read);

}  // namespace sounds
