#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Application.h"
#include "engine/core/Flow.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/UIComponent.h"
#include "ui/toolkit/lists/Item.h"

namespace toolkit {

/// A list of items, one for each record. Items that are too many are put away and used again.
///
/// Records are bound one a frame, so that a long list costs no frame much, or all at once where that is asked for. An
/// item that joins the list isn't seen before.
/// A binding that is under way goes on when the list is switched off or rebuilt, and reads what the records are then.
/// All callbacks may rebuild the list.
template <class T>
class ItemList : public ItemHolder {
public:
    using ItemRef = engine::Ref<Item<T>>;

    /// Shows the records anew. `reverse` puts the first one last. `callBack` comes when all are bound.
    void RefreshContent(bool immediately, bool reverse = false, std::function<void()> callBack = nullptr) {
        BeforeRefresh();
        const int dataCount = DataCount(), target = std::max(SlotCount(), dataCount);
        while (static_cast<int>(_itemList.size()) > target) {
            const ItemRef item = _itemList.back();
            _itemList.pop_back();
            if (item) item->Reset(0);
            SetItemIdle(item);
        }
        for (int i = static_cast<int>(_itemList.size()); i < target; ++i) {
            const ItemRef item = GetItem();
            if (!item) continue;
            engine::Object& object = item->Owner();
            object.SetParent(&Parent(), false);
            const engine::Vector3 place = object.Position();
            if (place.z != 0) object.SetPosition({place.x, place.y, 0});
            _itemList.push_back(item);
            if (!immediately) SetSeen(*item, false);
        }
        for (int i = 0; i < static_cast<int>(_itemList.size()); ++i) {
            if (!_itemList[i]) continue;
            _itemList[i]->Owner().SetSiblingIndex(reverse ? target - 1 - i : i);
            DropClicksOn(*_itemList[i]);
        }
        auto* ui = engine::Find<engine::UIComponent>();
        if (!immediately && target > 0 && ui && ui->IsAwake()) {
            for (const ItemRef& item : _itemList) {
                if (item) item->isWaiting = true;
            }
            const engine::Scope::Use inside(ui->WhileAlive());
            Detach(BindOneAFrame(this, dataCount, std::move(callBack)));
            return;
        }
        for (int i = 0; i < static_cast<int>(_itemList.size()); ++i) {
            BindOne(i, dataCount);
            SelectOne(i);
        }
        if (callBack) callBack();
        AfterRefresh();
    }

    void Select(int index) {
        if (index >= 0 && index < GetItemCount()) SelectSlot(index, _itemList[index]);
    }
    /// An item of another list leaves none selected.
    void Select(const ItemRef& item) {
        const auto at = std::ranges::find(_itemList, item);
        SelectSlot(at == _itemList.end() ? -1 : static_cast<int>(at - _itemList.begin()), item);
    }
    void RefreshSelectState() {
        for (int i = 0; i < GetItemCount(); ++i) {
            if (_itemList[i] && !_itemList[i]->isWaiting) _itemList[i]->Select(i == _selectedSlot);
        }
    }
    // These tell no item.
    void SelectEmpty() { selectEmpty(); }
    virtual void selectEmpty() { _selectedSlot = -1; }
    void SetSelectSlot(int slot) { _selectedSlot = slot; }
    int CurrentSelectedSlot() const { return _selectedSlot; }

    /// Null outside of the list.
    Item<T>* GetItem(int index) const {
        return index >= 0 && index < GetItemCount() ? _itemList[index].Get() : nullptr;
    }
    /// One to be filled: the one that was put away first, else a new one. Empty when none can be made.
    ItemRef GetItem() {
        while (!_idleItemCache.empty()) {
            const ItemRef idle = _idleItemCache.front();
            _idleItemCache.pop_front();
            if (!idle) continue;
            idle->Owner().SetActive(true);
            return idle;
        }
        const ItemRef made = CreateItem();
        if (engine::Button* button = made ? made->GetClickButton() : nullptr) {
            button->Clicked.Add(this, [this, made] {
                if (!made->isWaiting) Select(made);
            });
        }
        return made;
    }
    void SetItemIdle(const ItemRef& item) {
        if (!item) return;
        item->Owner().SetActive(false);
        _idleItemCache.push_back(item);
    }
    int GetItemCount() const { return static_cast<int>(_itemList.size()); }
    const std::vector<ItemRef>& GetAllItem() const { return _itemList; }

