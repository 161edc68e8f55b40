#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Handle.h"
#include "engine/math/Vector.h"
#include "engine/motion/Clip.h"

namespace engine {

class Object;

/// A component beside the animator that hears the events inside clips.
struct ClipListener {
    virtual ~ClipListener() = default;
    virtual void OnClipEvent(const std::string& name) = 0;
};

/// A component beside the animator that knows the poses of clips itself: a puppet.
struct ClipPoser {
    virtual ~ClipPoser() = default;
    /// Seconds since it began; those of a looping clip go on past its length.
    virtual void Show(std::string_view clip, float time) = 0;
};

/// One clip as it runs on an object and its children. The animator and the clip player are made of it.
///
/// What any clip of the controller changes is written at each step, from where the parts stood when they were first
/// shown; all else on them is free for others.
class ClipRun {
public:
    void Use(Object& object, std::shared_ptr<const AnimationController> controller);
    const std::shared_ptr<const AnimationController>& Controller() const { return m_Controller; }

    /// Null for the parts at rest.
    void Begin(const AnimationClip* clip, double time = 0);
    /// Goes on, calls the events on the way and shows the moment. An event may end or destroy all of this.
    void Go(double seconds);

    const AnimationClip* Clip() const { return m_Clip; }
    /// Since it began; grows past the length.
    double Time() const { return m_Time; }
    /// Past its end, which a looping clip never is.
    bool HasEnded() const;

private:
    struct Moment {
        Vector3 offset, angles, size{1, 1, 1};
        std::optional<engine::Color> color;
        std::optional<float> opacity;
        const std::string* sprite = nullptr;
    };
    struct Part {
        Ref<Object> object;
        unsigned touched = 0;  // which properties any clip changes, a bit each
        Vector3 position, scale;
        Quaternion rotation;
        engine::Color color;
        float opacity = 1;
        std::string sprite;
        Moment now;

        void TakeRest();
        void Write();
        template <class... Properties>
        bool Touches(Properties... properties) const {
            return (touched & ((1u << static_cast<unsigned>(properties)) | ...)) != 0;
        }
    };

    void Bind();
    void CallEvents(double from, double to);
    void Show();

    Ref<Object> m_Object;
    std::shared_ptr<const AnimationController> m_Controller;
    bool m_Bound = false;
    std::vector<Part> m_Parts;
    std::vector<std::vector<std::size_t>> m_PartsOfClip;  // for each clip, for each of its parts
    const AnimationClip* m_Clip = nullptr;
    double m_Time = 0;
    double m_Called = 0;   // events up to here have been called
    unsigned m_Begun = 0;  // how many clips have begun: an event may begin another
};

}  // namespace engine
