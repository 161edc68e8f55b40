#include "ui/forms/trade/UIShopForm.h"

#include <algorithm>
#include <cmath>

#include <fmt/format.h>

#include "boot/forms/UIExtension.h"
#include "engine/core/Application.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/data/DataContainer.h"
#include "game/flow/SceneManager.h"
#include "game/util/LootRolls.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/sound/SoundManager.h"
#include "ui/battle/bar/FlyToOwner.h"

namespace forms {

using config::ItemType;
using engine::On;
using engine::Task;
using game::Hero;
using game::ResourceChangeType;
using game::Run;
using game::Way;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::UIExtension;

static const runtime::FormPart<UIShopForm> Known([](auto& part) {
    using Form = UIShopForm;
    part("m_Trans_CommomShopBg", &Form::m_Trans_CommomShopBg)("m_Trans_PvpShopBg", &Form::m_Trans_PvpShopBg);
    part("DiscountGo", &Form::DiscountGo)("HandleKeyBtns", &Form::HandleKeyBtns);
    part("m_Img_title", &Form::m_Img_title)("m_TxtM_Discount", &Form::m_TxtM_Discount);
    part("m_TxtM_DiscountDes", &Form::m_TxtM_DiscountDes)("m_TxtM_RefreshCost", &Form::m_TxtM_RefreshCost);
    part("m_ItemList_CardList1", &Form::m_ItemList_CardList1)("m_ItemList_CardList2", &Form::m_ItemList_CardList2);
    part("m_ItemList_CardList3", &Form::m_ItemList_CardList3);
    part("m_ItemList_RemainsAndPotionList1", &Form::m_ItemList_RemainsAndPotionList1);
    part("m_ItemList_RemainsAndPotionList2", &Form::m_ItemList_RemainsAndPotionList2);
    part("m_Btn_WorkShop", &Form::m_Btn_WorkShop)("m_Btn_Back", &Form::m_Btn_Back);
    part("m_Btn_Refresh", &Form::m_Btn_Refresh)("m_TitleBar", &Form::m_TitleBar);
});

namespace {

constexpr std::size_t CardsInRow = 2, ThingsInRow = 3;

}  // namespace

void UIShopForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_Keys = Owner().GetInChildren<toolkit::HandleKeysConfigList>(true);
    m_RefreshCostColor = m_TxtM_RefreshCost->color;
    m_Btn_WorkShop->Clicked.Add(On<&UIShopForm::Btn_WorkShopEvent>(this));
    m_Btn_Back->Clicked.Add(On<&UIShopForm::Btn_BackEvent>(this));
    m_Btn_Refresh->Clicked.Add(On<&UIShopForm::Btn_RefreshEvent>(this));
    m_TitleBar->AddRowsTo(*m_Keys, 3);
}

void UIShopForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    boot::UIExtension::SetUICameraOrthographic(true);
    m_TitleBar->Init(false, true);
    m_Leaves = false;
    InitShopList();
    RefreshUI();
    CustomGameEntry::SoundManager().PlayMusic(runtime::BusinessConstants::SoundId::Shop);
    engine::Application::The().Clock().SetSpeed(1);
}

void UIShopForm::RefreshUI() {
    const bool isInPvp = game::Scenes().InnerPvp();
    m_Btn_WorkShop->Owner().SetActive(isInPvp);
    m_Trans_PvpShopBg->SetActive(isInPvp);
    m_Trans_CommomShopBg->SetActive(!isInPvp);
    game::UtilExtensionsSetSprite::SetLocalizationSprite(*m_Img_title, "Shop");
    SplitCardList();
    RefreshDiscount();
    RefreshRefreshShop();
}

// The goods --------------------------------------------------------------------------------------------------------

