#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/Signal.h"

namespace engine {

/// What all controls share: whether they can be used, and what the pointer is doing to them.
///
/// `interactable` off bars a control, and it looks so. A control whose component is switched off ignores the pointer
/// too but looks as ever.
class Selectable : public Component,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerEnterHandler,
                   public PointerExitHandler,
                   public SelectHandler {
public:
    bool interactable = true;
    /// It looks barred, though it can be pressed: something is missing, which a press may tell.
    bool looksBarred = false;
    /// How the cardboard moves: up under the pointer, down while it is pressed. Off for those that stay where they are.
    bool moves = true;

    /// It can be used now: it is awake, and neither it nor a group around it bars it.
    bool CanAct() const;
    /// Barred, be it for a moment.
    bool IsBarred() const { return !interactable || m_Rests; }
    bool IsPale() const { return looksBarred || IsBarred(); }
    bool IsOver() const { return m_Over; }
    bool IsHeld() const { return m_Held; }
    bool IsSelected() const { return m_Selected; }
    /// How far its face is above its place, in units.
    float Lift() const;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override { m_Over = true; }
    void OnPointerExit(PointerEvent& event) override { m_Over = false; }
    void OnSelect() override { m_Selected = true; }
    void OnDeselect() override { m_Selected = false; }
    void Disabled() override;

protected:
    bool m_Rests = false;  ///< barred for a moment: there is no lock then

private:
    bool m_Over = false, m_Held = false, m_Selected = false;
};

/// Something to press.
class Button : public Selectable, public PointerClickHandler, public SubmitHandler {
public:
    Signal<> Clicked;
    /// What it does can't be undone: who goes on pressing where it comes has a whole second to see it.
    bool forGood = false;
    /// The same for a thing that he takes, buys or uses, and of which a tip tells: a finger's first tap only asks.
    bool asksFirst = false;

    /// Does what a click does, if the button can be used. False when it can't.
    bool Press();

    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit() override { Press(); }
};

/// The lock at the corner of a barred control.
class BarredMark : public Graphic {
public:
    BarredMark() { catchesPointer = false; }
    bool IsOnTop() const override { return true; }
    void Draw(DrawList& list) override;
    void CopyTo(engine::Object&) const override {}
};

class Toggle;

/// Toggles of which one is on.
class ToggleGroup : public Component {
public:
    /// Whether the one that is on can be switched off.
    bool mayBeEmpty = false;

    const std::vector<Ref<Toggle>>& Members() const { return m_Members; }
    Toggle* On() const;

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> m_Members;
};

/// Something that is on or off, with a mark that shows it.
class Toggle : public Button {
public:
    Signal<bool> Changed;
    /// Shown while it is on.
    Ref<engine::Object> mark;

    bool IsOn() const { return m_On; }
    /// Tells the listeners when it changes, whoever changed it.
    void Set(bool on);
    void SetQuietly(bool on);
    ToggleGroup* Group() const { return m_Group.Get(); }
    void SetGroup(ToggleGroup* group);

    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit() override;

private:
    void Switch();

    bool m_On = false;
    Ref<ToggleGroup> m_Group;
};

}  // namespace engine
