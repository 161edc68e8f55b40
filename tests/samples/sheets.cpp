// Writes sheets with all figures, cards, icons, places and scenes as PNG files, to be looked at by people:
//   sample_sheets FOLDER [SHEET...]
#include <fmt/format.h>

#include <chrono>
#include <cstdio>
#include <iterator>

#include "engine/art/Artwork.h"
#include "engine/art/Composer.h"
#include "engine/art/PuppetEffect.h"
#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/core/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Image.h"
#include "engine/draw/Screen.h"
#include "engine/files/Files.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Ui.h"
#include "engine/window/Window.h"
#include "game/battle/stage/ComposeManager.h"
#include "support/FightScene.h"

using namespace engine;

namespace {

// A picture in the making. The composer paints into the painter, which gathers SVG, and Save turns
// it all into pixels at once. The size is fixed when the sheet is built, so each maker works out
// its rows first and has to place its things by the same measures.
class Sheet {
public:
    Sheet(const ArtLibrary& art, float width, float height, std::string_view ground = "#3E6660")
        : m_Size{width, height}, composer(art) {
        // SVG paints in the order of its elements, so the ground has to come first to lie under
        // everything else.
        painter.Raw(fmt::format(R"(<rect width="{}" height="{}" fill="{}"/>)", width, height, ground));
    }
    void Save(const std::string& path) {
        const auto start = std::chrono::steady_clock::now();
        const Image image = Image::Decode(painter.Document({0, 0, m_Size.x, m_Size.y}));
        // The time covers making the document and turning it into pixels, but not the packing as
        // PNG or the writing.
        const double ms = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
        Files::Write(path, image.EncodePng());
        std::printf("%s  %d x %d  drawn in %.0f ms\n", path.c_str(), image.width, image.height, ms);
    }

