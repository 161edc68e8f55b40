#pragma once

#include <string>

namespace game {

/// How each animation that is asked for by name is played.
struct CustomAnimationManager {
    /// The figure's own animator, and those of what comes over it.
    static constexpr const char* CommonAnimationController = "CommonAnimationController";
    static constexpr const char* HitAnimationController = "HitAnimationController";

    enum class AnimationParamsType { IsTrigger, IsBool };

    struct BaseAnimation {
        std::string name;  ///< of the bool
        const char* animationController = CommonAnimationController;
        CustomAnimationManager::AnimationParamsType animationParamsType = AnimationParamsType::IsTrigger;
        bool boolValue = false;
        std::string triggerValue;
        int delayMs = 0;  ///< how long whoever plays it over a figure waits
    };

    /// Names that aren't known are triggers of the figure's own animator.
    static BaseAnimation CreateAnimationBase(const std::string& name);
};

}  // namespace game
