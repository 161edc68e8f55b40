#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "ui/battle/cards/CardItem.h"

namespace battle {

/// What is seen of a card on the table. It follows the place of its `Card` with some weight: it lags behind, leans into
/// the way and settles. Under the pointer it rises and tilts, and at rest it never lies quite still.
class CardVisual : public engine::Component {
public:
    /// Where it shall be, in the units around it.
    struct Place {
        engine::Vector2 position;
        float angle = 0, scale = 1, opacity = 1;
    };
    /// It goes there; at once as long as it can't be seen.
    void Follow(const Place& place) { m_Place = place; }
    const Place& Now() const { return m_Place; }

    // What is done to the card
    /// Out of the cards around it: under the pointer by that much, and so much larger. With the focus of keys its place
    /// does that, and it only comes to the front.
    enum class Lift { None, Focused, Hovered, Pressed, Dragged };
    void SetLift(Lift lift, float height, float scale);
    /// On its way through the air: above all others, and a back stays a little behind if it has a trail.
    void SetFlying(bool isFlying, bool withTrail = false);
    void SetSelected(bool isSelected, bool isMarked);
    /// It is pushed aside: to the right with -1, to the left with 1.
    void Swap(int dir);
    void Land();
    /// Something happens to it: for a moment, no card beside it covers it.
    void ComeToFront() { m_InFront = 0.8f; }
    /// Turns over and shows its front after 350 ms.
    void CardFlip();
    /// Jumps, and a light bursts behind it.
    void Win();

    // The layout's fields
    engine::Ref<engine::Object> content, shakeParent, tiltParent, Shadow, Chosen, Behind;
    engine::Ref<engine::Picture> Trail;
    engine::Ref<CardItem> m_CardItemBase;
    float followSpeed = 30, rotationAmount = 20, rotationSpeed = 20;
    float autoTiltAmount = 30, manualTiltAmount = 20, tiltSpeed = 20;
    float scaleOnPress = 1.04f, scaleOnDrag = 1.25f, scaleTransition = 0.15f;
    float selectPunchAmount = 20, hoverPunchAngle = 5, swapRotationAngle = 30;

    void Created() override;
    void LateStep() override;
    /// It begins anew, for another card.
    void Disabled() override;

private:
    void Lean(float seconds);
    void Tilt(float seconds);
    void Punch(float degrees, float vibrato);
    void RefreshOrder();

    Place m_Place;
    Lift m_Lift = Lift::None;
    bool m_IsFlying = false, m_IsSelected = false;
    engine::Vector2 m_Movement, m_Tilt, m_Behind;
    float m_InFront = 0, m_Angle = 0, m_Lean = 0, m_Turn = 0;
    engine::Ref<engine::SortingGroup> m_Order;
    engine::Ref<engine::CanvasGroup> m_Opacity;
};

}  // namespace battle
