/*
 * Gives an entity the behaviours of a figure and tells them which object to move. AddTo comes
 * first; Use then hands the figure's animator and feedback player to the behaviours that work with
 * them, and can be called again when the figure changes.
 */
#include "game/battle/behaviours/FigureBehaviours.h"

#include "engine/motion/Animator.h"
#include "engine/stage/Feedback.h"
#include "game/battle/behaviours/CommonApperanceBehaviour.h"
#include "game/battle/behaviours/CommonBattleBehaviour.h"
#include "game/battle/behaviours/CommonEffectBehaviour.h"
#include "game/battle/behaviours/FeedbackPlayerBehaviour.h"
#include "game/battle/behaviours/MoveToPointBehaviour.h"
#include "game/battle/behaviours/SoldierAnimationBehaviour.h"

namespace game {

// The fold adds them one after the other, in the order of the list.
template <class... Behaviours>
static void Add(CustomEntityLogicBase& who) {
    (CustomEntityLogicBaseExtension::AddCustomBehaviour<Behaviours>(who), ...);
}

// MoveToPointBehaviour looks for SoldierAnimationBehaviour on the same entity, so that one has to
// be among them.
void FigureBehaviours::AddTo(CustomEntityLogicBase& who) {
    Add<MoveToPointBehaviour, CommonApperanceBehaviour, SoldierAnimationBehaviour, CommonBattleBehaviour,
        CommonEffectBehaviour, FeedbackPlayerBehaviour>(who);
}

void FigureBehaviours::Use(CustomEntityLogicBase& who, const engine::Object* figure) {
    if (!figure) return;
    who.UpdateData<SoldierAnimationBehaviour>(figure->Get<engine::Animator>());
    who.UpdateData<CommonBattleBehaviour>(figure->Get<engine::Animator>());
    who.UpdateData<FeedbackPlayerBehaviour>(figure->Get<engine::FeedbackPlayer>());
}

}  // namespace game
