#pragma once

#include "game/table/TablePictures.h"

namespace battle {

/// What the rules ask of the screen of a duel besides its cards: panels that slide, card backs that fly, the form in
/// which the player sees the cards of this duel. The pictures of cards derive from it, and the form hands them to the
/// table.
class DuelPictures : public game::TablePictures {
public:
    void Exchange(const game::Pokers& gone, const game::Pokers& came) override;
    void ToDrawPile(const game::Pokers& cards) override;
    void Backs() override;
    void Panels(bool isIn) override;

protected:
    /// The first cards go up the sleeve from their places in that form. False once it is gone.
    static bool FliesFromOpening(const game::Card& card, float seconds);
};

}  // namespace battle
