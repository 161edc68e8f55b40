#pragma once

#include "engine/math/Vector.h"
#include "game/table/Card.h"

namespace game {

class SkillBase;

/// What the card table asks of a screen; this one draws nothing. `CardTable::SetPictures` takes the real one.
///
/// Nobody waits for a picture. Each call returns at once, and the flow that calls it goes on after a time of its own,
/// which is told here: the screen fills that time and never sets it. `S` is `GameLogic::PokerTimeScale`, a frame is 1
/// f.
///
/// Places are names: a pile, a row. A `Card` keeps its address until `FlyOut`, `Fade` or `Leave`.
class TablePictures {
public:
    virtual ~TablePictures() = default;

    /// It has joined the end of its row and isn't seen yet. 1 f
    virtual void Appear(const Card& card) {}
    /// From that pile to its place in the row, growing if asked; from the middle of the table for `None`. A copy comes
    /// from where its card is to be seen. It shows its front unless it is told to turn over on the way, or lies face
    /// down. 1 f + the time
    virtual void FlyIn(const Card& card, EDeckName from, int milliseconds, bool turnsOver) {}
    /// Turns face up. 350 ms, then it shows its front, 250 ms ÷ S
    virtual void Flip(const Card& card) {}
    /// From now on it takes clicks, and tells about itself.
    virtual void Land(const Card& card) {}
    /// It has joined the end of another row, and glides there from where it was. 1 f + the time
    virtual void ChangeRow(const Card& card, int milliseconds) {}
    /// Raised out of its row, or back in it.
    virtual void Raise(const Card& card, bool isRaised) {}
    /// It has won a comparison: a jump of 500 ms, a flash. 2300 ms
    virtual void Win(const Card& card) {}

    // The card leaves the table.
    /// Flies to that pile, shrinking. 1 f + the time
    virtual void FlyOut(const Card& card, EDeckName pile, int milliseconds, bool withTrail) {}
    /// 500 ms
    virtual void Fade(const Card& card) {}
    /// At once: the duel is over.
    virtual void Leave(const Card& card) {}

    /// Its points are others. 200 ms if animated
    virtual void Point(const Card& card, int number, bool isAnimated) {}
    /// One of its skills begins. 400 ms
    virtual void Glow(const Card& card) {}

    /// Before the duel, these cards leave his deck, and those come. 800 ms
    virtual void Exchange(const Pokers& gone, const Pokers& came) {}
    /// The player has seen all cards of this duel, and they go to his draw pile, one each 50 ms.
    virtual void ToDrawPile(const Pokers& cards) {}
    /// Ten card backs fly from the player's discard pile to his draw pile. 1450 ms + 1 f
    virtual void Backs() {}
    /// Both sides' parts of the screen slide in; 1 f + 500 ms. They slide out; nobody waits.
    virtual void Panels(bool isIn) {}
    /// The panel opens, with room for these cards, and tells what that skill does, if there is one.
    virtual void OpenPicker(const Pokers& cards, const SkillBase* skill) {}
    virtual void ClosePicker() {}
    /// The button that ends a choice among the hand's cards.
    virtual void ShowConfirm(bool isShown) {}

    /// Where it is on the stage: its soldier appears there.
    virtual engine::Vector3 SoldierPlace(const Card& card) const { return {}; }
    /// What stands for it on the screen, if anything does.
    virtual engine::Object* Find(const Card& card) const { return nullptr; }
};

}  // namespace game