    /// Handed to every item when it is bound.
    ItemList& SetExtraData(engine::Value data) {
        extraData = std::move(data);
        return *this;
    }
    template <class E>
    auto GetExtData() const {
        return ReadValue<E>(extraData);
    }

    /// The age of the data that is shown.
    float RefreshTime() const { return m_RefreshTime; }
    void SetRefreshTime(float time) { m_RefreshTime = time; }

    void Step() override {
        if (const float time = DataUpdateTime(); m_RefreshTime < time) {
            m_RefreshTime = time;
            RefreshContent(false);
        }
        OnUpdate();
    }
    void Disabled() override {
        if (!IsDestroyItemOnDisable) return;
        const auto destroy = [](const ItemRef& item) {
            if (item) item->Owner().Destroy();
        };
        std::ranges::for_each(std::exchange(_itemList, {}), destroy);
        std::ranges::for_each(std::exchange(_idleItemCache, {}), destroy);
        m_RefreshTime = 0;
    }

protected:
    virtual void OnUpdate() {}
    virtual void BeforeRefresh() {}
    virtual void AfterRefresh() {}
    virtual void BeforeBindData(int index, Item<T>& item, const std::shared_ptr<T>& data) {}
    /// The least number of items to show.
    virtual int SlotCount() const = 0;
    virtual ItemRef CreateItem() = 0;
    /// When it rises above `RefreshTime`, the list rebuilds itself.
    virtual float DataUpdateTime() const = 0;
    virtual int DataCount() const = 0;
    /// Null beyond the records.
    virtual std::shared_ptr<T> GetData(int index) const = 0;
    virtual void OnItemSelected(const ItemRef& item) = 0;

private:
    /// Whoever presses it just now has meant its former record.
    static void DropClicksOn(Item<T>& item) {
        auto* pointers = engine::Find<engine::Pointers>();
        const engine::Button* button = item.GetClickButton();
        if (pointers && button) pointers->DropClicksOn(button->Owner());
    }

    void SelectSlot(int slot, const ItemRef& item) {
        _selectedSlot = slot;
        RefreshSelectState();
        OnItemSelected(item);
    }

    static void SetSeen(Item<T>& item, bool isSeen) {
        item.Owner().template GetOrAdd<engine::CanvasGroup>().opacity = isSeen ? 1 : 0;
    }

    void BindOne(int index, int dataCount) {
        const ItemRef item = _itemList[index];
        if (!item) return;
        SetSeen(*item, true);
        item->isWaiting = false;
        if (index >= dataCount) {
            item->Reset(index);
            return;
        }
        const std::shared_ptr<T> data = GetData(index);
        BeforeBindData(index, *item, data);
        if (item) item->BindData(index, data, extraData);
    }

    void SelectOne(int index) {
        const ItemRef item = GetItem(index);
        if (!item) return;
        item->Select(index == _selectedSlot);
        if (index == _selectedSlot) OnItemSelected(item);
    }

    static engine::Task<> BindOneAFrame(engine::Ref<ItemList> list, int dataCount, std::function<void()> callBack) {
        for (int i = 0; i < list->GetItemCount(); ++i) {
            list->BindOne(i, dataCount);
            co_await engine::NextFrame();
            if (!list) co_return;
            list->SelectOne(i);
            if (!list) co_return;
        }
        if (callBack) callBack();
        if (list) list->AfterRefresh();
    }

    engine::Value extraData;
    std::vector<ItemRef> _itemList;
    std::deque<ItemRef> _idleItemCache;
    int _selectedSlot = 0;
    float m_RefreshTime = 0;
};

}  // namespace toolkit
