#pragma once

#include <optional>

#include "boot/forms/UIButtonSuper.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/flow/GuideItem.h"
#include "game/flow/MainLineGuide.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/looks/GuideMask.h"

namespace forms {

/// The tutorial's overlay: the screen is dark but for the element that a step is about, and a few words explain it. The
/// pointer reaches that element and the buttons here; so do keys and gamepads, by the keys that the element answers to
/// otherwise.
class UIGuideForm : public game::GuideOverlay {
public:
    engine::Ref<engine::Picture> m_Img_mask;
    /// The words above the element, and those below it.
    engine::Ref<engine::Object> m_Trans_DesPoint;
    engine::Ref<engine::Label> m_TxtM_NameText, m_TxtM_DesText;
    engine::Ref<engine::Object> m_Trans_LTDesPoint;
    engine::Ref<engine::Label> m_TxtM_NameTextLT, m_TxtM_DesTextLT;
    engine::Ref<boot::UIButtonSuper> m_Btn_Click, m_Btn_Skip, m_Btn_Setting;
    /// Takes all clicks while the hole closes in.
    engine::Ref<engine::Object> m_Trans_BanClick;
    /// The hands that point at it.
    engine::Ref<engine::Object> m_AnimTrans, m_LTAnimTrans;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;
    void OnUpdate(float elapseSeconds, float realElapseSeconds) override;
    void OnRegisterEvent() override;
    void OnUnRegisterEvent() override;
    void Close() override;

    void CreateRectangeMaskForUI(game::GuideItem* target) override;
    void CreateCircleMaskForUI(game::GuideItem* target) override;
    void CreateCircleRectangleMaskForUI(game::GuideItem* target) override;

    void ResetMask();
    void RefreshUI(const game::GuideItemData& guideItemData);
    void SetDesPos(float x, float y, float width, float height, const engine::Object* desPos);
    void Anim();
    void CloseBanClick();

    void Btn_ClickEvent();
    void Btn_SkipEvent();
    void Btn_SettingEvent();
    /// Presses the button that goes on, if there is one.
    void TriggerClick();
    void TriggerGuideFinished(bool isActiveTriggerGuideFinished);

private:
    /// Where the target is seen, in the form's units. Empty, and the form closes, when there is none.
    std::optional<engine::Rect> BeginMask(game::GuideItem* target);
    engine::Rect SeenAt(const engine::RectTransform& element) const;
    engine::Rect WithinScreen(const engine::Rect& hole) const;
    void EndMask(const engine::Rect& hole);
    void KeepOnScreen(engine::Object& words);
    void ReachWhatIsSeen(const engine::Rect& hole);
    /// Hides it while the player is elsewhere, in the settings, say, which lie below it. It comes as slowly as it
    /// begins to take clicks.
    void MakeWay();
    /// The window has another shape, and what it points at another place.
    void OnResized();
    engine::Task<> ShowAnew();
    engine::Task<> CloseBanClickLater();
    void OnGuideFinished();
    void OnActiveGuideFinished(const engine::Value& sender);
    void StartTimer(int& timerId, int milliseconds, engine::Handler<void()> action);
    void AllowClick() { _isDelayClick = false; }
    void ShowSkip() { m_Btn_Skip->Owner().SetActive(true); }

    engine::Ref<toolkit::GuideMask> mGuideMask;
    engine::Ref<toolkit::HandleKeysConfigList> m_Keys;
    engine::Vector3 _originPos, _originLTPos;
    engine::Ref<game::GuideItem> _target;
    bool m_HasTarget = false;  ///< it had one, which may be gone
    int _delayClickTimerId = -1, _delayShowConfimTimerId = -1;
    bool _isDelayClick = false;
    float m_Age = 0;  ///< seconds since the hole was cut
};

}  // namespace forms
