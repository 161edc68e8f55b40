/*
 * Counts cards in m_Cards, without faces, and moves them between pile, hands and table. OnInit
 * ties each button to the counts it changes; OnOpen shows the start page, and the start button
 * switches to the table. Changes go through Begin or Move, and both end in Refresh, which sets
 * texts and buttons from the counts.
 */
#include "tools/samples/UIPokerDemoForm.h"

#include <algorithm>

namespace tools {

static const runtime::FormPart<UIPokerDemoForm> Known([](auto& part) {
    using Form = UIPokerDemoForm;
    part("m_Trans_PrepareShow", &Form::m_Trans_PrepareShow)("m_Btn_start", &Form::m_Btn_start);
    part("m_Trans_PlayingShow", &Form::m_Trans_PlayingShow)("m_TxtM_PokeBackCount", &Form::m_TxtM_PokeBackCount);
    part("m_Trans_PokerBack", &Form::m_Trans_PokerBack)("m_Btn_backPlayer1", &Form::m_Btn_backPlayer1);
    part("m_Btn_send1", &Form::m_Btn_send1)("m_TxtM_CountPlayer1", &Form::m_TxtM_CountPlayer1);
    part("m_Btn_push1", &Form::m_Btn_push1)("m_Btn_backPlayer2", &Form::m_Btn_backPlayer2);
    part("m_Btn_send2", &Form::m_Btn_send2)("m_TxtM_CountPlayer2", &Form::m_TxtM_CountPlayer2);
    part("m_Btn_push2", &Form::m_Btn_push2)("m_Btn_backDiscard", &Form::m_Btn_backDiscard);
    part.Calls("Leave", &Form::Leave);
});

void UIPokerDemoForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    // Bound by position, so the names must follow the order of the members of Cards. They refer to
    // m_Cards itself, not to a copy.
    auto& [pile, out, hands] = m_Cards;
    const auto on = [this](const Button& button, int& from, int& to) {
        // The handlers keep references to the counts, which last as long as the form.
        button->Clicked.Add(this, [this, &from, &to] { Move(from, to); });
    };
    on(m_Btn_send1, pile, hands[0]);
    on(m_Btn_send2, pile, hands[1]);
    on(m_Btn_push1, hands[0], out);
    on(m_Btn_push2, hands[1], out);
    on(m_Btn_backPlayer1, hands[0], pile);
    on(m_Btn_backPlayer2, hands[1], pile);
    // The count is passed by value: with 5 cards out, Move takes 5 from there and adds 5 to the
    // pile.
    m_Btn_backDiscard->Clicked.Add(this, [this] { Move(m_Cards.out, m_Cards.pile, m_Cards.out); });
    m_Btn_start->Clicked.Add(this, [this] { Begin(true); });
}

void UIPokerDemoForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    Begin(false);
}

void UIPokerDemoForm::Begin(bool isPlaying) {
    m_Trans_PrepareShow->SetActive(!isPlaying);
    m_Trans_PlayingShow->SetActive(isPlaying);
    m_Cards = {};
    Refresh();
}

void UIPokerDemoForm::Move(int& from, int& to, int count) {
    // Never more than there are, so no count falls below 0 and the four together stay at 20.
    count = std::min(count, from);
    from -= count;
    to += count;
    Refresh();
}

void UIPokerDemoForm::Refresh() {
    m_TxtM_PokeBackCount->SetText(std::to_string(m_Cards.pile));
    m_Trans_PokerBack->SetActive(m_Cards.pile > 0);
    m_TxtM_CountPlayer1->SetText(std::to_string(m_Cards.hands[0]));
    m_TxtM_CountPlayer2->SetText(std::to_string(m_Cards.hands[1]));
    for (const Button& button : {m_Btn_send1, m_Btn_send2}) button->interactable = m_Cards.pile > 0;
    for (const Button& button : {m_Btn_push1, m_Btn_backPlayer1}) button->interactable = m_Cards.hands[0] > 0;
    for (const Button& button : {m_Btn_push2, m_Btn_backPlayer2}) button->interactable = m_Cards.hands[1] > 0;
    m_Btn_backDiscard->interactable = m_Cards.out > 0;
}

}  // namespace tools
