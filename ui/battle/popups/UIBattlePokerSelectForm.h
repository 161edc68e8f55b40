#pragma once

#include "ui/battle/popups/CardChoiceForm.h"

namespace battle {

/// Before a duel: the cards that the player has drawn for it. He may mark a few to be exchanged. Afterwards one goes up
/// his sleeve, and the others to his draw pile.
class UIBattlePokerSelectForm : public CardChoiceForm {
public:
    engine::Ref<engine::Object> Hint;  ///< how to exchange some

    void OnOpen(const engine::Value& userData) override;
    /// Others come in the places of those that he doesn't want.
    void Exchange(const game::Pokers& gone, const game::Pokers& came);
    /// That one goes up his sleeve.
    void ToSleeve(const game::Poker& card, float seconds);
    /// One after the other, as they lie here, which tells nothing of the pile; then it closes.
    void ToDrawPile(const game::Pokers& cards);

private:
    engine::Task<> FlyAway(game::Pokers cards);
};

}  // namespace battle
