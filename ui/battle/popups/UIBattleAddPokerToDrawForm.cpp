#include "ui/battle/popups/UIBattleAddPokerToDrawForm.h"

#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"

namespace battle {

static const runtime::FormPart<UIBattleAddPokerToDrawForm> Known([](auto& part) { CardChoiceForm::Describe(part); });

void UIBattleAddPokerToDrawForm::ShowQuestion() {
    CardChoiceForm::ShowQuestion();
    const game::CardChoice* question = Question();
    // Of one card there is nothing to choose.
    if (question->Cards.size() == 1 && !question->IsComplete()) {
        runtime::CustomGameEntry::Get<game::CardTable>().Chooser.Press(*question->Cards.front());
    }
}

void UIBattleAddPokerToDrawForm::OnUpdate(float elapseSeconds, float realElapseSeconds) {
    CardChoiceForm::OnUpdate(elapseSeconds, realElapseSeconds);
    // Somebody else has answered, or the duel is over.
    if (!Question() && Headline->IsActive()) Chosen({});
}

void UIBattleAddPokerToDrawForm::Chosen(const game::Pokers& cards) {
    const engine::Scope::Use open(WhileAwake());
    Detach(FlyAway(cards.empty() ? nullptr : ItemOf(*cards.front())));
}

engine::Task<> UIBattleAddPokerToDrawForm::FlyAway(engine::Ref<ChoiceItem> item) {
    constexpr int Milliseconds = 500;
    ShowAround(false);
    for (ChoiceItem* card : Items()) {
        if (card == item.Get()) {
            FlyToDrawPile(*card, Milliseconds / 1000.0f);
        } else {
            engine::Tween::Scale(card->Owner(), 0, Milliseconds / 2000.0f);
        }
    }
    co_await engine::Delay(Milliseconds + 100);
    // His cards may have been shuffled once more meanwhile.
    if (Question() && Question()->Place == game::EChoicePlace::LeftOver) {
        ShowQuestion();
    } else {
        Close();
    }
}

}  // namespace battle
