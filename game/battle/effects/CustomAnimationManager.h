#pragma once

#include <string_view>

namespace game {

/// How each animation that is asked for by name is played.
struct CustomAnimationManager {
    /// The figure's own animator, and those of what comes over it.
    static constexpr std::string_view CommonAnimationController = "CommonAnimationController";
    static constexpr std::string_view HitAnimationController = "HitAnimationController";

    enum class AnimationParamsType { IsTrigger, IsBool };

    /// Lasts no longer than the name that was asked for.
    struct BaseAnimation {
        std::string_view name;  ///< of the bool
        std::string_view animationController = CommonAnimationController;
        CustomAnimationManager::AnimationParamsType animationParamsType = AnimationParamsType::IsTrigger;
        bool boolValue = false;
        std::string_view triggerValue;
        int delayMs = 0;  ///< how long whoever plays it over a figure waits
    };

    /// Names that aren't known are triggers of the figure's own animator.
    static BaseAnimation CreateAnimationBase(std::string_view name);
};

}  // namespace game
