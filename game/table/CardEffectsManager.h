#pragma once

#include <memory>

#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/duel/Observer.h"

namespace game {

class SkillBase;

/// Which effect is wanted, and for whom.
struct CardEffectData {
    CardEffectData(int effectId, ObserverRef skillObserver, std::shared_ptr<game::SkillBase> skill,
                   engine::Value userData, int taskId)
        : EffectId(effectId),
          SkillObserver(std::move(skillObserver)),
          SkillBase(std::move(skill)),
          UserData(std::move(userData)),
          TaskId(taskId) {}

    int EffectId;
    ObserverRef SkillObserver;
    std::shared_ptr<game::SkillBase> SkillBase;
    engine::Value UserData;
    int TaskId;
};

/// What skills and buffs do with the cards of the table: `CustomGameEntry::Get<CardEffectsManager>()`.
class CardEffectsManager : public engine::FrameworkComponent {
public:
    /// Ends when the cards lie where they belong. That the screen only looks again stands in for the effects, which
    /// come with the card table.
    engine::Task<> DoEffect(CardEffectData cardEffectData);
};

}  // namespace game
