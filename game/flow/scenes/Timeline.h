#pragma once

#include <string>
#include <vector>

#include "engine/motion/Animator.h"
#include "engine/motion/ClipPlayer.h"

namespace game {

/// A short play without words on the stage: a clip moves things about, and figures hold a pose as long as it lasts.
///
///     <object name="Stage" clips="HeroWalksIn"><part type="Timeline" outputs="UnitRoot" pose="1_Run"/> …</object>
class Timeline : public engine::Component {
public:
    /// What it works on: a figure, or a piece of one.
    std::vector<engine::Ref<engine::Object>> outputs;
    std::string pose = "1_Run";

    /// Gives the track of one thing to another figure.
    void SetBinding(std::size_t output, engine::Animator* figure);
    void Play();
    /// All that was moved goes back to where the layout has it.
    void Stop();

private:
    engine::Animator* FigureOf(std::size_t output) const;
    void Hold(bool isHeld);
    engine::Task<> LetGo(float seconds);

    std::vector<engine::Ref<engine::Animator>> m_Bindings;
    engine::Scope m_Playing;
};

}  // namespace game
