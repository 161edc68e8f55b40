#include "game/flow/scenes/Timeline.h"

#include "engine/ui/Parts.h"

namespace game {

static const engine::Part<Timeline> Known("Timeline", [](auto& part) {
    part("outputs", &Timeline::outputs).Optional();
    part("pose", &Timeline::pose);
});

void Timeline::SetBinding(std::size_t output, engine::Animator* figure) {
    m_Bindings.resize(std::max(m_Bindings.size(), output + 1));
    m_Bindings[output] = figure;
}

engine::Animator* Timeline::FigureOf(std::size_t output) const {
    if (output < m_Bindings.size() && m_Bindings[output]) return m_Bindings[output].Get();
    return outputs[output] ? outputs[output]->GetInParents<engine::Animator>() : nullptr;
}

void Timeline::Hold(bool isHeld) {
    for (std::size_t i = 0; i < outputs.size(); ++i) {
        if (engine::Animator* figure = FigureOf(i)) figure->SetBool(pose, isHeld);
    }
}

void Timeline::Play() {
    auto* clips = Owner().Get<engine::ClipPlayer>();
    if (!clips) return;
    clips->Play();
    Hold(true);
    const engine::Scope::Use whileAwake(WhileAwake());
    m_Playing = engine::Scope();
    const engine::Scope::Use inside(m_Playing);
    Detach(LetGo(clips->LengthOf()));
}

engine::Task<> Timeline::LetGo(float seconds) {
    co_await engine::Delay(static_cast<std::int64_t>(seconds * 1000));
    Hold(false);
}

void Timeline::Stop() {
    m_Playing.End();
    Hold(false);
    if (auto* clips = Owner().Get<engine::ClipPlayer>()) clips->Stop();
}

}  // namespace game
