/*
 * Reads the art texts into maps and lists, and then answers questions by name. The constructor
 * does all the reading, in an order that matters: scenes are checked against the drawings, figures
 * and poses that came before them. Afterwards the look-ups are const and hand out pointers and
 * references into the library's own containers, so these last only as long as the library does.
 */
#include "engine/art/ArtLibrary.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/art/ArtText.h"
#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"

namespace engine {

ArtLibrary::ArtLibrary(const Reader& read) {
    for (const std::string_view file :
         {"colours.txt", "parts.txt", "icons.txt", "backdrops.txt", "logo.txt", "widgets.txt", "effects.txt"}) {
        ReadDrawings(file, read);
    }
    // This is a copy because the loop rewrites every palette, "base" among them. The brackets also
    // create "base" when no file has it, which `Colours` relies on for unknown names.
    const Palette base = m_Colours["base"];
    for (auto& [name, colours] : m_Colours) {
        // The cast gets a palette's own colours, so this has to come before the next line fills it
        // up with the general ones.
        m_Cast.races.emplace(name, colours);
        colours = base.With(colours);
    }
    m_Shadow = {"prop.shadow", std::make_shared<const Palette>(base)};
    m_Cast.Read("creatures.txt", read("creatures.txt"));
    m_Motions.ReadPoses("poses.txt", read("poses.txt"));
    m_Motions.ReadClips("clips.txt", read("clips.txt"));
    m_Feedbacks.Read("feedbacks.txt", read("feedbacks.txt"));
    ReadScenes("events.txt", read("events.txt"));
    ReadArtLines("names.txt", read("names.txt"), [this](const ArtLine& line) {
        // "imp2 imp grey 0.5" makes a grey alias at half opacity; "imp2 imp" alone keeps the
        // colours and an opacity of 1.
        const bool grey = line.words.size() > 2 && line.words[2] == "grey";
        const float opacity = line.words.size() > 3 ? line.Number(3) : 1;
        if (!m_Aliases.emplace(line.Word(0), Alias{line.Word(1), grey, opacity}).second) {
            throw Error(fmt::format("\"{}\" stands here twice", line.Word(0)));
        }
    });
}

std::shared_ptr<const ArtLibrary> ArtLibrary::OfProgram() {
    return std::make_shared<const ArtLibrary>([](std::string_view name) {
        return Files::Read(Files::Join(Files::Join(Program::DataFolder(), "art"), name));
    });
}

void ArtLibrary::ReadDrawings(std::string_view file, const Reader& read) {
    DrawingFile all = DrawingFile::Read(file, read(file));
    // A palette that comes again replaces the earlier one, while a second drawing of the same name
    // is an error, even across files.
    for (auto& [name, colours] : all.palettes) m_Colours.insert_or_assign(name, std::move(colours));
    for (Drawing& drawing : all.drawings) {
        // The name is copied first, as the drawing is moved away before the message may need it.
        const std::string name = drawing.name;
        if (!m_Drawings.emplace(name, std::move(drawing)).second) {
            throw Error(fmt::format("{}: there are two drawings \"{}\"", file, name));
        }
    }
}

// Lines depend on those above them: "scene" opens a scene, and each thing after it joins the last
// one opened.
void ArtLibrary::ReadScenes(std::string_view file, std::string_view text) {
    ReadArtLines(file, text, [&](const ArtLine& line) {
        const std::string key = line.Word(0);
        if (key == "actor") {
            // The figure is known from here on, so an "actor" line has to stand above the first
            // thing that uses it.
            m_Cast.Add({line.words.begin() + 1, line.words.end()});
            return;
        }
        if (key == "scene") {
            m_Scenes.push_back({line.Word(1),
                                {line.Number(2), line.Number(3)},
                                line.Word(4),
                                {line.Number(5), line.Number(6)},
                                line.Number(7),
                                {}});
            return;
        }
        if (m_Scenes.empty()) throw Error("A thing needs a line \"scene NAME …\" before it");
        Thing thing;
        // Index of the first word not yet read; each kind leaves it at the x of its place.
        std::size_t next = 0;
        if (key == "figure") {
            thing.kind = Thing::Kind::Figure;
            thing.name = line.Word(1);
            thing.pose = line.Word(2);
            if (!m_Cast.Find(thing.name)) throw Error(fmt::format("There is no figure \"{}\"", thing.name));
            // "death" passes although it need not be among the poses.
            if (!m_Motions.FindPose(thing.pose) && thing.pose != "death")
                throw Error(fmt::format("There is no pose \"{}\"", thing.pose));
            next = 3;
        } else if (key == "part") {
            thing.name = line.Word(1);
            if (!Find(thing.name)) throw Error(fmt::format("There is no drawing \"{}\"", thing.name));
            next = 2;
        } else if (key == "card") {
            thing.kind = Thing::Kind::Card;
            thing.name = line.Word(1);
            thing.level = static_cast<int>(line.Number(2));
            if (!m_Cast.Find(thing.name)) throw Error(fmt::format("There is no figure \"{}\"", thing.name));
            next = 3;
        } else if (key == "cut") {
            thing.kind = Thing::Kind::Cut;
            next = 1;
        } else {
            throw Error(fmt::format("\"{}\" can't stand in a scene (figure part card cut)", key));
        }
        // For "part NAME 10 20 1.5 30 flip", `next` is 2 here: the place is words 2 and 3, the
        // size word 4, the turn word 5, and the flags begin at word 6.
        thing.place = {line.Number(next), line.Number(next + 1)};
        thing.size = line.Number(next + 2);
        next += 3;
        // Parts and cards must give a turn, since a missing word throws; for figures and cuts the
        // same word would be read as a flag.
        if (key == "part" || key == "card") thing.turn = line.Number(next++);
        for (; next < line.words.size(); ++next) {
            if (line.words[next] == "flip")
                thing.mirrored = true;
            else if (line.words[next] == "flat")
                thing.flat = true;
            else
                throw Error(fmt::format("\"{}\" says nothing about it (flip flat)", line.words[next]));
        }
        m_Scenes.back().things.push_back(std::move(thing));
    });
}

const Drawing* ArtLibrary::Find(std::string_view name) const {
    const auto found = m_Drawings.find(name);
    return found == m_Drawings.end() ? nullptr : &found->second;
}

const Drawing& ArtLibrary::Get(std::string_view name) const {
    if (const Drawing* found = Find(name)) return *found;
    throw Error(fmt::format("There is no drawing \"{}\"", name));
}

const Palette& ArtLibrary::Colours(std::string_view name) const {
    const auto found = m_Colours.find(name);
    // The "base" entry can be used unchecked because the constructor made sure of it.
    return found == m_Colours.end() ? m_Colours.find("base")->second : found->second;
}

// An unknown name gets the figure "Unit030"; only when that is missing too does this throw.
const PuppetLook& ArtLibrary::Look(std::string_view name) const {
    if (const PuppetLook* found = m_Cast.Find(name)) return *found;
    const PuppetLook* shadow = m_Cast.Find("Unit030");
    if (!shadow) throw Error("There is no figure \"Unit030\", which stands for missing ones");
    return *shadow;
}

// The first flag of the weapon's drawing decides. No such drawing, or one without flags, means a
// swing.
Hold ArtLibrary::HoldOf(const PuppetLook& look) const {
    const Drawing* weapon = Find(look[PartKind::Weapon].drawing);
    return weapon && !weapon->flags.empty() ? engine::HoldOf(weapon->flags.front()) : Hold::Swing;
}

const ArtLibrary::Alias* ArtLibrary::FindAlias(std::string_view name) const {
    const auto found = m_Aliases.find(name);
    return found == m_Aliases.end() ? nullptr : &found->second;
}

// Scenes stay in the order of the file, and of two with the same name the first is found.
const ArtLibrary::Scene* ArtLibrary::FindScene(std::string_view name) const {
    const auto found =
        std::find_if(m_Scenes.begin(), m_Scenes.end(), [&](const Scene& scene) { return scene.name == name; });
    return found == m_Scenes.end() ? nullptr : &*found;
}

}  // namespace engine
