#include "ui/toolkit/looks/Delays.h"

#include "boot/log/Logger.h"
#include "engine/core/Application.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/ui/Parts.h"

namespace toolkit {

using engine::Part;
using engine::Task;
using engine::TimeKind;

namespace {

const Part<Delay> KnownDelay("Delay", [](auto& part) {
    part("delayTime", &Delay::delayTime)("timeSpeed", &Delay::timeSpeed);
    part("anims", &Delay::anims).Optional();
    part("delay_Particles", &Delay::delay_Particles).Optional();
});
const Part<DelayDeactiveChild> KnownDeactiveChild("DelayDeactiveChild", [](auto& part) {
    part("delayTime", &DelayDeactiveChild::delayTime)("timeSpeed", &DelayDeactiveChild::timeSpeed);
    part("isDeactive", &DelayDeactiveChild::isDeactive);
});
const Part<DelayActive> KnownActive("DelayActive", [](auto& part) { part("delayTime", &DelayActive::delayTime); });
const Part<DelayDeactiveSelf> KnownDeactiveSelf("DelayDeactiveSelf",
                                                [](auto& part) { part("delayTime", &DelayDeactiveSelf::delayTime); });
const Part<DelayShowChildActive> KnownShowChild("DelayShowChildActive", [](auto& part) {
    part("delayTime", &DelayShowChildActive::delayTime)("CacheObj", &DelayShowChildActive::CacheObj);
});
const Part<DelayDestroy> KnownDestroy("DelayDestroy", [](auto& part) { part("delayTime", &DelayDestroy::delayTime); });
const Part<AnimationDelay> KnownAnimation("AnimationDelay",
                                          [](auto& part) { part("delayFrames", &AnimationDelay::delayFrames); });

engine::flow::FrameWait Seconds(float seconds) {
    return engine::Delay(static_cast<std::int64_t>(seconds * 1000));
}

double Now(TimeKind kind) {
    return engine::Application::The().Clock().Time(kind);
}

}  // namespace

// With a speed of their own -----------------------------------------------------------------------------------------

float SimulateTimeScaleControllBase::ScaledDeltTime() const {
    return engine::Application::The().Clock().Delta() * timeSpeed;
}

void SimulateTimeScaleControllDelay::InitDelayParams() {
    passTime = 0;
    isTriggered = false;
    delayFuncTime = delayTime;
}

void SimulateTimeScaleControllDelay::Step() {
    if (isTriggered) return;
    if (passTime >= delayFuncTime) {
        isTriggered = true;
        ProcessDelayFunc();
    } else {
        passTime += ScaledDeltTime();
    }
}

void Delay::Add() {
    delay_Particles.clear();
    for (engine::Particles* particles : Owner().GetAllInChildren<engine::Particles>(true)) {
        delay_Particles.emplace_back(particles);
    }
}

void Delay::ShowPictures(bool areShown) {
    for (const auto& child : Owner().Children()) {
        if (auto* picture = child->Get<engine::Graphic>()) picture->SetEnabled(areShown);
    }
}

void Delay::Enabled() {
    if (anims.empty()) {
        for (engine::Animator* animator : Owner().GetAllInChildren<engine::Animator>()) anims.emplace_back(animator);
    }
    for (const auto& animator : anims) {
        if (animator) animator->SetEnabled(false);
    }
    for (const auto& particles : delay_Particles) {
        if (!particles) continue;
        particles->playsAtOnce = false;  // it may be switched on after this
        particles->Stop();
    }
    ShowPictures(false);
    InitDelayParams();
}

void Delay::DelayFunc() {
    for (const auto& animator : anims) {
        if (animator) animator->SetEnabled(true);
    }
    ShowPictures(true);
    for (const auto& particles : delay_Particles) {
        if (particles) particles->Play();
    }
}

void DelayDeactiveChild::Enabled() {
    goInstances.clear();
    for (const auto& child : Owner().Children()) goInstances.emplace_back(child.get());
    if (goInstances.empty()) {
        boot::Logger::Info("NoChild");
        isTriggered = true;
        return;
    }
    for (const auto& child : goInstances) {
        if (isDeactive) child->SetActive(true);
    }
    InitDelayParams();
}

void DelayDeactiveChild::DeactiveChild() {
    for (const auto& child : goInstances) {
        if (child) child->SetActive(false);
    }
}

// By the game's clock -----------------------------------------------------------------------------------------------

void DelayActive::Started() {
    const engine::Scope::Use inside(WhileAlive());
    Detach(DelayFunc());
    Owner().SetActive(false);
}

Task<> DelayActive::DelayFunc() {
    co_await Seconds(delayTime);
    Owner().SetActive(true);
}

void DelayDeactiveSelf::Enabled() {
    const engine::Scope::Use inside(WhileAwake());
    Detach(DeactiveSelf());
}

Task<> DelayDeactiveSelf::DeactiveSelf() {
    co_await Seconds(delayTime);
    Owner().SetActive(false);
}

void DelayShowChildActive::Enabled() {
    CacheObj->SetActive(false);
    const engine::Scope::Use inside(WhileAwake());
    Detach(DelayFunc());
}

Task<> DelayShowChildActive::DelayFunc() {
    co_await Seconds(delayTime);
    if (CacheObj) CacheObj->SetActive(true);
}

// By other clocks ---------------------------------------------------------------------------------------------------

void DelayDestroy::Created() {
    deadTime = Now(TimeKind::Real) + delayTime;
}

void DelayDestroy::Step() {
    if (Now(TimeKind::Real) >= deadTime) Owner().Destroy();
}

void AnimationDelay::ResetDelay() {
    currentFrame = 0;
    m_Waiting.End();
    const engine::Scope::Use whileAlive(WhileAlive());
    m_Waiting = engine::Scope();
    const engine::Scope::Use inside(m_Waiting);
    Detach(Begin());
}

Task<> AnimationDelay::Begin() {
    auto* animator = Owner().Get<engine::Animator>();
    auto* player = Owner().Get<engine::ClipPlayer>();
    if (!animator && !player) {
        boot::Logger::Warning("没有找到Animator或Animation组件！");
        co_return;
    }
    for (; currentFrame < delayFrames; ++currentFrame) co_await engine::NextFrame();
    if (animator) {
        animator->SetEnabled(true);
    } else if (!player->IsPlaying()) {
        player->Play();
    }
}

}  // namespace toolkit
