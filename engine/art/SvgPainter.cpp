/*
 * Turns drawings into SVG elements that pile up in one body, in the order of the calls, which is
 * also their order from back to front. `Enter` and `Leave` put groups around what is painted
 * between them, and `Document` wraps the body into a whole picture without emptying it. A dry
 * painter goes through the same steps and palette lookups but leaves the body as it is.
 */
#include "engine/art/SvgPainter.h"

#include <fmt/format.h>

#include <cmath>
#include <iterator>

namespace engine {
namespace {

using Kind = Drawing::Line::Kind;

}  // namespace

template <class... Args>
void SvgPainter::Write(std::string_view format, const Args&... args) {
    // The arguments are worked out before this test, so a colour the palette lacks is noticed in a
    // dry run too.
    if (!isDry) fmt::vformat_to(std::back_inserter(m_Body), format, fmt::make_format_args(args...));
}

void SvgPainter::PaintEye(const Drawing::Line& line, const Palette& palette) {
    const auto [x, y] = line.eye;
    // The cross replaces both kinds of eye. For an eye at 10 20 it runs from 4 14 to 16 26 and
    // from 16 14 to 4 26.
    if (hurt) {
        Write(
            R"(<path d="M{0:g} {1:g}L{2:g} {3:g}M{2:g} {1:g}L{0:g} {3:g}" fill="none" stroke="{4}" stroke-width="4.5" stroke-linecap="round"/>)",
            x - 6, y - 6, x + 6, y + 6, palette.Get(line.kind == Kind::Eye ? "ink" : "glow"));
    } else if (line.kind == Kind::Eye) {
        Write(
            R"(<ellipse cx="{:g}" cy="{:g}" rx="5.5" ry="8" fill="{}"/><circle cx="{:g}" cy="{:g}" r="2.2" fill="{}"/>)",
            x, y, palette.Get("ink"), x + 2, y - 3, palette.Get("white"));
    } else if (line.kind == Kind::GlowingEye) {
        Write(R"(<ellipse cx="{:g}" cy="{:g}" rx="4.5" ry="6" fill="{}"/>)", x, y, palette.Get("glow"));
    }
}

void SvgPainter::Paint(const Drawing& drawing, const Palette& palette) {
    // Shades would cover the inner half of an outline drawn before them. Shape, shade, shade,
    // stroke therefore comes out as three fills, the shape's outline, then the stroke.
    const Path* outlined = nullptr;  // the shape whose outline waits for its shades
    const auto finish = [&] {
        if (!outlined) return;
        Write(R"(<path d="{}" fill="none" stroke="{}" stroke-width="{:g}" stroke-linejoin="round"/>)", outlined->svg,
              palette.Get("ink"), Drawing::Outline * lines);
        outlined = nullptr;
    };
    bool hidden = false;  // shades of a shape that is left out
    for (const Drawing::Line& line : drawing.lines) {
        if (line.kind == Kind::Shade && hidden) continue;
        if (line.kind != Kind::Shade) finish();
        hidden = false;
        if (line.colour.empty()) {
            PaintEye(line, palette);
            continue;
        }
        const std::string& colour = palette.Get(line.colour);
        if (colour == "none") {
            // Only a left-out shape hides the shades after it; a shade that is "none" itself
            // leaves its neighbours and the waiting outline alone.
            hidden = line.kind == Kind::Shape;
        } else if (line.kind == Kind::Stroke) {
            Write(
                R"(<path d="{}" fill="none" stroke="{}" stroke-width="{:g}" stroke-linecap="round" stroke-linejoin="round"/>)",
                line.path.svg, colour, line.width * lines);
        } else {
            Write(R"(<path d="{}" fill="{}"/>)", line.path.svg, colour);
            if (line.kind == Kind::Shape) outlined = &line.path;
        }
    }
    finish();
}

void SvgPainter::PaintRim(const Drawing& drawing, const Palette& palette, std::string_view colour, float rim) {
    for (const Drawing::Line& line : drawing.lines) {
        if (line.kind != Kind::Shape || palette.Get(line.colour) == "none") continue;
        // A stroke lies half outside its path, so the rim counts twice to stand out by its full
        // width beyond the outline.
        Write(R"(<path d="{0}" fill="{1}" stroke="{1}" stroke-width="{2:g}" stroke-linejoin="round"/>)", line.path.svg,
              colour, (Drawing::Outline + 2 * rim) * lines);
    }
}

void SvgPainter::Enter(Vector2 place, float turn, Vector2 scale) {
    // SVG applies these from right to left: scale, turn, move. With place 10 0, turn 90 and scale
    // 2 1, the point 3 0 becomes 6 0, then 0 6, then 10 6.
    Write(R"(<g transform="translate({:g} {:g}))", place.x, place.y);
    if (turn != 0) Write(" rotate({:g})", turn);
    if (!(scale == Vector2{1, 1})) Write(" scale({:g} {:g})", scale.x, scale.y);
    Raw(R"(">)");
}

void SvgPainter::Leave() {
    Raw("</g>");
}

std::string SvgPainter::Document(const Rect& area, float density) const {
    // The 0.01 keeps rounding noise from adding a pixel: 100.004 stays 100, 100.5 becomes 101. The
    // view box is worked back from whole pixels, so the scale stays exactly `density`.
    const float width = std::max(1.0f, std::ceil(area.width * density - 0.01f)),
                height = std::max(1.0f, std::ceil(area.height * density - 0.01f));
    return fmt::format(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="{:g}" height="{:g}" viewBox="{:g} {:g} {:g} {:g}">{}</svg>)",
        width, height, area.x, area.y, width / density, height / density, m_Body);
}

}  // namespace engine
