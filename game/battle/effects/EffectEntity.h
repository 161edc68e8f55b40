#pragma once

#include <functional>
#include <string>
#include <vector>

#include "config/rows/EnemyRows.h"
#include "engine/motion/Animator.h"
#include "game/battle/stage/CustomEntityLogicBase.h"

namespace game {

class EffectEntity;

/// How an effect is to be shown. Its art and its numbers come from its row of the effect table.
struct EffectEntityData : runtime::EntityData {
    using Shown = std::function<void(EffectEntity&)>;

    EffectEntityData(int entityId, int typeId, std::string groupName, std::string assetName, float lifeTime,
                     engine::Vector3 initPos, engine::Quaternion rotation, engine::Vector3 effectScale,
                     CustomEntityLogicBase* parentEntity, float speed, engine::Value effectParams,
                     Shown onShowEntitySuccess);

    engine::Vector3 InitPos;  ///< within the parent, when it has one
    engine::Quaternion InitRoatetion;
    engine::Vector3 EffectScale;                        ///< zero: as the art has it
    float LifeTime = 0;                                 ///< in seconds; 0 or less: no fixed life
    engine::Shown<CustomEntityLogicBase> ParentEntity;  ///< it moves with him, and goes with him
    bool HasParent = false;                             ///< also when he has gone
    engine::Value EffectParams;
    float Speed = 1;
    int EntityId = 0;  ///< of the row
    const config::EntityDataConfig* EntityDataConfig = nullptr;
    Shown OnShowEntitySuccess;
};

/// A short-lived picture of the battle: a blow, a glow, a cloud of dust. It ends after its life time, or with its first
/// clip when its row says so; else it stays until it is hidden, with its parent or with the scene.
class EffectEntity : public CustomEntityLogicBase {
public:
    const std::shared_ptr<EffectEntityData>& Data() const { return m_Data; }
    const std::vector<engine::Ref<engine::Animator>>& Animators() const { return m_Animators; }

    void OnInit(const engine::Value& userData) override;
    void OnShow(const engine::Value& userData) override;

protected:
    void RestFigures() override {}  // it has none

private:
    float LifeTime() const;
    static bool IsUpright(const engine::Quaternion& turn);

    std::shared_ptr<EffectEntityData> m_Data;
    engine::Vector3 m_ArtScale{1, 1, 1};  // as the layout has it; instances are used again
    std::vector<engine::Ref<engine::Animator>> m_Animators;
};

}  // namespace game
