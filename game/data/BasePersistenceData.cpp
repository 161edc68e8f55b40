#include "game/data/BasePersistenceData.h"

#include "game/Game.h"
#include "game/data/DataContainer.h"

namespace game {

PersistenceData& BasePersistenceData::Root() {
    return Run().PersistenceData;
}

void BasePersistenceData::WriteData() {
    SyncData();
    Run().Write();
}

}  // namespace game
