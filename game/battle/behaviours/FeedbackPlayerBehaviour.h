#pragma once

#include "engine/core/Flow.h"
#include "engine/stage/Feedback.h"
#include "game/battle/behaviours/AbstractBehaviourBase.h"

namespace game {

/// What a figure's body does under a blow, with a shake of the gamepad and a moment of slow motion for hard ones.
class FeedbackPlayerBehaviour : public AbstractBehaviourBase {
public:
    /// The figure's feedback player; anything else is left alone.
    void UpdateData(const engine::Value& data) override;
    /// Its next entity may have no player: the blows of that one must not shake this one's figure.
    void Clear() override;

    // Both last as long as the feedbacks, at that speed.
    engine::Task<> PlaySoldierHitEffect(float speed);
    engine::Task<> PlayCharacterEnemyDieEffect(float attackHp, float speed);

private:
    /// Its place in the figure's list.
    enum Item { SquashAndStretch, Rotation, Position1, Position2, Flash, NVEmphasis = 7, TimescaleModifier = 8 };

    engine::Feedback& At(Item item) { return _feedbackPlayer->items[item]; }
    engine::Task<> Play(float speed);

    engine::Ref<engine::FeedbackPlayer> _feedbackPlayer;
};

}  // namespace game
