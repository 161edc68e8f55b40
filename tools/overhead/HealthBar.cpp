#include "tools/overhead/HealthBar.h"

#include <algorithm>
#include <utility>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Parts.h"
#include "runtime/assets/AssetObjectComponent.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/scene/CameraComponent.h"
#include "tools/overhead/Followers.h"

namespace tools {

using engine::Vector2;
using engine::Vector3;
using runtime::GameEntry;

static const engine::Part<HealthBar> Known("HealthBar", [](auto& part) {
    part("yOffset", &HealthBar::yOffset)("DrawOFFDistance", &HealthBar::DrawOFFDistance);
    part("drawDistance", &HealthBar::drawDistance)("showHealthInfo", &HealthBar::showHealthInfo);
    part("healthInfoAlignment", &HealthBar::healthInfoAlignment)("healthInfoSize", &HealthBar::healthInfoSize);
});

namespace {

float StepTowards(float from, float to, float by) {
    return from < to ? std::min(from + by, to) : std::max(from - by, to);
}

}  // namespace

void HealthBar::Enabled() {
    cam = GameEntry::Camera().MainCamera();
    healthbarRoot = &runtime::UIExtension::GetHealthbarRoot<HealthbarRoot>();
}

void HealthBar::OnInitialized(const std::string& strHealthPrefabPath, float health, Vector2 healthSizeDelta,
                              float current) {
    ClearHealthBat();
    alphaSettings.emplace().defaultAlpha = 0;
    curHealth = current;
    defaultHealth = lastHealth = health;
    healthbarSize = healthSizeDelta;
    const engine::Ref<HealthBar> self = this;
    m_SerialId = runtime::AssetObjectComponentExtension::LoadGameObject(
        GameEntry::AssetObject(), strHealthPrefabPath, "HealthBar",
        [self](bool success, const engine::Value& instance, int serialId) {
            if (!success) {
                boot::Logger::Error("加载血条预制体失败");
            } else if (self) {
                self->Loaded(*instance.Find<engine::Object>(), serialId);
            }
        });
}

void HealthBar::Loaded(engine::Object& bar, int serialId) {
    m_SerialId = serialId;  // one that was kept comes within the call
    HealthbarPrefab = &engine::RectTransform::On(bar);
    bar.SetActive(true);
    healthbarRoot->AddHealthBar(bar);
    bar.SetWorldPosition({-1000, -1000, 0});
    bar.SetRotation({});
    bar.SetName(fmt::format("HealthBar - {}", serialId));
    bar.SetParent(&healthbarRoot->Owner(), false);
    bar.GetOrAdd<Follower>().followed = &Owner();
    canvasGroup = &bar.GetOrAdd<engine::CanvasGroup>();
    healthVolume = bar.GetInChildren<engine::Slider>();
    const engine::Object* info = bar.Find("HealthInfo");
    healthInfo = info ? info->Get<engine::Label>() : nullptr;
    healthVolume->Set(1);
    canvasGroup->opacity = alphaSettings->fullAplpha;
    canvasGroup->interactable = canvasGroup->catchesPointer = false;
    CanRemoveObject = IsToZero = false;
}

void HealthBar::SetDefaultAlpha(float alpha, float speed) {
    if (!alphaSettings) return;
    alphaSettings->defaultAlpha = alpha;
    alphaSettings->defaultFadeSpeed = speed;
}

void HealthBar::SetFullAplpha(float alpha, float speed) {
    if (!alphaSettings) return;
    alphaSettings->fullAplpha = alpha;
    alphaSettings->fullFadeSpeed = speed;
}

void HealthBar::SetNullAlpha(float alpha, float speed) {
    if (!alphaSettings) return;
    alphaSettings->nullAlpha = alpha;
    alphaSettings->nullFadeSpeed = speed;
}

void HealthBar::SetAlphaHit(float fadeSpeed, float onHitAlpha, float duration) {
    if (alphaSettings) alphaSettings->onHit = {fadeSpeed, onHitAlpha, duration};
}

void HealthBar::World2UI(Vector3 wpos, const engine::RectTransform& uiParent, engine::RectTransform& uiTarget) {
    const auto& cameras = GameEntry::Camera();
    if (!cameras.CurUseCamera()) return;
    const Vector2 onScreen = cameras.CurUseCamera()->ToScreen(wpos).XY();
    const auto place = cameras.UICamera()->View().OnPlane(onScreen, uiParent.Owner().World());
    if (!place) return;
    uiTarget.SetAnchoredPosition(*place);
    Vector3 position = uiTarget.Owner().Position();
    position.z = 0;
    uiTarget.Owner().SetPosition(position);
}

void HealthBar::FixedStep() {
    if (!HealthbarPrefab) return;
    World2UI(Owner().WorldPosition() + Vector3{0, yOffset, 0}, engine::RectTransform::On(healthbarRoot->Owner()),
             *HealthbarPrefab);
    healthVolume->Set(StepTowards(healthVolume->Value(), Share(), engine::Application::FixedDelta()));
}

void HealthBar::Step() {
    if (!HealthbarPrefab) return;
    if (cam) camDistance = cam->ToScreen(Owner().WorldPosition()).z;
    if (healthInfo) healthInfo->SetText(showHealthInfo ? fmt::format("{} / {}", curHealth, defaultHealth) : "");
    if (lastHealth != curHealth) {
        rate = engine::Application::The().Clock().Time() + alphaSettings->onHit.duration;
        lastHealth = curHealth;
    }
    if (curHealth > 0) isCanvasFadeMoveFinish = false;
    Fade();
    curHealth = std::max(curHealth, 0.0f);
    PlaceInfo();
    defaultHealth = std::max(defaultHealth, curHealth);
    if (CanRemoveObject && isCanvasFadeMoveFinish) ClearHealthBat();
}

/// The first state that fits says how opaque the bar is.
void HealthBar::Fade() {
    const AlphaSettings& rules = *alphaSettings;
    float& opacity = canvasGroup->opacity;
    const auto fade = [&](float to, float speed) { opacity = speed > 0 ? StepTowards(opacity, to, speed) : to; };
    if (OutDistance() || !IsVisible()) {
        fade(rules.defaultFadeSpeed > 0 ? 0.0f : 1.0f, rules.defaultFadeSpeed);
    } else if (curHealth <= 0) {
        if (rules.nullFadeSpeed <= 0 || healthVolume->Value() <= 0) {
            fade(rules.nullAlpha, rules.nullFadeSpeed);
            isCanvasFadeMoveFinish = opacity == rules.nullAlpha;
        } else if (!std::exchange(IsToZero, true)) {
            opacity = rules.onHit.onHitAlpha;
        }
    } else if (curHealth != defaultHealth) {
        if (engine::Application::The().Clock().Time() < rate) {
            opacity = rules.onHit.onHitAlpha;
        } else {
            fade(rules.defaultAlpha, rules.onHit.fadeSpeed);
        }
    } else {
        fade(rules.fullAplpha, rules.fullFadeSpeed);
    }
}

void HealthBar::PlaceInfo() {
    HealthbarPrefab->SetSize(healthbarSize);
    if (!healthInfo) return;
    const Vector2 size = healthbarSize * (healthInfoSize / 10);
    healthInfo->Area().SetSize(size);
    const Vector2 above{0, healthbarSize.y + (size.y - healthbarSize.y) * 0.5f};
    healthInfo->Area().SetAnchoredPosition(healthInfoAlignment == HealthInfoAlignment::top      ? above
                                           : healthInfoAlignment == HealthInfoAlignment::bottom ? above * -1
                                                                                                : Vector2());
}

bool HealthBar::IsVisible() const {
    const Vector3 place = GameEntry::Camera().UICamera()->ToScreen(HealthbarPrefab->Owner().WorldPosition());
    const auto& screen = engine::Get<engine::Screen>();
    return place.x >= 0 && place.y >= 0 && place.x <= float(screen.Width()) && place.y <= float(screen.Height());
}

void HealthBar::ClearHealthBat() {
    if (HealthbarPrefab && healthbarRoot) healthbarRoot->RemoveHealthBar(HealthbarPrefab->Owner());
    if (const int serialId = std::exchange(m_SerialId, 0)) GameEntry::AssetObject().RecycleAsset(serialId);
    HealthbarPrefab = nullptr;
}

}  // namespace tools
