#include "ui/toolkit/focus/HandleKeysConfig.h"

#include <algorithm>

#include "engine/scene/Object.h"

namespace toolkit {

HandleKeysRow::Keys KeysBelow(engine::Object& element) {
    HandleKeysRow::Keys keys;
    for (HandleKey* key : element.GetAllInChildren<HandleKey>(true)) {
        if (!key->IsGlobalKey) keys.emplace_back(key);
    }
    return keys;
}

void HandleKeysRow::Init() {
    _curHandleKeys.clear();
    for (const auto& key : HandleKeys) {
        if (key && key->IsAwake()) _curHandleKeys.push_back(key);
    }
    for (const auto& area : Areas) {
        if (!area) continue;
        for (HandleKey* key : area->GetAllInChildren<HandleKey>()) {
            if (key->IsAwake() && !key->IsGlobalKey) _curHandleKeys.emplace_back(key);
        }
    }
}

HandleKey* HandleKeysRow::GetHandleKey(int x) const {
    return x >= 0 && x < GetXCount() ? _curHandleKeys[x].Get() : nullptr;
}

void HandleKeysRow::TriggerGlobalKey(EHandleKeyType handleKeyType) const {
    const Keys keys = _curHandleKeys;  // a pressed button may change the page
    for (const auto& key : keys) {
        if (key && key->IsGlobalKey) key->OnSubmit(handleKeyType);
    }
}

int HandleKeysRow::FirstInSight() const {
    const auto found = std::ranges::find_if(_curHandleKeys, [](const auto& key) { return key && key->TakesFocus(); });
    return found == _curHandleKeys.end() ? -1 : static_cast<int>(found - _curHandleKeys.begin());
}

bool HandleKeysRow::IsAllGlobalKey() const {
    return std::ranges::all_of(_curHandleKeys, [](const auto& key) { return !key || key->IsGlobalKey; });
}

void HandleKeysRow::ClearAllCustomRow() {
    HandleKeys.clear();
    Areas.clear();
    _curHandleKeys.clear();
}

void HandleKeysConfig::Init(engine::Object* beside) {
    _curHandleKeysRows.clear();
    std::ranges::stable_sort(HandleKeysRows, {},
                             [](const HandleKeysRow& row) { return std::pair(row.IsBelowAdded, row.CustomRow); });
    for (HandleKeysRow& row : HandleKeysRows) {
        row.Init();
        if (row.GetXCount() > 0) _curHandleKeysRows.push_back(row);
    }
    HandleKeysRow last;
    last.Areas.emplace_back(beside);
    last.Init();
    if (last.GetXCount() > 0) _curHandleKeysRows.push_back(last);
}

const HandleKeysRow* HandleKeysConfig::GetXListByY(int y) const {
    return y >= 0 && y < GetYCount() ? &_curHandleKeysRows[y] : nullptr;
}

int HandleKeysConfig::GetXCount(int y) const {
    const HandleKeysRow* row = GetXListByY(y);
    return row ? row->GetXCount() : 0;
}

HandleKey* HandleKeysConfig::GetHandleKey(int x, int y) const {
    const HandleKeysRow* row = GetXListByY(y);
    return row ? row->GetHandleKey(x) : nullptr;
}

void HandleKeysConfig::TriggerGlobalKey(EHandleKeyType handleKeyType) const {
    const auto rows = _curHandleKeysRows;
    for (const HandleKeysRow& row : rows) row.TriggerGlobalKey(handleKeyType);
}

bool HandleKeysConfig::IsAllGlobalKey() const {
    return std::ranges::all_of(_curHandleKeysRows, &HandleKeysRow::IsAllGlobalKey);
}

int HandleKeysConfig::FirstAdded() const {
    const auto found = std::ranges::find_if(
        _curHandleKeysRows, [](const HandleKeysRow& row) { return row.CustomRow >= 1 && !row.IsAllGlobalKey(); });
    return found == _curHandleKeysRows.end() ? -1 : static_cast<int>(found - _curHandleKeysRows.begin());
}

HandleKeysRow& HandleKeysConfig::AddHandleKeysRow(HandleKeysRow::Keys handleKeys, int customRow) {
    HandleKeysRow* row = GetHandleKeysRow(customRow);
    if (!row) {
        row = &HandleKeysRows.emplace_back();
        row->CustomRow = customRow;
    }
    row->HandleKeys = std::move(handleKeys);
    return *row;
}

HandleKeysRow* HandleKeysConfig::GetHandleKeysRow(int customRow) {
    const auto found = std::ranges::find(HandleKeysRows, customRow, &HandleKeysRow::CustomRow);
    return found == HandleKeysRows.end() ? nullptr : &*found;
}

void HandleKeysConfig::ClearAllCustomRow() {
    for (HandleKeysRow& row : HandleKeysRows) {
        if (row.CustomRow >= 1) row.ClearAllCustomRow();
    }
}

}  // namespace toolkit
