#pragma once

#include <vector>

#include "ui/toolkit/focus/HandleKey.h"

namespace toolkit {

/// Elements beside each other. Those that aren't seen take no part until the next `Init`.
class HandleKeysRow {
public:
    using Keys = std::vector<engine::Ref<HandleKey>>;

    Keys HandleKeys;
    /// After them comes whatever is in these elements at the time, such as the relics in a bar.
    std::vector<engine::Ref<engine::Object>> Areas;
    /// Rows lie in this order. Those with 1 and more were added by code.
    int CustomRow = 0;
    /// Lies below those that code adds.
    bool IsBelowAdded = false;

    void Init();
    int GetXCount() const { return static_cast<int>(_curHandleKeys.size()); }
    /// Null outside.
    HandleKey* GetHandleKey(int x) const;
    const Keys& Active() const { return _curHandleKeys; }
    void TriggerGlobalKey(EHandleKeyType handleKeyType) const;
    /// The column of the first key that takes the focus now; -1 when none does.
    int FirstInSight() const;
    bool IsAllGlobalKey() const;
    void ClearAllCustomRow();

private:
    Keys _curHandleKeys;
};

/// All keys of an element and below it, whether it is seen now or not: for rows that code adds. Global ones stand where
/// `pages` names them.
HandleKeysRow::Keys KeysBelow(engine::Object& element);

/// One arrangement of a form's elements in rows, the uppermost first.
class HandleKeysConfig {
public:
    std::vector<HandleKeysRow> HandleKeysRows;
    /// The focus begins in the rows that code adds.
    bool BeginsInAdded = false;

    /// Takes up the rows and keys that are seen now, and below them all that is in the element beside.
    void Init(engine::Object* beside = nullptr);
    int GetYCount() const { return static_cast<int>(_curHandleKeysRows.size()); }
    int GetXCount(int y) const;
    HandleKey* GetHandleKey(int x, int y) const;
    /// Null outside.
    const HandleKeysRow* GetXListByY(int y) const;
    /// Presses all global keys that answer to it.
    void TriggerGlobalKey(EHandleKeyType handleKeyType) const;
    bool IsAllGlobalKey() const;
    /// The first row that code added and the focus can enter; -1 when there is none.
    int FirstAdded() const;

    // Rows added by code, from 1 on
    HandleKeysRow& AddHandleKeysRow(HandleKeysRow::Keys handleKeys, int customRow);
    HandleKeysRow* GetHandleKeysRow(int customRow);
    void ClearAllCustomRow();

private:
    std::vector<HandleKeysRow> _curHandleKeysRows;
};

}  // namespace toolkit
