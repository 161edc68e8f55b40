#pragma once

#include <map>
#include <string>

#include "engine/core/Flow.h"
#include "engine/data/Enum.h"
#include "game/base/ISceneManager.h"
#include "game/battle/effects/DamageNumber.h"

namespace game {

/// Which floating number on the stage.
ENUM(EDamageNumberType, Heal, Gold);

/// Numbers and words that float over the battle: wounds, healing, gold, what befalls a hero. What they look like is
/// said by their layouts, "PixelHeal", "PixelGold" and "PixelTextUI", which are loaded when they are first needed.
class DamageNumberManager : public engine::FrameworkComponent, public ISceneManager {
public:
    engine::Task<> Spawn(float newNumber, engine::Vector3 newPosition, std::string newLeftText, engine::Color newColor,
                         engine::Ref<engine::Object> followedTransform, EDamageNumberType damageNumberType);
    /// On the screen, within an element and away from its middle.
    engine::Task<> SpawnUIWithoutNumber(engine::Ref<engine::Object> rectParent, engine::Vector2 anchoredPosition,
                                        std::string newLeftText, engine::Color newColor,
                                        engine::Ref<engine::Object> followedTransform = {});

    void OnEnterScene() override {}
    void OnLeaveScene() override {}
    void Created() override;

private:
    static std::string ConvertResPath(EDamageNumberType type);
    engine::Task<engine::Ref<DamageNumber>> Load(std::string name);
    engine::Task<> LoadComponent(EDamageNumberType type);
    engine::Task<> LoadUIComponent();

    std::map<EDamageNumberType, engine::Ref<DamageNumber>> _damageDic;
    engine::Ref<DamageNumber> DamageNumberCom, DamageNumberUICom;
};

}  // namespace game
