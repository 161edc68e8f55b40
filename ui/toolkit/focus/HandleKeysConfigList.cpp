#include "ui/toolkit/focus/HandleKeysConfigList.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "engine/core/Application.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LoopView.h"
#include "engine/ui/Parts.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace toolkit {

using boot::Logger;
using engine::Component;
using engine::FieldSource;

namespace {

constexpr const char* NoPage = "_curHandleKeysConfig是null";
constexpr const char* WrongPage = "configIndex < 0 || configIndex >= m_HandleKeysConfigs.Count";

engine::Object* Below(engine::Object& element, const std::string& name) {
    engine::Object* found = nullptr;
    element.Visit([&](engine::Object& object) {
        if (!found && object.Name() == name) found = &object;
    });
    return found;
}

/// An element of that name in the layout, or else in the one around it. "Skill/Button" lies in another one.
engine::Object& Named(const std::string& name, FieldSource& source) {
    const std::size_t slash = name.find('/');
    engine::Object* found = nullptr;
    for (engine::Object* from = &source.object; from && !found;
         from = from == &source.whole ? nullptr : from->Parent()) {
        found = Below(*from, name.substr(0, slash));
    }
    if (found && slash != std::string::npos) found = Below(*found, name.substr(slash + 1));
    if (!found) source.read.Fail("pages: there is no \"" + name + "\"");
    return *found;
}

/// The key of an element that the layout names, "Btn_Back" or "Btn_Back@B".
HandleKey* KeyOf(const std::string& word, FieldSource& source) {
    const std::size_t mark = word.find('@');
    engine::Object& found = Named(word.substr(0, mark), source);
    if (mark == std::string::npos) {
        if (auto* own = found.Get<HandleKey>(); own && !own->IsGlobalKey) return own;
        auto& key = found.Add<HandleKey>();
        key.IsOnlyShow = !found.GetInParents<engine::Selectable>() && !found.Get<engine::LoopView>();
        return &key;
    }
    const auto type = engine::FindEnum<EHandleKeyType>(word.substr(mark + 1));
    if (!type) source.read.Fail("pages: there is no key \"" + word.substr(mark + 1) + "\"");
    auto& key = found.Add<HandleKey>();
    key.IsGlobalKey = true;
    key.m_BanShow = false;
    key.m_HandleKeyTypes = {*type};
    return &key;
}

bool ReadPages(Component& component, FieldSource& source, const std::string& name) {
    auto& pages = static_cast<HandleKeysConfigList&>(component).m_HandleKeysConfigs;
    pages.assign(1, {});
    pages.back().HandleKeysRows.emplace_back();
    for (const std::string& word : source.read.Words(name)) {
        if (word == ";") pages.emplace_back();
        if (word == "...") pages.back().BeginsInAdded = true;
        if (word == ";" || word == "|" || word == "...") {
            pages.back().HandleKeysRows.emplace_back().IsBelowAdded = pages.back().BeginsInAdded;
        } else if (word.ends_with('*')) {
            pages.back().HandleKeysRows.back().Areas.emplace_back(&Named(word.substr(0, word.size() - 1), source));
        } else {
            pages.back().HandleKeysRows.back().HandleKeys.emplace_back(KeyOf(word, source));
        }
    }
    return true;
}

const engine::Part<HandleKeysConfigList> Known("HandleKeysConfigList", [](auto& part) {
    part("m_AutoInit", &HandleKeysConfigList::m_AutoInit);
    part.fields.push_back({"pages", false, ReadPages});
});

}  // namespace

void HandleKeysConfigList::Enabled() {
    ResetCursor();
    if (m_AutoInit) _curHandleKeysConfig = 0;
    m_SeenTree = 0;
}

HandleKeysConfig* HandleKeysConfigList::Init(int index) {
    if (!HasPage(index)) {
        Logger::Error(fmt::format("HandleKeysConfigList GetHandleKeysConfig index out of range: {}", index));
        return nullptr;
    }
    HandleKeysConfig& page = m_HandleKeysConfigs[index];
    const bool isOther = std::exchange(_curHandleKeysConfig, index) != index;
    m_SeenTree = engine::Object::TreeVersion();
    const engine::Ref<HandleKey> before(isOther ? nullptr : page.GetHandleKey(_cursorX, _cursorY));
    page.Init(m_Beside.Get());
    if (before) SetCursorOn(*before);
    if (isOther) ShowPromptsOf(index);
    if (isOther || (m_BeganEarly && page.FirstAdded() >= 0)) BeginAnew();
    return &page;
}

/// The buttons of a gamepad press nothing on other pages.
void HandleKeysConfigList::ShowPromptsOf(int index) {
    const auto setRest = [&](int page, bool rests) {
        for (const HandleKeysRow& row : m_HandleKeysConfigs[page].HandleKeysRows) {
            for (const auto& key : row.HandleKeys) {
                if (key && key->IsGlobalKey) key->SetRests(rests);
            }
        }
    };
    for (int page = 0; HasPage(page); ++page) setRest(page, true);
    setRest(index, false);
}

