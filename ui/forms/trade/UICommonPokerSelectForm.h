#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "game/flow/forms/CommonPokerSelectFormData.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/cards/CardItem.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// A card that is shown, and whether it is chosen.
struct CommonPokerSelectItemData : engine::Shared {
    std::shared_ptr<game::Poker> Poker;
    bool Selected = false;
};

class CommonPokerSelectItem : public toolkit::CommonItem {
public:
    engine::Ref<battle::CardItem> CardItem;
    engine::Ref<engine::Object> CardSelect;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    void Select(bool selected) override;

    bool IsSelected() const { return m_Data && m_Data->Selected; }
    void SetSelected(bool selected);

private:
    std::shared_ptr<CommonPokerSelectItemData> m_Data;
};

/// The deck: to look at, to pick some cards from, or to remove some for gold. `game::CommonPokerSelectFormData` says
/// which.
class UICommonPokerSelectForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Label> m_TxtM_Title, HadDiamondText, CostDiamondText;
    engine::Ref<engine::ScrollView> m_SRect_Poker;
    engine::Ref<toolkit::CommonItemList> m_ItemList_PokerPileList;
    engine::Ref<engine::Button> m_Btn_Confirm, m_Btn_Back, m_Btn_ClickEmpty;
    engine::Ref<engine::Object> nonDiamondGo, diamondLayoutGo, diamondBarGo;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnRefocus(const engine::Value& userData) override;

    void InitFormData(std::shared_ptr<game::CommonPokerSelectFormData> formData);
    /// Shows these cards, none of them chosen.
    void Refresh(const std::vector<game::PokerLocalizationData>& pokerList, bool immediately = false);
    /// The deck has changed: shows what has become of it, if the form is open. Cards that have left it crumple first.
    static void RefreshIfOpen();
    /// A click on a card takes it, or puts it back. One too many puts back the one that was taken first.
    void OnItemSelect(CommonPokerSelectItem& item);
    /// In the order of choice.
    game::Pokers SelectedPokers() const;

    void Btn_ConfirmEvent();

private:
    bool IsRemoval() const;
    /// He has chosen as many cards as he has to.
    bool HasChosen() const;
    void RefreshCost();
    engine::Task<> Confirm();
    engine::Task<> FollowDeck();
    /// Ends when nothing is left of the cards that aren't in the deck any more.
    engine::Task<> Crumple() const;

    std::shared_ptr<game::CommonPokerSelectFormData> _formData;
    /// From a choice until its cards have been looked at; ends when the form is asked for something else.
    std::optional<engine::Scope> m_Confirming;
    int m_ReselectPokerCount = 1;
    std::vector<int> _selectedItemIndexs;  ///< the one that was taken first comes first
};

}  // namespace forms
