#include "boot/forms/UIExtension.h"

#include <algorithm>

#include "boot/forms/UIBaseForm.h"
#include "boot/forms/UIInitRootForm.h"
#include "boot/forms/ZorvUIGroupHelper.h"
#include "boot/launch/GameEntryMain.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UIComponent.h"
#include "engine/ui/Ui.h"

namespace boot {

namespace {

/// From one value to another, a step a frame.
class Way {
public:
    Way(float from, float to, float duration) : m_From(from), m_To(to), m_Duration(duration) {}
    bool HasNext() const { return m_Time < m_Duration; }
    float Next() {
        m_Time += engine::Application::The().Clock().Delta(engine::TimeKind::Unscaled);
        return engine::Lerp(m_From, m_To, std::clamp(m_Time / m_Duration, 0.0f, 1.0f));
    }

private:
    float m_From, m_To, m_Duration, m_Time = 0;
};

}  // namespace

engine::Object& UIExtension::GetInstanceRoot() {
    return engine::Get<engine::Ui>().Root();
}

engine::Camera& UIExtension::GetUICamera() {
    return engine::Get<engine::Ui>().TheCamera();
}

void UIExtension::SetUICameraOrthographic(bool isOrthographic) {
    GetUICamera().perspective = !isOrthographic;
}

engine::CanvasScaler& UIExtension::GetCanvasScalar() {
    return *GetInstanceRoot().Get<engine::CanvasScaler>();
}

void UIExtension::ReloadCanvasScalar(engine::Vector2 resolution) {
    GetCanvasScalar().SetReference(resolution);
}

bool UIExtension::AddUIGroup(const std::string& uiGroupName, int depth, bool isDefaultUIGroupHelper) {
    auto& ui = GameEntryMain::UI();
    if (isDefaultUIGroupHelper) return ui.AddUIGroup(uiGroupName, depth);
    if (ui.HasUIGroup(uiGroupName)) return false;
    engine::Object& place = engine::Object::Create("UI Group - " + uiGroupName, &GetInstanceRoot());
    place.layer = "UI";
    return ui.AddUIGroup(uiGroupName, depth, place.Add<ZorvUIGroupHelper>());
}

void UIExtension::CloseUIForm(UIBaseForm* uiForm) {
    if (uiForm && uiForm->Form()) GameEntryMain::UI().CloseUIForm(*uiForm->Form());
}

void UIExtension::CloseUIWithUIGroup(const std::string& uiGroupName) {
    auto& ui = GameEntryMain::UI();
    const engine::UIGroup* group = ui.GetUIGroup(uiGroupName);
    if (group && group->CurrentUIForm()) ui.CloseUIForm(*group->CurrentUIForm());
}

void UIExtension::OpenUIInitRootForm() {
    if (engine::Object* form = GetInstanceRoot().Find("UIInitRootForm")) form->SetActive(true);
}

UIInitRootForm* UIExtension::ZorvUIInitRootForm() {
    return UIInitRootForm::Instance();
}

engine::Task<> UIExtension::FadeToAlpha(engine::Ref<engine::CanvasGroup> canvasGroup, float alpha, float duration) {
    if (!canvasGroup) co_return;
    for (Way way(canvasGroup->opacity, alpha, duration); way.HasNext();) {
        canvasGroup->opacity = way.Next();
        co_await engine::NextFrame();
        if (!canvasGroup) co_return;
    }
    canvasGroup->opacity = alpha;
}

engine::Task<> UIExtension::ToScale(engine::Ref<engine::Object> transform, float scale, float duration) {
    if (!transform) co_return;
    for (Way way(transform->Scale().x, scale, duration); way.HasNext();) {
        transform->SetScale(engine::Vector3{1, 1, 1} * way.Next());
        co_await engine::NextFrame();
        if (!transform) co_return;
    }
    transform->SetScale(engine::Vector3{1, 1, 1} * scale);
}

engine::Task<> UIExtension::SmoothValue(engine::Ref<engine::Slider> slider, float value, float duration) {
    if (!slider) co_return;
    for (Way way(slider->Value(), value, duration); way.HasNext();) {
        slider->Set(way.Next());
        co_await engine::NextFrame();
        if (!slider) co_return;
    }
    slider->Set(value);
}

}  // namespace boot
