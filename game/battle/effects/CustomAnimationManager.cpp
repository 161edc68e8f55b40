#include "game/battle/effects/CustomAnimationManager.h"

namespace game {

CustomAnimationManager::BaseAnimation CustomAnimationManager::CreateAnimationBase(std::string_view name) {
    using enum AnimationParamsType;
    static constexpr BaseAnimation all[] = {
        {"hit", HitAnimationController, IsTrigger, false, "hit", 0},
        {"impact", HitAnimationController, IsTrigger, false, "impact", 1000},
        {"dissapper", HitAnimationController, IsTrigger, false, "dissapper", 1000},
        {"undissapper", HitAnimationController, IsTrigger, false, "undissapper", 1000},
        {"death", HitAnimationController, IsTrigger, false, "death", 300},
        {"hologram", HitAnimationController, IsBool, true, "hologram", 0},
        {"hologram", HitAnimationController, IsBool, false, "un_hologram", 0},
        {"1_Run", CommonAnimationController, IsBool, true, "1_Run", 0},
        {"3_Debuff_Stun", CommonAnimationController, IsBool, true, "3_Debuff_Stun", 0},
    };
    for (const BaseAnimation& known : all) {
        if (known.triggerValue == name) return known;
    }
    return {name, CommonAnimationController, IsTrigger, false, name, 0};
}

}  // namespace game
