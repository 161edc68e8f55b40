#pragma once

#include "game/table/rows/CardDeckBase.h"

namespace game {

/// The picker: a panel over the table with copies of the cards from which the player chooses. `CardChooser` opens it.
class GridShowCardDeck : public CardDeckBase {
public:
    using CardDeckBase::CardDeckBase;

    /// Opens the panel and lays the copies out as the cards lie, face up or down.
    engine::Task<> SpawnDeckCard(Pokers pokers, std::shared_ptr<SkillBase> skill);
    /// Closes the panel; then the copies fade.
    engine::Task<> Close();

protected:
    engine::Task<> Arrive(CardPtr card, CardItemData item) override;
};

}  // namespace game
