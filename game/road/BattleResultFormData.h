#pragma once

#include <memory>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "game/util/LootRolls.h"

namespace game {

class AwardChooseFormParams;

/// What a won fight brings: a purse, and things to choose from. The form that tells it,
/// `EUIFormId::UIBattleResultForm`, is opened with it.
class BattleResultFormData : public engine::Shared {
public:
    int MainLineId;  ///< the stop; in duels with other players a row of `TBPvpMainLine`
    bool IsBossLevel;
    int Gold = 0, Diamonds = 0;
    std::vector<Util::Items> Offers;
    engine::Source<> Seen;  ///< he goes on to the choice

    /// The run's chance decides.
    BattleResultFormData(int mainLineId, bool isBossLevel);

    /// One offer after the other. A boss keeps his tricks back.
    std::shared_ptr<AwardChooseFormParams> Choice() const;
    /// What he offers himself, when all of that choice is made: the tricks, or something of the last pool without them.
    /// The player has to take one, so all of it can be taken.
    Util::Items BossAward(const AwardChooseFormParams& choice) const;

private:
    template <class Row>
    void Read(const Row* row);

    int m_SelectCount = 1, m_LastPool = 0, m_LootCount = 0;
};

}  // namespace game
