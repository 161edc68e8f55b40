#include "engine/art/Motions.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/art/ArtText.h"
#include "engine/core/Error.h"

namespace engine {
namespace {

// Paper moves stiffly: a quick start, a slight overshoot of 6 %, then it is still.
float Overshoot(float t) {
    constexpr float s = 1.28f;
    const float u = t - 1;
    return u * u * ((s + 1) * u + s) + 1;
}

float (*EaseOf(std::string_view name))(float) {
    if (name == "even") return [](float t) { return t; };
    if (name == "sway") return [](float t) { return 0.5f - std::cos(t * Pi) / 2; };
    if (name == "slow") return [](float t) { return t * t * (3 - 2 * t); };
    if (name == "quick") return [](float t) { return 1 - (1 - t) * (1 - t); };
    if (name == "fall") return [](float t) { return t * t; };
    if (name == "over") return Overshoot;
    throw Error(fmt::format("\"{}\" is no way to reach a pose (even sway slow quick fall over)", name));
}

Pose PoseAt(const MotionClip& clip, float time, Hold hold) {
    if (clip.keys.empty()) return Pose().Holding(hold);
    if (clip.period > 0) {
        time = std::fmod(time, clip.period);
        if (time < 0) time += clip.period;
    }
    const auto next = std::upper_bound(clip.keys.begin(), clip.keys.end(), time,
                                       [](float t, const MotionClip::Key& key) { return t < key.time; });
    if (next == clip.keys.begin()) return next->pose.Holding(hold);
    if (next == clip.keys.end()) return clip.keys.back().pose.Holding(hold);
    const MotionClip::Key& last = next[-1];
    return Lerp(last.pose.Holding(hold), next->pose.Holding(hold),
                next->ease((time - last.time) / (next->time - last.time)));
}

}  // namespace

void Motions::ReadPoses(std::string_view file, std::string_view text) {
    ReadArtLines(file, text, [&](const ArtLine& line) {
        Pose pose;
        pose.step = {line.Number(1), line.Number(2)};
        std::size_t column = 3;
        for (const auto member : {&Pose::body, &Pose::head, &Pose::back, &Pose::frontArm, &Pose::rearArm, &Pose::weapon,
                                  &Pose::frontLeg, &Pose::rearLeg, &Pose::squash}) {
            pose.*member = line.Number(column++);
        }
        for (; column < line.words.size(); ++column) {
            const std::string word = line.Word(column);
            const std::size_t sign = std::min(word.find('='), word.size() - 1);
            const std::string_view value = std::string_view(word).substr(sign + 1),
                                   name = std::string_view(word).substr(0, sign);
            const float number = ArtLine{value, {value}}.Number(0);
            if (name == "wide")
                pose.stretch.x = number;
            else if (name == "high")
                pose.stretch.y = number;
            else if (name == "pile")
                pose.pile = number;
            else if (name == "hurt")
                pose.hurt = number;
            else
                throw Error(fmt::format("\"{}\" is nothing that a pose has", name));
        }
        m_Poses.insert_or_assign(line.Word(0), pose);
    });
}

void Motions::ReadClips(std::string_view file, std::string_view text) {
    ReadArtLines(file, text, [&](const ArtLine& line) {
        if (line.words[0] == "clip") {
            MotionClip clip;
            clip.name = line.Word(1);
            clip.length = line.Number(2);
            if (line.words.size() > 3) clip.period = line.Number(3);
            if (clip.length <= 0 || clip.period < 0) throw Error("The length of a clip is above 0");
            m_Clips.push_back(std::move(clip));
            return;
        }
        if (m_Clips.empty()) throw Error("A key needs a line \"clip NAME LENGTH\" before it");
        const Pose* pose = FindPose(line.Word(1));
        if (!pose) throw Error(fmt::format("There is no pose \"{}\"", line.Word(1)));
        MotionClip& clip = m_Clips.back();
        const float time = line.Number(0);
        if (clip.keys.empty() ? time != 0 : time <= clip.keys.back().time) {
            throw Error("The first key stands at 0, each further one later than the one before");
        }
        clip.keys.push_back({time, *pose, EaseOf(line.words.size() > 2 ? line.words[2] : "slow")});
    });
}

const Pose* Motions::FindPose(std::string_view name) const {
    const auto found = m_Poses.find(name);
    return found == m_Poses.end() ? nullptr : &found->second;
}

const MotionClip* Motions::FindClip(std::string_view name) const {
    const auto found =
        std::find_if(m_Clips.begin(), m_Clips.end(), [&](const MotionClip& clip) { return clip.name == name; });
    return found == m_Clips.end() ? nullptr : &*found;
}

Pose Motions::At(const MotionClip& clip, float time, Hold hold) {
    constexpr float lag = 0.07f;
    Pose now = PoseAt(clip, time, hold);
    if (now.pile > 0) return now;
    const Pose before = PoseAt(clip, time - lag, hold);
    now.back += std::clamp((before.body - now.body) * 0.5f + before.back - now.back, -25.0f, 25.0f);
    now.hat = std::clamp((before.body * 0.5f + before.head - now.body * 0.5f - now.head) * 0.35f, -9.0f, 9.0f);
    return now;
}

Pose Motions::At(std::string_view name, float time, Hold hold) const {
    if (const MotionClip* clip = FindClip(name)) return At(*clip, time, hold);
    const Pose* standing = FindPose("idle.0");
    return (standing ? *standing : Pose()).Holding(hold);
}

}  // namespace engine
