/*
 * Shows one step of the tutorial at an element of the screen and reports when it is confirmed.
 * Enabled signs the item up with GuideManager. A trigger message then passes OnRefreshUI, and
 * after the wait the overlay opens and shows the item whose step is due, which may stop the clock.
 * OnClickConfirm sets a mark and sends the finished message; TriggerGuideFinished, handed to the
 * manager at sign-up, accepts the step only with that mark and lets the clock run again.
 */
#include "game/flow/GuideItem.h"

#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Application.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/flow/GuideManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using engine::On;
using engine::Task;
using engine::Value;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;

static const engine::Part<GuideItem> Known("GuideItem", [](auto& part) {
    part("m_GuideId", &GuideItem::m_GuideId)("m_GuideShapeType", &GuideItem::m_GuideShapeType);
    part("PointsAt", &GuideItem::PointsAt).Optional();
    part("IsEnemy", &GuideItem::IsEnemy);
    part("OnlyWith", &GuideItem::OnlyWith).Optional();
    part("m_BtnConfirm", &GuideItem::m_BtnConfirm).Optional();
    part("m_IsPause", &GuideItem::m_IsPause)("m_IsOverlay", &GuideItem::m_IsOverlay)("Wait", &GuideItem::Wait);
    part("m_DesPos", &GuideItem::m_DesPos).Optional();
    part("IsLtPoint", &GuideItem::IsLtPoint)("IsDraggable", &GuideItem::IsDraggable);
    part("ForFingers", &GuideItem::ForFingers);
});

namespace {

GuideManager& Guides() {
    return CustomGameEntry::Get<GuideManager>();
}

/// The layout of the stage gives him a rectangle.
const engine::RectTransform* EnemysBody() {
    const auto* enemy = Heroes().CharacterEnemyEntityLogic();
    const engine::Object* body = enemy ? enemy->Owner().Find("Body") : nullptr;
    return body ? body->Get<engine::RectTransform>() : nullptr;
}

engine::Clock& Clock() {
    return engine::Application::The().Clock();
}

}  // namespace

// Done once, not each time the item is enabled, so messages can also arrive while it is hidden;
// OnRefreshUI sorts those out.
void GuideItem::Created() {
    GameEntry::Messenger().RegisterEvent(AZorvEventName::EVENT_ON_TRIGGER_GUIDE, On<&GuideItem::OnRefreshUI>(this));
    if (m_BtnConfirm) m_BtnConfirm->Clicked.Add(On<&GuideItem::OnClickConfirm>(this));
}

void GuideItem::Enabled() {
    tutorConfig = Tables().TBTutor->GetOrDefault(m_GuideId);
    // An item without a row isn't signed up, and the null tutorConfig makes OnClickConfirm do
    // nothing.
    if (!tutorConfig) return;
    // 0 means that this item holds no pause. The marks are cleared too, or a confirmation from an
    // earlier showing would finish the step at once.
    gameSpeed = 0;
    isClickedConfirm = m_IsAsked = false;
    const auto answer = [this](const config::Tutor_Config& step) { return TriggerGuideFinished(step); };
    Guides().AddTargetLister(tutorConfig, this, answer, m_IsOverlay);
}

// IsEnemy goes before PointsAt. Null when there is no enemy or he has no body, and then the item
// doesn't count as shown.
const engine::RectTransform* GuideItem::Area() const {
    if (IsEnemy) return EnemysBody();
    return PointsAt ? PointsAt.Get() : Owner().Get<engine::RectTransform>();
}

bool GuideItem::IsShown() const {
    return IsAwake() && Area() && Area()->Owner().IsActiveInTree();
}

// Lets the clock run again if this item stopped it, and clears m_IsAsked so that a wait still
// running won't show it.
void GuideItem::Disabled() {
    // Nobody could confirm it any more.
    Resume();
    m_IsAsked = false;
}

// Acts only for its own step, while that is due and the item can be seen. The message is returned
// unchanged in each case.
Value GuideItem::OnRefreshUI(const Value& psender) {
    const int guideId = GuideManager::ParseGuideId(psender);
    if (!IsValid || !IsShown() || guideId < 1 || guideId != m_GuideId || !Guides().DueStep(guideId)) return psender;
    if (OnlyWith && !OnlyWith->IsActiveInTree()) return psender;
    // A message handler can't wait, so the task runs on by itself.
    Detach(TriggerGuide());
    return psender;
}

