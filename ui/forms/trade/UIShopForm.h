#pragma once

#include <memory>
#include <vector>

#include "boot/forms/UIButtonSuper.h"
#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/bar/TitleBar.h"
#include "ui/forms/trade/ShopItems.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

/// The shop on the road: cards, relics and potions for gold. New goods cost something, too, and more each time.
class UIShopForm : public runtime::UIFixBaseForm {
public:
    static constexpr int BoughtSound = 20008;

    engine::Ref<engine::Object> m_Trans_CommomShopBg, m_Trans_PvpShopBg, DiscountGo;
    engine::Ref<engine::Object> HandleKeyBtns;  ///< what the focus reaches first in the row of the upper shelf
    engine::Ref<engine::Picture> m_Img_title;
    engine::Ref<engine::Label> m_TxtM_Discount, m_TxtM_DiscountDes, m_TxtM_RefreshCost;
    engine::Ref<toolkit::CommonItemList> m_ItemList_CardList1, m_ItemList_CardList2, m_ItemList_CardList3;
    engine::Ref<toolkit::CommonItemList> m_ItemList_RemainsAndPotionList1, m_ItemList_RemainsAndPotionList2;
    engine::Ref<engine::Button> m_Btn_WorkShop, m_Btn_Back;
    engine::Ref<boot::UIButtonSuper> m_Btn_Refresh;
    engine::Ref<battle::TitleBar> m_TitleBar;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    /// Shows what is there now, and what the hero can pay.
    void RefreshUI();
    /// It flies to him. False when he can't have it; where he wouldn't see why, he is told.
    bool Buy(const ShopItemData& data, ShopItem& item);

    void Btn_RefreshEvent();
    void Btn_WorkShopEvent();
    void Btn_BackEvent();

private:
    using Wares = std::vector<std::shared_ptr<ShopItemData>>;

    void SplitCardList();
    /// Adds what keys reach of them.
    void Fill(toolkit::CommonItemList& list, const Wares& wares, std::size_t first, std::size_t most,
              toolkit::HandleKeysRow::Keys& keys);
    void RefreshDiscount();
    void RefreshRefreshShop();
    void PutOnShelves();
    engine::Task<> OpenWorkshop();

    engine::Ref<toolkit::HandleKeysConfigList> m_Keys;
    engine::Color m_RefreshCostColor;
};

}  // namespace forms
