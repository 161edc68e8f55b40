#include "game/data/BasePersistenceData.h"

#include "game/data/DataContainer.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using runtime::CustomGameEntry;

PersistenceData& BasePersistenceData::Root() {
    return CustomGameEntry::Get<DataContainer>().PersistenceData;
}

void BasePersistenceData::WriteData() {
    SyncData();
    CustomGameEntry::Get<DataContainer>().Write();
}

}  // namespace game
