#pragma once

#include <vector>

#include "engine/ui/InputField.h"
#include "game/base/CampType.h"
#include "ui/battle/cards/CardItem.h"
#include "ui/forms/menu/UIHandbookDetailForm.h"

namespace tools {

enum class AddOrRemoveHandBookType { Add, Remove };

struct UITestHandBookFormData : engine::Shared {
    UITestHandBookFormData(forms::EHandbookType handbookType, AddOrRemoveHandBookType addOrRemove, game::CampType camp)
        : EHandbookType(handbookType), AddOrRemoveHandBookType(addOrRemove), CampType(camp) {}
    forms::EHandbookType EHandbookType;
    tools::AddOrRemoveHandBookType AddOrRemoveHandBookType;
    game::CampType CampType;  ///< whose draw pile is changed
};

/// For developers: the handbook, to pick cards that come on top of a draw pile, or out of it. Nothing changes until it
/// is confirmed. Relics and potions can only be looked at.
class UITestHandBookForm : public forms::UIHandbookDetailForm {
public:
    engine::Ref<engine::Button> m_Btn_Confirm;
    engine::Ref<engine::Label> m_TxtM_ConfirmText;

    /// For one side's cards
    static void Open(AddOrRemoveHandBookType addOrRemove, game::CampType camp);

    void OnInit(const engine::Value& userData) override;
    void RefreshTitle() override;

    bool IsRemoving() const { return addOrRemoveHandBookType == AddOrRemoveHandBookType::Remove; }
    /// One copy more of a card in the pile, or one fewer.
    void OnChangeItemBtnClick(int cardId, bool isMore);
    void Btn_ConfirmEvent();

protected:
    bool Take(const engine::Value& data) override;
    std::vector<toolkit::CommonItemDataPtr> CardItems() const override;

private:
    AddOrRemoveHandBookType addOrRemoveHandBookType{};
    game::CampType CampType{};
    /// To be added or removed, once for each copy.
    std::vector<int> _tempItemIds;
};

struct TestToolHandbookCardItemData : toolkit::CommonItemData {
    TestToolHandbookCardItemData(const config::CardData_Config& card, int count) : Card(card), Count(count) {}
    const config::CardData_Config& Card;
    int Count;
};

/// A card with the number of copies that are added or left.
class TestToolHandbookCardItem : public toolkit::CommonItem {
public:
    engine::Ref<battle::CardItem> _cardItem;
    engine::Ref<engine::InputField> Count;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    void OnAddCardBtnClick();
    void OnMinusCardBtnClick();

private:
    void Change(bool isMore);
};

}  // namespace tools
