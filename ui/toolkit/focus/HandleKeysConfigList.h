#pragma once

#include <optional>
#include <vector>

#include "ui/toolkit/focus/HandleKeysConfig.h"

namespace toolkit {

/// Which elements of a form keys and gamepads reach, and in which order. Each form that they shall work has one:
///
///     <part type="HandleKeysConfigList" pages="Btn_Start | Btn_Cards Btn_Settings Btn_Back@B ; Btn_Yes Btn_No"/>
///
/// "|" begins a new row, ";" a new page, and "@B" makes a global key of an element. "TitleBar*" stands for all that can
/// be reached in an element, whatever comes and goes there. "..." is the place of the rows that code adds, such as the
/// entries of lists: the focus begins there.
///
/// It keeps a page and a cursor on it, column and row from the upper left. By itself it shows page 0 and follows what
/// comes and goes there; with m_AutoInit="false" a page holds what is seen when the form calls `Init`. What can't be
/// done is logged.
class HandleKeysConfigList : public engine::Component {
public:
    bool m_AutoInit = true;
    std::vector<HandleKeysConfig> m_HandleKeysConfigs;

    /// Goes to that page, with what is seen of it now. The cursor stays: on its element, as long as the page shows
    /// that. Null, and no other page, outside of them.
    HandleKeysConfig* Init(int index);
    /// Null before `Init`.
    HandleKeysConfig* GetHandleKeysConfig();

    void SetCursor(int x, int y) { _cursorX = x, _cursorY = y; }
    void ResetCursor() { SetCursor(0, 0); }
    /// The cursor stays where it is when the page doesn't show the key.
    void SetCursorOn(const HandleKey& key);
    int GetCursorX() const { return _cursorX; }
    int GetCursorY() const { return _cursorY; }
    /// What is under the cursor; null when there is nothing.
    HandleKey* GetCurSelect();
    bool HasHandleKey();
    bool CheckY();
    bool CheckX();
    bool CheckCursor() { return CheckY() && CheckX(); }

    /// The focus goes there, if keys and gamepads are in use and work this form.
    void GoTo(HandleKey& key);
    /// An element outside of the form that is reached together with it; null for none.
    void SetBeside(engine::Object* element);
    /// On the present page the focus comes to that element first, wherever else it would begin, as long as it is shown.
    /// With null it begins there again.
    void BeginWith(const engine::Object* element);
    /// The first element that isn't global; where `pages` has a place for rows of code, the first one of those. Before
    /// all of them comes one with a `HandleKey::Back`: a click has opened it over the page.
    HandleKey* FirstSelect();
    /// To the right or up, else to the left or down, with a way round at the ends. Null when there is nowhere to go.
    /// Global elements and those out of sight are left out: up and down come to the first other one of their row.
    HandleKey* MoveCursor(bool isHorizontal, bool isAdd);
    void TriggerGlobalKey(EHandleKeyType handleKeyType);

    // Rows for what comes later, such as the entries of lists. They count after the next `Init`.
    HandleKeysRow* AddHandleKeysRow(std::optional<HandleKeysRow::Keys> handleKeys, int customRow, int configIndex);
    HandleKeysRow* GetHandleKeysRow(int customRow, int configIndex);
    void ClearAllCustomRow(int configIndex);

    void Enabled() override;

private:
    bool HasPage(int configIndex) const;
    void Follow();
    void BeginAnew();
    void ShowPromptsOf(int index);
    void GoOne(bool isHorizontal, bool isAdd);
    /// A click has opened it over the page.
    bool LiesOver(const HandleKey& key) const;

    int _curHandleKeysConfig = -1;  // a page of the list
    int _cursorX = 0, _cursorY = 0;
    engine::Ref<HandleKey> m_First;
    int m_FirstPage = 0;  // on which it is that
    engine::Ref<engine::Object> m_Beside;
    bool m_BeganEarly = false;  // elsewhere, because the rows of code weren't there yet
    std::uint64_t m_SeenTree = 0;
};

}  // namespace toolkit
