#include "game/battle/stage/StageServices.h"

#include <fmt/format.h>

#include "config/Tables.h"
#include "engine/art/PuppetEffect.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/entity/EntityComponent.h"
#include "game/Game.h"
#include "game/battle/effects/DamageNumberManager.h"
#include "game/battle/heroes/ItemDataConfigExt.h"
#include "game/battle/stage/ComposeManager.h"
#include "game/battle/stage/StageRoles.h"
#include "game/data/DataContainer.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "ui/toolkit/looks/CharacterGold.h"

namespace game {

namespace {

using runtime::GameEntry;

/// Finds whoever wears what the run has brought.
struct SkinsOnStage : BodySkinSource {
    const std::vector<int>* GainedItems() const override {
        const auto& run = Run();
        return run.BattleRoleData->HasRole ? &run.ItemConfigData->ItemConfigIds : nullptr;
    }
    engine::Puppet* Rig(CampType campType) const override {
        for (const engine::Entity* entity : GameEntry::Entity().GetAllLoadedEntities()) {
            const auto* character = entity->Owner().Get<CharacterRole>();
            if (!character || character->CharacterCamp() != campType) continue;
            if (auto* figure = entity->Owner().GetInChildren<engine::Puppet>()) return figure;
        }
        return nullptr;
    }
};

void SpawnGold(engine::Vector3 place, int number, const std::string& leftText, engine::Color color) {
    Detach(runtime::CustomGameEntry::Get<DamageNumberManager>().Spawn(static_cast<float>(number), place, leftText,
                                                                      color, nullptr, EDamageNumberType::Gold));
}

/// Of the player's side and of the enemy's: whoever swaps them loads them by these names.
void AddHitController(const std::shared_ptr<const engine::AnimationController>& controller) {
    GameEntry::Resource().Index().Add(
        fmt::format("{}UIArt/animation/{}.controller", runtime::BusinessConstants::AssetGroup::BusinessAssetsPath,
                    controller->name),
        [controller] { return std::make_shared<engine::AnimationController>(*controller); });
}

const GameEntry::AtEntrance Known(&StageServices::Offer);

}  // namespace

void StageServices::Offer() {
    ItemDataConfigExt::SetSource(std::make_shared<SkinsOnStage>());
    toolkit::CharacterGold::SpawnNumber = SpawnGold;
    runtime::ResourceComponentExtension::ReplaceSpriteData = [](engine::Object& figure, const std::string& name) {
        ComposeManager::ReplaceSpriteData(figure, name);
    };
    AddHitController(engine::PuppetEffect::HitController());
    AddHitController(engine::PuppetEffect::EnemyHitController());
}

}  // namespace game
