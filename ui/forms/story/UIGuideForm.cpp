#include "ui/forms/story/UIGuideForm.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "engine/draw/Screen.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Ui.h"
#include "game/Game.h"
#include "game/flow/GuideManager.h"
#include "game/flow/SceneManager.h"
#include "game/util/Texts.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/time/TimerComponent.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace forms {

using engine::Object;
using engine::On;
using engine::Rect;
using engine::RectTransform;
using engine::Tween;
using engine::Value;
using engine::Vector2;
using game::GuideItem;
using game::GuideManager;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;

static const runtime::FormPart<UIGuideForm> Known([](auto& part) {
    using Form = UIGuideForm;
    part("m_Img_mask", &Form::m_Img_mask)("m_Trans_DesPoint", &Form::m_Trans_DesPoint);
    part("m_TxtM_NameText", &Form::m_TxtM_NameText)("m_TxtM_DesText", &Form::m_TxtM_DesText);
    part("m_Trans_LTDesPoint", &Form::m_Trans_LTDesPoint)("m_TxtM_NameTextLT", &Form::m_TxtM_NameTextLT);
    part("m_TxtM_DesTextLT", &Form::m_TxtM_DesTextLT)("m_Btn_Click", &Form::m_Btn_Click);
    part("m_Btn_Skip", &Form::m_Btn_Skip)("m_Btn_Setting", &Form::m_Btn_Setting);
    part("m_Trans_BanClick", &Form::m_Trans_BanClick);
    part("m_AnimTrans", &Form::m_AnimTrans)("m_LTAnimTrans", &Form::m_LTAnimTrans);
});

namespace {

constexpr float BanTime = 0.5f;  // seconds

GuideManager& Guides() {
    return CustomGameEntry::Get<GuideManager>();
}

void Fade(float weight) {
    game::Scenes().SetMainlineVolume(weight);
}

/// There and back for ever, also while the game is paused.
void Sway(Tween tween) {
    tween.Ease(engine::Ease::Linear).Yoyo().Unscaled();
}

}  // namespace

void UIGuideForm::OnInit(const Value& userData) {
    UIFixBaseForm::OnInit(userData);
    mGuideMask = m_Img_mask->Owner().Get<toolkit::GuideMask>();
    m_Keys = Owner().GetInChildren<toolkit::HandleKeysConfigList>(true);
    _originPos = m_AnimTrans->Position();
    _originLTPos = m_LTAnimTrans->Position();
    m_Btn_Click->Clicked.Add(On<&UIGuideForm::Btn_ClickEvent>(this));
    m_Btn_Skip->Clicked.Add(On<&UIGuideForm::Btn_SkipEvent>(this));
    m_Btn_Setting->Clicked.Add(On<&UIGuideForm::Btn_SettingEvent>(this));
    engine::Get<engine::Screen>().Resized.Add(On<&UIGuideForm::OnResized>(this));
}

void UIGuideForm::OnOpen(const Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    ResetMask();
    m_Btn_Skip->Owner().SetActive(false);
    _isDelayClick = true;
    StartTimer(_delayClickTimerId, 500, On<&UIGuideForm::AllowClick>(this));
    StartTimer(_delayShowConfimTimerId, 1000, On<&UIGuideForm::ShowSkip>(this));
    Fade(0);
    MakeWay();
}

void UIGuideForm::StartTimer(int& timerId, int milliseconds, engine::Handler<void()> action) {
    auto& timers = engine::Get<runtime::TimerComponent>();
    if (timers.IsExistTimer(timerId)) timers.CancelTimer(timerId);
    timerId = timers.AddOnceTimer(milliseconds, std::move(action));
}

void UIGuideForm::OnRegisterEvent() {
    UIFixBaseForm::OnRegisterEvent();
    RegisterEvent(AZorvEventName::EVENT_ON_TRIGGER_GUIDE_FINISHED, On<&UIGuideForm::OnGuideFinished>(this));
    RegisterEvent(AZorvEventName::EVENT_ON_ACTIVE_TRIGGER_GUIDE_FINISHED,
                  On<&UIGuideForm::OnActiveGuideFinished>(this));
}

