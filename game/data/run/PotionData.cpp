/*
 * Holds the hero's potions as a row of ids in which 0 marks a free slot, so a potion keeps its
 * place while others come and go. Adding fills the first free slot and also reaches the handbook.
 * The other changes go through RemovePotion, which writes 0 back, and both ways send the same
 * event.
 */
#include "game/data/run/PotionData.h"

#include "boot/events/MessengerInfo.h"
#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Random.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/data/run/TestToolsData.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using runtime::GameEntry;

namespace {

constexpr int AllSlotsFull = 20031;
constexpr auto PotionsChanged = runtime::AZorvEventName::EVENT_ON_POTION_CHANGE;

}  // namespace

PotionData::PotionData(const PotionPersistenceData& saved) : Model(saved) {
    // A developer's wish replaces the saved list whole. Either list is then cut or padded with 0
    // to six, and an id without a row becomes a free slot, so the potions behind it don't move up.
    if (const auto wished = TestToolsData::GetPlayerPotionConfigList()) Potions = *wished;
    Potions.resize(PotionSlotCount);
    for (int& id : Potions) {
        if (id == 0 || Tables().TBPotion->GetOrDefault(id)) continue;
        Run().LeaveOut("PotionPersistenceData.Potions", std::exchange(id, 0));
    }
}

std::vector<const config::Potion_Config*> PotionData::PotionConfigs() const {
    std::vector<const config::Potion_Config*> rows;
    for (const int id : Potions) rows.push_back(id ? Tables().TBPotion->GetOrDefault(id) : nullptr);
    return rows;
}

int PotionData::GetPotionCountById(int id) const {
    return static_cast<int>(std::ranges::count(Potions, id));
}

bool PotionData::GetIsCanAdd(int) const {
    if (!IsMaxPotion()) return true;
    runtime::UIExtension::OpenTipsLocalization(AllSlotsFull);
    return false;
}

bool PotionData::AddPotion(int id) {
    // Past this check at least one slot holds 0, so the search below finds one.
    if (!GetIsCanAdd(id)) return false;
    *std::ranges::find(Potions, 0) = id;
    GameEntry::Messenger().SendEvent(PotionsChanged, boot::MessengerInfo::Numbers(id));
    Run().HandbookUnlockData->AddUnlock(EHandbookUnlockType::Potion, id);
    return true;
}

void PotionData::RemovePotion(int index) {
    if (index < 0 || index >= PotionSlotCount) return;
    Potions[static_cast<std::size_t>(index)] = 0;
    GameEntry::Messenger().SendEvent(PotionsChanged);
}

void PotionData::RemoveAllPotion() {
    for (int slot = 0; slot < PotionSlotCount; ++slot) RemovePotion(slot);
}

int PotionData::RandomDropPotion() {
    // The draw is among filled slots only, and a potion held twice has two chances. From 5, 0, 5,
    // 7, 0, 0 the choice is among 5, 5, 7; a drawn 5 empties slot 0, the first that holds it.
    std::vector<int> filled = Potions;
    std::erase(filled, 0);
    if (filled.empty()) return 0;
    auto& random = engine::RandomOf(engine::RandomStream::General);
    const int id = filled[static_cast<std::size_t>(random.Range(0, static_cast<int>(filled.size())))];
    RemovePotion(static_cast<int>(std::ranges::find(Potions, id) - Potions.begin()));
    return id;
}

void PotionData::GiveTutorialPotion() {
    RemoveAllPotion();
    const auto& values = *Tables().TbBaseConfig;
    const int id = values.Get(runtime::BusinessConstants::BaseKey::tutor_init_potion).IntValue;
    if (id > 0) AddPotion(id);
}

}  // namespace game
