#pragma once

#include <vector>

#include "engine/art/Puppet.h"
#include "engine/core/Flow.h"
#include "game/base/CampType.h"
#include "game/battle/behaviours/AbstractBehaviourBase.h"

namespace game {

class SoldierPanel;

/// Changes how an entity looks as a whole: fades, shadows, disappearing.
class CommonApperanceBehaviour : public AbstractBehaviourBase {
public:
    /// Looks for the entity's active figures.
    void CollectionSpriteRenders();
    engine::Task<> DrovelSpriteAlpha(float alpha, float duration);

    /// A see-through shadow, until `ToEntity`.
    engine::Task<> ToShadow();
    engine::Task<> ToEntity();
    engine::Task<> ToEffectDisappear(CampType campType);
    engine::Task<> ToEffectUnDisappear();

private:
    engine::Task<> PlayAnimation(const char* name);
    /// Of a soldier; else null.
    SoldierPanel* Numbers() const;

    std::vector<engine::Ref<engine::Puppet>> _spriteRenderers;
};

}  // namespace game
