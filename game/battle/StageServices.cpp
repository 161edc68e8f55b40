// What the stage gives to those who ask for it without knowing it. Set once, when the game begins.
#include "config/ConfigComponent.h"
#include "engine/entity/EntityComponent.h"
#include "game/battle/DamageNumberManager.h"
#include "game/battle/StageRoles.h"
#include "game/util/ItemDataConfigExt.h"
#include "runtime/CustomGameEntry.h"
#include "runtime/GameEntry.h"
#include "ui/toolkit/CharacterGold.h"

namespace game {

namespace {

using runtime::GameEntry;

/// Finds whoever wears what the run has brought.
struct SkinsOnStage : BodySkinSource {
    const config::Tables& Tables() const override { return *GameEntry::Config().Tables; }
    /// stands in for the items of the run's data: there are none.
    const std::vector<int>* GainedItems() const override { return nullptr; }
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

const GameEntry::AtEntrance Known([] {
    ItemDataConfigExt::SetSource(std::make_shared<SkinsOnStage>());
    toolkit::CharacterGold::SpawnNumber = SpawnGold;
});

}  // namespace

}  // namespace game
