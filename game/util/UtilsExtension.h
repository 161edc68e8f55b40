#pragma once

#include <string>

#include "config/Enums.h"
#include "engine/core/Flow.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Object.h"
#include "ui/toolkit/lists/SpawnChildren.h"

/// What forms and stages need around objects, animators and shops.
namespace game::UtilsExtension {

/// "Potion", "Relic" or "Card" in the player's language; "??" for anything else.
std::string GetTypeName(config::ItemType itemType);

/// Where on the stage an element of the screen is seen; nowhere, without a stage.
engine::Vector3 UIConvertMainCameraWorldPos(const engine::Object& tf);

using toolkit::HideAllChildren;
using toolkit::SpawnChildren;

/// The component of the nearest object above this one that has one, or null.
template <class T>
T* GetFromParent(const engine::Object& tf) {
    const engine::Object* parent = tf.Parent();
    return parent ? parent->GetInParents<T>() : nullptr;
}
template <class T>
bool ExistParent(const engine::Object& tf) {
    return GetFromParent<T>(tf);
}

/// Opens the shop or the workshop of the node where the player is. Returns the form's serial id; -1 when the node has
/// none.
int OpenShop();
/// The same; ends when the form is open, or at once when there is none.
engine::Task<> OpenShopAsync();

/// Plays a clip and waits until that part of it has been seen, 0 to 1. It waits no longer than a second for the clip to
/// begin and `timeout` seconds of game time for its end, and warns when one of them passes.
engine::Task<> WaitForAnimationToFinish(engine::Ref<engine::Animator> animator, std::string stateName,
                                        float endProgress, float timeout);

}  // namespace game::UtilsExtension
