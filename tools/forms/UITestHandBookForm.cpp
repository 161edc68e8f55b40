#include "tools/forms/UITestHandBookForm.h"

#include <algorithm>

#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "game/util/HoverTips.h"
#include "game/util/LootRolls.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "tools/forms/DrawPiles.h"
#include "tools/forms/UITestToolsForm.h"

namespace tools {

using config::CardData_Config;
using forms::EHandbookType;
using runtime::EUIFormId;
using runtime::UIExtension;

static const runtime::FormPart<UITestHandBookForm> Known([](auto& part) {
    using Form = UITestHandBookForm;
    forms::DescribeHandbook(part);
    part("m_Btn_Confirm", &Form::m_Btn_Confirm)("m_TxtM_ConfirmText", &Form::m_TxtM_ConfirmText);
});
static const engine::Part<TestToolHandbookCardItem> KnownCard("TestToolHandbookCardItem", [](auto& part) {
    using Item = TestToolHandbookCardItem;
    part("_cardItem", &Item::_cardItem)("Count", &Item::Count);
    part.Calls("OnAddCardBtnClick", &Item::OnAddCardBtnClick);
    part.Calls("OnMinusCardBtnClick", &Item::OnMinusCardBtnClick);
});

void UITestHandBookForm::Open(tools::AddOrRemoveHandBookType addOrRemove, game::CampType camp) {
    UIExtension::OpenUI(EUIFormId::UITestHandBookForm, runtime::FormData(std::make_shared<UITestHandBookFormData>(
                                                           EHandbookType::Card, addOrRemove, camp)));
}

void UITestHandBookForm::OnInit(const engine::Value& userData) {
    UIHandbookDetailForm::OnInit(userData);
    m_Btn_Confirm->Clicked.Add(this, [this] { Btn_ConfirmEvent(); });
}

bool UITestHandBookForm::Take(const engine::Value& data) {
    if (!data.Is<UITestHandBookFormData>()) return false;
    const auto payload = data.As<UITestHandBookFormData>();
    _handbookType = payload->EHandbookType;
    addOrRemoveHandBookType = payload->AddOrRemoveHandBookType;
    CampType = payload->CampType;
    _tempItemIds.clear();
    return true;
}

void UITestHandBookForm::RefreshTitle() {
    constexpr int CardsId = 20008, RelicsId = 20009, PotionsId = 20010;
    const int kind = _handbookType == EHandbookType::Potion ? PotionsId
                     : _handbookType == EHandbookType::Card ? CardsId
                                                            : RelicsId;
    const auto& texts = runtime::GameEntry::Localization();
    m_TxtM_Title->SetText(texts.GetFormatStr(IsRemoving() ? "95417" : "95416", {texts.GetString(kind)}));
    m_TxtM_ConfirmText->SetText(texts.GetString(IsRemoving() ? "95419" : "95418"));
}

std::vector<toolkit::CommonItemDataPtr> UITestHandBookForm::CardItems() const {
    std::vector<const CardData_Config*> cards;
    if (!IsRemoving()) {
        cards = game::Util::GetAllItemCardDataConfigs();
    } else if (const game::PokerPile* pile = DrawPileOf(CampType)) {
        for (const auto& card : pile->GetPokers()) cards.push_back(card->CardDataConfig());
    }
    std::vector<std::shared_ptr<TestToolHandbookCardItemData>> entries;
    for (const CardData_Config* card : cards) {
        if (RaceOf(*card) != _currentSelectedRaceType) continue;
        auto entry = std::ranges::find(entries, card->Id, [](const auto& known) { return known->Card.Id; });
        if (entry == entries.end()) {
            entry = entries.insert(entry, std::make_shared<TestToolHandbookCardItemData>(*card, 0));
        }
        if (IsRemoving()) ++(*entry)->Count;
    }
    return {entries.begin(), entries.end()};
}

void UITestHandBookForm::OnChangeItemBtnClick(int cardId, bool isMore) {
    if (isMore != IsRemoving()) {
        _tempItemIds.push_back(cardId);
    } else if (const auto chosen = std::ranges::find(_tempItemIds, cardId); chosen != _tempItemIds.end()) {
        _tempItemIds.erase(chosen);
    }
}

void UITestHandBookForm::Btn_ConfirmEvent() {
    game::PokerPile* pile = DrawPileOf(CampType);
    if (pile && _handbookType == EHandbookType::Card) {
        if (IsRemoving()) {
            pile->RemovePokers(_tempItemIds);
        } else {
            pile->SequentialAddPokersByPokerIds(_tempItemIds, false);
        }
    }
    if (auto* form = UIExtension::GetUI<UITestToolsForm>(EUIFormId::UITestToolsForm)) form->RefreshPokerList();
    Close();
}

// Cards ------------------------------------------------------------------------------------------------------------

void TestToolHandbookCardItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    CommonItem::BindData(currentIndex, itemData);
    const auto* data = dynamic_cast<TestToolHandbookCardItemData*>(itemData.get());
    if (!data) return;
    _cardItem->Init(data->Card);
    Count->SetText(std::to_string(data->Count));
    game::Util::CreateHoverByHoverType(data->Card.Id, game::Util::HoverType::Card, &Owner());
}

void TestToolHandbookCardItem::OnAddCardBtnClick() {
    Change(true);
}

void TestToolHandbookCardItem::OnMinusCardBtnClick() {
    Change(false);
}

/// Cards that the pile doesn't hold can't be removed, and while cards are removed none come back.
void TestToolHandbookCardItem::Change(bool isMore) {
    auto* data = dynamic_cast<TestToolHandbookCardItemData*>(_itemData.get());
    auto* form = Owner().GetInParents<UITestHandBookForm>();
    if (!data || !form || (isMore ? form->IsRemoving() : data->Count < 1)) return;
    data->Count += isMore ? 1 : -1;
    Count->SetText(std::to_string(data->Count));
    form->OnChangeItemBtnClick(data->Card.Id, isMore);
}

}  // namespace tools
