#pragma once

#include <functional>

#include "boot/events/EventId.h"
#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/base/ISceneManager.h"
#include "game/battle/round/GameBattleLogicData.h"

namespace game {

/// The fight that ends a cycle: `CustomGameEntry::Get<GameBattleLogic>()`.
///
/// The cards of both sides become two lines of soldiers, their points are compared, the front soldiers exchange blows
/// until a line is gone, and whoever is left strikes the other hero. All of that is one flow, `Round`.
class GameBattleLogic : public engine::FrameworkComponent, public ISceneManager {
public:
    /// How it stands. Each fight begins with a new one.
    game::GameBattleLogicData GameBattleLogicData;

    /// A new fight; one that still runs is broken off. `destoryCallback` hears its end, however it comes.
    void Init(std::function<void()> destoryCallback);
    /// From its beginning until it is over, or broken off.
    bool IsStarted() const { return m_IsStarted; }
    /// What has begun on the stage plays on: a blow, a run-off, a death. Nothing follows it.
    void DestroyFsm();

    void Created() override;
    void OnEnterScene() override { m_Scene = engine::Scope(); }
    void OnLeaveScene() override;

private:
    using Part = game::GameBattleLogicData::GameBattleStateType;
    using State = game::GameBattleLogicData::GameBattleLogicState;

    engine::Task<> Round(int number);
    engine::Task<> Play(int number);
    engine::Task<> CreateMonsters();
    engine::Task<> Count();
    engine::Task<> BeginFight();
    engine::Task<> Fight(int number);
    engine::Task<bool> Exchange(int number);
    static engine::Task<> PlayOn(std::function<void()> onBlow, engine::Source<bool> over);
    engine::Task<> AttackRole(CampType winner);
    engine::Task<> End();
    engine::Task<> ClearField();

    /// Says how far the fight is, and announces it.
    void Enter(State state, Part part, boot::EventIdNotReturn event);
    /// False when a hero has fallen, or this fight was broken off.
    bool GoesOn(int number) const;
    void OnRoundEnd();

    engine::Scope m_Scene;  // of all that moves on the stage
    std::function<void()> m_DestoryCallback;
    bool m_IsStarted = false;
    int m_Number = 0;
};

}  // namespace game
