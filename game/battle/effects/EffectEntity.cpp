/*
 * Holds the order for one battle effect and plays it out on a stage entity that may be used again.
 * OnInit gathers what belongs to the instance, its animators and the scale of its art, and OnShow
 * then applies the order it is given. In OnShow the speed must reach the animators before the life
 * time is worked out, since a life taken from a clip depends on it. The order's callback runs
 * last, so it meets an effect already attached, scaled and placed.
 */
#include "game/battle/effects/EffectEntity.h"

#include "boot/log/Logger.h"
#include "game/battle/effects/EffectManager.h"
#include "runtime/entry/GameEntry.h"

namespace game {

// EntityId takes the row's id, while entityId names this one instance and goes to the base.
// HasParent is settled here because ParentEntity alone can't tell a parent who has gone from none
// at all.
EffectEntityData::EffectEntityData(int entityId, int typeId, std::string groupName, std::string assetName,
                                   float lifeTime, engine::Vector3 initPos, engine::Quaternion rotation,
                                   engine::Vector3 effectScale, CustomEntityLogicBase* parentEntity, float speed,
                                   engine::Value effectParams, Shown onShowEntitySuccess)
    : EntityData(entityId, typeId, std::move(groupName), std::move(assetName)),
      InitPos(initPos),
      InitRoatetion(rotation),
      EffectScale(effectScale),
      LifeTime(lifeTime),
      ParentEntity(parentEntity),
      HasParent(parentEntity != nullptr),
      EffectParams(std::move(effectParams)),
      Speed(speed),
      EntityId(typeId),
      EntityDataConfig(EffectManager::RowOf(typeId)),
      OnShowEntitySuccess(std::move(onShowEntitySuccess)) {
    Position = initPos;
}

void EffectEntity::OnInit(const engine::Value& userData) {
    CustomEntityLogicBase::OnInit(userData);
    m_ArtScale = Owner().Scale();
    for (engine::Animator* animator : Owner().GetAllInChildren<engine::Animator>()) m_Animators.emplace_back(animator);
}

void EffectEntity::OnShow(const engine::Value& userData) {
    CustomEntityLogicBase::OnShow(userData);
    m_Data = userData.Is<EffectEntityData>() ? userData.As<EffectEntityData>() : nullptr;
    if (!m_Data) {
        boot::Logger::Error("Entity data is invalid.");
        return;
    }
    if (m_Data->HasParent && !m_Data->ParentEntity) {
        Close();  // whom it was meant for has gone while it was loading
        return;
    }
    for (const auto& animator : m_Animators) animator->SetSpeed(m_Data->Speed);
    if (const float lifeTime = LifeTime(); lifeTime > 0) {
        CustomEntityLogicBaseExtension::AddLifeTimeBehaviour(*this, lifeTime, userData);
    }
    if (CustomEntityLogicBase* parent = m_Data->ParentEntity.Get()) {
        runtime::GameEntry::Entity().AttachEntity(Entity(), parent->Entity());
    }
    Owner().SetScale(m_Data->EffectScale == engine::Vector3{} ? m_ArtScale : m_Data->EffectScale);
    if (const engine::Quaternion& turn = m_Data->InitRoatetion; !IsUpright(turn)) Owner().SetRotation(turn);
    Owner().SetPosition(m_Data->InitPos);
    if (m_Data->OnShowEntitySuccess) m_Data->OnShowEntitySuccess(*this);
}

// w is the cosine of half the angle, so a turn below about 0.16 degrees counts as none, as does a
// quaternion of zeros.
bool EffectEntity::IsUpright(const engine::Quaternion& turn) {
    return turn == engine::Quaternion{0, 0, 0, 0} || turn.w > 0.999999f;
}

// The order's own time comes first, then the first animator's first clip if the row allows it. A
// clip of 1.2 seconds at speed 2 gives 0.6; 0 means that no end is set.
float EffectEntity::LifeTime() const {
    if (m_Data->LifeTime > 0) return m_Data->LifeTime;
    const config::EntityDataConfig* row = m_Data->EntityDataConfig;
    if (!row || !row->AutoReadAnimLifeTime || m_Animators.empty()) return 0;
    const engine::Animator& first = *m_Animators.front();
    if (!first.Controller() || first.Controller()->clips.empty()) return 0;
    return first.Controller()->clips.front().length / (first.Speed() > 0 ? first.Speed() : 1);
}

}  // namespace game
