#pragma once

#include <string>
#include <string_view>

namespace game {

/// How each animation that is asked for by name is played.
struct CustomAnimationManager {
    /// The figure's own animator, and those of what comes over it.
    static constexpr std::string_view CommonAnimationController = "CommonAnimationController";
    static constexpr std::string_view HitAnimationController = "HitAnimationController";

    enum class AnimationParamsType { IsTrigger, IsBool };

    struct BaseAnimation {
        std::string name;  ///< of the bool
        std::string_view animationController = CommonAnimationController;
        CustomAnimationManager::AnimationParamsType animationParamsType = AnimationParamsType::IsTrigger;
        bool boolValue = false;
        std::string triggerValue;
        int delayMs = 0;  ///< how long whoever plays it over a figure waits
    };

    /// Names that aren't known are triggers of the figure's own animator.
    static BaseAnimation CreateAnimationBase(const std::string& name);
};

}  // namespace game
