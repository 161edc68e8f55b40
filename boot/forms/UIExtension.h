#pragma once

#include <string>

#include "engine/core/Flow.h"
#include "engine/core/Handle.h"
#include "engine/math/Vector.h"

namespace engine {
class Camera;
class CanvasGroup;
class CanvasScaler;
class Object;
class Slider;
}  // namespace engine

namespace boot {

class UIBaseForm;
class UIInitRootForm;

/// Short ways to what all forms share. The game's own `runtime::UIExtension` opens forms by their ids.
class UIExtension {
public:
    /// Below it hang all groups and the launch screens.
    static engine::Object& GetInstanceRoot();
    static engine::Camera& GetUICamera();
    static void SetUICameraOrthographic(bool isOrthographic);
    static engine::CanvasScaler& GetCanvasScalar();
    static void ReloadCanvasScalar(engine::Vector2 resolution);

    /// False when there is a group of that name. Unless the engine's plain helper is wanted, the group gets a canvas as
    /// high as it is deep.
    static bool AddUIGroup(const std::string& uiGroupName, int depth, bool isDefaultUIGroupHelper = false);

    /// At once, without an animation. Without effect for null and for a form that isn't open.
    static void CloseUIForm(UIBaseForm* uiForm);
    /// Closes the topmost form of the group, if there is one.
    static void CloseUIWithUIGroup(const std::string& uiGroupName);

    /// Shows the launch screens, which lie below the instance root from the start.
    static void OpenUIInitRootForm();
    /// Null before they were first shown.
    static UIInitRootForm* ZorvUIInitRootForm();

    // Changes by unscaled time. They end quietly when what they change is gone.
    static engine::Task<> FadeToAlpha(engine::Ref<engine::CanvasGroup> canvasGroup, float alpha, float duration);
    static engine::Task<> ToScale(engine::Ref<engine::Object> transform, float scale, float duration);
    static engine::Task<> SmoothValue(engine::Ref<engine::Slider> slider, float value, float duration);
};

}  // namespace boot
