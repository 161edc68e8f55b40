#include "ui/battle/duel/DuelPictures.h"

#include "runtime/forms/UIExtension.h"
#include "ui/battle/duel/UIBattleForm.h"
#include "ui/battle/popups/UIBattlePokerSelectForm.h"

namespace battle {

using runtime::EUIFormId;
using runtime::UIExtension;

namespace {

UIPlayerArea* Area() {
    const auto* form = UIExtension::GetUI<UIBattleForm>(EUIFormId::UIBattleForm);
    return form ? form->m_PlayerArea.Get() : nullptr;
}

UIBattlePokerSelectForm* Opening() {
    return UIExtension::GetUI<UIBattlePokerSelectForm>(EUIFormId::UIBattlePokerSelectForm);
}

}  // namespace

void DuelPictures::Exchange(const game::Pokers& gone, const game::Pokers& came) {
    if (UIBattlePokerSelectForm* form = Opening()) form->Exchange(gone, came);
}

bool DuelPictures::FliesFromOpening(const game::Card& card, float seconds) {
    UIBattlePokerSelectForm* form = card.Row() == game::ECardRow::Palming ? Opening() : nullptr;
    if (form) form->ToSleeve(*card.Poker, seconds);
    return form;
}

void DuelPictures::ToDrawPile(const game::Pokers& cards) {
    if (UIBattlePokerSelectForm* form = Opening()) form->ToDrawPile(cards);
}

void DuelPictures::Backs() {
    if (UIPlayerArea* area = Area()) Detach(area->PlayerShuffleAnim());
}

void DuelPictures::Panels(bool isIn) {
    if (UIPlayerArea* area = Area()) Detach(isIn ? area->ShowDeckAnim() : area->HideDeckAnim());
}

}  // namespace battle
