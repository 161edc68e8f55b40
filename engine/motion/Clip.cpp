/*
 * Builds an AnimationController from XML or from puppet motions, and finds clips in it by name or
 * parameter. Parse hands the text to a Reader, which loads the whole document and then walks down
 * from the clips to their parts, tracks and keys. The first mistake throws an Error with file and
 * line, so a controller comes back only when all of the text was accepted. ClipRun relies on what
 * is checked here: keys and events in order of time, at least one key in a track, and values of
 * the type that fits the property.
 */
#include "engine/motion/Clip.h"

#include <fmt/format.h>

#include <algorithm>
#include <pugixml.hpp>

#include "engine/art/Motions.h"
#include "engine/core/Error.h"
#include "engine/data/Text.h"

namespace engine {

namespace {

using Property = AnimationClip::Property;

// The attributes of a <part> that become tracks. "path" is missing because ReadPart takes it out
// before it looks here.
constexpr std::pair<std::string_view, Property> Properties[] = {{"x", Property::X},
                                                                {"y", Property::Y},
                                                                {"z", Property::Z},
                                                                {"angleX", Property::AngleX},
                                                                {"angleY", Property::AngleY},
                                                                {"angle", Property::Angle},
                                                                {"scale", Property::Scale},
                                                                {"scaleX", Property::ScaleX},
                                                                {"scaleY", Property::ScaleY},
                                                                {"color", Property::Color},
                                                                {"opacity", Property::Opacity},
                                                                {"sprite", Property::Sprite}};

// Keeps a reference to the file name and a view of the text, so both must outlive it. The text is
// still needed after loading, to count lines for errors.
class Reader {
public:
    Reader(const std::string& file, std::string_view text) : m_File(file), m_Text(text) {
        const auto result = m_Document.load_buffer(text.data(), text.size());
        if (!result) Fail(result.offset, result.description());
    }

    std::shared_ptr<AnimationController> Read() {
        const pugi::xml_node top = m_Document.document_element();
        if (top.name() != std::string_view("animations")) Fail(top, "<animations> is expected");
        auto controller = std::make_shared<AnimationController>();
        controller->name = top.attribute("name").value();
        controller->idle = top.attribute("idle").value();
        Only(top, {"name", "idle"});
        for (const pugi::xml_node clip : top.children()) {
            if (clip.name() != std::string_view("clip")) Fail(clip, "only clips are expected here");
            controller->clips.push_back(ReadClip(clip));
            // Find gives the first clip of a name. If that isn't the one just added, an earlier
            // clip has the name already.
            if (controller->Find(controller->clips.back().name) != &controller->clips.back()) {
                Fail(clip, fmt::format("there is a clip \"{}\" already", controller->clips.back().name));
            }
        }
        // Checked after the loop, so that idle may name a clip from anywhere in the document.
        if (!controller->idle.empty() && !controller->Find(controller->idle)) {
            Fail(top, fmt::format("there is no clip \"{}\"", controller->idle));
        }
        return controller;
    }

private:
    [[noreturn]] void Fail(std::ptrdiff_t offset, const std::string& what) const {
        const auto end = m_Text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ssize(m_Text));
        throw Error(fmt::format("{}:{}: {}", m_File, 1 + std::count(m_Text.begin(), end, '\n'), what));
    }
    [[noreturn]] void Fail(const pugi::xml_node& node, const std::string& what) const {
        Fail(node.offset_debug(), what);
    }

    // Stops at attributes outside the list, so that a misspelt "loop" is an error instead of a
    // clip that silently doesn't loop. Missing attributes are not noticed here.
    void Only(const pugi::xml_node& node, std::initializer_list<std::string_view> known) const {
        for (const pugi::xml_attribute attribute : node.attributes()) {
            if (std::find(known.begin(), known.end(), attribute.name()) == known.end()) {
                Fail(node, fmt::format("\"{}\" is not known here", attribute.name()));
            }
        }
    }

    float Number(const pugi::xml_node& node, std::string_view text) const {
        const auto number = ReadNumber<float>(text);
        if (!number) Fail(node, fmt::format("\"{}\" is no number", text));
        return *number;
    }

    AnimationClip ReadClip(const pugi::xml_node& node) const {
        Only(node, {"name", "length", "loops", "stays", "on"});
        AnimationClip clip;
        clip.name = node.attribute("name").value();
        clip.length = Number(node, node.attribute("length").value());
        // pugixml goes by the first character: "yes", "true" and "1" are true, and a missing
        // attribute is false.
        clip.loops = node.attribute("loops").as_bool();
        clip.stays = node.attribute("stays").as_bool();
        if (clip.name.empty() || clip.length < 0) Fail(node, "a clip needs a name and a length");
        for (const std::string_view parameter : Split(node.attribute("on").value(), ",")) {
            clip.parameters.emplace_back(parameter);
        }
        for (const pugi::xml_node child : node.children()) {
            if (child.name() == std::string_view("part")) {
                clip.parts.push_back(ReadPart(child));
            } else if (child.name() == std::string_view("event")) {
                Only(child, {"time", "name"});
                clip.events.push_back(
                    {Number(child, child.attribute("time").value()), child.attribute("name").value()});
                // An event exactly at the end is allowed: 0.4 in a clip of 0.4 seconds.
                if (clip.events.back().time > clip.length) Fail(child, "the clip has ended by then");
            } else {
                Fail(child, "only <part> and <event> are expected here");
            }
        }
        // Events may be written in any order, but ClipRun::Next takes the first one that is late
        // enough. The stable sort keeps events of the same time in the order of the document.
        std::stable_sort(clip.events.begin(), clip.events.end(),
                         [](const auto& a, const auto& b) { return a.time < b.time; });
        return clip;
    }

