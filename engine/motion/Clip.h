#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/Value.h"
#include "engine/math/Color.h"
#include "engine/motion/Ease.h"

namespace engine {

class Motions;

/// A piece of animation: how long it is, what it changes on named children, and what it calls on the way.
///
/// Whoever waits for a clip waits for its length, also where nothing is drawn.
struct AnimationClip {
    enum class Property { X, Y, Z, AngleX, AngleY, Angle, Scale, ScaleX, ScaleY, Color, Opacity, Sprite };

    struct Key {
        float time;
        std::variant<float, engine::Color, std::string> value;
        /// How it is reached from the key before; none: at once, when its time has come.
        std::optional<Ease> ease;
    };
    struct Track {
        AnimationClip::Property property;
        std::vector<Key> keys;  ///< in order of their times, at least one
    };
    struct Part {
        std::string path;  ///< of a child; empty: the animated object itself
        std::vector<Track> tracks;
    };
    struct Event {
        float time;
        std::string name;
    };

    std::string name;
    float length = 0;
    bool loops = false;
    /// Stays on its last picture, instead of giving way to what was shown before.
    bool stays = false;
    /// The parameters that play it; without any, the one with its own name.
    std::vector<std::string> parameters;
    std::vector<Part> parts;
    std::vector<Event> events;  ///< in order of their times
};

/// The clips of one kind of figure, shared by all that move so.
///
///     <animations name="Node" idle="idle">
///         <clip name="idle" length="1" loops="yes">
///             <part path="Icon" y="0 0, 0.5 6, 1 0"/>
///         </clip>
///         <clip name="break" length="0.4" stays="yes" on="break, close">
///             <part path="Icon" scale="0 1, 0.1 1.2, 0.4 0 InBack" color="0 #FFFFFF, 0.4 #FF0000"/>
///             <part path="Face" sprite="0 whole, 0.2 broken"/>
///             <event time="0.2" name="crack"/>
///         </clip>
///     </animations>
///
/// Keys are "TIME VALUE", with the name of an ease or "step" behind them where the usual smooth way isn't meant.
/// x, y and z are added to where the part stands at rest, angle, angleX and angleY (degrees) to how it is turned,
/// scale, scaleX and scaleY multiply its size; color, opacity and sprite take the place of its own.
class AnimationController : public Shared {
public:
    std::string name;
    std::vector<AnimationClip> clips;
    /// What is shown when nothing is asked for; empty: the parts at rest.
    std::string idle;

    /// Throws `Error` with file and line.
    static std::shared_ptr<AnimationController> Parse(const std::string& file, std::string_view xml);
    /// The clips of all puppets. They bring only names and lengths: a puppet knows its poses itself.
    static std::shared_ptr<AnimationController> OfPuppets(const Motions& motions);

    /// Null when there is none of that name.
    const AnimationClip* Find(std::string_view clip) const;
    /// What this parameter plays, or null.
    const AnimationClip* FindFor(std::string_view parameter) const;
    /// 0 for a clip that isn't there: it takes no time.
    float LengthOf(std::string_view clip) const;
};

}  // namespace engine
