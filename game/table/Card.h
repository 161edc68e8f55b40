#pragma once

#include <memory>

#include "engine/data/Enum.h"
#include "game/duel/cards/Poker.h"

namespace game {

class CardDeckBase;

/// The rows of the table. The show area lies in the middle: what is drawn passes through it. The picker is a panel over
/// the table with copies to choose from.
ENUM(ECardRow, None, PlayerHand, EnemyHand, Palming, ShowArea, Picker);

/// A card that lies on the table to be seen. It is there without any picture, too: what waits for a card to show
/// something takes the same time with a screen and without.
class Card {
public:
    /// A copy is only looked at: the card itself lies elsewhere, and goes on showing what happens to it.
    Card(std::shared_ptr<game::Poker> poker, bool isCopy);
    ~Card() { Leave(); }
    Card(const Card&) = delete;

    const std::shared_ptr<game::Poker> Poker;
    const bool IsCopy;

    /// `None` once it has begun to leave the table. Flows ask for that after each wait.
    ECardRow Row() const;
    bool IsGone() const { return !m_Deck; }

    /// Chosen, or raised out of the palming row.
    bool Selected = false;
    /// On its way into its row. Nobody can take it then.
    bool IsFlying = true;
    /// The player may not drag it.
    bool BanDrag = true;

    /// What stands for it on the screen; null without one.
    engine::Object* Transform() const;
    // It shows something, and the time that this takes
    engine::Task<> ChangeCardPoint(int newCardPoint, bool withAnim);
    engine::Task<> TriggerSkillAnim();

private:
    friend class CardDeckBase;
    void Leave();

    CardDeckBase* m_Deck = nullptr;
};

using CardPtr = std::shared_ptr<Card>;

}  // namespace game
