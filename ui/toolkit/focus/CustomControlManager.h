#pragma once

#include <functional>
#include <map>

#include "engine/ui/Glance.h"
#include "engine/ui/RectTransform.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/focus/InputPlayer.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace engine {
class UIForm;
}

namespace toolkit {

/// Marks the frame around what has the focus.
class HandleBorderCursor : public engine::Component {};

/// Lets keys and gamepads work every form that has a `HandleKeysConfigList`. There is one, made by
/// `CustomGameEntry::Get<CustomControlManager>()`.
///
/// Either the pointer is in use, or keys and gamepads are. The first press of a key or a button changes over and gives
/// the focus to the first element of the topmost form; a click or a touch changes back.
///
/// A key that is pressed twice presses nothing that the first press has brought, such as another form or the focus
/// itself (see Glance.h). What A presses hangs on the focus, so it waits in the same way after any other key. Whoever
/// moves the focus knows where it is. Where it has come by itself, to a button that `asksFirst`, he reads first: A is
/// heard only after that.
class CustomControlManager : public engine::FrameworkComponent {
public:
    /// The frame around the focus. It lies on the element, or hidden below this manager.
    engine::Ref<engine::RectTransform> m_HandleBorder;
    /// Gets the stick while the focus may not move. Whatever is pressed then ends that, and so does another form.
    std::function<void(float horizontal, float vertical)> SwapCardAction;

    bool IsUseHandle() const { return _isUseHandle; }
    /// Tells everybody, also when nothing changes.
    void SetIsUseHandle(bool value);
    bool IsBanFindKeys() const { return _isBanFindKeys; }
    void SetIsBanFindKeys(bool value);
    /// Seconds between two moves of the focus.
    float RepeatDelay() const { return _repeatDelay; }
    engine::Vector2 MousePos() const;
    InputPlayer& Player() { return _player; }

    void NonHandleMode();
    /// While the pointer is in use, any key changes over. Else the action gets each key that went down, until it
    /// returns true.
    void GetAnyKey(const std::function<bool(EHandleKeyType)>& anyKeyAction);
    /// The focus moves in other ways in this frame: keys that a form reads itself don't count twice.
    void SkipMove() { m_SkipsMove = true; }

    void SetFocus(HandleKey& handleKey);
    /// What he decides about has changed, though it lies where it lay. Whoever goes on pressing, be it by the pointer,
    /// does nothing until he has seen it.
    void HasNews();
    /// If that has the focus now, A may press it at once, though he hasn't led the focus there. It still waits where
    /// another form has just come or gone.
    void Expect(const HandleKey& key) {
        if (_lastFocusHandleKey == &key) m_Sight.focus = _lastFocusHandleKey;
    }
    /// Whether he goes on pressing that button, be it by the pointer, and isn't heard yet.
    bool IsHeldUp(const engine::Button& button) const;
    /// For forms that read a key themselves, while it goes down: it presses what he hasn't seen, so it does nothing.
    bool IsUnseen(EHandleKeyType key);
    /// A key went down that isn't handled here, such as Escape.
    void HasPressedOther() { Press(EHandleKeyType::A); }
    void SetHandleBorder(engine::Object& parent);
    void ResetHandleBorder();
    void CheckRecycleHandleBorder();
    /// Something has the focus, and it is seen.
    bool IsSelectedOne() const;
    static void SetEdgeOffsets(engine::RectTransform& rectTransform, float left, float top, float right, float bottom);

    /// The one that keys and gamepads work now; null when there is none or the curtain hides them. Forms that let
    /// clicks through, such as floating messages, let keys through, too.
    static engine::UIForm* TopForm();
    /// The form that lies beside all others and is worked together with them; null while there is none.
    static engine::Object* Beside();
    /// That of the topmost form; null when it has none. What it doesn't show loses the focus here.
    HandleKeysConfigList* GetCurHandleKeysConfig();
    void FindHandleKeys(float horizontal, float vertical);
    void HandleHorVer();
    void OnSubmit(EHandleKeyType handleKeyType);
    void GetInput();

    /// For the entry of a list that lies in rows of `split`: its row, up to this entry, becomes a row of the page.
    /// Called for one entry after the other, once each is bound.
    void SplitItemListHandleKey(int itemIndex, int split, CommonItemList& itemList,
                                HandleKeysConfigList& handleKeysConfigList, int customRow, int configIndex);

    void Attached() override;
    void Step() override;

private:
    /// What a key would press.
    struct Sight {
        engine::Ref<engine::UIForm> form;
        engine::Ref<HandleKey> focus;
        CommonItemDataPtr record;  // of the list's entry that has it
        bool operator==(const Sight&) const = default;
    };

    Sight Sees() const;
    void Watch();
    void Press(EHandleKeyType key);
    /// The keys that he has pressed lately get something else to press.
    void ChangeKeys();
    bool IsRead(const HandleKey& focus) const;
    /// From now on he knows what has the focus.
    void Learn();
    engine::Object* Border();
    void MeasureBorder();
    void DropMove();

    InputPlayer _player;
    float _repeatDelay = 0.2f;
    static constexpr double LongAgo = -1;
    double _nextRepeatTime = 0;
    double m_Begun = LongAgo;  // when keys took over from the pointer
    double m_Came = LongAgo;   // when A last got something else to press
    bool _isUseHandle = false, _isBanFindKeys = false, m_SkipsMove = false;
    engine::Ref<HandleKey> _lastFocusHandleKey;
    Sight m_Sight;
    Sight m_Known;  // the last one that `asksFirst` and that he has pressed, or led the focus to
    std::map<EHandleKeyType, engine::Glance> m_Pressed;  // lately
};

}  // namespace toolkit