/// Takes the focus away from the form, if it is there; it comes back to the first element.
void HandleKeysConfigList::BeginAnew() {
    m_BeganEarly = false;
    auto* manager = engine::Find<CustomControlManager>();
    if (manager && manager->IsSelectedOne() && manager->m_HandleBorder->Owner().IsInside(Owner())) {
        manager->ResetHandleBorder();
    }
}

bool HandleKeysConfigList::HasPage(int configIndex) const {
    return configIndex >= 0 && configIndex < static_cast<int>(m_HandleKeysConfigs.size());
}

/// Takes up what came and went.
void HandleKeysConfigList::Follow() {
    if (!m_AutoInit || m_SeenTree == engine::Object::TreeVersion() || !HasPage(_curHandleKeysConfig)) return;
    Init(_curHandleKeysConfig);
}

void HandleKeysConfigList::SetCursorOn(const HandleKey& key) {
    if (!HasPage(_curHandleKeysConfig)) return;
    const HandleKeysConfig& page = m_HandleKeysConfigs[_curHandleKeysConfig];
    for (int y = 0; y < page.GetYCount(); ++y) {
        const auto& keys = page.GetXListByY(y)->Active();
        const auto at = std::ranges::find(keys, &key, [](const auto& one) { return one.Get(); });
        if (at != keys.end()) SetCursor(static_cast<int>(at - keys.begin()), y);
    }
}

void HandleKeysConfigList::GoTo(HandleKey& key) {
    auto* manager = engine::Find<CustomControlManager>();
    if (!manager || !manager->IsUseHandle() || manager->GetCurHandleKeysConfig() != this) return;
    Follow();
    SetCursorOn(key);
    manager->SetFocus(key);
}

void HandleKeysConfigList::SetBeside(engine::Object* element) {
    if (m_Beside.Get() == element) return;
    m_Beside = element;
    m_SeenTree = 0;
}

HandleKeysConfig* HandleKeysConfigList::GetHandleKeysConfig() {
    Follow();
    return HasPage(_curHandleKeysConfig) ? &m_HandleKeysConfigs[_curHandleKeysConfig] : nullptr;
}

HandleKey* HandleKeysConfigList::GetCurSelect() {
    const HandleKeysConfig* page = GetHandleKeysConfig();
    if (page) return page->GetHandleKey(_cursorX, _cursorY);
    Logger::Error(NoPage);
    return nullptr;
}

bool HandleKeysConfigList::HasHandleKey() {
    const HandleKeysConfig* page = GetHandleKeysConfig();
    return page && page->GetHandleKey(_cursorX, _cursorY);
}

bool HandleKeysConfigList::CheckY() {
    const HandleKeysConfig* page = GetHandleKeysConfig();
    return page && page->GetXListByY(_cursorY);
}

bool HandleKeysConfigList::CheckX() {
    if (!CheckY()) {
        Logger::Error("CheckX Y越界");
        return false;
    }
    return _cursorX >= 0 && _cursorX < GetHandleKeysConfig()->GetXCount(_cursorY);
}

void HandleKeysConfigList::BeginWith(const engine::Object* element) {
    m_First = element ? element->Get<HandleKey>() : nullptr;
    m_FirstPage = std::max(_curHandleKeysConfig, 0);
}

HandleKey* HandleKeysConfigList::FirstSelect() {
    const HandleKeysConfig* page = GetHandleKeysConfig();
    if (!page) {
        Logger::Error(NoPage);
        return nullptr;
    }
    // What a click has opened over the page comes first.
    for (int y = 0; y < page->GetYCount(); ++y) {
        for (const auto& key : page->GetXListByY(y)->Active()) {
            if (!key || !LiesOver(*key)) continue;
            SetCursorOn(*key);
            return key.Get();
        }
    }
    if (m_First && m_FirstPage == _curHandleKeysConfig) {
        SetCursorOn(*m_First);
        if (page->GetHandleKey(_cursorX, _cursorY) == m_First.Get()) return m_First.Get();
    }
    const int added = page->BeginsInAdded ? page->FirstAdded() : 0;
    SetCursor(0, std::max(added, 0));
    if (!CheckCursor()) {
        Logger::Error("FirstSelect CheckCursor error");
        return nullptr;
    }
    HandleKey* first = page->GetHandleKey(0, _cursorY);
    if (first && first->IsGlobalKey) first = MoveCursor(true, true);
    m_BeganEarly = added < 0;
    // Of what code offers, rather something that he can have.
    if (added < 0 || !page->BeginsInAdded) return first;
    for (int y = added; y < page->GetYCount() && page->GetXListByY(y)->CustomRow > 0; ++y) {
        for (int x = 0; x < page->GetXCount(y); ++x) {
            HandleKey* key = page->GetHandleKey(x, y);
            if (!key || key->IsGlobalKey || key->IsBarred()) continue;
            SetCursor(x, y);
            return key;
        }
    }
    return first;
}

