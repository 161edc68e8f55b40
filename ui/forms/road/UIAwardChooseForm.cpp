#include "ui/forms/road/UIAwardChooseForm.h"

#include <algorithm>

#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/flow/SceneManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "ui/battle/bar/FlyToOwner.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace forms {

using battle::UIAwardChooseItem;
using battle::UIAwardChooseItemData;
using config::ItemType;
using game::Run;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::UIExtension;

static const runtime::FormPart<UIAwardChooseForm> Known([](auto& part) {
    using Form = UIAwardChooseForm;
    part("m_TitleBar", &Form::m_TitleBar)("ItemList", &Form::ItemList)("m_TxtM_Tip", &Form::m_TxtM_Tip);
    part("m_Btn_Next", &Form::m_Btn_Next);
});

namespace {

constexpr int OffersRow = 1;

boot::EventId FlightOf(ItemType type) {
    if (type == ItemType::Potion) return AZorvEventName::EVENT_ON_FLYPOTION_TO_OWNER;
    if (type == ItemType::Remains) return AZorvEventName::EVENT_ON_FLYREMAINS_TO_OWNER;
    return AZorvEventName::EVENT_ON_FLYCARD_TO_OWNER;
}

}  // namespace

void UIAwardChooseForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_Btn_Next->Clicked.Add(engine::On<&UIAwardChooseForm::Next>(this));
}

void UIAwardChooseForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    m_TitleBar->Init(false, false);
    const engine::Value data = m_UIFormData ? m_UIFormData->UserData : engine::Value();
    InitData(data.Is<game::AwardChooseFormParams>()
                 ? data.As<game::AwardChooseFormParams>()
                 : std::make_shared<game::AwardChooseFormParams>(game::Util::Items(), 1));
}

void UIAwardChooseForm::InitData(std::shared_ptr<game::AwardChooseFormParams> awardChooseFormParams) {
    _awardChooseFormParams = std::move(awardChooseFormParams);
    _selectCount = 0;
    m_GoesOn = false;
    m_Btn_Next->interactable = true;
    _applyData.clear();
    for (const auto* item : _awardChooseFormParams->ItemConfigs) {
        _applyData.push_back(std::make_shared<UIAwardChooseItemData>(*item));
    }
    ShowTip();
    ShowItems(true);
}

void UIAwardChooseForm::ShowTip() {
    constexpr const char* Take = "20011";
    const int left = _awardChooseFormParams->SelectCount - _selectCount;
    m_TxtM_Tip->SetText(runtime::GameEntry::Localization().GetFormatStr(Take, {std::to_string(left)}));
}

void UIAwardChooseForm::ShowItems(bool isShow) {
    std::vector<toolkit::CommonItemDataPtr> items;
    for (const auto& data : _applyData) {
        auto item = toolkit::CommonItemData::Create(data);
        item->OnSelectedAction = [this](int index, bool isSelected, toolkit::CommonItem& entry) {
            if (isSelected) OnSelect(index, static_cast<UIAwardChooseItem&>(entry));
        };
        items.push_back(std::move(item));
    }
    ItemList->ApplyData(std::move(items), -1, true, false, [this, isShow] {
        ReachItems();
        for (const auto& item : ItemList->GetAllItem()) {
            Detach(static_cast<UIAwardChooseItem&>(*item).PlayScaleAnim(isShow));
        }
    });
}

void UIAwardChooseForm::ReachItems() {
    toolkit::HandleKeysRow::Keys left;
    for (int i = 0; i < ItemList->GetItemCount(); ++i) {
        if (_applyData[static_cast<std::size_t>(i)]->IsSelect) continue;
        std::ranges::copy(toolkit::KeysBelow(ItemList->GetItem(i)->Owner()), std::back_inserter(left));
    }
    auto* keys = Owner().GetInChildren<toolkit::HandleKeysConfigList>(true);
    keys->AddHandleKeysRow(std::move(left), OffersRow, 0);
    keys->Init(0);
}

// A choice ---------------------------------------------------------------------------------------------------------

bool UIAwardChooseForm::HasAll() const {
    return _selectCount >= std::min<int>(_awardChooseFormParams->SelectCount, static_cast<int>(_applyData.size()));
}

void UIAwardChooseForm::OnSelect(int index, UIAwardChooseItem& entry) {
    constexpr int PocketsAreFull = 20012;
    UIAwardChooseItemData& data = *_applyData[static_cast<std::size_t>(index)];
    if (m_GoesOn || data.IsSelect || HasAll()) return;
    const config::Item_Config& item = *data.ItemConfig;
    const auto coming = std::ranges::count(m_Flying, ItemType::Potion, &config::Item_Config::ItemType);
    if (item.ItemType == ItemType::Potion && Run().PotionData->IsMaxPotion(coming)) {
        UIExtension::OpenTipsLocalization(PocketsAreFull);
        return;
    }
    data.IsSelect = true;
    ++_selectCount;
    const engine::Ref<UIAwardChooseForm> form(this);
    const std::weak_ptr<game::BattleRoleData> hero = Run().BattleRoleData;
    m_Flying.push_back(&item);
    battle::FlyToOwner(FlightOf(item.ItemType), entry.GetAnimationObj(), [form, hero, &item] {
        if (form) std::erase(form->m_Flying, &item);
        if (hero.expired()) return;  // his run was left meanwhile
        Run().AddItemByItemConfigs({&item});
        if (form && form->Available() && form->HasAll()) form->Next();
    });
    if (HasAll()) {
        ShowItems(false);
    } else {
        entry.ShowByData();
        Detach(entry.PlayScaleAnim(false));
        ReachItems();
        CustomGameEntry::Get<toolkit::CustomControlManager>().ResetHandleBorder();
        ShowTip();
    }
}

void UIAwardChooseForm::Next() {
    if (std::exchange(m_GoesOn, true)) return;
    m_Btn_Next->interactable = false;
    const engine::Scope::Use inside(WhileAwake());
    Detach(GoOn());
}

engine::Task<> UIAwardChooseForm::GoOn() {
    co_await engine::Delay(500);
    while (!m_Flying.empty()) co_await engine::NextFrame();
    game::AwardChooseFormParams& now = *_awardChooseFormParams;
    if (now.ItemConfigsQueue.empty()) {
        game::Scenes().SetPlayerSelectAwardComplete(true, now.BossSkillAward);
        Close();
        co_return;
    }
    game::Util::Items next = std::move(now.ItemConfigsQueue.front());
    now.ItemConfigsQueue.pop();
    InitData(std::make_shared<game::AwardChooseFormParams>(std::move(next), now.SelectCount,
                                                           std::move(now.ItemConfigsQueue), now.IsBossLevel,
                                                           std::move(now.BossSkillAward)));
}

}  // namespace forms
