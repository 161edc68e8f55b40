#pragma once

#include <memory>
#include <string_view>

#include "engine/core/Clock.h"
#include "engine/motion/ClipRun.h"
#include "engine/scene/Component.h"

namespace engine {

/// Plays single clips of a list, without parameters: the simple kind of animation on small widgets. A clip that has
/// ended stays on its last picture; one that is cut short because the widget is switched off leaves nothing behind.
class ClipPlayer : public Component {
public:
    explicit ClipPlayer(std::shared_ptr<const AnimationController> clips = nullptr) : m_Clips(std::move(clips)) {}

    float Speed() const { return m_Run.Speed(); }
    void SetSpeed(float speed) { m_Run.SetSpeed(speed); }
    /// Starts the first clip whenever it is switched on.
    bool playsAtOnce = false;

    /// From the start; without a name, the first clip.
    void Play(std::string_view clip = {});
    void Stop();
    bool IsPlaying() const { return m_Run.IsRunning(); }
    /// In seconds at normal speed; without a name, of the first clip. 0 when there is none.
    float LengthOf(std::string_view clip = {}) const;

    void Enabled() override;
    void Disabled() override;

private:
    const AnimationClip* Find(std::string_view clip) const;
    void Advance();

    std::shared_ptr<const AnimationController> m_Clips;
    ClipRun m_Run{[this] { Advance(); }};
};

}  // namespace engine
