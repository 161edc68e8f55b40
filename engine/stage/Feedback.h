#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

/// One thing that a blow does: it comes quickly, goes back slowly and leaves nothing behind.
struct Feedback {
    enum class Kind {
        Squash,     ///< flat and wide: `amount.x` of the height
        Turn,       ///< `amount.x` degrees about the target's own point
        Move,       ///< by `amount`, in the units of the target's parent
        Flash,      ///< `color` over the whole figure, `amount.x` strong
        Pause,      ///< nothing; only its length counts
        Vibration,  ///< of the device, `amount.x` strong
        TimeScale,  ///< the game runs `amount.x` times as fast; its length is time that no game speed touches
    };

    Feedback::Kind kind = Kind::Pause;
    bool on = true;
    float duration = 0, delay = 0;
    Vector3 amount;
    engine::Color color;
    /// What is moved; none: the first child of the player's object.
    Ref<Object> target;

    /// How much of it is seen when this part of its length has passed.
    static float Strength(float time);
};

/// The named lists of a file:
///
///     feedback figure
///     squash 0.3 .18             KIND LENGTH, then what the kind wants, then "at SECONDS"
///     move 0.3 .1 0 at 0.05
///     flash 0.1 .8 #FFFFFF
class Feedbacks {
public:
    /// Throws `Error` with file and line.
    void Read(std::string_view file, std::string_view text);
    /// Empty for an unknown name.
    const std::vector<Feedback>& Get(std::string_view name) const;

private:
    std::vector<std::pair<std::string, std::vector<Feedback>>> m_Lists;
};

/// What can be coloured over for a moment.
struct Flashable {
    virtual ~Flashable() = default;
    /// 0 ends it.
    virtual void Flash(Color color, float amount) = 0;
};

/// Plays a list of feedbacks on its object, all at once; each by its own delay. Others switch single ones on and off by
/// their place in the list, and wait for the whole as long as `TotalDuration` says.
class FeedbackPlayer : public Component {
public:
    explicit FeedbackPlayer(std::vector<Feedback> feedbacks = {}) : items(std::move(feedbacks)) {}

    std::vector<Feedback> items;
    float durationMultiplier = 1;

    /// From the start, also while it is playing.
    void Play();
    void Stop();
    bool IsPlaying() const { return m_EachFrame != nullptr; }
    /// Seconds until the last one that is on has ended, with the multiplier.
    float TotalDuration() const;

    void Disabled() override { Stop(); }

private:
    struct Moved {
        Ref<Object> target;
        Vector3 position, scale;
        Quaternion rotation;
    };

    Object* TargetOf(const Feedback& feedback) const;
    Moved& Remember(Object& target);
    void Show(double time);

    std::vector<Moved> m_Moved;  // as they were when it began
    double m_Time = 0;
    float m_Length = 0;
    bool m_IsSeen = false;  // something of it has been shown
    std::shared_ptr<void> m_EachFrame;
};

/// Lets the game run slower for a moment. The speed from before comes back by itself, unless somebody has set another
/// one meanwhile.
class SlowMotion : public FrameworkComponent {
public:
    /// `factor` of the present speed, for that many seconds of real frames. A second one begins anew.
    void Begin(float factor, float seconds);

    void Destroyed() override { End(); }

private:
    void End();

    float m_Before = 1, m_Slow = 1;
    double m_Until = 0;
    std::shared_ptr<void> m_EachFrame;
};

}  // namespace engine