/// The order of the rolls is part of what a seed means.
void UIShopForm::InitShopList() {
    _cardItemDatas.clear();
    _remainsAndPotionItemDatas.clear();
    _shopConfig = Way().CurrentShopConfig();
    if (!_shopConfig) return;
    const auto roll = [&](ItemType type, int count) {
        return game::Util::GetItemsByPoolIdAndItemType(_shopConfig->PoolId, type, count);
    };
    const auto cards = roll(ItemType::Card, _shopConfig->CardSlot);
    const auto relics = roll(ItemType::Remains, _shopConfig->RemainsSlot);
    const auto potions = roll(ItemType::Potion, _shopConfig->PotionSlot);
    for (const auto* card : cards) _cardItemDatas.push_back(std::make_shared<ShopCardItemData>(*card));
    for (const auto& things : {potions, relics}) {
        for (const auto* thing : things) {
            _remainsAndPotionItemDatas.push_back(std::make_shared<ShopRemainsAndPotionItemData>(*thing));
        }
    }
}

void UIShopForm::SplitCardList() {
    toolkit::HandleKeysRow::Keys upper = toolkit::KeysBelow(*HandleKeyBtns), lower;
    Fill(*m_ItemList_RemainsAndPotionList1, _remainsAndPotionItemDatas, 0, ThingsInRow, upper);
    Fill(*m_ItemList_CardList1, _cardItemDatas, 0, CardsInRow, upper);
    Fill(*m_ItemList_CardList2, _cardItemDatas, CardsInRow, CardsInRow, lower);
    Fill(*m_ItemList_RemainsAndPotionList2, _remainsAndPotionItemDatas, ThingsInRow, ThingsInRow, lower);
    Fill(*m_ItemList_CardList3, _cardItemDatas, 2 * CardsInRow, CardsInRow, lower);
    // New goods lie first in the upper row, but he wants to see these.
    const std::size_t others = toolkit::KeysBelow(*HandleKeyBtns).size();
    if (upper.size() > others) m_Keys->BeginWith(&upper[others]->Owner());
    m_Keys->AddHandleKeysRow(std::move(upper), 1, 0);
    m_Keys->AddHandleKeysRow(std::move(lower), 2, 0);
    m_Keys->Init(0);
}

void UIShopForm::Fill(toolkit::CommonItemList& list, const Wares& wares, std::size_t first, std::size_t most,
                      toolkit::HandleKeysRow::Keys& keys) {
    std::vector<toolkit::CommonItemDataPtr> items;
    for (std::size_t i = first; i < std::min(first + most, wares.size()); ++i) {
        auto item = toolkit::CommonItemData::Create(wares[i]);
        item->OnSelectedAction = [this, ware = wares[i]](int, bool isSelected, toolkit::CommonItem& entry) {
            if (isSelected && !ware->HasBuy) Buy(*ware, static_cast<ShopItem&>(entry));
        };
        items.push_back(std::move(item));
    }
    list.ApplyData(std::move(items), -1, true);
    std::ranges::copy(toolkit::KeysBelow(list.Owner()), std::back_inserter(keys));
}

void UIShopForm::RefreshDiscount() {
    constexpr int Cheaper = 20108, Dearer = 20143;
    const int off = Run().RemainsData->GetRemainsAttributeByName(config::Attributes::PurchaseDiscount);
    DiscountGo->SetActive(off != 0);
    m_TxtM_Discount->SetText(fmt::format("{}{}%", off < 0 ? "+" : "", std::abs(off)));
    m_TxtM_DiscountDes->SetText(runtime::GameEntry::Localization().GetString(off < 0 ? Dearer : Cheaper));
}

void UIShopForm::RefreshRefreshShop() {
    _refreshShopCost = _shopConfig ? Hero().ShopRefreshPrice(_shopConfig->RefereshCost) : 0;
    const bool canPay = Hero().CheckConsumeGold(_refreshShopCost);
    m_Btn_Refresh->interactable = canPay;
    m_TxtM_RefreshCost->SetText(std::to_string(_refreshShopCost));
    m_TxtM_RefreshCost->color = canPay ? m_RefreshCostColor : runtime::BusinessConstants::Color::Red;
}

// Buying -----------------------------------------------------------------------------------------------------------

