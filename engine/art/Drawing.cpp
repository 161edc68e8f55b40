#include "engine/art/Drawing.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/art/ArtText.h"
#include "engine/core/Error.h"

namespace engine {
namespace {

using Kind = Drawing::Line::Kind;

bool IsColourName(std::string_view name) {
    return !name.empty() && std::all_of(name.begin(), name.end(),
                                        [](char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9'); });
}

Drawing::Line ReadShape(const ArtLine& words) {
    Drawing::Line line;
    const std::string key = words.Word(0);
    if (key == "eye" || key == "eyeg" || key == "eyem") {
        if (words.words.size() != 3) throw Error("An eye is written as its place: x y");
        line.kind = key == "eye" ? Kind::Eye : key == "eyeg" ? Kind::GlowingEye : Kind::HurtEye;
        line.eye = {words.Number(1), words.Number(2)};
        line.path.extent = Rect::Around(line.eye, {16, 16});
        return line;
    }

    std::size_t pathAt = 1;
    if (key.front() == '~') {
        const ArtLine width{std::string_view(key).substr(1), {std::string_view(key).substr(1)}};
        line.kind = Kind::Stroke;
        line.width = key.size() > 1 ? width.Number(0) : 0;
        if (line.width <= 0) throw Error("A line needs a width above 0");
        line.colour = words.Word(1);
        pathAt = 2;
    } else if (key.front() == '.') {
        line.kind = Kind::Shade;
        line.colour = key.substr(1);
    } else if (key.back() == '!') {
        line.kind = Kind::Shape;
        line.colour = key.substr(0, key.size() - 1);
    } else {
        line.colour = key;
    }
    if (!IsColourName(line.colour)) throw Error(fmt::format("\"{}\" is no name of a colour", line.colour));
    line.path = Path::Parse(words.After(pathAt));
    return line;
}

}  // namespace

Rect Drawing::Extent() const {
    Rect all;
    for (const Line& line : lines) {
        const float width = line.kind == Kind::Shape ? Outline : line.width;
        all = Union(all, line.path.extent.Inset(-width / 2));
    }
    return all;
}

void Drawing::VisitColours(const std::function<void(std::string_view)>& visitor) const {
    for (const Line& line : lines) {
        if (!line.colour.empty()) visitor(line.colour);
    }
}

DrawingFile DrawingFile::Read(std::string_view file, std::string_view text) {
    DrawingFile all;
    ReadArtLines(file, text, [&](const ArtLine& words) {
        if (words.words[0] == "colours") {
            Palette palette;
            for (std::size_t i = 2; i < words.words.size(); ++i) palette.Set(words.words[i]);
            all.palettes.emplace_back(words.Word(1), std::move(palette));
        } else if (words.words[0] == "part") {
            Drawing drawing;
            drawing.name = words.Word(1);
            for (std::size_t i = 2; i < words.words.size(); ++i) drawing.flags.emplace_back(words.words[i]);
            all.drawings.push_back(std::move(drawing));
        } else if (all.drawings.empty()) {
            throw Error("A shape needs a line \"part NAME\" before it");
        } else {
            Drawing& drawing = all.drawings.back();
            Drawing::Line line = ReadShape(words);
            if (line.kind == Kind::Shade && (drawing.lines.empty() || (drawing.lines.back().kind != Kind::Shape &&
                                                                       drawing.lines.back().kind != Kind::Shade))) {
                throw Error("A shade needs a shape with an outline right before it");
            }
            drawing.lines.push_back(std::move(line));
        }
    });
    return all;
}

}  // namespace engine
