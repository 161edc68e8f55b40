#pragma once

#include "engine/ui/Selectable.h"
#include "game/table/Card.h"
#include "ui/battle/cards/CardVisual.h"
#include "ui/toolkit/tips/HoverTipTrigger.h"

namespace battle {

class HorizontalCardHolder;

/// A card of a row as the player touches it: an area that takes the pointer and the focus of keys, at the card's place
/// in the row. What is seen of it is its `CardVisual`, which follows.
///
/// A click goes to the table's rules. A card of the hand can be dragged along its row; with keys, A takes it up, left
/// and right move it, and A lets go of it.
class Card : public engine::Button, public engine::DragHandler, public engine::Readable {
public:
    using Place = CardVisual::Place;

    /// Shows that card from now on, at the end of that row. It isn't seen until it flies.
    void Show(const game::Card& card, HorizontalCardHolder& holder);
    /// Null once the rules have let go of it.
    const game::Card* Shown() const { return m_Card; }
    const std::shared_ptr<game::Poker>& Poker() const { return cardVisual->m_CardItemBase->Poker(); }
    /// Goes over to the end of that row, and stays where it is until it flies on.
    void Join(HorizontalCardHolder& holder);
    /// The rules have no such card any more. It leaves its row, and nobody can touch what is still seen of it.
    void LetGo();

    /// Its place in the row.
    void SetHome(const Place& home);
    // It flies home, wherever that is by then, from a place or from where it is.
    void FlyFrom(const Place& from, float seconds);
    void FlyOn(float seconds);
    /// To another place than its home, once the rules have let go of it.
    void FlyAway(const Place& to, float seconds, bool withTrail, std::function<void()> whenGone);
    /// Where it is just now, in its row.
    Place PlaceNow() const;
    void Land();
    bool IsSelected() const { return m_IsSelected; }
    void SetSelected(bool isSelected);

    /// Lets go of it, as if the player had done so.
    void EndDrag();

    engine::Ref<CardVisual> cardVisual;
    engine::Ref<toolkit::HoverTipTrigger> hoverTipTrigger;
    /// UI units a second
    float moveSpeedLimit = 5000;

    void Created() override;
    void Step() override;
    void Disabled() override;

    void OnPointerEnter(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent& event) override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override { m_Pointer = event.place; }
    void OnEndDrag(engine::PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    bool IsRead() const override { return hoverTipTrigger->IsRead(); }
    void OnTap(bool onlyAsks) override;

private:
    engine::Tween Fly(float seconds, engine::Ease ease);
    void Move();
    void PlaceTip();
    void RefreshTip();
    void RefreshTouch();
    void RefreshLift();
    void OnClick();
    bool MayDrag() const;
    void BeginDrag(bool isByKeys);
    void ShowWays(bool areShown);
    engine::Vector2 PointerPlace() const;
    void FollowPointer();

    const game::Card* m_Card = nullptr;
    engine::Ref<HorizontalCardHolder> m_Holder;
    Place m_Home, m_From, m_To;
    float m_Way = 1;  // from there to there
    bool m_IsSelected = false, m_HasFocus = false;
    bool m_IsEarly = false;  // it was chosen before the question was asked
    bool m_IsDragging = false, m_IsByKeys = false;
    engine::Vector2 m_Pointer, m_Grip, m_Dragged;
};

}  // namespace battle
