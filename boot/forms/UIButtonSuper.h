#pragma once

#include <climits>
#include <vector>

#include "boot/forms/ButtonSoundCell.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Selectable.h"

namespace boot {

/// The button of all forms: with sounds, a cool-down, double clicks, and events of their own for the left and the right
/// pointer button. `Clicked` is its click event. Other pointer buttons than the left one click it only where somebody
/// listens to `onClickRight`.
///
/// A click is counted when it happens and answered in the next frame; never, if the button is barred or hidden first,
/// or another screen comes. All times are unscaled, so buttons also work while the game is paused.
class UIButtonSuper : public engine::Button {
public:
    using ClickEvent = engine::Signal<>;

    /// The first one of a type counts.
    std::vector<ButtonSoundCell> m_ButtonUISounds{{}};
    bool m_ScaleAnim = true;
    /// Seconds after a click in which the next one is ignored; 0 or less: none.
    float m_NextClickCoolDownTime = 0.5f;
    /// For so many seconds after it has come, or was barred, it can't be pressed: he shall see first what it gives up.
    float m_WaitTime = 0;
    bool m_CanClick = true;
    bool m_CanDoubleClick = false;
    /// How long it waits for a second click before it decides.
    float m_DoubleClickIntervalTime = 0.1f;
    /// A press that is held longer than that is no click.
    bool m_LongTimePressNotClick = false;
    float m_LongTimePressNotClickTime = 0.5f;
    ClickEvent onDoubleClick;
    /// Long presses have no effect; with this on, a single click waits like one that may become a double click.
    bool m_CanLongPress = false, m_ResponseOnceByPress = false;
    float m_LongPressDurationTime = 1.0f;
    ClickEvent onPress;
    /// Shown while it can't be pressed; may be missing.
    engine::Ref<engine::Object> m_GrayLayer;
    ClickEvent onClickLeft, onClickRight, onDoubleClickLeft, onDoubleClickRight, onPressLeft, onPressRight;

    bool IsDraging() const { return fingerId != NoFinger; }
    int FingerId() const { return fingerId; }
    bool IsDown() const { return isDown; }
    bool IsPress() const { return isPress; }
    bool IsDownExit() const { return isDownExit; }

    /// Called when a pointer enters it, outside the cool-down. A second call replaces the first.
    void AddPointEnterListener(std::function<void(engine::PointerEvent&)> action) { _onPointEnter = std::move(action); }
    bool IsInCoolDown() const;
    const ButtonSoundCell* GetButtonSound(ButtonSoundType type) const;
    void PlayButtonSound(ButtonSoundType type);

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerEnter(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnSubmit() override {}

    /// What it gives up has just come, so it waits for `m_WaitTime`.
    void WaitAnew();

    void Created() override;
    void Enabled() override { WaitAnew(); }
    void Step() override;
    void Disabled() override;

private:
    static constexpr int NoFinger = INT_MIN;

    void ScaleTo(float scale);
    void Wait();
    void ShowGrayLayer();
    void Forget();
    void Fire(ClickEvent& both, ClickEvent& left, ClickEvent& right);

    float m_LastClickTime = 0, m_lastBtnDownTime = 0, m_lastBtnUpTime = 0;
    float m_ThereSince = 0;
    engine::PointerButton m_Side = engine::PointerButton::Left;
    bool isDown = false, isPress = false, isDownExit = false;
    int fingerId = NoFinger;
    float clickIntervalTime = 0;
    int clickTimes = 0;
    int m_Screen = 0;  // on which it was clicked
    engine::Tween _btnAnimTweener;
    std::function<void(engine::PointerEvent&)> _onPointEnter;
    bool isGray = false;
};

}  // namespace boot