HandleKey* HandleKeysConfigList::MoveCursor(bool isHorizontal, bool isAdd) {
    const HandleKeysConfig* page = GetHandleKeysConfig();
    if (!page) {
        Logger::Error(NoPage);
        return nullptr;
    }
    m_BeganEarly = false;
    if (page->IsAllGlobalKey()) return nullptr;
    // What a click has opened over the page keeps the focus.
    const HandleKey* from = GetCurSelect();
    const bool isOver = from && LiesOver(*from);
    // In a single row, up and down go along it too.
    if (!isHorizontal && (isOver || page->GetYCount() == 1)) {
        isHorizontal = true;
        isAdd = !isAdd;
    }
    int keys = 0;
    for (int y = 0; y < page->GetYCount(); ++y) keys += page->GetXCount(y);
    // Up and down may meet nothing but global keys, round and round. What has slid out of sight is passed by.
    for (int i = 0; i <= keys; ++i) {
        GoOne(isHorizontal, isAdd);
        if (!CheckCursor()) {
            Logger::Error("MoveCursor CheckCursor error");
            return nullptr;
        }
        HandleKey* key = page->GetHandleKey(_cursorX, _cursorY);
        if (!key || (key->TakesFocus() && (!isOver || LiesOver(*key)))) return key;
    }
    return nullptr;
}

bool HandleKeysConfigList::LiesOver(const HandleKey& key) const {
    return key.Back && key.Owner().IsInside(Owner());
}

void HandleKeysConfigList::GoOne(bool isHorizontal, bool isAdd) {
    const HandleKeysConfig& page = m_HandleKeysConfigs[_curHandleKeysConfig];
    const int rows = page.GetYCount();
    if (_cursorY < 0 || _cursorY >= rows) _cursorY = 0;
    if (_cursorX < 0 || _cursorX >= page.GetXCount(_cursorY)) _cursorX = 0;
    const auto nextRow = [&] { _cursorY = _cursorY + 1 < rows ? _cursorY + 1 : 0; };
    const auto previousRow = [&] { _cursorY = _cursorY > 0 ? _cursorY - 1 : rows - 1; };
    if (isHorizontal && isAdd) {
        if (++_cursorX < page.GetXCount(_cursorY)) return;
        nextRow();
        _cursorX = 0;
    } else if (isHorizontal) {
        if (--_cursorX >= 0) return;
        previousRow();
        _cursorX = page.GetXCount(_cursorY) - 1;
    } else {
        const int before = _cursorY;
        isAdd ? previousRow() : nextRow();
        const bool wentRound = isAdd ? _cursorY > before : _cursorY < before;
        if (wentRound || _cursorX >= page.GetXCount(_cursorY)) _cursorX = 0;
        const HandleKey* key = page.GetHandleKey(_cursorX, _cursorY);
        if (key && !key->TakesFocus()) _cursorX = std::max(page.GetXListByY(_cursorY)->FirstInSight(), 0);
    }
}

void HandleKeysConfigList::TriggerGlobalKey(EHandleKeyType handleKeyType) {
    if (const HandleKeysConfig* page = GetHandleKeysConfig()) {
        page->TriggerGlobalKey(handleKeyType);
    } else {
        Logger::Error(NoPage);
    }
}

HandleKeysRow* HandleKeysConfigList::AddHandleKeysRow(std::optional<HandleKeysRow::Keys> handleKeys, int customRow,
                                                      int configIndex) {
    const char* wrong = !HasPage(configIndex) ? WrongPage
                        : customRow < 1       ? "customRow <= 0"
                        : !handleKeys         ? "handleKeys == null"
                                              : nullptr;
    if (wrong) {
        Logger::Error(wrong);
        return nullptr;
    }
    return &m_HandleKeysConfigs[configIndex].AddHandleKeysRow(std::move(*handleKeys), customRow);
}

HandleKeysRow* HandleKeysConfigList::GetHandleKeysRow(int customRow, int configIndex) {
    if (HasPage(configIndex) && customRow >= 1) return m_HandleKeysConfigs[configIndex].GetHandleKeysRow(customRow);
    Logger::Error(HasPage(configIndex) ? "customRow <= 0" : WrongPage);
    return nullptr;
}

void HandleKeysConfigList::ClearAllCustomRow(int configIndex) {
    if (HasPage(configIndex)) {
        m_HandleKeysConfigs[configIndex].ClearAllCustomRow();
    } else {
        Logger::Error(WrongPage);
    }
}

}  // namespace toolkit