    // Makes one track of each attribute except "path", which may stand anywhere among them.
    // Without it the path stays empty and means the animated object itself.
    AnimationClip::Part ReadPart(const pugi::xml_node& node) const {
        AnimationClip::Part part;
        for (const pugi::xml_attribute attribute : node.attributes()) {
            const std::string_view name = attribute.name();
            if (name == "path") {
                part.path = attribute.value();
                continue;
            }
            const auto property = std::find_if(std::begin(Properties), std::end(Properties),
                                               [&](const auto& known) { return known.first == name; });
            if (property == std::end(Properties)) Fail(node, fmt::format("\"{}\" can't be animated", name));
            part.tracks.push_back({property->second, ReadKeys(node, property->second, attribute.value())});
        }
        return part;
    }

    // Reads the keys of one track. The property decides which type the variant holds, and ClipRun
    // gets it out with std::get of just that type, which throws on any other. In "0 1, 0.4 0
    // InBack" the first key gets the usual InOutSine, the second InBack.
    std::vector<AnimationClip::Key> ReadKeys(const pugi::xml_node& node, Property property, const char* text) const {
        std::vector<AnimationClip::Key> keys;
        for (const std::string_view piece : Split(text, ",")) {
            const auto words = Split(piece);
            if (words.size() < 2 || words.size() > 3) Fail(node, fmt::format("\"{}\" is no time with a value", piece));
            AnimationClip::Key key{Number(node, words[0]), 0.0f, Ease::InOutSine};
            if (property == Property::Sprite) {
                key.value = std::string(words[1]);
                // There is nothing between two sprites, so they change at once. SpriteAt doesn't
                // look at the ease either.
                key.ease = std::nullopt;
            } else if (property == Property::Color) {
                const auto color = Color::Parse(words[1]);
                if (!color) Fail(node, fmt::format("\"{}\" is no colour", words[1]));
                key.value = *color;
            } else {
                key.value = Number(node, words[1]);
            }
            if (words.size() > 2) {
                // FindEase gives none for "step" as for an unknown word, so the word itself is
                // compared to tell them apart. None is just what a step needs.
                key.ease = FindEase(words[2]);
                if (!key.ease && words[2] != "step") Fail(node, fmt::format("\"{}\" is no ease", words[2]));
            }
            // Equal times are allowed and make a jump: with "0 0, 0.5 6, 0.5 2" the value nears 6
            // and is 2 from 0.5 on.
            if (!keys.empty() && key.time < keys.back().time) Fail(node, "the keys are not in order");
            keys.push_back(std::move(key));
        }
        // ValueAt and SpriteAt read the first key without asking whether there is one.
        if (keys.empty()) Fail(node, "there are no keys");
        return keys;
    }

    const std::string& m_File;
    std::string_view m_Text;
    pugi::xml_document m_Document;
};

}  // namespace

std::shared_ptr<AnimationController> AnimationController::Parse(const std::string& file, std::string_view xml) {
    return Reader(file, xml).Read();
}

// These clips get neither parts nor events, so a ClipRun writes nothing to children for them; it
// only passes name and time to a ClipPoser.
std::shared_ptr<AnimationController> AnimationController::OfPuppets(const Motions& motions) {
    auto controller = std::make_shared<AnimationController>();
    controller->name = "Puppet";
    for (const MotionClip& motion : motions.Clips()) {
        AnimationClip clip;
        clip.name = motion.name;
        clip.length = motion.length;
        clip.loops = motion.period > 0;
        // The last key decides, and the test for emptiness must come first because back() needs an
        // element.
        clip.stays = !motion.keys.empty() && motion.keys.back().pose.pile > 0;
        controller->clips.push_back(std::move(clip));
    }
    if (controller->Find("0_idle")) controller->idle = "0_idle";
    return controller;
}

// The pointer leads into the clips vector, so it is good only until clips are added or removed.
// ClipRun also computes the clip's index from it.
const AnimationClip* AnimationController::Find(std::string_view clip) const {
    const auto found = std::find_if(clips.begin(), clips.end(), [&](const auto& known) { return known.name == clip; });
    return found == clips.end() ? nullptr : &*found;
}

// A clip that lists the parameter wins over one that merely has its name, even if it comes later,
// so the search goes on after a match by name. A clip with a list isn't found by its own name
// unless the list has it: "break" with on="close" answers to "close" only.
const AnimationClip* AnimationController::FindFor(std::string_view parameter) const {
    const AnimationClip* named = nullptr;
    for (const AnimationClip& clip : clips) {
        if (clip.parameters.empty()) {
            if (!named && clip.name == parameter) named = &clip;
        } else if (std::find(clip.parameters.begin(), clip.parameters.end(), parameter) != clip.parameters.end()) {
            return &clip;
        }
    }
    return named;
}

float AnimationController::LengthOf(std::string_view clip) const {
    const AnimationClip* found = Find(clip);
    return found ? found->length : 0;
}

}  // namespace engine
