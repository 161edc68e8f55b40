#include "ui/battle/popups/UIBattlePokerSelectForm.h"

#include <algorithm>

#include "engine/text/LocalizationComponent.h"
#include "game/flow/GuideManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace battle {

static const runtime::FormPart<UIBattlePokerSelectForm> Known([](auto& part) {
    CardChoiceForm::Describe(part);
    part("Hint", &UIBattlePokerSelectForm::Hint);
});

static constexpr int YourCards = 91404;

void UIBattlePokerSelectForm::OnOpen(const engine::Value& userData) {
    CardChoiceForm::OnOpen(userData);
    m_ItemList_PokerPileList->Owner().GetInParents<engine::RectMask>()->SetEnabled(true);
    const bool canSwap = Question() && Question()->Amount > 0;  // not in the tutorial
    Hint->SetActive(canSwap);
    if (!canSwap) m_TxtM_Name->SetText(runtime::GameEntry::Localization().GetString(YourCards));
    // He sees them all first: a card in the focus has its tip beside it, over others.
    Owner().Get<toolkit::HandleKeysConfigList>()->BeginWith(&m_Btn_Confirm->Owner());
    runtime::CustomGameEntry::Get<game::GuideManager>().TriggerGuide(1);
}

void UIBattlePokerSelectForm::Exchange(const game::Pokers& gone, const game::Pokers& came) {
    const engine::Scope::Use open(WhileAwake());
    for (std::size_t i = 0; i < gone.size() && i < came.size(); ++i) {
        if (ChoiceItem* item = ItemOf(*gone[i])) Detach(item->Exchange(came[i]));
    }
}

void UIBattlePokerSelectForm::ToSleeve(const game::Poker& card, float seconds) {
    m_ItemList_PokerPileList->Owner().GetInParents<engine::RectMask>()->SetEnabled(false);
    if (ChoiceItem* item = ItemOf(card)) FlyToSleeve(*item, seconds);
}

void UIBattlePokerSelectForm::ToDrawPile(const game::Pokers& cards) {
    const engine::Scope::Use open(WhileAwake());
    Detach(FlyAway(cards));
}

engine::Task<> UIBattlePokerSelectForm::FlyAway(game::Pokers cards) {
    constexpr int Milliseconds = 400, BetweenCards = 50;
    ShowAround(false);
    m_ItemList_PokerPileList->Owner().GetInParents<engine::RectMask>()->SetEnabled(false);
    for (ChoiceItem* item : Items()) {
        if (std::ranges::find(cards, item->Poker()) == cards.end()) continue;
        FlyToDrawPile(*item, Milliseconds / 1000.0f);
        co_await engine::Delay(BetweenCards);
    }
    co_await engine::Delay(Milliseconds);
    Close();
}

}  // namespace battle
