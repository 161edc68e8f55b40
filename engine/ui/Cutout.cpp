#include "engine/ui/Cutout.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/scene/Object.h"
#include "engine/ui/Sheets.h"

namespace engine {

namespace {

std::string Inked(const std::string& points, const std::string& fill, float line = 5) {
    return fmt::format(R"(<path d="{}" fill="{}" stroke="{}" stroke-width="{}" stroke-linejoin="round"/>)", points,
                       fill, Rgb(Ink), line);
}

std::string Valance(float w, float h, const std::string& face, const std::string& second) {
    const int scallops = std::max(1, static_cast<int>(std::lround(w / 80)));
    const float step = w / scallops;
    std::string edge = fmt::format("M0 -9L{} -9L{} {}", w, w, h);
    for (int i = 1; i <= scallops; ++i) edge += fmt::format("A{} 20 0 0 1 {} {}", step / 2, w - i * step, h);
    return fmt::format(R"svg(<path d="{0}Z" transform="translate(0 10)" fill="{1}" opacity=".3"/>)svg", edge,
                       Rgb(Ink)) +
           Inked(edge + "Z", second) +
           fmt::format(R"(<path d="M-9 -9L{0} -9L{0} {1}L-9 {1}Z" fill="{2}"/>)", w + 9, h - 4, face) +
           fmt::format(R"(<path d="M0 {0}L{1} {0}" stroke="#F2B33D" stroke-width="4"/>)", h - 4, w);
}

std::string Ribbon(float w, float h, const std::string& face, const std::string& second) {
    const auto tail = [&](float from, float to, float way) {
        return Inked(
            fmt::format("M{0} 14L{1} 14L{2} {3}L{1} {4}L{0} {4}Z", from, to, to - way * 18, h / 2 + 14, h + 14),
            second);
    };
    return tail(30, -44, -1) + tail(w - 30, w + 44, 1) +
           fmt::format(R"(<rect width="{}" height="{}" rx="8" fill="{}" stroke="{}" stroke-width="5"/>)", w, h, face,
                       Rgb(Ink));
}

/// The root has no line, so that it opens into its board.
std::string Tail(float w, float h, Vector2 tip, const std::string& face) {
    const float x = tip.x * w, y = (1 - tip.y) * h;
    const bool sideways = tip.x <= 0 || tip.x >= 1;
    if (sideways) {
        const float root = tip.x <= 0 ? w : 0, in = tip.x <= 0 ? 6.0f : -6.0f;
        return Inked(fmt::format("M{0} 0L{1} {2}L{0} {3}", root, x, y, h), face) +
               fmt::format(R"(<path d="M{0} 2L{0} {1}L{2} {3}L{2} 0Z" fill="{4}"/>)", root - in / 2, h - 2, root + in,
                           h, face);
    }
    const float root = tip.y <= 0 ? 0 : h, in = tip.y <= 0 ? -6.0f : 6.0f;
    return Inked(fmt::format("M0 {0}L{1} {2}L{3} {0}", root, x, y, w), face) +
           fmt::format(R"(<path d="M2 {0}L{1} {0}L{2} {3}L0 {3}Z" fill="{4}"/>)", root - in / 2, w - 2, w, root + in,
                       face);
}

std::string Tag(float w, float h, const std::string& face) {
    const float x = w / 52, y = h / 52;
    return Inked(fmt::format("M0 0L{0} 0L{0} {1}L{2} {3}L0 {1}Z", w, h, w / 2, h * 0.7f), face) +
           fmt::format(
               R"(<path d="M{} {}L{} {}L{} {}" fill="none" stroke="{}" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>)",
               14 * x, 19 * y, 23 * x, 28 * y, 39 * x, 9 * y, Rgb(Ink));
}

}  // namespace

std::shared_ptr<Sprite> Cutout::Sheet(Vector2 size, Rect& around) const {
    const float w = size.x, h = size.y;
    // Left, top, right and bottom of what hangs out of the element.
    float left = 6, top = 6, right = 6, bottom = 6;
    if (shape == Shape::Valance) left = right = top = 0, bottom = 34;
    if (shape == Shape::Ribbon) left = right = 50, bottom = 20;
    around = {-left, -bottom, w + left + right, h + top + bottom};

    const std::string face = Rgb(color), other = Rgb(second);
    const std::string key =
        fmt::format("{} {}x{} {} {} {} {}", static_cast<int>(shape), w, h, face, other, tip.x, tip.y);
    static Sheets sheets(32);
    auto& sprite = sheets[key];
    if (sprite) return sprite;
    std::string body;
    switch (shape) {
        case Shape::Valance:
            body = Valance(w, h, face, other);
            break;
        case Shape::Ribbon:
            body = Ribbon(w, h, face, other);
            break;
        case Shape::Tail:
            body = Tail(w, h, tip, face);
            break;
        case Shape::Tag:
            body = Tag(w, h, face);
            break;
        case Shape::Rule:
            body = fmt::format(
                R"(<path d="M2 {0}L{1} {0}" stroke="{2}" stroke-width="4" stroke-dasharray="2 10" stroke-linecap="round"/>)",
                h / 2, w - 2, face);
            break;
        default:
            break;
    }
    const std::string svg = fmt::format(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{1}" viewBox="{2} {3} {0} {1}">{4}</svg>)",
        around.width, around.height, -left, -top, body);
    const float density = w > 1000 ? 1 : 2;
    return sprite = std::make_shared<Sprite>("cutout", Texture::Decode(svg, "cutout " + key, density));
}

void Cutout::DrawGround(DrawList& list) const {
    const Affine world = Place();
    const Rect& area = Area().Local();
    list.Box(world, area, Looks());
    std::vector<Vertex> corners;
    std::vector<std::uint32_t> triangles;
    const auto add = [&](std::initializer_list<Vector2> outline) {
        const auto first = static_cast<std::uint32_t>(corners.size());
        for (const Vector2 p : outline) corners.push_back({p, {}, {}});
        for (auto i = first + 2; i < corners.size(); ++i) triangles.insert(triangles.end(), {first, i - 1, i});
    };
    if (shape == Shape::Rays) {
        constexpr int rays = 16;
        const float reach = area.Size().Length();
        for (int i = 0; i < rays; ++i) {
            const float from = 2 * Pi * i / rays, to = from + Pi / rays;
            const Vector2 middle = area.Centre();
            add({middle, middle + Vector2{std::cos(from), std::sin(from)} * reach,
                 middle + Vector2{std::cos(to), std::sin(to)} * reach});
        }
    } else {
        constexpr float step = 110, wide = 37;
        for (float x = area.x - area.height; x < area.x + area.width; x += step) {
            const Vector2 low{x, area.y}, high{x + area.height, area.y + area.height}, across{wide, 0};
            add({low, high, high + across, low + across});
        }
    }
    Look look = Looks();
    look.tint = second.WithOpacity(second.a * look.tint.a);
    list.Clip(world, area);
    list.Mesh(world, corners, triangles, Texture::White(), look);
    list.Unclip();
}

void Cutout::Draw(DrawList& list) {
    if (Area().Local().IsEmpty()) return;
    if (IsGround()) return DrawGround(list);
    const Rect& area = Area().Local();
    const Vector2 size{std::max(std::round(area.width), 1.0f), std::max(std::round(area.height), 1.0f)};
    // While one grows or shrinks, its picture is stretched, and made anew only before that shows: each takes time.
    const std::int64_t frame = Application::The().Clock().Frame();
    const bool rests = frame - m_Changed > 5;
    if (std::exchange(m_Size, size) != size) m_Changed = frame;
    const auto isNear = [](float a, float b) { return a < 1.25f * b && b < 1.25f * a; };
    if (rests || !isNear(size.x, m_Cut.x) || !isNear(size.y, m_Cut.y)) m_Cut = size;

    Rect around;
    const auto sprite = Sheet(m_Cut, around);
    const float x = size.x / m_Cut.x, y = size.y / m_Cut.y;
    Look look = Looks();
    look.tint = Color{1, 1, 1, look.tint.a};
    list.Picture(Place(), {area.x + around.x * x, area.y + around.y * y, around.width * x, around.height * y}, *sprite,
                 look);
}

void Cutout::CopyTo(engine::Object& other) const {
    auto& copy = other.Add<Cutout>();
    CopyBasics(copy);
    copy.shape = shape;
    copy.tip = tip;
    copy.second = second;
}

}  // namespace engine
