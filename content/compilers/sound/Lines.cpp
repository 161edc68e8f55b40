#include "content/compilers/sound/Lines.h"

#include <fstream>

#include <fmt/format.h>

#include "engine/core/Error.h"

namespace sounds {

using engine::Error;

namespace {

std::string WithoutComment(const std::string& line) {
    for (std::size_t at = line.find('#'); at != std::string::npos; at = line.find('#', at + 1)) {
        const bool before = at == 0 || line[at - 1] == ' ', after = at + 1 == line.size() || line[at + 1] == ' ';
        if (before && after) return line.substr(0, at);
    }
    return line;
}

}  // namespace

void ReadLines(const std::string& path, const std::function<void(const std::string& line)>& read) {
    std::ifstream file(path);
    if (!file) throw Error("Can't read " + path);
    int number = 0;
    for (std::string line; std::getline(file, line);) {
        ++number;
        line = WithoutComment(line);
        line.resize(line.find_last_not_of(" \t\r") + 1);
        if (line.empty()) continue;
        try {
            read(line);
        } catch (const std::exception& why) {
            throw Error(fmt::format("{}:{}: {}", path, number, why.what()));
        }
    }
}

}  // namespace sounds
