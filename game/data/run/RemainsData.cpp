/*
 * Keeps the ids of the hero's relics and works out what they give together. Adding, removing and
 * loading go through OwnedIds, while everything that needs more than an id starts from
 * RemainsConfigs, which looks the rows up anew on each call. A random loss draws only from relics
 * that may leave.
 */
#include "game/data/run/RemainsData.h"

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "engine/core/Random.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/data/run/OwnedIds.h"
#include "game/data/run/TestToolsData.h"
#include "runtime/constants/EventNames.h"

namespace game {

using config::Attributes;

static constexpr auto RelicsChanged = runtime::AZorvEventName::EVENT_ON_CAHNGE_REMAINS;

RemainsData::RemainsData(const RemainsPersistenceData& saved) {
    const std::vector<int> wished = TestToolsData::GetRemainsDicByCamp(CampType::Player);
    const auto isKnown = [](int id) { return Tables().TbRemains->GetOrDefault(id) != nullptr; };
    // A developer's wish replaces the saved relics and passes through the same test for a row in
    // the table.
    Remains = OwnedIds::Load(wished.empty() ? saved.Remains : wished, "RemainsPersistenceData.Remains", isKnown);
}

RemainsData::Rows RemainsData::RemainsConfigs() const {
    Rows rows;
    for (const int id : Remains) {
        if (const auto* row = Tables().TbRemains->GetOrDefault(id)) rows.push_back(row);
    }
    return rows;
}

bool RemainsData::HasRemains(int id) const {
    return OwnedIds::Has(Remains, id);
}

bool RemainsData::AddRemains(int id) {
    // A refused relic stops here, so the handbook hears only of those that were really added.
    if (!OwnedIds::Add(Remains, id, RelicsChanged, "RemainsData AddRemains")) return false;
    Run().HandbookUnlockData->AddUnlock(EHandbookUnlockType::Remains, id);
    return true;
}

void RemainsData::RemoveRemains(int id) {
    OwnedIds::Remove(Remains, id, RelicsChanged);
}

RemainsData::Rows RemainsData::GetCanRemoveRemains() const {
    Rows rows = RemainsConfigs();
    std::erase_if(rows, [](const auto* relic) { return relic->IsResident > 0; });
    return rows;
}

int RemainsData::RandomDropRemainsWithoutResident() {
    const Rows rows = GetCanRemoveRemains();
    if (rows.empty()) return 0;
    auto& random = engine::RandomOf(engine::RandomStream::General);
    // The upper end is left out of the draw: with three rows the index is 0, 1 or 2.
    const int id = rows[static_cast<std::size_t>(random.Range(0, static_cast<int>(rows.size())))]->Id;
    RemoveRemains(id);
    return id;
}

int RemainsData::GetRemainsAttributeByName(Attributes attributeName) const {
    int sum = 0;
    for (const auto* relic : RemainsConfigs()) {
        // Relics with the same attribute add up, so values 2 and 3 give 5; without a match the sum
        // stays 0.
        if (relic->Attribute == attributeName) sum += relic->Value;
    }
    return sum;
}

std::vector<int> RemainsData::GetRemainsRaces() const {
    std::vector<int> races;
    for (const auto* relic : RemainsConfigs()) {
        if (relic->Attribute == Attributes::SelfRace) races.push_back(relic->Value);
    }
    return races;
}

}  // namespace game
