#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Flow.h"
#include "engine/motion/ClipRun.h"
#include "engine/scene/Component.h"

namespace engine {

/// Shows the clips of a controller on its object, as parameters ask for them.
///
/// - A bool holds its looping pose while it is true; of several, the one that was set last.
/// - A trigger plays its clip once over that and falls back to it, unless the clip stays on its last picture.
/// - `Play` goes to a clip at once and stays there, in the end on its last picture: what shall fall back is triggered.
/// - A parameter without a clip does nothing and takes no time.
///
/// What is asked for takes effect in the animators' step of the frame. An object that is switched off forgets all that
/// was asked for, so a figure used again starts fresh; switching the animator itself off only holds it.
///
/// In a run without pictures all this takes the same time, but nothing moves until somebody looks: see `ClipRunner`.
class Animator : public Component {
public:
    explicit Animator(std::shared_ptr<const AnimationController> controller = nullptr)
        : m_Controller(std::move(controller)) {}

    float Speed() const { return m_Run.Speed(); }
    void SetSpeed(float speed) { m_Run.SetSpeed(speed); }
    TimeKind Clock() const { return m_Run.Clock(); }
    void UseClock(TimeKind clock) { m_Run.UseClock(clock); }
    /// The clip that it shows when nothing is asked for, in place of the controller's own.
    std::string idle;

    /// Null when it has none; then nothing is shown and nothing takes time.
    const std::shared_ptr<const AnimationController>& Controller() const { return m_Controller; }
    /// Begins anew with other clips. The bools stay as they are.
    void SetController(std::shared_ptr<const AnimationController> controller);

    void SetBool(const std::string& name, bool value);
    bool GetBool(std::string_view name) const;
    void SetTrigger(std::string_view name);
    /// Forgets all that was asked for, as one that has just been made.
    void Forget();
    /// From that part of its length on, 0 to 1.
    void Play(std::string_view clip, float normalizedTime = 0);

    struct State {
        std::string name;          ///< of the clip; empty while the parts are at rest
        float normalizedTime = 0;  ///< 1 at its end, and growing: a loop at 2.5 is in the middle of its third pass
    };
    State Current() const;
    /// Something was asked for that isn't shown yet.
    bool InTransition() const { return m_Next.has_value(); }

    /// How many seconds what this parameter plays lasts at the present speed; a speed of 0 counts as 1.
    float TimeOf(std::string_view parameter) const;
    /// Waits as long, by the animator's clock. It plays nothing by itself.
    Task<> WaitFor(std::string_view parameter) const;
    /// Sets the trigger and waits for its clip.
    Task<> Trigger(std::string_view name);

    void Enabled() override;
    void Disabled() override;

private:
    enum class Mode { Base, Once, Held };
    struct Next {
        const AnimationClip* clip;
        Animator::Mode mode;
        double time;
    };

    static Task<> Wait(std::int64_t milliseconds, TimeKind clock);
    const AnimationClip* BaseClip() const;
    void Advance();
    void Ask(const Next& next);
    void Begin(const Next& next);

    std::shared_ptr<const AnimationController> m_Controller;
    ClipRun m_Run{[this] { Advance(); }};
    Mode m_Mode = Mode::Base;
    std::optional<Next> m_Next;
    std::vector<std::string> m_Bools;  // those that are true, the latest last
    bool m_Fresh = true;
};

}  // namespace engine
