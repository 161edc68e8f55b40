#include "engine/art/Composer.h"

#include <fmt/format.h>

#include <algorithm>

namespace engine {
namespace {

constexpr float ThinnerAbove = 1.8f;  // figures shown larger than that get finer lines

struct Placed {
    const Drawing* drawing;
    const Palette* colours;
    PartPlace at;
    bool isHead;
};

/// The parts of a standing figure from back to front.
std::vector<Placed> PartsOf(const ArtLibrary& art, const PuppetLook& look, const Pose& pose) {
    std::vector<Placed> parts;
    const auto places = PlaceParts(pose);
    const auto add = [&](Slot slot) {
        const WornPart& part = look[KindAt(slot)];
        if (const Drawing* drawing = art.Find(part.drawing)) {
            parts.push_back({drawing, part.colours.get(), places[static_cast<int>(slot)], slot == Slot::Head});
        }
    };
    const bool overArm = art.HoldOf(look) == Hold::Guard;
    for (const Slot slot : {Slot::Back, Slot::RearArm, Slot::FrontLeg, Slot::RearLeg, Slot::Body}) add(slot);
    add(overArm ? Slot::FrontArm : Slot::Weapon);
    add(overArm ? Slot::Weapon : Slot::FrontArm);
    add(Slot::Head);
    add(Slot::Hair);
    return parts;
}

std::string Box(float x, float y, float width, float height, float radius, std::string_view fill,
                std::string_view stroke = "none", float line = 0, float opacity = 1) {
    return fmt::format(
        R"(<rect x="{:g}" y="{:g}" width="{:g}" height="{:g}" rx="{:g}" fill="{}" stroke="{}" stroke-width="{:g}" opacity="{:g}"/>)",
        x, y, width, height, radius, fill, stroke, line, opacity);
}

std::string Shape(std::string_view path, std::string_view fill, std::string_view stroke = "none", float line = 0) {
    return fmt::format(R"(<path d="{}" fill="{}" stroke="{}" stroke-width="{:g}" stroke-linejoin="round"/>)", path,
                       fill, stroke, line);
}

/// The ground of a card's picture. Each race has its own edge, so that it reads without colour too.
std::string Ground(std::string_view race, float left, float right, float y, float bottom) {
    constexpr int waves = 4;
    const float w = (right - left) / waves;
    std::string path = fmt::format("M{:g} {:g}L{:g} {:g}", left, bottom, left, y);
    for (int i = 0; i < waves; ++i) {
        const float a = left + i * w, b = a + w;
        if (race == "cinder")
            path += fmt::format("L{:g} {:g}L{:g} {:g}", a + w / 2, y - 20, b, y);
        else if (race == "bramble")
            path += fmt::format("A{:g} {:g} 0 0 1 {:g} {:g}", w / 2, w / 2.4f, b, y);
        else if (race == "tide")
            path += fmt::format("C{:g} {:g} {:g} {:g} {:g} {:g}", a + w * 0.35f, y - 20, a + w * 0.6f, y + 12, b, y);
        else if (race == "hollow")
            path += fmt::format("L{0:g} {1:g}L{0:g} {2:g}L{3:g} {2:g}L{3:g} {1:g}", a + w / 2, y, y - 13, b);
        else
            path += fmt::format("L{:g} {:g}", b, y);
    }
    return path + fmt::format("L{:g} {:g}Z", right, bottom);
}

constexpr float PictureLeft = 64, PictureRight = 226, PictureTop = 14, PictureBottom = 276;

}  // namespace

void Composer::Figure(SvgPainter& to, const PuppetLook& look, const Pose& pose, const Stand& stand) const {
    const float lines = std::exchange(to.lines, std::min(1.0f, ThinnerAbove / stand.size));
    const auto parts = PartsOf(m_Art, look, pose);
    to.Enter(stand.ground, 0, {(stand.mirrored ? -1 : 1) * stand.size * pose.stretch.x, stand.size * pose.stretch.y});
    if (stand.shadow) {
        to.Raw(fmt::format(R"(<ellipse cx="0" cy="0" rx="52" ry="11" fill="{}" opacity=".32"/>)",
                           m_Art.Colours().Get("ink")));
    }
    // All rims first: no part throws its rim over another.
    for (const Placed& part : parts) {
        if (!stand.rim) break;
        to.Enter(part.at.place, part.at.turn);
        to.PaintRim(*part.drawing, *part.colours, m_Art.Colours().Get("paper"));
        to.Leave();
    }
    for (const Placed& part : parts) {
        to.hurt = part.isHead && pose.hurt > 0.5f;
        to.Enter(part.at.place, part.at.turn);
        to.Paint(*part.drawing, *part.colours);
        to.Leave();
    }
    to.hurt = false;
    to.Leave();
    to.lines = lines;
}

void Composer::CutOut(SvgPainter& to, const PuppetLook& look) const {
    const auto parts = PartsOf(m_Art, look, m_Art.Motions().At("", 0, m_Art.HoldOf(look)));
    for (const auto& [colour, rim] :
         {std::pair{m_Art.Colours().Get("paper"), Drawing::Rim}, {m_Art.Colours("shadow").Get("ink"), 0.0f}}) {
        for (const Placed& part : parts) {
            to.Enter(part.at.place, part.at.turn);
            to.PaintRim(*part.drawing, *part.colours, colour, rim);
            to.Leave();
        }
    }
}

void Composer::Icon(SvgPainter& to, std::string_view name, Vector2 middle, float size, const Palette& colours, bool rim,
                    float turn, bool mirrored) const {
    const Drawing& drawing = m_Art.Get(name);
    const float scale = size / 100;
    to.Enter(middle, mirrored ? -turn : turn, {mirrored ? -scale : scale, scale});
    if (rim) to.PaintRim(drawing, colours, m_Art.Colours().Get("paper"));
    to.Paint(drawing, colours);
    to.Leave();
}

void Composer::CardFront(SvgPainter& to, std::string_view race, std::string_view secondRace) const {
    const Palette &colours = m_Art.Colours(race), &base = m_Art.Colours();
    const std::string &ink = base.Get("ink"), &paper = base.Get("paper");
    const float width = PictureRight - PictureLeft, height = PictureBottom - PictureTop;
    to.Raw(Box(0, 0, CardSize.x, CardSize.y, 20, paper, ink, 5));
    to.Raw(Box(PictureLeft, PictureTop, width, height, 12, colours.Get("sky")));
    to.Raw(fmt::format(R"(<circle cx="{:g}" cy="150" r="72" fill="{}" opacity=".55"/>)",
                       (PictureLeft + PictureRight) / 2, paper));
    if (!secondRace.empty()) {
        to.Raw(
            Shape(fmt::format("M{0:g} {1:g}L{0:g} {2:g}L{3:g} {4:g}L{5:g} {4:g}Q{0:g} {4:g} {0:g} {1:g}Z", PictureRight,
                              PictureTop + 12, PictureBottom - 60, PictureLeft + 46, PictureTop, PictureRight - 12),
                  m_Art.Colours(secondRace).Get("hill")));
    }
    to.Raw(Shape(Ground(race, PictureLeft, PictureRight, 212, PictureBottom - 12), colours.Get("hill")));
    to.Raw(Shape(Ground(race, PictureLeft, PictureRight, 238, PictureBottom - 2), colours.Get("plate")));
    to.Raw(Box(PictureLeft, PictureTop, width, height, 12, "none", ink, 4));
}

void Composer::CardPlate(SvgPainter& to, std::string_view race) const {
    to.Raw(Shape("M58 284L232 284L222 303L232 322L58 322Z", m_Art.Colours(race).Get("plate"),
                 m_Art.Colours().Get("ink"), 4));
}

void Composer::CardPins(SvgPainter& to, int level, Vector2 middle) const {
    for (int i = 0; i < level; ++i) {
        to.Raw(fmt::format(R"(<circle cx="{:g}" cy="{:g}" r="6.5" fill="{}" stroke="{}" stroke-width="3.5"/>)",
                           middle.x + (i - (level - 1) / 2.0f) * 16, middle.y, m_Art.Colours().Get("brad"),
                           m_Art.Colours().Get("ink")));
    }
}

void Composer::Card(SvgPainter& to, const PuppetLook& look, int level) const {
    CardFront(to, look.race, look.secondRace);
    Figure(to, look, m_Art.Motions().At("", 0, m_Art.HoldOf(look)), {{149, 258}, 1.06f});
    CardPlate(to, look.race);
    const auto emblem = [&](std::string_view race, Vector2 middle, float size) {
        const std::string name = fmt::format("emblem.{}", race);
        if (m_Art.Find(name)) Icon(to, name, middle, size, m_Art.Colours(race), false);
    };
    if (look.secondRace.empty()) {
        emblem(look.race, {34, 98}, 40);
    } else {
        emblem(look.race, {24, 94}, 30);
        emblem(look.secondRace, {43, 108}, 30);
    }
    CardPins(to, level, {34, 136});
}

void Composer::CardBack(SvgPainter& to, std::string_view name) const {
    const bool enemy = name == "enemy";
    if (enemy) name = "cardback.1";
    Palette colours = m_Art.Colours(name);
    if (enemy) {
        for (const auto colour : {"a", "cloth", "pip"}) colours.Set(colour, "#3C6E71");
        for (const auto colour : {"b", "cloth2"}) colours.Set(colour, "#2A5156");
    }
    to.Paint(m_Art.Get(name), colours);
}

void Composer::Glass(SvgPainter& to, float points, float limit) const {
    const Palette& colours = m_Art.Colours();
    const std::string& ink = colours.Get("ink");
    constexpr float bottom = 18, brim = -40, fullAt = brim + 7;
    const auto half = [](float y) { return 17 + (bottom - y) * 0.22f; };
    const auto bowl = [&](float top) {
        return fmt::format("M{0:g} {1:g}L{2:g} {1:g}L17 {3:g}Q0 30 -17 {3:g}Z", -half(top), top, half(top), bottom);
    };
    const bool spills = points > limit;
    const float level = spills ? brim : bottom + (fullAt - bottom) * std::clamp(points / limit, 0.0f, 1.0f);
    to.Raw(Shape("M-7 18L7 18L7 36L22 44L-22 44L-7 36Z", colours.Get("metal"), ink, 5));
    to.Raw(Shape(bowl(brim), colours.Get("glass")));
    if (points > 0) {
        to.Raw(Shape(bowl(level), colours.Get(spills ? "pip" : "trim")));
        to.Raw(fmt::format(R"(<ellipse cx="0" cy="{:g}" rx="{:g}" ry="4" fill="{}"/>)", level, half(level),
                           colours.Get("glow")));
    }
    to.Raw(Shape(bowl(brim), "none", ink, 5));
    if (spills) {
        for (const auto drop : {"M-34 -30C-40 -18 -42 -12 -34 -8C-27 -12 -28 -18 -34 -30Z",
                                "M35 -14C29 -2 27 4 35 8C42 4 41 -2 35 -14Z"}) {
            to.Raw(Shape(drop, colours.Get("pip"), ink, 4));
        }
    }
    to.Raw(fmt::format(R"(<path d="M-20 -30L-16 6" fill="none" stroke="{}" stroke-width="4" stroke-linecap="round"/>)",
                       colours.Get("white")));
}

void Composer::Portrait(SvgPainter& to, const PuppetLook& look) const {
    const Palette& colours = m_Art.Colours();
    to.Raw(fmt::format(R"(<circle cx="0" cy="0" r="42" fill="{}" stroke="{}" stroke-width="5"/>)", colours.Get("trim"),
                       colours.Get("ink")));
    Rect all;
    for (const PartKind kind : {PartKind::Head, PartKind::Hair}) {
        if (const Drawing* drawing = m_Art.Find(look[kind].drawing)) all = Union(all, drawing->Extent());
    }
    // As large as the highest and widest hats allow.
    constexpr float chin = 38, reach = 54;
    const float size = std::min({0.66f, (chin + reach) / -all.y, 2 * reach / std::max(1.0f, all.width)});
    to.Enter({-all.Centre().x * size * 0.5f, chin}, 0, {size, size});
    for (const PartKind kind : {PartKind::Head, PartKind::Hair}) {
        const Drawing* drawing = m_Art.Find(look[kind].drawing);
        if (drawing) to.Paint(*drawing, *look[kind].colours);
    }
    to.Leave();
}

void Composer::Place(SvgPainter& to, std::string_view name, float slide) const {
    struct Layer {
        std::string_view name;
        float reach;
    };
    for (const Layer layer : {Layer{"sky", 0}, {"far", 50}, {"near", 150}, {"floor", 0}}) {
        const Drawing* drawing = m_Art.Find(fmt::format("{}.{}", name, layer.name));
        if (!drawing) continue;
        to.Enter({slide * layer.reach, 0});
        to.Paint(*drawing, m_Art.Colours(name));
        to.Leave();
    }
}

void Composer::Scene(SvgPainter& to, const ArtLibrary::Scene& scene) const {
    const Palette& base = m_Art.Colours();
    if (scene.place == "plain") {
        to.Raw(Box(0, 0, scene.size.x, scene.size.y, 0, "#F3E2B8"));
    } else {
        to.Enter(scene.corner * -scene.zoom, 0, {scene.zoom, scene.zoom});
        Place(to, scene.place);
        to.Leave();
    }
    using Kind = ArtLibrary::Thing::Kind;
    for (const ArtLibrary::Thing& thing : scene.things) {
        if (thing.kind == Kind::Figure) {
            const PuppetLook& look = m_Art.Look(thing.name);
            const Pose* pose = m_Art.Motions().FindPose(thing.pose == "death" ? "death.1" : thing.pose);
            Figure(to, look, (pose ? *pose : Pose()).Holding(m_Art.HoldOf(look)),
                   {thing.place, thing.size, thing.mirrored, !thing.flat, !thing.flat});
        } else if (thing.kind == Kind::Card) {
            to.Enter(thing.place, thing.turn, {thing.size, thing.size});
            to.Enter({-CardSize.x / 2, -CardSize.y});
            to.Raw(Box(5, 9, CardSize.x, CardSize.y, 20, base.Get("ink"), "none", 0, 0.28f));
            Card(to, m_Art.Look(thing.name), thing.level);
            to.Leave();
            to.Leave();
        } else if (thing.kind == Kind::Cut) {
            for (const auto& [colour, line] : {std::pair{"paper", 14}, {"pip", 6}}) {
                to.Raw(fmt::format(
                    R"(<path d="M{0:g} {1:g}L{2:g} {1:g}" fill="none" stroke="{3}" stroke-width="{4}" stroke-dasharray="16 14" stroke-linecap="round"/>)",
                    thing.place.x, thing.place.y, thing.place.x + thing.size, base.Get(colour), line));
            }
        } else {
            const Drawing& drawing = m_Art.Get(thing.name);
            if (!thing.flat && thing.name.starts_with("prop.")) {
                const float half = drawing.Extent().width / 2;
                to.Raw(fmt::format(R"(<ellipse cx="{:g}" cy="{:g}" rx="{:g}" ry="{:g}" fill="{}" opacity=".32"/>)",
                                   thing.place.x + 6, thing.place.y, half * thing.size, 13 * thing.size,
                                   base.Get("ink")));
            }
            Icon(to, thing.name, thing.place, thing.size * 100, base, !thing.flat, thing.turn, thing.mirrored);
        }
    }
}

}  // namespace engine
