#pragma once

#include <vector>

#include "game/data/BasePersistenceData.h"

namespace game {

/// The opponent in duels with other players: his run, as he has left it. `UUID` is 0 when there is none.
class PvpEnemyData : public Model<PvpEnemyPersistenceData, &PersistenceData::PvpEnemyPersistenceData> {
public:
    using Model::Model;

    /// His deck, without cards that this game doesn't know; empty when there is nobody.
    std::vector<PokerLocalizationData> EnemyPokerDeckDatas() const;
};

}  // namespace game
