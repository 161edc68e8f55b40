#include "ui/forms/trade/UICommonPokerSelectForm.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/duel/cards/PokerManager.h"
#include "game/road/Trade.h"
#include "game/util/HoverTips.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/sound/SoundManager.h"
#include "ui/forms/trade/UICardRemoveOrComposeForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace forms {

using game::CommonPokerSelectFormData;
using game::Hero;
using game::Pokers;
using game::Run;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::UIExtension;

static const engine::Part<CommonPokerSelectItem> KnownCard("CommonPokerSelectItem", [](auto& part) {
    part("CardItem", &CommonPokerSelectItem::CardItem)("CardSelect", &CommonPokerSelectItem::CardSelect);
});
static const runtime::FormPart<UICommonPokerSelectForm> Known([](auto& part) {
    using Form = UICommonPokerSelectForm;
    part("m_TxtM_Title", &Form::m_TxtM_Title)("m_SRect_Poker", &Form::m_SRect_Poker);
    part("m_ItemList_PokerPileList", &Form::m_ItemList_PokerPileList)("m_Btn_Confirm", &Form::m_Btn_Confirm);
    part("m_Btn_Back", &Form::m_Btn_Back)("m_Btn_ClickEmpty", &Form::m_Btn_ClickEmpty);
    part("HadDiamondText", &Form::HadDiamondText)("CostDiamondText", &Form::CostDiamondText);
    part("nonDiamondGo", &Form::nonDiamondGo)("diamondLayoutGo", &Form::diamondLayoutGo);
    part("diamondBarGo", &Form::diamondBarGo);
});

namespace {

/// Of the layout.
constexpr int Columns = 5;

/// The cards that stand for these entries of the deck, lowest points first.
Pokers CardsOf(const std::vector<game::PokerLocalizationData>& entries) {
    Pokers cards;
    const auto* piles = game::Cards().GetPokerPileInfo(game::CampType::Player);
    for (const game::PokerLocalizationData& entry : entries) {
        if (auto card = piles ? piles->FindByLocalizationId(entry.PokerLocalizationId) : nullptr) {
            cards.push_back(std::move(card));
        }
    }
    std::ranges::stable_sort(cards, {}, &game::Poker::CardPoint);
    return cards;
}

std::shared_ptr<CommonPokerSelectFormData> DataOf(const engine::Value& userData) {
    const auto* opened = userData.Find<runtime::UIFormData>();
    const engine::Value data = opened ? opened->UserData : engine::Value();
    return data.Is<CommonPokerSelectFormData>() ? data.As<CommonPokerSelectFormData>() : nullptr;
}

}  // namespace

// A card -----------------------------------------------------------------------------------------------------------

void CommonPokerSelectItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    m_Data = itemData ? itemData->GetData<CommonPokerSelectItemData>() : nullptr;
    CommonItem::BindData(currentIndex, itemData);
    if (!m_Data) return;
    CardItem->Init(m_Data->Poker);
    game::Util::CreateHoverByHoverType(m_Data->Poker->CardId(), game::Util::HoverType::Card, &Owner(),
                                       m_Data->Poker.get());
    CardSelect->SetActive(m_Data->Selected);
}

void CommonPokerSelectItem::Select(bool selected) {
    auto* form = UIExtension::GetUI<UICommonPokerSelectForm>(EUIFormId::UICommonPokerSelectForm);
    if (selected && form) form->OnItemSelect(*this);
}

void CommonPokerSelectItem::SetSelected(bool selected) {
    if (m_Data) m_Data->Selected = selected;
    CardSelect->SetActive(selected);
}

// The form ---------------------------------------------------------------------------------------------------------

void UICommonPokerSelectForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_Btn_Confirm->Clicked.Add(engine::On<&UICommonPokerSelectForm::Btn_ConfirmEvent>(this));
    m_Btn_Back->Clicked.Add(this, [this] { Close(); });
    m_Btn_ClickEmpty->Clicked.Add(this, [this] {
        if (_formData && !_formData->IsShowConfirmBtn) Close();
    });
}

void UICommonPokerSelectForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    InitFormData(DataOf(userData));
}

void UICommonPokerSelectForm::OnRefocus(const engine::Value& userData) {
    m_UIFormData = userData.Is<runtime::UIFormData>() ? userData.As<runtime::UIFormData>() : nullptr;
    InitFormData(DataOf(userData));
}

void UICommonPokerSelectForm::InitFormData(std::shared_ptr<CommonPokerSelectFormData> formData) {
    _formData = std::move(formData);
    m_Confirming.reset();
    if (!_formData) {
        boot::Logger::Error<UICommonPokerSelectForm>(" _formData is null");
        Close();
        return;
    }
    m_Btn_Confirm->Owner().SetActive(_formData->IsShowConfirmBtn);
    m_Btn_Confirm->interactable = true;
    m_Btn_Back->Owner().SetActive(!_formData->IsMust);
    m_TxtM_Title->SetText(runtime::GameEntry::Localization().GetString(_formData->TitleId));
    m_ReselectPokerCount = _formData->SelectCount;
    m_SRect_Poker->SetVerticalPlace(1);
    Refresh(_formData->PlayerPokerData);
}

void UICommonPokerSelectForm::Refresh(const std::vector<game::PokerLocalizationData>& pokerList, bool immediately) {
    auto* keys = Owner().GetInChildren<toolkit::HandleKeysConfigList>(true);
    keys->ClearAllCustomRow(0);
    std::vector<toolkit::CommonItemDataPtr> items;
    for (const auto& card : CardsOf(pokerList)) {
        if (_formData->PredicatePoker && !_formData->PredicatePoker(*card)) continue;
        if (_formData->ExceptAce && card->IsAce()) continue;
        auto data = std::make_shared<CommonPokerSelectItemData>();
        data->Poker = card;
        auto item = toolkit::CommonItemData::Create(std::move(data));
        item->OnBindDataAction = [this, keys](int index, toolkit::CommonItem& entry) {
            entry.Owner().Get<toolkit::HandleKey>()->IsOnlyShow = _formData->SelectCount < 1;
            CustomGameEntry::Get<toolkit::CustomControlManager>().SplitItemListHandleKey(
                index, Columns, *m_ItemList_PokerPileList, *keys, 1, 0);
        };
        items.push_back(std::move(item));
    }
    _selectedItemIndexs.clear();
    m_ItemList_PokerPileList->ApplyData(std::move(items), -1, immediately);
    RefreshCost();
}

void UICommonPokerSelectForm::RefreshIfOpen() {
    auto* form = UIExtension::GetUI<UICommonPokerSelectForm>(EUIFormId::UICommonPokerSelectForm);
    if (!form || !form->_formData) return;
    const engine::Scope::Use open(form->WhileAwake());
    Detach(form->FollowDeck());
}

engine::Task<> UICommonPokerSelectForm::FollowDeck() {
    co_await Crumple();
    // With all cards in one frame, the focus stays on the one that he has chosen.
    Refresh(Run().PokerDeckData->PlayerPokerLocalizationDatas(), true);
}

engine::Task<> UICommonPokerSelectForm::Crumple() const {
    constexpr int Sound = 30103;
    const auto deck = Run().PokerDeckData->PlayerPokerLocalizationDatas();
    const auto isInDeck = [&](const std::string& id) {
        return std::ranges::find(deck, id, &game::PokerLocalizationData::PokerLocalizationId) != deck.end();
    };
    std::vector<engine::Task<>> gone;
    for (int i = 0; i < m_ItemList_PokerPileList->GetItemCount(); ++i) {
        const auto* item = static_cast<CommonPokerSelectItem*>(m_ItemList_PokerPileList->GetItem(i));
        const auto data = item->GetData() ? item->GetData()->GetData<CommonPokerSelectItemData>() : nullptr;
        if (data && !isInDeck(data->Poker->PokerLocalizationId)) gone.push_back(item->CardItem->Death());
    }
    if (gone.empty()) co_return;
    runtime::SoundManager::PlaySound(Sound);
    co_await engine::AllEnd(std::move(gone));
}

