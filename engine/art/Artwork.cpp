/*
 * Turns names and worn parts into sprites. `Paint` resolves a key and fills an SVG painter along
 * with the area and density to show; `Picture` runs it once dry for the size and again when pixels
 * are wanted. Puppet parts take another path: `Cut` makes the SVG, it is decoded, and `Paste` puts
 * it on an atlas page for its density. Pictures, parts and atlases are kept until `Forget` drops
 * them.
 */
#include "engine/art/Artwork.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/art/Composer.h"
#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/core/SideBySide.h"
#include "engine/data/Text.h"
#include "engine/draw/Screen.h"

namespace engine {
namespace {

constexpr float IconCell = 112;                 // the drawing with its rim
constexpr float IconPixels = 96;                // as large as icons are usually shown
constexpr Rect UnitCell{-128, -256, 288, 288};  // everybody stands at the same place in it

/// "Unit/imp.png" and "Assets/…/Icon/imp.png" both ask for "imp". Names may hold dots themselves.
std::string_view BareName(std::string_view key) {
    key.remove_prefix(key.find_last_of('/') + 1);  // npos + 1 is 0
    for (const std::string_view ending : {".png", ".jpg", ".asset"}) {
        if (key.ends_with(ending)) key.remove_suffix(ending.size());
    }
    return key;
}

/// The picture cut to a rounded board.
void RoundCorners(Image& image, float radius) {
    // The edge fades over one pixel: with a radius of 18, a distance of 17.5 keeps the full
    // opacity, 18 keeps half and 18.5 none.
    const auto clear = [&](int x, int y, float distance) {
        const float covered = std::clamp(radius - distance + 0.5f, 0.0f, 1.0f);
        std::uint8_t& opacity = image.At(x, y)[3];
        opacity = static_cast<std::uint8_t>(std::lround(opacity * covered));
    };
    // Held to half of each side, so the four corners never overlap and no pixel is dimmed twice.
    const int corner = std::min({static_cast<int>(std::ceil(radius)), image.width / 2, image.height / 2});
    for (int y = 0; y < corner; ++y) {
        for (int x = 0; x < corner; ++x) {
            const float distance = std::hypot(radius - x - 0.5f, radius - y - 0.5f);
            clear(x, y, distance);
            clear(image.width - 1 - x, y, distance);
            clear(x, image.height - 1 - y, distance);
            clear(image.width - 1 - x, image.height - 1 - y, distance);
        }
    }
}

void TurnGrey(Image& image, float opacity) {
    for (std::size_t i = 0; i < image.pixels.size(); i += 4) {
        std::uint8_t* pixel = &image.pixels[i];
        // Red, green and blue weigh 3, 6 and 1 tenths: a pure green of 255 becomes 153. The sum is
        // an int, so it can't overflow a byte before the division.
        pixel[0] = pixel[1] = pixel[2] = static_cast<std::uint8_t>((pixel[0] * 3 + pixel[1] * 6 + pixel[2]) / 10);
        pixel[3] = static_cast<std::uint8_t>(std::lround(pixel[3] * opacity));
    }
}

void PaintUnit(SvgPainter& to, const ArtLibrary& art, const PuppetLook& look) {
    Composer(art).Figure(to, look, art.Motions().At("", 0, art.HoldOf(look)), {{}, 1, false, true, false});
}

/// Which picture of a part this is: its drawing and those colours that it really has.
std::string PartKey(const Drawing& drawing, const Palette& colours, Artwork::Face face, float density, float lines) {
    // Density and line width belong to the key, as the same part at another density is another
    // image.
    std::string key = fmt::format("{} {} {} {}", drawing.name, static_cast<int>(face), density, lines);
    drawing.VisitColours([&](std::string_view colour) {
        const std::string& value = colours.Get(colour);
        // Rims are white: only what is left out tells them apart.
        if (face != Artwork::Face::Rim || value == "none") key += value;
    });
    return key;
}

}  // namespace

Artwork::Artwork() = default;
Artwork::~Artwork() = default;

const ArtLibrary& Artwork::Library() {
    // The files are read at the first call, not when the object is made.
    if (!m_Library) m_Library = ArtLibrary::OfProgram();
    return *m_Library;
}

const std::shared_ptr<const AnimationController>& Artwork::Clips() {
    if (!m_Clips) m_Clips = AnimationController::OfPuppets(Library().Motions());
    return m_Clips;
}

// Returns false when the key names nothing. The order of the steps decides what a name means:
// folder and ending go first, then the size, then the alias; after that come the kinds with a
// prefix, the drawings, the figures and at last the scenes.
bool Artwork::Paint(const ArtLibrary& art, std::string_view key, Painted& to) {
    const Composer composer(art);
    key = BareName(key);
    int pixels = 0;
    // "icon.sword@64" asks for a picture 64 pixels wide. What is no number counts as 0, which
    // leaves the usual density.
    if (const std::size_t at = key.find('@'); at != std::string_view::npos) {
        pixels = ReadNumber<int>(key.substr(at + 1)).value_or(0);
        key = key.substr(0, at);
    }
    if (const ArtLibrary::Alias* alias = art.FindAlias(key)) {
        key = alias->key;
        to.grey = alias->grey;
        to.opacity = alias->opacity;
    }

    // Only the first dot divides, so "unit.a.b" is the kind "unit" and the name "a.b". Without a
    // dot the whole key is the kind and the name is empty.
    const std::size_t dot = std::min(key.find('.'), key.size());
    const std::string_view kind = key.substr(0, dot),
                           name = dot < key.size() ? key.substr(dot + 1) : std::string_view();
    const auto show = [&](Rect area, float density) {
        to.area = area;
        // A wanted width overrules the given density: 64 pixels for an icon's 112 units make about
        // 0.57 pixels a unit.
        to.density = pixels > 0 ? pixels / area.width : density;
        return true;
    };
    constexpr Rect card{-3, -3, Composer::CardSize.x + 6, Composer::CardSize.y + 6};
    constexpr Rect icon{-IconCell / 2, -IconCell / 2, IconCell, IconCell};

    if (kind == "unit" || kind == "cutout" || kind == "portrait" || kind == "card") {
        const PuppetLook* look = art.Cast().Find(name);
        if (!look) return false;
        if (kind == "portrait") {
            composer.Portrait(to.painter, *look);
            return show(icon, 1);
        }
        if (kind == "card") {
            composer.Card(to.painter, *look, 1);
            // Seen from the card itself, this leaves 34 units free at the left, the right and the
            // top, and 12 below.
            return show({-34, -34, card.width + 62, card.height + 40}, 1);
        }
        if (kind == "cutout") {
            composer.CutOut(to.painter, *look);
            return show(UnitCell, 1);
        }
        PaintUnit(to.painter, art, *look);
        return show(UnitCell, 1);
    }
    if (kind == "front") {
        // "front.a+b" hands over "a" and "b"; without a plus the second is empty.
        const std::size_t plus = std::min(name.find('+'), name.size());
        composer.CardFront(to.painter, name.substr(0, plus),
                           plus < name.size() ? name.substr(plus + 1) : std::string_view());
        composer.CardPlate(to.painter, name.substr(0, plus));
        return show(card, 1);
    }
    if (kind == "plate") {
        composer.CardPlate(to.painter, name);
        return show({55, 281, 180, 44}, 1);
    }
    if (kind == "pins") {
        composer.CardPins(to.painter, ReadNumber<int>(name).value_or(1), {});
        return show({-34, -10, 68, 20}, 1.5f);
    }
    if (kind == "cardback") {
        // "enemy" needs no drawing of its own; any other back must exist under the full key,
        // prefix included.
        if (name != "enemy" && !art.Find(key)) return false;
        composer.CardBack(to.painter, name == "enemy" ? name : key);
        return show(card, 1);
    }
    if (kind == "glass") {
        composer.Glass(to.painter, name == "spill" ? 22 : ReadNumber<int>(name).value_or(0));
        return show(icon, 1);
    }
    if (kind == "place") {
        if (!art.Find(fmt::format("{}.sky", name))) return false;
        composer.Place(to.painter, name);
        return show({0, 0, 1920, 788}, 1);
    }
    if (kind == "scene") {
        const ArtLibrary::Scene* scene = art.FindScene(name);
        if (!scene) return false;
        composer.Scene(to.painter, *scene);
        // The line is 5 wide and runs 2.5 inside the edge, so all of it lies within the picture.
        to.painter.Raw(fmt::format(
            R"(<rect x="2.5" y="2.5" width="{:g}" height="{:g}" rx="16" fill="none" stroke="{}" stroke-width="5"/>)",
            scene->size.x - 5, scene->size.y - 5, art.Colours().Get("ink")));
        // Only noted here; `Picture` cuts the corners once there are pixels.
        to.corners = 18;
        return show({0, 0, scene->size.x, scene->size.y}, 1);
    }

    std::string drawing(key);
    // "sword" is tried as it stands, then as "icon.sword", "emblem.sword" and "cardback.sword".
    // The last of these leaves the loop untested, hence the check after it.
    for (const std::string_view prefix : {"icon.", "emblem.", "cardback."}) {
        if (art.Find(drawing)) break;
        drawing = fmt::format("{}{}", prefix, key);
    }
    if (!art.Find(drawing)) {
        // A figure wins over a scene of the same name. The added prefix leads the second call into
        // its branch above.
        if (art.Cast().Find(key)) return Paint(art, fmt::format("unit.{}", key), to);
        return art.FindScene(key) && Paint(art, fmt::format("scene.{}", key), to);
    }
    const std::string_view group = std::string_view(drawing).substr(0, drawing.find('.'));
    // Only a name without its prefix gets here, as "cardback.…" was dealt with above.
    if (group == "cardback") return Paint(art, std::string(drawing), to);
    if (group == "logo") {
        to.painter.Paint(art.Get(drawing), art.Colours("logo"));
        // The app's logo is 100 units at 5.12, which makes 512 pixels a side.
        return show(drawing == "logo.app" ? Rect{-50, -50, 100, 100} : art.Get(drawing).Extent().Inset(-2),
                    drawing == "logo.app" ? 5.12f : 1);
    }
    if (art.Find(fmt::format("{}.sky", group)) || group == "frame") {
        // A layer of a place: the stage's height, and as wide as it may slide.
        to.painter.Paint(art.Get(drawing), art.Colours(group));
        const bool slides = drawing.ends_with(".far") || drawing.ends_with(".near");
        if (group == "frame") return show(art.Get(drawing).Extent().Intersection({0, 0, 2800, 788}), 1);
        // Sliding layers get 200 units more than the stage's 1920 on either side.
        return show(slides ? Rect{-200, 0, 2320, 788} : Rect{0, 0, 1920, 788}, 1);
    }
    if (group == "widget") {
        to.painter.Paint(art.Get(drawing), art.Colours(group));
        const Rect all = art.Get(drawing).Extent().Inset(-1);
        // Ribbons stretch between their ends.
        if (name.starts_with("ribbon")) to.border = {84, 0, 84, 0};
        // A widget wider than 1900 units within these bounds is taken to fill the screen and is
        // cut to 1920 by 1080; smaller ones keep their own extent.
        return show(
            all.Intersection({-960, -540, 2880, 1620}).width > 1900 ? all.Intersection({0, 0, 1920, 1080}) : all, 1);
    }
    const bool emblem = group == "emblem", prop = group == "prop" || group == "fx";
    // Drops the seven letters of "emblem.", so an emblem wears the palette of its own name, or the
    // general colours if there is none.
    const Palette& colours = art.Colours(emblem ? std::string_view(drawing).substr(7) : "base");
    const bool hangsBehind = drawing == "prop.lanterns";
    composer.Icon(to.painter, drawing, {}, 100, colours, !emblem && group != "badge" && !hangsBehind);
    // Props and effects are as large as their drawing, with room for the rim and one unit more.
    // The rest share the icon cell, which comes out 96 pixels wide.
    if (prop) return show(art.Get(drawing).Extent().Inset(-Drawing::Rim - 1), 1.5f);
    return show(icon, IconPixels / IconCell);
}

std::shared_ptr<Sprite> Artwork::Picture(std::string_view key) {
    const auto found = m_Pictures.find(std::string(key));
    if (found != m_Pictures.end()) return found->second;
    // Only its size is needed until it is drawn.
    Painted sized;
    sized.painter.isDry = true;
    std::shared_ptr<Sprite> sprite;
    if (Paint(key, sized)) {
        // The hundredth keeps a rounding error from adding a pixel: 96.00001 would otherwise
        // become 97. A picture has at least one pixel each way.
        const int width = std::max(1, static_cast<int>(std::ceil(sized.area.width * sized.density - 0.01f)));
        const int height = std::max(1, static_cast<int>(std::ceil(sized.area.height * sized.density - 0.01f)));
        // The function holds its own copy of the key and a share in the library, so it can paint
        // again at another density without this object.
        auto texture = Texture::Drawn(
            std::string(key), width, height,
            [art = m_Library, key = std::string(key)](float density) {
                Painted painted;
                Paint(*art, key, painted);
                Image image = Image::Decode(painted.painter.Document(painted.area, density));
                if (painted.corners > 0) RoundCorners(image, painted.corners * density);
                if (painted.grey) TurnGrey(image, painted.opacity);
                return image;
            },
            sized.density);
        sprite = std::make_shared<Sprite>(std::string(key), std::move(texture));
        sprite->border = sized.border;
    }
    // Unknown keys are kept as null, so they aren't looked up again until `Forget`.
    m_Pictures.emplace(key, sprite);
    return sprite;
}

Image Artwork::Draw(const PuppetLook& look, int pixels) {
    SvgPainter painter;
    PaintUnit(painter, Library(), look);
    // The cell is a square of 288 units, so 144 pixels mean a density of 0.5. Nothing is kept;
    // each call paints anew.
    return Image::Decode(painter.Document(UnitCell, pixels / UnitCell.width));
}

// Gives nothing in three cases that `key` helps to tell apart: without a drawing or colours it
// stays as it was, while for a part already known or one that paints nothing it is set. The image
// is left empty for the caller to decode.
std::optional<Artwork::Cutting> Artwork::Cut(const WornPart& part, Face face, float density, float lines,
                                             std::string& key) {
    const Drawing* drawing = Library().Find(part.drawing);
    if (!drawing || !part.colours) return {};
    key = PartKey(*drawing, *part.colours, face, density, lines);
    if (m_Parts.contains(key)) return {};

    SvgPainter painter;
    painter.lines = lines;
    painter.hurt = face == Face::Hurt;
    if (face == Face::Rim) {
        painter.PaintRim(*drawing, *part.colours);
    } else {
        painter.Paint(*drawing, *part.colours);
    }
    if (painter.Body().empty()) return {};
    const Rect area = drawing->Extent().Inset(face == Face::Rim ? -Drawing::Rim - 1 : -1);
    return Cutting{key, painter.Document(area, density), area, {}};
}

std::shared_ptr<Sprite> Artwork::Paste(const Cutting& cutting, float density) {
    auto& atlas = m_Atlases[density];
    // Soldiers fill a large page, the few larger figures a small one.
    if (!atlas) atlas = std::make_unique<Atlas>("puppets", density < 2 ? 2048 : 1024, 2, density, true);
    const Vector2 size{cutting.image.width / density, cutting.image.height / density};
    // Where the drawing's origin lies in the image, as fractions from the left and from the
    // bottom. An area from -20, -60 that is 40 by 80 gives 0.5 and 0.25.
    return atlas->AddSprite(cutting.key, cutting.image, {-cutting.area.x / size.x, 1 + cutting.area.y / size.y});
}

std::shared_ptr<Sprite> Artwork::Part(const WornPart& part, Face face, float density, float lines) {
    std::string key;
    if (auto cutting = Cut(part, face, density, lines, key)) {
        cutting->image = Image::Decode(cutting->drawing);
        return m_Parts[key] = Paste(*cutting, density);
    }
    // An empty key means there was nothing to cut. Otherwise this is the sprite known already, or
    // a null that is now remembered for a part that paints nothing.
    return key.empty() ? nullptr : m_Parts[key];
}

// Does in one go what `Part` would do piece by piece, with the same keys, so later calls of `Part`
// find their sprites. Without a screen that draws, nothing is made ahead.
void Artwork::Prepare(const std::vector<PuppetLook>& looks, float density, float lines) {
    const auto* screen = engine::Find<Screen>();
    if (!screen || !screen->Draws()) return;
    std::vector<Cutting> cuttings;
    std::string key;
    const auto add = [&](const WornPart& part, Face face) {
        auto cutting = Cut(part, face, density, lines, key);
        if (!cutting) return;
        // The entry makes `Cut` pass over the same part when another look wears it too; without it
        // the part would be cut and pasted twice.
        m_Parts[key] = nullptr;  // it comes below
        cuttings.push_back(std::move(*cutting));
    };
    for (const PuppetLook& look : looks) {
        for (const WornPart& part : look.parts) {
            add(part, Face::Plain);
            add(part, Face::Rim);
        }
        add(look[PartKind::Head], Face::Hurt);
    }
    add(Library().Shadow(), Face::Plain);
    // Each call writes only to the image of its own cutting. The map and the atlas, which all
    // share, are left to the loop at the end.
    SideBySide(cuttings.size(), [&](std::size_t i) { cuttings[i].image = Image::Decode(cuttings[i].drawing); });
    // The tallest go onto the page first, and equal heights keep the order in which they were
    // added.
    std::stable_sort(cuttings.begin(), cuttings.end(),
                     [](const Cutting& a, const Cutting& b) { return a.image.height > b.image.height; });
    for (const Cutting& cutting : cuttings) m_Parts[cutting.key] = Paste(cutting, density);
}

// Rounds up to a few steps, so that similar sizes share parts and atlas pages. A size of 1 on a
// screen 1440 high needs 1.33 pixels a unit and gets 2; anything above 3 gets 4.
float Artwork::DensityFor(float size) {
    const auto* screen = engine::Find<Screen>();
    const float pixels = size * (screen ? screen->Height() : 1080) / 1080;
    for (const float step : {0.83f, 1.25f, 2.0f, 3.0f}) {
        if (pixels <= step) return step;
    }
    return 4;
}

// The library and the clips stay. Sprites still held elsewhere live on through their shared
// pointers, but the next request makes new ones.
void Artwork::Forget() {
    m_Pictures.clear();
    m_Parts.clear();
    m_Atlases.clear();
}

}  // namespace engine
