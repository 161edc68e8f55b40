#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/core/Value.h"
#include "engine/data/Enum.h"
#include "engine/ui/Selectable.h"

namespace engine {
class LoopView;
}

namespace toolkit {

class HoverTipTrigger;

/// The buttons of a gamepad that an element can answer to.
ENUM(EHandleKeyType, None, A, B, X, Y, ZL, ZR, DU, DD, DL, DR, L, R, LR, LL, LU, LD, RR, RL, RU, RD, Home, Sub, Add,
     Axis);

/// An element that keys and gamepads can reach. It sits on the element itself or on a child of it.
///
/// The focus moves from one to the next, and A presses the button of the one that has it. A global one is left out by
/// the focus and answers its own keys from anywhere on its page, as a way back answers B. While the game is played with
/// keys or a gamepad, it shows which of them it answers to.
///
/// Sliders, open drop-downs and long lists use the arrows themselves while they have the focus. A list gives it to one
/// of its entries after the other, and away beyond its ends.
class HandleKey : public engine::Component {
public:
    std::vector<EHandleKeyType> m_HandleKeyTypes{EHandleKeyType::A};
    /// What it presses: the button on its own object, or else around it, or else the first one in it, which may come
    /// and go while the key stays.
    engine::Ref<engine::Button> m_Btn;
    /// Holds the prompts; made when the first one is needed.
    engine::Ref<engine::Object> m_Total;
    /// No prompts: the focus shows what A presses.
    bool m_BanShow = true;
    bool IsGlobalKey = false;
    /// Shows its prompts and never presses anything.
    bool IsOnlyShow = false;
    /// When the focus comes and goes. The element shows its tip meanwhile, if it has one.
    std::function<void()> HoverEnter, HoverExit;
    /// What B does while it has the focus; the form's own way back rests meanwhile.
    std::function<void()> Back;

    /// True when it pressed its button.
    bool OnSubmit(EHandleKeyType handleKeyType);
    /// The focus may come to it: it is no global one, has not slid out, and stands in front of the camera.
    bool TakesFocus() const;
    /// What it presses now: an entry's, for a list.
    engine::Button* Pressed() const;
    /// It has a button that can't be used now.
    bool IsBarred() const;
    /// True when that was the way back from it.
    bool GoesBack(EHandleKeyType handleKeyType) const;
    void OnHoverEnter();
    void OnHoverExit();

    /// What the focus is seen on: its own object, or the button of which that is a part.
    engine::Object& Element() const;
    /// A press anywhere does: it needs no prompt, and no frame around it.
    static bool IsWholeScreen(const engine::Object& element);
    /// The stick or the arrows, while it has the focus: true when the element used them itself.
    bool TakesMove(bool isHorizontal, bool isAdd);

    void SetHandleKeyType(std::vector<EHandleKeyType> types);
    const std::vector<EHandleKeyType>& GetHandleKeyType() const { return m_HandleKeyTypes; }
    bool AnswersTo(EHandleKeyType type) const;
    engine::Button* GetBtn() const { return m_Btn.Get(); }
    bool IsEnableInteractable() const { return m_IsEnableInteractable; }
    /// Shows or hides the prompts, as the game is played now.
    void BanShow();
    /// Another page of its form is in use, so it shows no prompts.
    void SetRests(bool rests);

    void Created() override;
    void Started() override;

private:
    /// The tip of the element, or of something in it that has no key of its own.
    HoverTipTrigger* TipIn(const engine::Object& element) const;
    void ShowPrompts();
    bool GoToEntry(engine::LoopView& list, bool isHorizontal, bool isAdd);

    engine::Ref<HoverTipTrigger> m_Tip;  // that the focus has opened
    int m_Entry = 0;                     // of a list
    bool m_IsEnableInteractable = true, m_Rests = false;
    std::map<EHandleKeyType, engine::Ref<engine::Object>> m_HandleKeyDict;
};

}  // namespace toolkit
