#pragma once

#include <string>
#include <vector>

#include "config/rows/CardRows.h"
#include "game/data/BasePersistenceData.h"

namespace game {

/// The run's merged cards, and the opponent's in duels with other players. Their rows join the tables when the save is
/// loaded. Merging itself comes later.
class ComposePokerData : public Model<ComposePokerPersistenceData, &PersistenceData::ComposePokerPersistenceData> {
public:
    ComposePokerData() = default;
    explicit ComposePokerData(const ComposePokerPersistenceData& saved);

    /// The first one that the deck knows by that name, or null.
    const ComposePokerSerData* GetComposePoker(const std::string& localizationId) const;
    void AddComposePoker(ComposePokerSerData composePokerSerData) {
        ComposePokerSerDataList.push_back(std::move(composePokerSerData));
    }
    /// The rows made since the last save belong to the run now.
    void ClearOneGameTempComposePoker();

    /// Without those of the opponent.
    void SyncData() override;
};

}  // namespace game
