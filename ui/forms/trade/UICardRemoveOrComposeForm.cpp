#include "ui/forms/trade/UICardRemoveOrComposeForm.h"

#include <fmt/format.h>

#include "boot/forms/UIExtension.h"
#include "engine/core/Application.h"
#include "game/Game.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/data/DataContainer.h"
#include "game/flow/SceneManager.h"
#include "game/flow/forms/UIComposeFormData.h"
#include "game/road/Trade.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/sound/SoundManager.h"
#include "ui/forms/trade/UICommonPokerSelectForm.h"
#include "ui/forms/trade/UIShopForm.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

using engine::Color;
using engine::On;
using game::Deal;
using game::Hero;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::FormData;
using runtime::UIExtension;
namespace Trade = game::Trade;

static const runtime::FormPart<UICardRemoveOrComposeForm> Known([](auto& part) {
    using Form = UICardRemoveOrComposeForm;
    part("m_Btn_Next", &Form::m_Btn_Next)("m_Btn_Close", &Form::m_Btn_Close)("m_Btn_Remove", &Form::m_Btn_Remove);
    part("m_Btn_RemoveShow", &Form::m_Btn_RemoveShow)("m_Btn_Compose", &Form::m_Btn_Compose);
    part("m_Btn_ComposeShow", &Form::m_Btn_ComposeShow)("m_TxtM_RemoveCost", &Form::m_TxtM_RemoveCost);
    part("m_TxtM_BuffCost", &Form::m_TxtM_BuffCost)("m_RemoveCountLabel", &Form::m_RemoveCountLabel);
    part("m_ComposeCountLabel", &Form::m_ComposeCountLabel)("m_TitleBar", &Form::m_TitleBar);
});

namespace {

/// "1/2": so many are left.
void ShowLeft(engine::Label& label, int left, int limit) {
    label.SetText(fmt::format("{}/{}", left, limit));
    label.color = left > 0 ? Color{1, 1, 1, 1} : runtime::BusinessConstants::Color::Red;
}

}  // namespace

void UICardRemoveOrComposeForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    _initRemoveColor = m_TxtM_RemoveCost->color;
    for (const auto& button : {m_Btn_Remove, m_Btn_RemoveShow})
        button->Clicked.Add(On<&UICardRemoveOrComposeForm::RemoveCardLogic>(this));
    for (const auto& button : {m_Btn_Compose, m_Btn_ComposeShow}) {
        button->Clicked.Add(On<&UICardRemoveOrComposeForm::ComposeCardLogic>(this));
    }
    m_Btn_Next->Clicked.Add(On<&UICardRemoveOrComposeForm::Btn_NextEvent>(this));
    m_Btn_Close->Clicked.Add(On<&UICardRemoveOrComposeForm::Btn_CloseEvent>(this));
}

void UICardRemoveOrComposeForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    boot::UIExtension::SetUICameraOrthographic(true);
    m_TitleBar->Init(false, true);
    CustomGameEntry::SoundManager().PlayMusic(runtime::BusinessConstants::SoundId::Shop);
    RefreshUI();
    engine::Application::The().Clock().SetSpeed(1);
}

void UICardRemoveOrComposeForm::RefreshUI() {
    const bool isInPvp = game::Scenes().InnerPvp();
    m_Btn_Next->Owner().SetActive(!isInPvp);
    m_Btn_Close->Owner().SetActive(isInPvp);
    const config::Shop_Config* shop = game::Way().CurrentShopConfig();
    if (!shop) return;
    const auto show = [&](engine::Label& label, int price) {
        label.SetText(std::to_string(price));
        label.color = Hero().CheckConsumeGold(price) ? _initRemoveColor : runtime::BusinessConstants::Color::Red;
    };
    show(*m_TxtM_RemoveCost, Trade::CutPrice());
    show(*m_TxtM_BuffCost, Trade::PinPrice());
    const int cuts = Trade::CutsLeft(), pins = Trade::PinsLeft();
    for (const auto& button : {m_Btn_Remove, m_Btn_RemoveShow}) button->interactable = cuts > 0;
    for (const auto& button : {m_Btn_Compose, m_Btn_ComposeShow}) button->interactable = pins > 0;
    m_Btn_Remove->looksBarred = Trade::CanCut() == Deal::TooLittleGold;
    m_Btn_Compose->looksBarred = Trade::CanPin() == Deal::TooLittleGold;
    ShowLeft(*m_RemoveCountLabel, cuts, shop->DeleteCardLimit);
    ShowLeft(*m_ComposeCountLabel, pins, shop->UpgradeCardLimit);
    // Keys begin with what he can have, or else with the way out.
    const auto& next = Trade::CanCut() == Deal::Done   ? m_Btn_Remove
                       : Trade::CanPin() == Deal::Done ? m_Btn_Compose
                       : isInPvp                       ? m_Btn_Close
                                                       : m_Btn_Next;
    Owner().Get<toolkit::HandleKeysConfigList>()->BeginWith(&next->Owner());
}

