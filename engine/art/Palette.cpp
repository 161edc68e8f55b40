#include "engine/art/Palette.h"

#include <fmt/format.h>

#include "engine/core/Error.h"
#include "engine/math/Color.h"

namespace engine {

void Palette::Set(std::string_view name, std::string_view colour) {
    if (colour != "none" && (colour.size() != 7 || colour[0] != '#' || !Color::Parse(colour))) {
        throw Error(fmt::format("\"{}\" is no colour for \"{}\" (#RRGGBB or none)", colour, name));
    }
    m_Colours.insert_or_assign(std::string(name), std::string(colour));
}

void Palette::Set(std::string_view assignment) {
    const std::size_t sign = assignment.find('=');
    if (sign == std::string_view::npos || sign == 0) {
        throw Error(fmt::format("\"{}\" does not name a colour as name=#RRGGBB", assignment));
    }
    Set(assignment.substr(0, sign), assignment.substr(sign + 1));
}

Palette Palette::With(const Palette& changes) const {
    Palette both = changes;
    both.m_Colours.insert(m_Colours.begin(), m_Colours.end());
    return both;
}

const std::string& Palette::Get(std::string_view name) const {
    const auto found = m_Colours.find(name);
    if (found == m_Colours.end()) throw Error(fmt::format("The colour \"{}\" is missing", name));
    return found->second;
}

}  // namespace engine