void UIGuideForm::OnUnRegisterEvent() {
    UIFixBaseForm::OnUnRegisterEvent();
    UnRegisterEvent(AZorvEventName::EVENT_ON_TRIGGER_GUIDE_FINISHED, On<&UIGuideForm::OnGuideFinished>(this));
    UnRegisterEvent(AZorvEventName::EVENT_ON_ACTIVE_TRIGGER_GUIDE_FINISHED,
                    On<&UIGuideForm::OnActiveGuideFinished>(this));
}

void UIGuideForm::OnClose(bool isShutdown, const Value& userData) {
    _target = nullptr;
    m_HasTarget = false;
    mGuideMask->SetTargetImage(nullptr);
    m_Keys->ClearAllCustomRow(0);
    UIFixBaseForm::OnClose(isShutdown, userData);
}

void UIGuideForm::Close() {
    UIFixBaseForm::Close();
    Fade(1);
}

void UIGuideForm::OnUpdate(float elapseSeconds, float realElapseSeconds) {
    UIFixBaseForm::OnUpdate(elapseSeconds, realElapseSeconds);
    m_Age += realElapseSeconds;
    MakeWay();
    // Its moment is over: the step is shown again when it comes back.
    if (m_HasTarget && !(_target && _target->IsPossible())) Close();
}

void UIGuideForm::MakeWay() {
    auto& group = Owner().GetOrAdd<engine::CanvasGroup>();
    const bool isSeen = !UIExtension::IsElsewhere();
    if (isSeen && !group.catchesPointer) Fade(0);  // the settings have made all clear again
    group.catchesPointer = isSeen;
    group.opacity = isSeen && m_HasTarget ? std::min(m_Age / BanTime, 1.0f) : 0;
}

void UIGuideForm::OnResized() {
    if (!_target) return;
    const engine::Scope::Use whileOpen(WhileAwake());
    Detach(ShowAnew());
}

engine::Task<> UIGuideForm::ShowAnew() {
    for (int frame = 0; frame < 2; ++frame) co_await engine::NextFrame();  // the form beneath takes its new shape first
    if (_target) _target->ShowOn(*this);
}

// The hole ----------------------------------------------------------------------------------------------------------

void UIGuideForm::ResetMask() {
    m_Trans_BanClick->SetActive(true);
    m_Age = 0;
    const engine::Scope::Use whileOpen(WhileAwake());
    Detach(CloseBanClickLater());
    mGuideMask->ResetMask();

    const auto step = Guides().GetGuideItemData();
    if (!step) {
        Close();
        return;
    }
    const GuideItem* target = step->Target();
    m_Btn_Click->Owner().SetActive(target && !target->HasButtonConfirm() && !target->IsDraggable);
    if (target) RefreshUI(*step);
}

engine::Task<> UIGuideForm::CloseBanClickLater() {
    co_await engine::Delay(static_cast<std::int64_t>(BanTime * 1000), engine::TimeKind::Unscaled);
    CloseBanClick();
}

void UIGuideForm::CloseBanClick() {
    m_Trans_BanClick->SetActive(false);
}

void UIGuideForm::RefreshUI(const game::GuideItemData& guideItemData) {
    const auto& texts = GameEntry::Localization();
    const std::string title = texts.GetString(guideItemData.TutorConfig->TitleId);
    std::string text = game::Util::GetStringByLocalization(texts.GetString(guideItemData.TutorConfig->TextId));
    const int more = guideItemData.Target()->ForFingers;
    if (more > 0 && engine::Get<engine::Pointers>().IsByFinger()) text += "\n" + texts.GetString(more);
    for (const auto& label : {m_TxtM_NameText, m_TxtM_NameTextLT}) label->SetText(title);
    for (const auto& label : {m_TxtM_DesText, m_TxtM_DesTextLT}) label->SetText(text);
}

