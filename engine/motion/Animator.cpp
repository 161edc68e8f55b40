#include "engine/motion/Animator.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/scene/Object.h"

namespace engine {

void Animator::SetController(std::shared_ptr<const AnimationController> controller) {
    m_Next.reset();
    m_Controller = std::move(controller);
    m_Fresh = true;
    m_Run.Wake();
}

const AnimationClip* Animator::BaseClip() const {
    if (!m_Controller) return nullptr;
    for (auto name = m_Bools.rbegin(); name != m_Bools.rend(); ++name) {
        if (const AnimationClip* clip = m_Controller->FindFor(*name)) return clip;
    }
    return m_Controller->Find(idle.empty() ? m_Controller->idle : idle);
}

void Animator::SetBool(const std::string& name, bool value) {
    if (GetBool(name) == value) return;
    if (value) {
        m_Bools.push_back(name);
    } else {
        std::erase(m_Bools, name);
    }
    const AnimationClip* clip = m_Controller ? m_Controller->FindFor(name) : nullptr;
    if (!clip) return;
    const Mode mode = m_Next ? m_Next->mode : m_Mode;
    // A trigger's clip ends first; what stays on its last picture is left only for something new.
    if (mode == Mode::Base || (mode == Mode::Held && value)) {
        Ask({value ? clip : BaseClip(), Mode::Base, 0});
    }
}

bool Animator::GetBool(std::string_view name) const {
    return std::find(m_Bools.begin(), m_Bools.end(), name) != m_Bools.end();
}

void Animator::SetTrigger(std::string_view name) {
    const AnimationClip* clip = m_Controller ? m_Controller->FindFor(name) : nullptr;
    if (clip) Ask({clip, clip->loops ? Mode::Held : Mode::Once, 0});
}

void Animator::Play(std::string_view name, float normalizedTime) {
    const AnimationClip* clip = m_Controller ? m_Controller->Find(name) : nullptr;
    if (clip) Ask({clip, Mode::Held, static_cast<double>(normalizedTime) * clip->length});
}

Animator::State Animator::Current() const {
    const AnimationClip* clip = m_Run.Clip();
    if (!clip) return {};
    return {clip->name, clip->length > 0 ? static_cast<float>(m_Run.Time() / clip->length) : 1.0f};
}

float Animator::TimeOf(std::string_view parameter) const {
    const AnimationClip* clip = m_Controller ? m_Controller->FindFor(parameter) : nullptr;
    return clip ? clip->length / (Speed() > 0 ? Speed() : 1) : 0;
}

Task<> Animator::WaitFor(std::string_view parameter) const {
    // A little more, since 0.3 seconds are a little less than 300 ms in a float.
    return Wait(static_cast<std::int64_t>(TimeOf(parameter) * 1000 + 0.01f), Clock());
}

Task<> Animator::Wait(std::int64_t milliseconds, TimeKind clock) {
    co_await Delay(milliseconds, clock);
}

Task<> Animator::Trigger(std::string_view name) {
    SetTrigger(name);
    return WaitFor(name);
}

void Animator::Enabled() {
    m_Run.Start();
}

void Animator::Disabled() {
    if (Owner().IsActiveInTree()) return m_Run.Halt();
    m_Run.Drop();
    Forget();
}

void Animator::Forget() {
    m_Bools.clear();
    m_Next.reset();
    m_Fresh = true;
    m_Run.Wake();
}

void Animator::Ask(const Next& next) {
    m_Next = next;
    m_Run.Wake();
}

void Animator::Begin(const Next& next) {
    m_Mode = next.mode;
    m_Run.Begin(next.clip, next.time);
}

void Animator::Advance() {
    if (std::exchange(m_Fresh, false)) {
        if (m_Run.Controller() != m_Controller) m_Run.Use(Owner(), m_Controller);
        Begin({BaseClip(), Mode::Base, 0});
    }
    if (m_Next) Begin(*std::exchange(m_Next, std::nullopt));
    const Ref<Animator> self = this;
    m_Run.Go();
    if (!self || m_Mode != Mode::Once || !m_Run.HasEnded()) return;
    if (m_Run.Clip()->stays) {
        m_Mode = Mode::Held;
    } else {
        Begin({BaseClip(), Mode::Base, 0});
        m_Run.Go();
    }
}

}  // namespace engine
