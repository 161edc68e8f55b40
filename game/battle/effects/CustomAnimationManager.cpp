/*
 * Looks an animation's name up in a fixed table that says which animators play it, as a trigger or
 * a bool, and how long to wait. A name without a row falls through to a plain trigger.
 */
#include "game/battle/effects/CustomAnimationManager.h"

namespace game {

CustomAnimationManager::BaseAnimation CustomAnimationManager::CreateAnimationBase(std::string_view name) {
    using enum AnimationParamsType;
    struct Known {
        std::string_view asked;
        std::string_view controller;
        AnimationParamsType type;
        std::string_view name;
        bool value;
        int delayMs;
    };
    // "hologram" and "un_hologram" set the same bool, to true and to false; that is why the name
    // asked for and the name of the bool are separate columns.
    static constexpr Known all[] = {
        {"hit", HitAnimationController, IsTrigger, "hit", false, 0},
        {"impact", HitAnimationController, IsTrigger, "impact", false, 1000},
        {"dissapper", HitAnimationController, IsTrigger, "dissapper", false, 1000},
        {"undissapper", HitAnimationController, IsTrigger, "undissapper", false, 1000},
        {"death", HitAnimationController, IsTrigger, "death", false, 300},
        {"hologram", HitAnimationController, IsBool, "hologram", true, 0},
        {"un_hologram", HitAnimationController, IsBool, "hologram", false, 0},
        {"1_Run", CommonAnimationController, IsBool, "1_Run", true, 0},
        {"3_Debuff_Stun", CommonAnimationController, IsBool, "3_Debuff_Stun", true, 0},
    };
    for (const Known& known : all) {
        // `name` goes in as the trigger's value, a view of the caller's text; the other views
        // point to constants.
        if (name == known.asked) return {known.name, known.controller, known.type, known.value, name, known.delayMs};
    }
    return {name, CommonAnimationController, IsTrigger, false, name, 0};
}

}  // namespace game
