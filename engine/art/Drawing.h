#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/Palette.h"
#include "engine/art/Path.h"

namespace engine {

/// A picture as a short list of shapes whose colours are names: a puppet's head, an icon, the hills behind the stage.
///
/// In a file it is "part NAME" and its lines, painted from top to bottom. y grows downwards, 0 0 is the point the part
/// hangs from (puppets) or its middle (icons):
///
///     paint! PATH     a shape with the ink outline; these also make the paper rim
///     .paint PATH     painted over the shape before it, but under its outline: shades and patches
///     paint PATH      without an outline
///     ~W paint PATH   a line of the width W with round ends
///     eye X Y         an eye; a hurt figure has a cross there. eyeg glows, eyem is seen only when hurt
struct Drawing {
    struct Line {
        enum class Kind { Shape, Shade, Flat, Stroke, Eye, GlowingEye, HurtEye };
        Kind kind = Kind::Flat;
        std::string colour;
        Path path;  ///< of an eye only the extent
        float width = 0;
        Vector2 eye;
    };

    std::string name;
    std::vector<std::string> flags;  ///< further words of its first line: how a weapon is held
    std::vector<Line> lines;

    /// What it covers with all outlines, in its own units.
    Rect Extent() const;
    /// The colour names it uses.
    void VisitColours(const std::function<void(std::string_view)>& visitor) const;

    static constexpr float Outline = 5;  ///< width of the ink line
    static constexpr float Rim = 8;      ///< the paper beyond the ink line
};

/// What a file of drawings holds: the drawings and, from "colours NAME name=#RRGGBB …" lines, palettes.
struct DrawingFile {
    std::vector<Drawing> drawings;
    std::vector<std::pair<std::string, Palette>> palettes;

    /// Throws `Error` with file and line.
    static DrawingFile Read(std::string_view file, std::string_view text);
};

}  // namespace engine