    Vector2 m_Size;
    Composer composer;
    SvgPainter painter;
};

// The pose has to be one that the motions know, as the result of FindPose is used at once. HoldOf
// fits it to the way this figure holds its things.
Pose Standing(const ArtLibrary& art, const PuppetLook& look, std::string_view pose) {
    return art.Motions().FindPose(pose)->Holding(art.HoldOf(look));
}

void Figures(const ArtLibrary& art, const std::string& folder) {
    const auto& names = art.Cast().Names();
    // Rounded up, so that a last row with gaps still has room: 23 names give (23 + 9) / 10 = 3
    // rows and a height of 3 * 332 + 24 = 1020.
    const int columns = 10, rows = (static_cast<int>(names.size()) + columns - 1) / columns;
    Sheet sheet(art, 2280, rows * 332 + 24);
    for (std::size_t i = 0; i < names.size(); ++i) {
        const PuppetLook& look = art.Look(names[i]);
        // Number 12 stands in column 2 of row 1, at 130 + 446 = 576 and 300 + 332 = 632. The
        // division must stay one of whole numbers, or the rows would become a slope.
        sheet.composer.Figure(sheet.painter, look, Standing(art, look, "idle.0"),
                              {{130 + i % columns * 223.0f, 300 + i / columns * 332.0f}, 1.12f});
    }
    sheet.Save(folder + "/figures.png");
}

// One row for each clip, with twelve moments of it side by side. The six figures take turns, so
// the seventh clip is shown by the imp again.
void Clips(const ArtLibrary& art, const std::string& folder) {
    const std::vector<std::string_view> names{"imp", "bellows", "acorn_guard", "honey_bear", "empty_coat", "marlow"};
    Sheet sheet(art, 2400, art.Motions().Clips().size() * 230.0f + 20);
    float y = 200;
    int who = 0;
    for (const MotionClip& clip : art.Motions().Clips()) {
        const PuppetLook& look = art.Look(names[who++ % names.size()]);
        // The longer of the two is spread over the row. With length 0 and period 1.1 the moments
        // are 0, 0.1 and so on up to 1.1: dividing by 11 lets the twelfth figure show the very
        // end.
        const float length = std::max(clip.length, clip.period);
        for (int i = 0; i < 12; ++i) {
            sheet.composer.Figure(sheet.painter, look, Motions::At(clip, length * i / 11, art.HoldOf(look)),
                                  {{110 + i * 198.0f, y}, 0.8f});
        }
        // The same 230 that the height of the sheet is reckoned with; change both together.
        y += 230;
    }
    sheet.Save(folder + "/clips.png");
}

/// A hundred pairs of cards, and what becomes of them.
void Fusions(const ArtLibrary& art, const std::string& folder) {
    // Lives only as long as this function. The makers that need an application each build their
    // own, so one is gone before the next begins.
    Application application({});
    constexpr int columns = 10, rows = 10, cards = 72;
    Sheet sheet(art, columns * 219 + 10, rows * 306 + 14);
    auto& random = RandomOf(RandomStream::General);
    for (int i = 0; i < columns * rows; ++i) {
        // Makes the parts of a figure picked at random from the front of the cast, which must have
        // at least as many names as cards says.
        const auto any = [&] {
            game::ComposeManager::Parts parts;
            const std::string& name = art.Cast().Names()[static_cast<std::size_t>(random.Range(0, cards))];
            for (const Puppet::Source& part : Puppet::SourcesOf(name)) {
                parts.push_back({part.texture, part.color, part.name});
            }
            return parts;
        };
        // Two picks of their own, so a figure may also be mixed with itself. The first is always
        // drawn before the second, which keeps the order of the random numbers fixed.
        const auto first = any(), second = any();
        const PuppetLook look = game::ComposeManager::LookOf(game::ComposeManager::Mix(first, second));
        sheet.composer.Figure(sheet.painter, look, Standing(art, look, "idle.0"),
                              {{112 + i % columns * 219.0f, 260 + i / columns * 306.0f}, 1.04f});
    }
    sheet.Save(folder + "/fusions.png");
}

void Cards(const ArtLibrary& art, const std::string& folder) {
    Sheet sheet(art, 2480, 1560, "#2F5550");
    // Paints one thing in cell i, nine to a row: cell 13 lies in column 4 of row 1, at 34 + 1080 =
    // 1114 and 34 + 380 = 414. Enter moves the origin there and Leave takes it back, so what is
    // painted needs no place of its own.
    const auto at = [&](int i, const auto& paint) {
        sheet.painter.Enter({34 + i % 9 * 270.0f, 34 + i / 9 * 380.0f});
        paint();
        sheet.painter.Leave();
    };
    int i = 0;
    for (const auto name :
         {"imp", "vixen", "croaker", "duskwing", "stove_king", "oak_dame", "night_owl", "crab", "boo"}) {
        // The lambda reads the outer i, which i++ has already moved on when the card is painted.
        // So the imp lies in cell 0 but gets 1 % 3 + 1 = 2, the vixen gets 3 and the croaker 1.
        at(i++, [&] { sheet.composer.Card(sheet.painter, art.Look(name), i % 3 + 1); });
    }
    const auto& names = art.Cast().Names();
    for (int k = 0; k < 9; ++k) {
        at(i++, [&] {
            // One name is taken going up in fours, the other going down from 39 in threes: 0 with
            // 39, 4 with 36, at last 32 with 15. The two never meet on the same name. The cast
            // must have at least 40.
            sheet.composer.Card(sheet.painter,
                                Fuse(art.Look(names[k * 4]), art.Look(names[39 - k * 3]),
                                     {PartKind::Hair, PartKind::Weapon, PartKind::Body}),
                                3);
        });
    }
    for (const auto back :
         {"cardback.1", "cardback.2", "cardback.3", "cardback.4", "cardback.5", "cardback.6", "enemy"}) {
        at(i++, [&] { sheet.composer.CardBack(sheet.painter, back); });
    }
    sheet.Save(folder + "/cards.png");
}

void Icons(const ArtLibrary& art, const std::string& folder) {
    std::vector<const Drawing*> icons;
    for (const auto& [name, drawing] : art.Drawings()) {
        for (const auto kind : {"icon.", "emblem.", "rank.", "key.", "mouse.", "pad.", "prop."}) {
            // The pointers lead into the library's own drawings, which outlive this function. No
            // prefix in the list begins with another, so a drawing is taken once at most.
            if (name.starts_with(kind)) icons.push_back(&drawing);
        }
    }
    const std::size_t columns = 12, rows = (icons.size() + columns - 1) / columns;
    Sheet sheet(art, columns * 200 + 16, rows * 112 + 16);
    for (std::size_t i = 0; i < icons.size(); ++i) {
        const std::string& name = icons[i]->name;
        // The seven characters of "emblem." are cut off, and the rest names the palette: each
        // emblem is shown in its own colours, everything else in the base ones.
        const Palette& colours = art.Colours(name.starts_with("emblem.") ? name.substr(7) : "base");
        const Vector2 at{8 + i % columns * 200.0f, 10 + i / columns * 112.0f};
        // Serves as a shift and as a mark. A prop is drawn once, 45 lower and at size 48; anything
        // else has 0 here and is drawn at 96, 64 and 32.
        const float up = name.starts_with("prop.") ? 45 : 0;
        sheet.composer.Icon(sheet.painter, name, at + Vector2{52, 50 + up}, up ? 48 : 96, colours);
        if (up) continue;
        sheet.composer.Icon(sheet.painter, name, at + Vector2{134, 32}, 64, colours);
        sheet.composer.Icon(sheet.painter, name, at + Vector2{134, 84}, 32, colours);
    }
    sheet.Save(folder + "/icons.png");
}

void Places(const ArtLibrary& art, const std::string& folder) {
    for (const auto name : {"hills", "docks", "kilns", "pawnshop", "road", "curtain"}) {
        Sheet sheet(art, 1920, 788);
        sheet.composer.Place(sheet.painter, name);
        sheet.Save(fmt::format("{}/place-{}.png", folder, name));
    }
}

void Scenes(const ArtLibrary& art, const std::string& folder) {
    for (const ArtLibrary::Scene& scene : art.Scenes()) {
        Sheet sheet(art, scene.size.x, scene.size.y);
        sheet.composer.Scene(sheet.painter, scene);
        sheet.Save(fmt::format("{}/scene-{}.png", folder, scene.name));
    }
}

void Logos(const ArtLibrary& art, const std::string& folder) {
    Sheet sheet(art, 2200, 900);
    // Only the first entry names its type, with floats throughout; the braces after it are
    // converted to that, so they must have the same four parts.
    for (const auto& [name, x, y, size] : {std::tuple{"logo.en", 560.0f, 420.0f, 90.0f},
                                           {"logo.zh", 1640.0f, 420.0f, 90.0f},
                                           {"logo.app", 260.0f, 720.0f, 256.0f}}) {
        sheet.composer.Icon(sheet.painter, name, {x, y}, size, art.Colours("logo"), false);
    }
    sheet.Save(folder + "/logo.png");
}

/// Pictures as the screens get them, by their keys.
void Keys(const ArtLibrary&, const std::string& folder) {
    Application application({});
    Artwork& artwork = engine::Get<Artwork>();
    const std::vector<std::string> keys{"widget.ribbon",
                                        "widget.pedestal",
                                        "widget.pedestal-broken",
                                        "widget.star",
                                        "widget.shelf",
                                        "widget.table",
                                        "widget.rays",
                                        "unit.imp",
                                        "cutout.imp",
                                        "cutout.odette",
                                        "portrait.marlow",
                                        "portrait.odette",
                                        "portrait.anon",
                                        "portrait.bailiff",
                                        "front.hollow",
                                        "front.tide+cinder",
                                        "plate.rank1",
                                        "pins.3",
                                        "glass.0",
                                        "glass.7",
                                        "glass.17",
                                        "glass.21",
                                        "glass.spill",
                                        "badge.attack",
                                        "badge.health",
                                        "badge.first",
                                        "badge.combo",
                                        "badge.armour",
                                        "badge.burst",
                                        "route_icon_boss_s_gray",
                                        "GameName_ChineseSimplified",
                                        "logo.app",
                                        "frame.side",
                                        "card.vixen",
                                        "scene.soup-queue",
                                        "coin@32",
                                        "coin@64"};
    SvgPainter all;
    Image sheet(2000, 1500, Color::Hex(0x6E8F88));
    int x = 10, y = 10, row = 0;
    for (const std::string& key : keys) {
        // A key without a picture ends the whole program with an error that names it, instead of
        // leaving a gap on the sheet that nobody would notice.
        const auto sprite = artwork.Picture(key);
        if (!sprite) throw Error("There is no picture " + key);
        const Image image = sprite->texture->Read();
        // A whole divisor, rounded up, that brings the picture within 450 x 300. One of 1000 x 200
        // gives 3 for the width and 1 for the height, so it is divided by 3 and becomes 333 x 66.
        // Smaller ones keep their size.
        const int shrink = std::max({1, (image.width + 449) / 450, (image.height + 299) / 300});
        const int width = image.width / shrink, height = image.height / shrink;
        // Starts a new row below the highest picture of the last one. After that any picture fits,
        // as it is at most 450 wide, so only the height has to be checked while copying; what goes
        // beyond the lower edge is left out.
        if (x + width > sheet.width) x = 10, y += row + 10, row = 0;
        for (int v = 0; v < height && y + v < sheet.height; ++v) {
            for (int u = 0; u < width; ++u) {
                // Takes one pixel out of each block of shrink x shrink, without averaging.
                const std::uint8_t* from = image.At(u * shrink, v * shrink);
                std::uint8_t* to = sheet.At(x + u, y + v);
                // Lays the pixel over the ground by its alpha: 200 with alpha 51 over 100 gives
                // (10200 + 20400) / 255 = 120. The sheet's own alpha is not touched.
                for (int i = 0; i < 3; ++i)
                    to[i] = static_cast<std::uint8_t>((from[i] * from[3] + to[i] * (255 - from[3])) / 255);
            }
        }
        x += width + 10;
        row = std::max(row, height);
    }
    Files::Write(folder + "/keys.png", sheet.EncodePng());
    std::printf("%s/keys.png\n", folder.c_str());
}

/// Two heroes and their soldiers as the game draws them, a moment into a fight.
void Stage(const ArtLibrary&, const std::string& folder) {
    Application application({});
    engine::Get<Window>().Open({.width = 1920, .height = 1080, .picturesOnly = true});
    tests::FightScene fight(6);
    // The fight gets 20 frames to settle before the blow falls.
    for (int frame = 0; frame < 20; ++frame) application.Frame();
    fight.Strike();
    for (int moment = 1; moment <= 3; ++moment) {
        for (int frame = 0; frame < 8; ++frame) application.Frame();
        const std::string path = fmt::format("{}/stage-{}.png", folder, moment);
        engine::Get<Screen>().Save(path);
        // This frame counts as well: the three pictures are asked for 8, 17 and 26 frames after
        // the blow.
        application.Frame();
        std::printf("%s\n", path.c_str());
    }
}

/// What can come over a figure, each in four moments.
void Effects(const ArtLibrary& art, const std::string& folder) {
    Application application({});
    engine::Get<Window>().Open({.width = 1920, .height = 1080, .picturesOnly = true});
    Object& eye = Object::Create("MainCamera");
    eye.SetPosition({0, 0, -10});
    Camera& camera = eye.Add<Camera>();
    camera.background = Color::Hex(0x3E6660);
    engine::Get<Ui>().SetMainCamera(&camera);
    Object& stage = Object::Create("Stage");
    stage.Add<Canvas>().inWorld = true;
    int row = 0;
    for (const auto effect :
         {"hit", "impact", "dissapper", "undissapper", "death", "hologram", "dark", "select", "enemyskin"}) {
        for (int moment = 0; moment < 4; ++moment) {
            // Every cover lies on another figure: nine effects with four moments use the first 36
            // names of the cast, so more effects need a longer cast.
            Object& figure = Puppet::Create(art.Look(art.Cast().Names()[row * 4 + moment]), &stage);
            // Three effects lie side by side, each with its four figures 1.5 apart. Effect 4
            // begins at -8.4 + 6.4 = -2.0 and lies at 2.6 - 3.4 = -0.8, since row / 3 is a whole
            // number.
            figure.SetPosition({-8.4f + row % 3 * 6.4f + moment * 1.5f, 2.6f - row / 3 * 3.4f});
            // The minus turns the figure to face the other way without changing its size.
            figure.SetScale({-1.3f, 1.3f, 1});
            Object& cover = *figure.Find("UnitRoot/Effect");
            // Switched off so that the animator does not play over the moment set by Show: 0.03,
            // 0.12, 0.21 and 0.30 for the four figures.
            cover.Get<Animator>()->SetEnabled(false);
            cover.Get<PuppetEffect>()->Show(effect, 0.03f + moment * 0.09f);
        }
        // Counts effects, not rows of the picture; there are three to a row.
        ++row;
    }
    engine::Get<Screen>().Save(folder + "/effects.png");
    application.Frame();
    std::printf("%s/effects.png\n", folder.c_str());
}

}  // namespace

