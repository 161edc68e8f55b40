#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Layouts.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "ui/toolkit/lists/ItemList.h"

namespace toolkit {

class CommonItem;

/// A record of a list: any payload, or a derived class with fields of its own.
class CommonItemData : public engine::Shared {
public:
    std::function<void(int index, CommonItem& item)> OnBindDataAction;
    std::function<void(int index, bool selected, CommonItem& item)> OnSelectedAction;
    engine::Value mData;

    static std::shared_ptr<CommonItemData> Create(engine::Value payload);
    /// Empty without a payload; an `Error` when it is something else.
    template <class T>
    auto GetData() const {
        return ReadValue<T>(mData);
    }
};
using CommonItemDataPtr = std::shared_ptr<CommonItemData>;

/// An entry of the lists of all forms. Forms derive their own from it and make them known to the layouts; an entry
/// without a class of its own has `parts="CommonItem"` and is filled by its record's callbacks.
class CommonItem : public Item<CommonItemData>, public engine::PointerEnterHandler {
public:
    using Item::BindData;

    int Index() const { return _index; }
    engine::RectTransform& CachedRectTransform();

    CommonItemDataPtr GetData() const override { return _itemData; }
    void BindData(int currentIndex, CommonItemDataPtr itemData) override;
    void Reset(int currentIndex) override {}
    void Select(bool selected) override;
    engine::Button* GetClickButton() override;
    /// Sounds, once for each time that the pointer comes.
    void OnPointerEnter(engine::PointerEvent& event) override;

protected:
    CommonItemDataPtr _itemData;
    int _index = 0;

private:
    engine::Ref<engine::RectTransform> mCachedRectTransform;
};

/// The list that every form uses:
///
///     <scroll name="ItemList_Goods" parts="CommonItemList" Item="ShopCardItem" layout="grid" cell="240,336"/>
///
///     m_ItemList_Goods->ApplyData(records, -1);
class CommonItemList : public ItemList<CommonItemData> {
public:
    using Selected = std::function<void(CommonItem& item, const std::vector<ItemRef>& itemList)>;

    /// What entries are made from, or the name of an entry that is loaded when it is first needed.
    std::shared_ptr<engine::Template> Item;
    std::string ItemNamePath;

    /// Shows these records, which it copies. -1: none is selected. A list that loads its entries keeps what it showed,
    /// and never calls back, when they can't be had.
    void ApplyData(std::vector<CommonItemDataPtr> datas, int selectSlot = 0, bool immediately = false,
                   bool reverse = false, std::function<void()> callBack = nullptr);
    void RegisterSelectedCallBack(Selected callBack) { _onSelectedCallBack = std::move(callBack); }
    void LoadAsyncItem(bool immediately, bool reverse = false, std::function<void()> callBack = nullptr);

    CommonItem* GetItem(int index) const { return static_cast<CommonItem*>(ItemList::GetItem(index)); }
    using ItemList::GetItem;

    int DataCount() const override { return static_cast<int>(_datas.size()); }
    void Attached() override { SetIdle(true); }  // its records come by `ApplyData` alone

protected:
    int SlotCount() const override { return DataCount(); }
    float DataUpdateTime() const override { return 0; }
    CommonItemDataPtr GetData(int index) const override {
        return index >= 0 && index < DataCount() ? _datas[index] : nullptr;
    }
    ItemRef CreateItem() override;
    void OnItemSelected(const ItemRef& item) override;

private:
    std::vector<CommonItemDataPtr> _datas;
    std::shared_ptr<engine::Template> cacheItemPrefab;
    Selected _onSelectedCallBack;
};

/// A list whose layout also says how it would snap to its entries.
class ScaleCommonList : public CommonItemList {
public:
    engine::Ref<engine::ScrollView> mScrollRect;
    engine::Vector2 mViewPortSnapPivot, mItemSnapPivot;
    float mPadding = 0;
    engine::Ref<engine::RectTransform> mScrollRectTransform, mViewPortRectTransform;
};

}  // namespace toolkit