bool UIShopForm::Buy(ShopItemData& data, ShopItem& item) {
    constexpr int TooLittleGold = 20025, PocketsAreFull = 20031;
    const config::Item_Config& ware = *data.ItemConfig;
    const int price = data.Price();
    if (!Hero().CheckConsumeGold(price)) {
        UIExtension::OpenTipsLocalization(TooLittleGold);
        return false;
    }
    boot::EventId flight = AZorvEventName::EVENT_ON_FLYCARD_TO_OWNER;
    if (ware.ItemType == ItemType::Potion) {
        const auto coming = std::ranges::count(m_Flying, ItemType::Potion, &config::Item_Config::ItemType);
        if (Run().PotionData->IsMaxPotion(coming)) {
            UIExtension::OpenTipsLocalization(PocketsAreFull);
            return false;
        }
        flight = AZorvEventName::EVENT_ON_FLYPOTION_TO_OWNER;
    } else if (ware.ItemType == ItemType::Remains) {
        if (!Run().RemainsData->GetIsCanAdd(ware.ReferenceId1)) return false;
        flight = AZorvEventName::EVENT_ON_FLYREMAINS_TO_OWNER;
    }
    data.HasBuy = true;
    m_Flying.push_back(&ware);
    Detach(Hero().ConsumeGold(price, ResourceChangeType::ShopBuy, false, 1));

    const engine::Ref<UIShopForm> form(this);
    const std::weak_ptr<game::BattleRoleData> hero = Run().BattleRoleData;
    battle::FlyToOwner(flight, item.Ware(), [form, hero, &ware] {
        if (form) std::erase(form->m_Flying, &ware);
        if (hero.expired()) return;  // his run was left meanwhile
        runtime::SoundManager::PlaySound(BoughtSound);
        Run().AddItemByItemConfigs({&ware});
        if (form && form->Available()) form->RefreshUI();
    });
    RefreshUI();
    return true;
}

void UIShopForm::Btn_RefreshEvent() {
    const engine::Scope::Use inside(WhileAwake());
    Detach(RefreshShop(true));
}

Task<> UIShopForm::RefreshShop(bool costGold) {
    constexpr int NotEnoughGold = 31037;
    if (costGold) {
        if (!Hero().CheckConsumeGold(_refreshShopCost)) co_return;
        m_Btn_Refresh->interactable = false;  // until the goods are there
        Hero().AddWholeGameShopRefreshCount();
        const bool isPaid = co_await Hero().ConsumeGold(_refreshShopCost, ResourceChangeType::ShopBuy, false, 1);
        if (!isPaid) {
            UIExtension::OpenTipsLocalization(NotEnoughGold);
            RefreshRefreshShop();
            co_return;
        }
    }
    InitShopList();
    RefreshUI();
}

// The ways out -----------------------------------------------------------------------------------------------------

void UIShopForm::Btn_WorkShopEvent() {
    const engine::Scope::Use inside(CustomGameEntry::Get<game::CustomUIManager>().WhileAlive());
    Detach(OpenWorkshop());
}

Task<> UIShopForm::OpenWorkshop() {
    constexpr int Behind = 500;
    auto& curtain = CustomGameEntry::Get<game::CustomUIManager>();
    co_await curtain.OpenUILoadingFormAndDoAnim(boot::FadeAnimType::Fade);
    UIExtension::OpenUI(EUIFormId::UICardRemoveOrComposeForm);
    co_await engine::Delay(Behind, engine::TimeKind::Unscaled);
    co_await curtain.CloseUILoadingFormAndDoAnim(boot::FadeAnimType::Fade);
}

void UIShopForm::Btn_BackEvent() {
    if (std::exchange(m_Leaves, true)) return;
    const engine::Scope::Use inside(WhileAwake());
    Detach(Leave());
}

/// The run is saved as he leaves, with all that he has bought.
Task<> UIShopForm::Leave() {
    while (!m_Flying.empty()) co_await engine::NextFrame();
    m_Leaves = false;
    auto& scenes = game::Scenes();
    if (scenes.CanCompleteNode() && scenes.MapNodeComplete(true)) Close();
}

}  // namespace forms
