#pragma once

#include <vector>

#include "engine/core/Flow.h"
#include "engine/motion/Animator.h"
#include "engine/stage/Particles.h"

/// Parts of layouts that show, hide or start something a while after their object was shown. Nobody calls them.
///
///     <object name="Sparks"><part type="Delay" delayTime="0.5"/><particles …/></object>
namespace toolkit {

/// Counts seconds of game time, faster or slower than they pass.
class SimulateTimeScaleControllBase : public engine::Component {
public:
    float timeSpeed = 1;

    float ScaledDeltTime() const;

protected:
    float passTime = 0;
    bool isTriggered = false;
};

/// Does one thing once its time has come, and again after it was switched off and on.
class SimulateTimeScaleControllDelay : public SimulateTimeScaleControllBase {
public:
    float delayTime = 1;

    void Step() override;

protected:
    void InitDelayParams();
    virtual void ProcessDelayFunc() = 0;

private:
    float delayFuncTime = 0;
};

/// Nothing of its object moves or is seen until then: animations, particles, the pictures of its children.
class Delay : public SimulateTimeScaleControllDelay {
public:
    std::vector<engine::Ref<engine::Animator>> anims;  ///< all below it when there are none
    std::vector<engine::Ref<engine::Particles>> delay_Particles;

    /// All particles below it wait too.
    void Add();
    void Enabled() override;

private:
    void ProcessDelayFunc() override { DelayFunc(); }
    void DelayFunc();
    void ShowPictures(bool areShown);
};

/// Its children are seen until then.
class DelayDeactiveChild : public SimulateTimeScaleControllDelay {
public:
    bool isDeactive = true;  ///< they are shown at the beginning

    DelayDeactiveChild() { delayTime = 5; }
    void Enabled() override;

private:
    void ProcessDelayFunc() override { DeactiveChild(); }
    void DeactiveChild();

    std::vector<engine::Ref<engine::Object>> goInstances;
};

/// Hides itself when it first starts and comes back then.
class DelayActive : public engine::Component {
public:
    float delayTime = 1;
    void Started() override;

private:
    engine::Task<> DelayFunc();
};

/// Hides itself then.
class DelayDeactiveSelf : public engine::Component {
public:
    float delayTime = 5;
    void Enabled() override;

private:
    engine::Task<> DeactiveSelf();
};

/// Shows another object then, which is hidden until that.
class DelayShowChildActive : public engine::Component {
public:
    float delayTime = 1;
    engine::Ref<engine::Object> CacheObj;
    void Enabled() override;

private:
    engine::Task<> DelayFunc();
};

/// Destroys itself then. It counts real time, so no pause keeps it.
class DelayDestroy : public engine::Component {
public:
    float delayTime = 5;
    void Created() override;
    void Step() override;

private:
    double deadTime = 0;
};

/// Its animation begins after so many frames.
class AnimationDelay : public engine::Component {
public:
    int delayFrames = 10;

    void ResetDelay();
    void Started() override { ResetDelay(); }

private:
    engine::Task<> Begin();

    int currentFrame = 0;
    engine::Scope m_Waiting;
};

}  // namespace toolkit
