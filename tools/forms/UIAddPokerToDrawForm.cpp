#include "tools/forms/UIAddPokerToDrawForm.h"

#include "engine/text/LocalizationComponent.h"
#include "game/duel/cards/PokerManager.h"
#include "runtime/entry/GameEntry.h"
#include "tools/forms/DrawPiles.h"

namespace tools {

using engine::On;
using game::CampType;

static const runtime::FormPart<UIAddPokerToDrawForm> Known([](auto& part) {
    using Form = UIAddPokerToDrawForm;
    part("m_Btn_Mask", &Form::m_Btn_Mask)("m_Btn_Add", &Form::m_Btn_Add)("m_Btn_Delet", &Form::m_Btn_Delet);
    part("m_TxtM_Name", &Form::m_TxtM_Name)("m_Input_AddCardIds", &Form::m_Input_AddCardIds);
    part("m_Input_DeleteCardIds", &Form::m_Input_DeleteCardIds)("m_Btn_DeleteAll", &Form::m_Btn_DeleteAll);
});

void UIAddPokerToDrawForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_Btn_Mask->Clicked.Add(this, [this] { Close(); });
    m_Btn_Add->Clicked.Add(On<&UIAddPokerToDrawForm::Btn_AddEvent>(this));
    m_Btn_Delet->Clicked.Add(On<&UIAddPokerToDrawForm::Btn_DeletEvent>(this));
    m_Btn_DeleteAll->Clicked.Add(On<&UIAddPokerToDrawForm::Btn_DeleteAllEvent>(this));
}

void UIAddPokerToDrawForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    RefreshPokerList();
}

void UIAddPokerToDrawForm::RefreshPokerList() {
    const auto& texts = runtime::GameEntry::Localization();
    std::string list;
    const game::PokerPile* pile = DrawPileOf(CampType::Player);
    for (const auto& card : pile ? pile->GetPokers() : game::Pokers()) {
        list += texts.GetFormatStr(
            "95425", {std::to_string(card->CardId()), std::to_string(card->CardPoint()), card->MonsterName()});
    }
    m_TxtM_Name->SetText(list);
}

void UIAddPokerToDrawForm::Btn_AddEvent() {
    game::PokerPile* pile = DrawPileOf(CampType::Player);
    if (!pile || m_Input_AddCardIds->Text().empty()) return;
    const auto ids = TypedCards(m_Input_AddCardIds->Text());
    if (!ids) return;
    pile->SequentialAddPokersByPokerIds(*ids, false);
    RefreshPokerList();
}

void UIAddPokerToDrawForm::Btn_DeletEvent() {
    game::PokerPile* pile = DrawPileOf(CampType::Player);
    if (!pile || m_Input_DeleteCardIds->Text().empty()) return;
    const auto ids = TypedCards(m_Input_DeleteCardIds->Text());
    if (!ids) return;
    pile->RemovePokers(*ids);
    RefreshPokerList();
}

void UIAddPokerToDrawForm::Btn_DeleteAllEvent() {
    game::PokerPile* pile = DrawPileOf(CampType::Player);
    if (!pile) return;
    pile->Clear();
    game::PokerManager::AnnounceCards();
    RefreshPokerList();
}

}  // namespace tools
