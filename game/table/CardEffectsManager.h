#pragma once

#include <memory>

#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/base/Observer.h"

namespace game {

class SkillBase;

/// Which effect is wanted, and for whom.
struct CardEffectData {
    /// `skillObserver` has the skill, or gave the buff, and may be gone by now; so his side comes too.
    CardEffectData(int effectId, ObserverRef skillObserver, game::CampType campType,
                   std::shared_ptr<game::SkillBase> skill, int taskId)
        : EffectId(effectId),
          SkillObserver(std::move(skillObserver)),
          CampType(campType),
          SkillBase(std::move(skill)),
          TaskId(taskId) {}

    int EffectId;
    ObserverRef SkillObserver;
    game::CampType CampType;
    std::shared_ptr<game::SkillBase> SkillBase;
    int TaskId;
};

/// What skills and buffs do with the cards of the table: `CustomGameEntry::Get<CardEffectsManager>()`. The kinds of
/// effects stand in `effects/CardEffect.h`.
class CardEffectsManager : public engine::FrameworkComponent {
public:
    /// Ends when the cards lie where they belong, and those that the effect touched have got the buffs of its row. It
    /// fails with `Cancelled` when the duel ends meanwhile.
    engine::Task<> DoEffect(CardEffectData data);
};

}  // namespace game
