#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "game/duel/cards/Poker.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/looks/SkillCardFlip3D.h"

namespace battle {

/// A card each, and the higher one wins: the game for the life of a hero who has fallen. Who wins is drawn when it
/// opens; the player only picks up his card.
class UIDuelForm : public runtime::UIFixBaseForm {
public:
    using Element = engine::Ref<engine::Object>;
    using Card = engine::Ref<toolkit::SkillCardFlip3D>;

    engine::Ref<engine::Button> m_Btn_PokerPile;
    Element m_Trans_PlayerCardShowPoint, m_Trans_EnemyCardShowPoint, m_TxtM_ClickTip, m_Trans_Highlight;
    Card m_PlayerCard, m_EnemyCard;

    /// Opens it, and ends when it is over. True when the player has won.
    static engine::Task<bool> Play();

    bool IsDuelOver = false;
    bool IsWin() const { return _isWin; }

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

private:
    engine::Task<> ShowCard();
    /// False when there are no two cards.
    bool Deal();
    void Btn_PokerPileEvent();
    engine::Task<> Duel();
    engine::Task<> DrawAnimCard();
    engine::Task<> WinCardAnim();
    engine::Task<> ResetAnimCard();
    engine::Task<> FadePile(float opacity);

    bool _isWin = false;
    engine::Vector3 m_Size;  ///< of a card
};

}  // namespace battle
