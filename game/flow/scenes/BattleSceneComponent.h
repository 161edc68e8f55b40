#pragma once

#include <vector>

#include "engine/core/Flow.h"
#include "engine/data/Enum.h"
#include "engine/ui/Graphic.h"
#include "ui/toolkit/looks/ShockWaveScreenController.h"

namespace game {

/// Where somebody stands in a battle's scene.
ENUM(PointType, CharacterPoint_Player, CharacterPoint_Enemy, SoldierPoint_Player, SoldierPoint_Enemy, NpcEnterPoint,
     NpcTargetPoint, CharacterPoint_Player_Boss_End);

struct BattlePoint {
    game::PointType PointType;
    engine::Ref<engine::Object> Point;
};

/// What a battle's scene says of itself: its places, its two looks, its layers that slide, its shock wave. All of it
/// may be missing.
///
/// In the layout, each list holds the children of the object with its name. A place is an object named after its type.
class BattleSceneComponent : public engine::Component {
public:
    using Pictures = std::vector<engine::Ref<engine::Graphic>>;

    Pictures BattleBgs, SacrificeBgs;    ///< seen at one time or the other
    Pictures MiddleBattleBgs, GroudBgs;  ///< slide when the hero walks on
    std::vector<BattlePoint> PointDic;   ///< of several of a type, the first counts
    engine::Ref<toolkit::ShockWaveScreenController> ShockWaveScreenController;

    /// Begins with the look of battles.
    void OnEnter();
    engine::Task<> FadeToBattle();
    engine::Task<> FadeToSacrifice();
    /// The ground slides to the left by a screen and a bit. Nobody waits for it.
    void MoveBgAnim(float time);

    /// The middle of the world when there is none.
    engine::Vector3 GetPointPosition(PointType pointType) const;
    engine::Object* GetPointTransform(PointType pointType) const;
    void PlayShockWaveScreen();

    /// The latest one; null when no battle's scene is there.
    static BattleSceneComponent* Latest() { return s_Latest.Get(); }

    void Created() override;

private:
    static inline engine::Ref<BattleSceneComponent> s_Latest;

    static engine::Task<> Fade(Pictures shown, Pictures hidden);

    std::vector<engine::Ref<engine::Object>> m_Points;

    friend struct BattleScenePart;
};

}  // namespace game
