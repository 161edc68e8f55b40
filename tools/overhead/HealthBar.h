#pragma once

#include <optional>
#include <string>

#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "tools/overhead/HealthbarRoot.h"

namespace tools {

/// While something is hit: how opaque its bar is, for how many seconds, and how fast it fades then.
struct OnHit {
    float fadeSpeed = 0.1f, onHitAlpha = 1, duration = 1;
};

/// How opaque a bar is in rest: wounded, whole, and without health. Speeds are steps a frame; 0: at once.
struct AlphaSettings {
    float defaultAlpha = 0.7f, defaultFadeSpeed = 0.1f;
    float fullAplpha = 0, fullFadeSpeed = 0.1f;
    float nullAlpha = 0, nullFadeSpeed = 0.1f;
    OnHit onHit;
};

/// On a thing of the world: shows its health on a bar above it, which comes when the health changes and fades again.
///
/// The game's heroes and soldiers have plaques of their own; this is for anything else. The bar is a layout with a
/// slider, a group to fade it, and a text "HealthInfo". It goes with its thing.
class HealthBar : public engine::Component {
public:
    enum class HealthInfoAlignment { top, center, bottom };

    float yOffset = 50;            ///< world units above the thing
    bool DrawOFFDistance = false;  ///< fades out beyond `drawDistance`
    float drawDistance = 10;       ///< world units in front of the camera
    bool showHealthInfo = true;    ///< "80 / 100"
    HealthInfoAlignment healthInfoAlignment = HealthInfoAlignment::center;
    float healthInfoSize = 10;  ///< tenths of the bar

    /// Loads the bar. By these rules it is unseen at full health and is shown for a second after each change.
    void OnInitialized(const std::string& strHealthPrefabPath, float defaultHealth, engine::Vector2 healthSizeDelta,
                       float curHealth);
    // After that
    void SetDefaultAlpha(float defaultAlpha, float defaultFadeSpeed);
    void SetFullAplpha(float fullAplpha, float fullFadeSpeed);
    void SetNullAlpha(float nullAlpha, float nullFadeSpeed);
    void SetAlphaHit(float fadeSpeed, float onHitAlpha, float duration);

    /// More than the maximum raises that, too.
    void SetCurrentHealth(float health) { curHealth = health; }
    float GetCurrentHealth() const { return curHealth; }
    float GetDefaultHealth() const { return defaultHealth; }

    /// Takes the bar away once it has faded because there is no health left.
    void HideHealthbar() { CanRemoveObject = true; }
    void ClearHealthBat();
    bool OutDistance() const { return DrawOFFDistance && camDistance > drawDistance; }
    /// The bar lies on the screen.
    bool IsVisible() const;
    /// Null while there is none.
    engine::RectTransform* Bar() const { return HealthbarPrefab.Get(); }

    /// Places an element over a point of the world.
    static void World2UI(engine::Vector3 wpos, const engine::RectTransform& uiParent, engine::RectTransform& uiTarget);

    void Enabled() override;
    void FixedStep() override;
    void Step() override;
    void Destroyed() override { ClearHealthBat(); }

private:
    void Loaded(engine::Object& bar, int serialId);
    float Share() const { return defaultHealth > 0 ? curHealth / defaultHealth : 1; }
    void Fade();
    void PlaceInfo();

    float curHealth = 0, defaultHealth = 0, lastHealth = 0;
    std::optional<AlphaSettings> alphaSettings;
    engine::Ref<engine::RectTransform> HealthbarPrefab;
    engine::Ref<engine::Slider> healthVolume;
    engine::Ref<engine::Label> healthInfo;
    engine::Ref<engine::CanvasGroup> canvasGroup;
    engine::Ref<HealthbarRoot> healthbarRoot;
    engine::Ref<engine::Camera> cam;
    engine::Vector2 healthbarSize;
    float camDistance = 0;
    double rate = 0;  // until then it counts as just hit
    int m_SerialId = 0;
    bool CanRemoveObject = false, isCanvasFadeMoveFinish = false, IsToZero = false;
};

}  // namespace tools