std::optional<Rect> UIGuideForm::BeginMask(GuideItem* target) {
    _target = target;
    ResetMask();
    const RectTransform* area = target ? target->Area() : nullptr;
    if (!area) {
        Close();
        return {};
    }
    m_HasTarget = true;
    mGuideMask->SetTargetImage(area);
    return SeenAt(*area);
}

Rect UIGuideForm::SeenAt(const RectTransform& element) const {
    auto& ui = engine::Get<engine::Ui>();
    const engine::Affine& plane = m_Img_mask->Owner().World();
    const auto seen = [&](Vector2 corner) {
        return ui.TheCamera().View().OnPlane(ui.ToScreen(element.Owner(), corner), plane).value_or(Vector2{});
    };
    const Vector2 low = seen(element.Local().Min()), high = seen(element.Local().Max());
    return {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x), std::abs(high.y - low.y)};
}

/// So that the line around the hole is seen on all sides.
Rect UIGuideForm::WithinScreen(const Rect& hole) const {
    constexpr float Line = 24;
    return hole.Intersection(m_Img_mask->Area().Local().Inset(Line));
}

void UIGuideForm::CreateRectangeMaskForUI(GuideItem* target) {
    const auto hole = BeginMask(target);
    if (!hole) return;
    const Rect seen = WithinScreen(*hole);
    mGuideMask->CreateRectangleMask(seen.Centre(), seen.Size());
    EndMask(*hole);
}

void UIGuideForm::CreateCircleRectangleMaskForUI(GuideItem* target) {
    const auto hole = BeginMask(target);
    if (!hole) return;
    const Rect seen = WithinScreen(*hole);
    mGuideMask->CreateCircleRectangleMask(seen.Centre(), seen.Size(), 10);
    EndMask(*hole);
}

void UIGuideForm::CreateCircleMaskForUI(GuideItem* target) {
    const auto hole = BeginMask(target);
    if (!hole) return;
    const Vector2 centre = hole->Centre();
    mGuideMask->CreateCircleMask({centre.x, centre.y, 0}, hole->width / 2, {}, 0);
    EndMask(*hole);
}

void UIGuideForm::EndMask(const Rect& hole) {
    MakeWay();
    const Vector2 centre = hole.Centre();
    SetDesPos(centre.x, centre.y, hole.width, hole.height, _target->GetDesPos());
    ReachWhatIsSeen(hole);
}

/// Where the player shall do something himself, keys and gamepads reach what lies in the hole as they always do.
void UIGuideForm::ReachWhatIsSeen(const Rect& hole) {
    toolkit::HandleKeysRow::Keys seen;
    const bool isToBeUsed = _target->HasButtonConfirm() || _target->IsDraggable;
    toolkit::HandleKeysConfigList* keys = nullptr;
    for (Object* around = &_target->Area()->Owner(); isToBeUsed && around && !keys; around = around->Parent()) {
        keys = around->GetInChildren<toolkit::HandleKeysConfigList>();
    }
    const toolkit::HandleKeysConfig* page = keys ? keys->GetHandleKeysConfig() : nullptr;
    for (int y = 0; page && y < page->GetYCount(); ++y) {
        for (const auto& key : page->GetXListByY(y)->Active()) {
            // What only has a tip, such as the hero's health behind his cards, would be a dead end.
            const auto* element = key && key->GetBtn() ? key->Element().Get<RectTransform>() : nullptr;
            if (element && hole.Contains(SeenAt(*element).Centre())) seen.push_back(key);
        }
    }
    m_Keys->ClearAllCustomRow(0);
    m_Keys->AddHandleKeysRow(std::move(seen), 1, 0);
    m_Keys->Init(0);
    CustomGameEntry::Get<toolkit::CustomControlManager>().ResetHandleBorder();
}

// The words ---------------------------------------------------------------------------------------------------------

