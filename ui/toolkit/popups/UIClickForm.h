#pragma once

#include "engine/motion/ClipPlayer.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace toolkit {

/// Shows a small effect wherever the player clicks or taps, and lets every click through.
class UIClickForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::ClipPlayer> parClick;

    void OnInit(const engine::Value& userData) override;
    void OnUpdate(float elapseSeconds, float realElapseSeconds) override;
    /// In pixels from the lower left corner.
    void TriggerParticleEffect(float x, float y);
};

}  // namespace toolkit
