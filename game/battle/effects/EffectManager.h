#pragma once

#include <map>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/entity/EntityComponent.h"
#include "engine/event/EventComponent.h"
#include "game/base/CampType.h"
#include "game/base/ISceneManager.h"
#include "game/battle/effects/EffectEntity.h"

namespace game {

/// Puts effects on the stage by their rows in the effect table: a blow, a death, a buff's glow. The row says what is
/// seen and heard, where, for how long, and when its hit lands.
class EffectManager : public engine::FrameworkComponent, public ISceneManager {
public:
    using Shown = EffectEntityData::Shown;

    /// With the row's own place, as that side sees it. Ends when its hit lands, so that damage comes in time.
    engine::Task<> SpawnEffectByEntityTable(int entityId, CustomEntityLogicBase* parentEntity, CampType campType,
                                            Shown onShowEntitySuccess, engine::Value effectParams, float speed);
    /// With another place. `lifeTime` counts only when the row has none.
    void SpawnEffect(int entityId, float lifeTime, engine::Vector3 pos, engine::Quaternion rotation,
                     engine::Vector3 effectScale, CustomEntityLogicBase* parentEntity, engine::Value effectParams,
                     Shown onShowEntitySuccess, float speed);

    void HideEffectEntity(EffectEntity& effectEntity);
    void HideEffectEntity(int entityId);
    /// All of one row that were shown since the scene was entered.
    void HideAllEffectByTypeId(int typeId);
    /// Of the effect table; null when there is none.
    static const config::EntityDataConfig* RowOf(int entityId);
    bool GetSceneLoaded() const { return _sceneLoaded; }

    void OnEnterScene() override;
    void OnLeaveScene() override;

private:
    static engine::Task<> ShowLater(std::shared_ptr<EffectEntityData> effect);
    static void Show(std::shared_ptr<EffectEntityData> effect);
    void OnShowEntitySuccess(const engine::Value& sender, const std::shared_ptr<engine::EntityShown>& event);
    void OnShowEntityFailure(const engine::Value& sender, const std::shared_ptr<engine::EntityShowFailed>& event);

    std::map<int, std::vector<engine::Ref<EffectEntity>>> _effectEntityDic;
    engine::Scope m_Scene;  // effects that wait for their start
    bool _sceneLoaded = false;
};

}  // namespace game