Task<> GuideItem::TriggerGuide() {
    // Set before the wait, because OpenOverlay shows only a target that has been asked.
    m_IsAsked = true;
    // The element may go meanwhile; the overlay doesn't go with it.
    const engine::Scope::Use inside(Guides().WhileAlive());
    // Returned and not awaited, so `inside` covers only the start of the task.
    return OpenOverlay(Wait);
}

// The wait is in seconds, so 0.5 becomes 500 milliseconds. Nothing after it touches a member of
// this item, which may be gone by then; the manager is asked for the target instead.
Task<> GuideItem::OpenOverlay(float wait) {
    co_await engine::Delay(static_cast<std::int64_t>(wait * 1000));
    engine::Ref<GuideOverlay> overlay(UIExtension::GetUI<GuideOverlay>(EUIFormId::UIGuideForm));
    if (!overlay) overlay = co_await UIExtension::OpenUIAsync<GuideOverlay>(EUIFormId::UIGuideForm);
    // Either somebody is opening it already, and will come by here, or it found nothing to show.
    if (!overlay || !overlay->Available()) co_return;
    const auto due = Guides().GetGuideItemData();
    GuideItem* target = due ? due->Target() : nullptr;
    // The step due now may belong to another item than the one that began the wait. It must have
    // been triggered itself, or the overlay is closed again.
    if (target && target->m_IsAsked && target->IsPossible()) {
        UIExtension::CloseBeside();
        target->ShowOn(*overlay);
    } else {
        overlay->Close();
    }
}

void GuideItem::ShowOn(GuideOverlay& overlay) {
    switch (m_GuideShapeType) {
        case GuideShapeType::Rectangle:
            overlay.CreateRectangeMaskForUI(this);
            break;
        case GuideShapeType::Circle:
            overlay.CreateCircleMaskForUI(this);
            break;
        case GuideShapeType::RectangleCircle:
            overlay.CreateCircleRectangleMaskForUI(this);
            break;
    }
    const bool isSeen = UIExtension::HasUIForm(EUIFormId::UIGuideForm);
    // A clock that already stands is left alone. gameSpeed then stays 0, and Resume won't start
    // what somebody else has stopped.
    if (!m_IsPause || !isSeen || Clock().Speed() <= 0) return;
    gameSpeed = Clock().Speed();
    Clock().SetSpeed(0);
}

void GuideItem::Resume() {
    // At speed 2, gameSpeed keeps the 2 while the clock is at 0; this sets the 2 back and leaves
    // 0. A second call, from Disabled after a confirmation, changes nothing.
    if (gameSpeed > 0) Clock().SetSpeed(std::exchange(gameSpeed, 0.0f));
}

// Compares addresses, so it must get the very row that Enabled found in the table. Without a
// confirmation it leaves the pause and the marks as they are.
bool GuideItem::TriggerGuideFinished(const config::Tutor_Config& config) {
    if (&config != tutorConfig || !isClickedConfirm) return false;
    Resume();
    m_IsAsked = false;
    return true;
}

void GuideItem::TriggerConfirmBySkip(bool isActiveTriggerGuideFinished) {
    // A barred button can't do its work now, but it holds nobody up.
    if (isActiveTriggerGuideFinished || !m_BtnConfirm || !m_BtnConfirm->Press()) OnClickConfirm();
}

// Ignored unless this item's step is the one due, so a click on its button at other times finishes
// nothing.
void GuideItem::OnClickConfirm() {
    const auto due = Guides().GetGuideItemData();
    if (!tutorConfig || !due || due->TutorConfig->Id != m_GuideId) return;
    // Must be set before the message goes out, since TriggerGuideFinished refuses without it.
    isClickedConfirm = true;
    GameEntry::Messenger().SendEvent(AZorvEventName::EVENT_ON_TRIGGER_GUIDE_FINISHED,
                                     std::make_shared<engine::Boxed<const config::Tutor_Config*>>(tutorConfig));
}

}  // namespace game