void UIGuideForm::SetDesPos(float x, float y, float width, float height, const Object* desPos) {
    Anim();
    const auto step = Guides().GetGuideItemData();
    const bool isSilent = step && _target->GuideId() == step->TutorConfig->Id && step->TutorConfig->TitleId < 1;
    m_Trans_DesPoint->SetActive(!isSilent && !_target->IsLtPoint);
    m_Trans_LTDesPoint->SetActive(!isSilent && _target->IsLtPoint);
    if (isSilent) return;
    engine::Vector3 place{x - width / 2, y + height / 2, 0};
    if (desPos) {
        const Vector2 at = SeenAt(*desPos->Get<RectTransform>()).Centre();
        place = {at.x, at.y, 0};
    }
    m_Trans_DesPoint->SetPosition(place);
    m_Trans_LTDesPoint->SetPosition(place);
    KeepOnScreen(_target->IsLtPoint ? *m_Trans_LTDesPoint : *m_Trans_DesPoint);
}

void UIGuideForm::KeepOnScreen(Object& words) {
    constexpr float Margin = 16;
    const Rect all = m_Img_mask->Area().Local();
    const Rect screen{all.x + Margin, all.y + Margin, all.width - 2 * Margin, all.height - 2 * Margin};
    Vector2 low = screen.Max(), high = screen.Min();
    for (const auto* picture : words.GetAllInChildren<engine::Picture>()) {
        const Rect seen = SeenAt(picture->Area());
        low = {std::min(low.x, seen.x), std::min(low.y, seen.y)};
        high = {std::max(high.x, seen.Max().x), std::max(high.y, seen.Max().y)};
    }
    const auto shift = [](float from, float to, float least, float most) {
        return to > most ? most - to : from < least ? least - from : 0;
    };
    const engine::Vector3 way{shift(low.x, high.x, screen.x, screen.Max().x),
                              shift(low.y, high.y, screen.y, screen.Max().y), 0};
    words.SetPosition(words.Position() + way);
    // The hand still points at the thing.
    Object& hand = *(_target->IsLtPoint ? m_LTAnimTrans : m_AnimTrans);
    hand.SetPosition(hand.Position() - engine::Vector3{way.x, 0, 0});
}

void UIGuideForm::Anim() {
    Tween::KillAll(m_AnimTrans);
    Tween::KillAll(m_LTAnimTrans);
    m_AnimTrans->SetPosition(_originPos);
    m_LTAnimTrans->SetPosition(_originLTPos);
    if (_target->IsDraggable) {
        m_AnimTrans->SetPosition(_originPos - engine::Vector3{0, 100, 0});
        Sway(Tween::MoveX(m_AnimTrans, _originPos.x + 200, 1));
        Sway(Tween::MoveX(m_LTAnimTrans, _originLTPos.x - 200, 1));
    } else {
        Sway(Tween::MoveY(m_AnimTrans, _originPos.y + 50, 1));
        Sway(Tween::MoveY(m_LTAnimTrans, _originLTPos.y - 50, 1));
    }
}

// Going on ----------------------------------------------------------------------------------------------------------

void UIGuideForm::Btn_ClickEvent() {
    if (!_isDelayClick) TriggerGuideFinished(false);
}

void UIGuideForm::Btn_SkipEvent() {
    TriggerGuideFinished(false);
}

void UIGuideForm::Btn_SettingEvent() {
    UIExtension::OpenUI(EUIFormId::UISettingForm, runtime::FormData(true));
}

void UIGuideForm::TriggerClick() {
    if (m_Btn_Click->CanAct()) m_Btn_Click->Press();
}

void UIGuideForm::TriggerGuideFinished(bool isActiveTriggerGuideFinished) {
    const auto step = Guides().GetGuideItemData();
    if (!step) {
        Close();
    } else if (GuideItem* target = step->Target()) {
        target->TriggerConfirmBySkip(isActiveTriggerGuideFinished);
    }
}

void UIGuideForm::OnActiveGuideFinished(const Value& sender) {
    const int guideId = GuideManager::ParseGuideId(sender);
    if (!Guides().DueStep(guideId)) return;
    boot::Logger::Debug(fmt::format("触发引导{}完成", guideId));
    TriggerGuideFinished(true);
}

void UIGuideForm::OnGuideFinished() {
    Close();
    Detach(GuideManager::WaitOneFrameTrigger());
}

}  // namespace forms