// Cards go ---------------------------------------------------------------------------------------------------------

void UICardRemoveOrComposeForm::RemoveCardLogic() {
    if (Trade::CanCut() != Deal::Done) return;
    UIExtension::OpenUI(EUIFormId::UICommonPokerSelectForm, FormData(GetRemoveFormData()));
}

std::shared_ptr<game::CommonPokerSelectFormData> UICardRemoveOrComposeForm::GetRemoveFormData() {
    constexpr int CutOutWhich = 30006;
    const engine::Ref<UICardRemoveOrComposeForm> form(this);
    const config::Shop_Config* shop = game::Way().CurrentShopConfig();
    auto data = std::make_shared<game::CommonPokerSelectFormData>(
        game::Run().PokerDeckData->PlayerPokerLocalizationDatas(), Trade::MostCuts(), CutOutWhich,
        [form](const game::Pokers& cards) {
            if (form) form->Remove(cards);
        },
        false, true, shop ? shop->DeleteCardCost : 0);
    data->CommonPokerSelectType = game::ECommonPokerSelectType::Remove;
    return data;
}

void UICardRemoveOrComposeForm::Remove(const game::Pokers& cards) {
    if (Trade::Cut(cards) != Deal::Done) return;
    runtime::SoundManager::PlaySound(UIShopForm::BoughtSound);
    RefreshUI();
}

// Two become one ---------------------------------------------------------------------------------------------------

void UICardRemoveOrComposeForm::ComposeCardLogic() {
    constexpr int OutOfPins = 31039;
    const Deal deal = Trade::CanPin();
    if (deal == Deal::NoneLeft) UIExtension::OpenTipsLocalization(OutOfPins);
    if (deal != Deal::Done) return;
    const engine::Ref<UICardRemoveOrComposeForm> form(this);
    const auto made = [form](const std::shared_ptr<game::Poker>&) {
        if (form) form->RefreshUI();
    };
    UIExtension::OpenUI(EUIFormId::UIComposeForm, FormData(std::make_shared<game::UIComposeFormData>(
                                                      game::Way().CurrentShopConfig(), made, game::Way().Shop.Pins)));
}

// The way out ------------------------------------------------------------------------------------------------------

void UICardRemoveOrComposeForm::Btn_NextEvent() {
    auto& scenes = game::Scenes();
    if (scenes.CanCompleteNode() && scenes.MapNodeComplete(true)) Close();
}

void UICardRemoveOrComposeForm::Btn_CloseEvent() {
    const engine::Scope::Use inside(CustomGameEntry::Get<game::CustomUIManager>().WhileAlive());
    Detach(BackToShop());
}

engine::Task<> UICardRemoveOrComposeForm::BackToShop() {
    auto& curtain = CustomGameEntry::Get<game::CustomUIManager>();
    const engine::Ref<UICardRemoveOrComposeForm> form(this);
    co_await curtain.OpenUILoadingFormAndDoAnim(boot::FadeAnimType::Fade);
    if (auto* shop = UIExtension::GetUI<UIShopForm>(EUIFormId::UIShopForm)) shop->RefreshUI();
    if (form) UIExtension::CloseUIForm(form.Get());
    co_await curtain.CloseUILoadingFormAndDoAnim(boot::FadeAnimType::Fade);
}

}  // namespace forms
