#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/Pose.h"

namespace engine {

/// A movement that every puppet can make, as poses with their times.
struct MotionClip {
    struct Key {
        float time = 0;
        Pose pose;
        float (*ease)(float) = nullptr;  ///< how it is reached from the key before
    };
    std::string name;
    float length = 0;  ///< in seconds: what others wait for
    float period = 0;  ///< 0: it ends on its last key; else it goes on in circles of that length, also past `length`
    std::vector<Key> keys;
};

/// All poses and movements, read once. They are the same for soldiers, heroes and bosses.
class Motions {
public:
    /// "NAME dx dy body head back front-arm rear-arm weapon front-leg rear-leg squash", then any of wide=, high=,
    /// pile=, hurt=. Throws `Error` with file and line, as below.
    void ReadPoses(std::string_view file, std::string_view text);
    /// "clip NAME LENGTH [PERIOD]" and its keys "TIME POSE [EASE]". The poses must be there already.
    void ReadClips(std::string_view file, std::string_view text);

    /// Null when there is none of that name.
    const Pose* FindPose(std::string_view name) const;
    const MotionClip* FindClip(std::string_view name) const;
    const std::vector<MotionClip>& Clips() const { return m_Clips; }

    /// The moment `time` seconds after the clip began. What hangs loose (hats, capes, tails) follows a little later.
    static Pose At(const MotionClip& clip, float time, Hold hold = Hold::Swing);
    /// The same by name; a clip that doesn't exist leaves the figure standing.
    Pose At(std::string_view clip, float time, Hold hold = Hold::Swing) const;

private:
    std::map<std::string, Pose, std::less<>> m_Poses;
    std::vector<MotionClip> m_Clips;
};

}  // namespace engine
