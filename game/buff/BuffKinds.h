#pragma once

#include "game/buff/BuffBase.h"

/// What buffs do when they act, by the kind that their row names. All but `BuffCardDestory` and `BuffPlayerUnit` take
/// their float amounts back from everybody when they end.
namespace game {

/// The kind for a row.
std::shared_ptr<BuffBase> MakeBuff(const config::BuffData_Config& row, ObserverRef owner, ObserverRef provider,
                                   std::shared_ptr<SkillBase> skill, const BuffBase::Kept* kept);

/// Does nothing of its own; its effects and the buffs that it passes on are in its row.
class BuffEmpty : public BuffBase {
public:
    using BuffBase::BuffBase;
    engine::Task<> Execute(engine::Value) override { return engine::Ended(); }
};

/// Takes cards out of play.
class BuffCardDestory : public BuffBase {
public:
    using BuffBase::BuffBase;
    engine::Task<> Execute(engine::Value userData) override;
};

/// Changes the numbers of cards.
class BuffChangeCard : public BuffBase {
public:
    using BuffBase::BuffBase;
    engine::Task<> Execute(engine::Value userData) override;

protected:
    engine::Task<> Give(ObserverRef who, AttributeAmounts floatAmounts) override;
};

/// Changes heroes, and the numbers of their side.
class BuffChangeCharacterAttribute : public BuffBase {
public:
    using BuffBase::BuffBase;
    engine::Task<> Execute(engine::Value userData) override;

protected:
    engine::Task<> Give(ObserverRef who, AttributeAmounts floatAmounts) override;
};

/// Changes soldiers.
class BuffChangeCreatureAttribute : public BuffBase {
public:
    using BuffBase::BuffBase;
    engine::Task<> Execute(engine::Value userData) override;

protected:
    engine::Task<> Give(ObserverRef who, AttributeAmounts floatAmounts) override;
    engine::Task<> CrossGameBuffEffecterSetAttr(ObserverRef effecter) override;
};

/// Makes a hero look like a unit, and changes him or soldiers.
class BuffPlayerUnit : public BuffBase {
public:
    using BuffBase::BuffBase;
    engine::Task<> Execute(engine::Value userData) override;
};

}  // namespace game