void UICommonPokerSelectForm::OnItemSelect(CommonPokerSelectItem& item) {
    if (m_ReselectPokerCount <= 0 || !m_Btn_Confirm->interactable) return;
    if (item.IsSelected()) {
        item.SetSelected(false);
        std::erase(_selectedItemIndexs, item.Index());
    } else {
        if (std::ssize(_selectedItemIndexs) >= m_ReselectPokerCount) {
            const int first = _selectedItemIndexs.front();
            static_cast<CommonPokerSelectItem*>(m_ItemList_PokerPileList->GetItem(first))->SetSelected(false);
            _selectedItemIndexs.erase(_selectedItemIndexs.begin());
        }
        item.SetSelected(true);
        _selectedItemIndexs.push_back(item.Index());
    }
    RefreshCost();
}

Pokers UICommonPokerSelectForm::SelectedPokers() const {
    Pokers chosen;
    for (const int index : _selectedItemIndexs) {
        const toolkit::CommonItem* item = m_ItemList_PokerPileList->GetItem(index);
        if (item) chosen.push_back(item->GetData()->GetData<CommonPokerSelectItemData>()->Poker);
    }
    return chosen;
}

bool UICommonPokerSelectForm::IsRemoval() const {
    return _formData->CommonPokerSelectType == game::ECommonPokerSelectType::Remove;
}

bool UICommonPokerSelectForm::HasChosen() const {
    const int chosen = static_cast<int>(_selectedItemIndexs.size());
    return IsRemoval() ? chosen > 0 : chosen == m_ReselectPokerCount;
}

void UICommonPokerSelectForm::RefreshCost() {
    m_Btn_Confirm->looksBarred = !HasChosen();
    const bool hasPrice = IsRemoval() && _formData->OriginalPrice != 0;
    const bool isPriced = hasPrice && !_selectedItemIndexs.empty();
    if (hasPrice && m_ReselectPokerCount < 1) {
        Close();
        return;
    }
    diamondBarGo->SetActive(hasPrice);
    diamondLayoutGo->SetActive(isPriced);
    nonDiamondGo->SetActive(!isPriced);
    if (hasPrice) HadDiamondText->SetText(std::to_string(Hero().HasRole ? Hero().Gold : 0));
    if (!isPriced) return;
    const int price = game::Trade::CutPrice(static_cast<int>(_selectedItemIndexs.size()));
    CostDiamondText->SetText(fmt::format("-{}", price));
}

void UICommonPokerSelectForm::Btn_ConfirmEvent() {
    const engine::Scope::Use open(WhileAwake());
    const engine::Scope::Use inside(m_Confirming.emplace());
    Detach(Confirm());
}

engine::Task<> UICommonPokerSelectForm::Confirm() {
    if (m_ReselectPokerCount == 0) {
        Close();
        co_return;
    }
    if (!HasChosen()) co_return;
    m_Btn_Confirm->interactable = false;
    const auto data = _formData;
    const Pokers cards = SelectedPokers();
    if (data->OnConfirmAction) data->OnConfirmAction(cards);
    if (IsRemoval()) {
        co_await Crumple();
        auto* workshop = UIExtension::GetUI<UICardRemoveOrComposeForm>(EUIFormId::UICardRemoveOrComposeForm);
        if (workshop) InitFormData(workshop->GetRemoveFormData());
        co_return;
    }
    constexpr int LookingOn = 1500;
    if (data->NeedDelayClose) co_await engine::Delay(LookingOn);
    Close();
}

}  // namespace forms