// Reads the library of art once and hands it to every maker asked for. Exit code 2 means that the
// folder was missing from the words, 1 that a maker or the reading threw; in that case the sheets
// written before stay, and those after it are not made.
int main(int count, char** words) try {
    if (count < 2) return std::puts("sample_sheets FOLDER [SHEET...]"), 2;
    const std::string out = words[1];
    const auto start = std::chrono::steady_clock::now();
    std::shared_ptr<const ArtLibrary> art = ArtLibrary::OfProgram();
    std::printf("read in %.1f ms\n",
                std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());

    using Maker = void (*)(const ArtLibrary&, const std::string&);
    for (const auto& [name, make] : {std::pair<std::string_view, Maker>{"figures", Figures},
                                     {"clips", Clips},
                                     {"fusions", Fusions},
                                     {"cards", Cards},
                                     {"icons", Icons},
                                     {"places", Places},
                                     {"scenes", Scenes},
                                     {"logo", Logos},
                                     {"keys", Keys},
                                     {"stage", Stage},
                                     {"effects", Effects}}) {
        // With the folder alone all sheets are made. Otherwise the words are compared by their
        // text, since name is a string_view. The sheets come in the order of the table, not of the
        // words, and a word that fits none is passed over.
        if (count == 2 || std::find(words + 2, words + count, name) != words + count) make(*art, out);
    }
    return 0;
} catch (const std::exception& why) {
    std::fprintf(stderr, "%s\n", why.what());
    return 1;
}
