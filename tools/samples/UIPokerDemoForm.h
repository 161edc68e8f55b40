#pragma once

#include <array>

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace tools {

/// A table for two without rules, to try how cards change hands: from the pile to a player, out on the table, and back.
class UIPokerDemoForm : public runtime::UIFixBaseForm {
public:
    using Element = engine::Ref<engine::Object>;
    using Button = engine::Ref<engine::Button>;

    Element m_Trans_PrepareShow;
    Button m_Btn_start;
    Element m_Trans_PlayingShow;
    engine::Ref<engine::Label> m_TxtM_PokeBackCount;
    Element m_Trans_PokerBack;
    /// Of each player: back to the pile, from the pile, out on the table.
    Button m_Btn_backPlayer1, m_Btn_send1, m_Btn_push1, m_Btn_backPlayer2, m_Btn_send2, m_Btn_push2;
    engine::Ref<engine::Label> m_TxtM_CountPlayer1, m_TxtM_CountPlayer2;
    Button m_Btn_backDiscard;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void Leave() { Close(); }

private:
    struct Cards {
        int pile = 20, out = 0;
        std::array<int, 2> hands{};
    };

    void Begin(bool isPlaying);
    /// As many as there are.
    void Move(int& from, int& to, int count = 1);
    void Refresh();

    Cards m_Cards;
};

}  // namespace tools
