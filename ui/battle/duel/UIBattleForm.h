#pragma once

#include "boot/events/Listening.h"
#include "engine/ui/Canvas.h"
#include "game/flow/forms/BossAward.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/cards/GridShowCardDeck.h"
#include "ui/battle/duel/PokerPoint.h"
#include "ui/battle/duel/UIEnemyArea.h"
#include "ui/battle/duel/UIPlayerArea.h"

namespace game {
class CardChoice;
}

namespace battle {

/// The screen of a duel. When it opens, the duel begins: the place is named, the heroes come, the player sees his
/// cards, the machines start. `GameLogic::Init` and the managers of the scene come before.
class UIBattleForm : public runtime::UIFixBaseForm, public game::IBossWin {
public:
    using Element = engine::Ref<engine::Object>;

    engine::Ref<engine::CanvasGroup> m_Group_PlayingShow;
    engine::Ref<UIPlayerArea> m_PlayerArea;
    engine::Ref<UIEnemyArea> m_EnemyArea;
    engine::Ref<TitleBar> m_TitleBar;
    Element m_PokerPoint;
    engine::Ref<PvpMathTips> m_PvpMathTips;
    engine::Ref<HorizontalCardHolder> playerCardDeck, enemyCardDeck, palmingCardDeck, showCardDeck;
    engine::Ref<GridShowCardDeck> gridShowCardDeck;

    // Where in the world things fly that the hero gains
    engine::Vector2 GetCardDeckPos() const { return m_TitleBar->GetCardDeckPos(); }
    engine::Vector2 GetRemainsEmptySlotPos() const { return m_TitleBar->GetRemainsFirstEmptySlotPos(); }
    engine::Vector2 GetBossSkillSlotPos() const;
    engine::Vector2 GetPotionPos() const;

    /// The hero goes on from a boss: he gets his rewards, and the boss's trick takes its place among his.
    engine::Task<> PlayBossWinAnim() override;

    /// The table and all on it go away, or come back, and the place behind it is another one meanwhile.
    static engine::Task<> FadeTable(bool isShown);

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;

private:
    void Listen(boot::Listening to);
    void OnAsked(const game::CardChoice& question);
    engine::Task<> InitLogic();
    void ShowTable(bool isShown);
    engine::Task<> GameStart();
    engine::Task<> Heal();
    engine::Task<> UseTestTools();
    void AddKeys();
    void GoToOpenCards();
};

}  // namespace battle
