#pragma once

#include <memory>
#include <string>

#include "engine/entity/Entity.h"
#include "runtime/scene/EntityData.h"

namespace runtime {

/// Base of all entities of the game. It keeps the data of the present show and places the entity where they say.
class EntityLogicBase : public engine::EntityLogic {
public:
    /// The group in which it is shown.
    std::string EntityGrouName;

    /// 0 while it is hidden.
    int Id() const { return Entity().Id(); }
    /// Moves it, and its data too.
    void UpdateLocalPos(engine::Vector3 pos);

    void OnInit(const engine::Value& userData) override;
    void OnShow(const engine::Value& userData) override;

protected:
    /// Hides it.
    void Close();

    /// Null when it is shown without data of its kind.
    std::shared_ptr<EntityData> m_EntityData;
};

}  // namespace runtime
