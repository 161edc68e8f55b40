#pragma once

#include "ui/battle/popups/CardChoiceForm.h"

namespace battle {

/// The player's cards are shuffled: one of those that were left out of this duel may join them.
class UIBattleAddPokerToDrawForm : public CardChoiceForm {
public:
    void OnUpdate(float elapseSeconds, float realElapseSeconds) override;

protected:
    void ShowQuestion() override;
    void Chosen(const game::Pokers& cards) override;

private:
    engine::Task<> FlyAway(engine::Ref<ChoiceItem> item);
};

}  // namespace battle
