/*
 * Keeps one shared tip panel, turns whatever a tip is for into a middle point and a width on the
 * screen's plane, and hands both to the panel for layout. `Created` starts an asynchronous load
 * and hooks up the events that hide the tip; until the load succeeds, requests are dropped.
 * Elements and stage objects are first projected, then all go through the `CreateHoverTip`
 * overload that takes a point, where the checks stand.
 */
#include "ui/toolkit/tips/HoverTipViewManage.h"

#include "boot/log/Logger.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/event/EventComponent.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Ui.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/ConstantUI.h"
#include "runtime/entry/Managers.h"
#include "runtime/forms/UIExtension.h"

namespace toolkit {

using engine::Object;
using engine::RectTransform;
using engine::Vector2;
using engine::Vector3;
using runtime::GameEntry;

static const runtime::Managers<HoverTipViewManage> Known;

namespace {

/// Where the screen's camera would see a point that another camera sees at that pixel.
Vector3 OnScreensPlane(Vector2 pixel) {
    // The pixel becomes a point in the root's own plane and then a world position; if `OnPlane`
    // yields nothing, the root's origin stands in.
    auto& ui = engine::Get<engine::Ui>();
    const auto point = ui.TheCamera().View().OnPlane(pixel, ui.Root().World());
    return ui.Root().World().Point(point.value_or(Vector2{}));
}

}  // namespace

void HoverTipViewManage::Created() {
    GameEntry::Event().Subscribe<engine::UIFormOpened>(engine::On<&HoverTipViewManage::HideTip>(this));
    GameEntry::Event().Subscribe<engine::UIFormClosed>(engine::On<&HoverTipViewManage::OnFormClosed>(this));
    engine::Get<engine::Pointers>().Pressing.Add(this, [this] {
        // Counted even while no panel exists, so `Presses` does not depend on the load.
        ++m_Presses;
        HideTip();
    });
    engine::Get<engine::Pointers>().FocusChanged.Add(this, [this](bool) { HideTip(); });
    engine::ResourceComponent::Callbacks callbacks;
    // The load may finish after this component is gone, so the callback holds a `Ref` and tests it
    // before touching any member.
    const engine::Ref<HoverTipViewManage> alive(this);
    callbacks.success = [alive](const std::string&, const std::shared_ptr<engine::Shared>& asset, const auto&) {
        if (!alive) return;
        engine::UIGroup* group = GameEntry::UI().GetUIGroup(engine::NameOf(runtime::EUIGroupName::UIEffect));
        Object& place = group ? group->Helper()->Owner() : engine::Get<engine::Ui>().Root();
        alive->m_View = std::static_pointer_cast<engine::Template>(asset)->Make(&place).Get<toolkit::HoverTipView>();
        // The new panel starts hidden, until the first `SpawnList`.
        alive->HideTip();
    };
    callbacks.failure = [](const std::string& path, engine::LoadStatus, const std::string& message, const auto&) {
        boot::Logger::Error("LoadAsyncItem " + path + " error:" + message);
    };
    GameEntry::Resource().Load(runtime::AssetUtility::UI::GetAsyncItemsAsset("HoverTipView"), std::move(callbacks), {},
                               0, &typeid(engine::Template));
}

void HoverTipViewManage::CreateHoverTip(HoverTipEntries data, const Object& element, float lowest) {
    auto& ui = engine::Get<engine::Ui>();
    const auto* area = element.Get<RectTransform>();
    const engine::Rect local = area ? area->Local() : engine::Rect{};
    // Both edges are taken at half height. With left at x = 2 and right at x = 6, the tip's middle
    // is x = 4.
    const Vector3 left = OnScreensPlane(ui.ToScreen(element, {local.Min().x, local.Centre().y}));
    const Vector3 right = OnScreensPlane(ui.ToScreen(element, {local.Max().x, local.Centre().y}));
    // The distance is brought back from world units to the root's own. Taking the length keeps it
    // positive even if the edges appear swapped.
    const float width = ui.Root().World().Inverse().Direction(right - left).Length();
    CreateHoverTip(std::move(data), (left + right) / 2, width, lowest);
}

void HoverTipViewManage::CreateHoverTip(HoverTipEntries data, Vector3 uiCanvasWs, float uiWidth, float lowest) {
    // Beside the tutor's words only who holds something by finger asks for more.
    if (!engine::Get<engine::Pointers>().IsByFinger() &&
        runtime::UIExtension::HasUIForm(&runtime::ConstantUI::UIFormInfo::Explains)) {
        // Leaves a tip that is already showing as it is.
        return;
    }
    if (!m_View) return;
    // After a finger it stays, and whoever taps it away means nothing below it.
    m_View->Owner().Get<engine::CanvasGroup>()->catchesPointer = engine::Get<engine::Pointers>().IsByFinger();
    m_View->SpawnList(std::move(data), uiCanvasWs, uiWidth, lowest);
}

void HoverTipViewManage::CreateHoverTipMainCamera(const Object& tf, const std::string& title,
                                                  const std::string& content, float offsetX) {
    auto& ui = engine::Get<engine::Ui>();
    // A null camera means the world position is used unprojected: so for objects under the root,
    // which are already in that world, and when there is no main camera.
    const engine::Camera* camera = tf.IsInside(ui.Root()) ? nullptr : ui.MainCamera();
    const Vector3 place = camera ? OnScreensPlane(camera->ToScreen(tf.WorldPosition()).XY()) : tf.WorldPosition();
    // `offsetX` serves as the width of the thing.
    CreateHoverTip({{.Title = title, .Content = content}}, place, offsetX);
}

void HoverTipViewManage::OnFormClosed(const engine::Value&, const std::shared_ptr<engine::UIFormClosed>& form) {
    // A message floats away while he reads.
    const auto* message = runtime::ConstantUI::GetUIFormInfo(runtime::EUIFormId::UITipsForm);
    // Only closing spares the tip; the opening of that same form still hides it.
    if (form->assetName != runtime::AssetUtility::UI::GetUIFormAsset(*message)) HideTip();
}

void HoverTipViewManage::HideTip() {
    // Presses, focus changes and form events can arrive before the panel has loaded.
    if (m_View) m_View->HideTip();
}

}  // namespace toolkit
