#pragma once

#include "boot/forms/UIBaseForm.h"
#include "engine/core/Flow.h"
#include "engine/ui/Picture.h"

namespace boot {

/// Covers the whole screen with the curtain, and uncovers it. Each operation ends when its movement has ended.
class UIFadeForm : public UIBaseForm {
public:
    engine::Ref<engine::Picture> m_Img_bg;
    float m_AnimFadeTime = 0.5f, m_AnimMoveTime = 0.5f;

    void Created() override { OnInit({}); }
    void OnInit(const engine::Value& userData) override;

    engine::Task<> OpenWithFade();
    /// Slides down from above the screen.
    engine::Task<> OpenWithMove();
    engine::Task<> CloseWithFade();
    engine::Task<> CloseWithMove();

private:
    engine::Task<> Fade(float from, float to);
    engine::Task<> Move(float from, float to);
    void Place(float y);
    float ScreenHeight() const;
};

}  // namespace boot
