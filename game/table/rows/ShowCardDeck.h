#pragma once

#include "engine/core/HandlerList.h"
#include "game/table/rows/CardDeckBase.h"

namespace game {

/// The middle of the table. Whatever the player draws, and what effects bring, is shown here first: it turns over,
/// becomes a soldier, everything answers, and then it goes on. Enemy cards that come here go on to the enemy's hand.
class ShowCardDeck : public CardDeckBase {
public:
    using CardDeckBase::CardDeckBase;

    /// Shows copies of cards from the player's draw pile until he has seen enough, for three seconds at most.
    engine::Task<> StarGazingShow(Pokers pokers);
    void HasSeen() { m_HasSeen = true; }
    /// He looks at them from now on.
    engine::HandlerList<void()> Looks;

protected:
    engine::Task<> Arrive(CardPtr card, CardItemData item) override;

private:
    engine::Task<> GoOn(CardPtr card, EAfterShow then);

    bool m_HasSeen = false;
};

}  // namespace game
