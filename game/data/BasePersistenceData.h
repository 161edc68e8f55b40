#pragma once

#include <algorithm>

#include "engine/core/Handle.h"
#include "game/data/records/PersistenceData.h"

namespace game {

/// Base of the models: the run and the player's progress, as the game works with them.
///
/// A model is a copy of one record of the save with the operations that go with it: `BattleRoleData->Gold` is what a
/// save would hold. Operations change the numbers before they wait for anything, so that everybody sees them at once.
class BasePersistenceData : public engine::Tracked {
public:
    /// Copies the model into the save.
    virtual void SyncData() = 0;
    /// The same, and the save is written. Its other records go along as they were copied last.
    void WriteData();

protected:
    /// That of `DataContainer`.
    static PersistenceData& Root();
    /// A saved number of things, as far as there can be so many.
    static int Counted(int saved) { return std::clamp(saved, 0, 1'000'000'000); }
};

/// A model of that record, which lies there in the save: Model<HeroPersistenceData,
/// &PersistenceData::HeroPersistenceData>.
template <class Record, auto Place>
class Model : public BasePersistenceData, public Record {
public:
    Model() = default;
    explicit Model(Record saved) : Record(std::move(saved)) {}

    void SyncData() override { Root().*Place = static_cast<const Record&>(*this); }
};

}  // namespace game
