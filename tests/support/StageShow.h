#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/art/Puppet.h"
#include "engine/core/Flow.h"
#include "game/battle/stage/CustomEntityLogicBase.h"
#include "game/battle/stage/StageRoles.h"
#include "game/flow/scenes/BattleSceneComponent.h"

namespace tests {

/// Somebody on the sample's stage: what soldiers and heroes have in common.
class StageActor : public game::CustomEntityLogicBase, public game::SoldierRole, public game::CharacterRole {
public:
    game::CampType camp = game::CampType::None;
    std::string who;
    bool isHero = false;
    engine::Vector3 home;
    int attack = 0, health = 0;
    engine::Ref<engine::Puppet> figure;

    std::string SoldierName() const override { return who; }
    game::CampType CharacterCamp() const override { return camp; }
    int Side() const { return camp == game::CampType::Player ? -1 : 1; }

    /// Puts on that figure, and behaviours and numbers as the game does it.
    engine::Task<> Dress(std::string name);
    void ShowNumbers();
};

/// A fight with all that a stage can show, then every place and every icon: to look at, and to compare runs. It plays
/// the game's own entities, effects and sounds from its tables, and needs a fresh application.
class StageShow {
public:
    using Actor = engine::Shown<StageActor>;

    StageShow();
    ~StageShow();

    /// Somebody on his side's place, the front one at 0; in the middle of the world while there is no scene. He waits
    /// behind the curtain.
    engine::Task<Actor> Bring(std::string name, game::CampType camp, int place, bool isHero);

    /// Begins. `IsOver` tells the end.
    void Play();
    bool IsOver() const { return m_Play && m_Play->Done(); }

    /// What happened, each with its time in seconds: "4.217 Imp strikes Croaker".
    const std::vector<std::string>& Moments() const { return m_Moments; }

private:
    using Line = std::vector<Actor>;

    void Say(const std::string& what);
    engine::Task<> Perform();
    engine::Task<> OpenPlace(std::string scene);
    engine::Task<> Glasses();
    engine::Task<> WalkIn(Actor actor);
    engine::Task<> Blow(Actor from, Actor to, int damage, bool isHard);
    engine::Task<> Fall(Actor actor, bool isScattered);
    engine::Task<> Shadows();
    engine::Task<> Flights();
    engine::Task<> StrikeHero(Actor from, Actor hero);
    engine::Task<> Places();
    engine::Task<> Icons();

    std::vector<std::string> m_Moments;
    engine::Ref<game::BattleSceneComponent> m_Place;
    std::string m_Scene;
    Line m_Left, m_Right;  // the front one first
    Actor m_LeftHero, m_RightHero;
    std::optional<engine::Task<>> m_Play;
};

}  // namespace tests
