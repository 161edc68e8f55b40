#include "ui/forms/road/UIAwardChooseForm.h"

#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/flow/SceneManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "ui/battle/bar/FlyToOwner.h"

namespace forms {

using battle::UIAwardChooseItem;
using battle::UIAwardChooseItemData;
using config::ItemType;
using game::Run;
using runtime::AZorvEventName;
using runtime::UIExtension;
using Form = UIAwardChooseForm;

static const runtime::FormPart<Form> Known([](auto& part) {
    part("m_TitleBar", &Form::m_TitleBar)("ItemList", &Form::ItemList)("m_TxtM_Tip", &Form::m_TxtM_Tip);
    part("m_Btn_Next", &Form::m_Btn_Next);
});

namespace {

constexpr int OffersRow = 1, RelicsRow = 2, PotionsRow = 3;

boot::EventId FlightOf(ItemType type) {
    if (type == ItemType::Potion) return AZorvEventName::EVENT_ON_FLYPOTION_TO_OWNER;
    if (type == ItemType::Remains) return AZorvEventName::EVENT_ON_FLYREMAINS_TO_OWNER;
    return AZorvEventName::EVENT_ON_FLYCARD_TO_OWNER;
}

}  // namespace

void Form::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    auto* keys = Owner().GetInChildren<toolkit::HandleKeysConfigList>(true);
    m_TitleBar->OnRemainListRowAction = [keys](auto relics) { keys->AddHandleKeysRow(relics, RelicsRow, 0); };
    m_TitleBar->CustomRowAction = [keys](auto potions) { keys->AddHandleKeysRow(potions, PotionsRow, 0); };
    m_Btn_Next->Clicked.Add(engine::On<&Form::Next>(this));
}

void Form::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    m_TitleBar->Init(false, false);
    const engine::Value data = m_UIFormData ? m_UIFormData->UserData : engine::Value();
    InitData(data.Is<game::AwardChooseFormParams>()
                 ? data.As<game::AwardChooseFormParams>()
                 : std::make_shared<game::AwardChooseFormParams>(game::Util::Items(), 1));
}

void Form::InitData(std::shared_ptr<game::AwardChooseFormParams> awardChooseFormParams) {
    constexpr const char* Take = "20011";
    _awardChooseFormParams = std::move(awardChooseFormParams);
    _selectCount = 0;
    m_GoesOn = false;
    m_Btn_Next->interactable = true;
    _applyData.clear();
    for (const auto* item : _awardChooseFormParams->ItemConfigs) {
        _applyData.push_back(std::make_shared<UIAwardChooseItemData>(*item));
    }
    m_TxtM_Tip->SetText(
        runtime::GameEntry::Localization().GetFormatStr(Take, {std::to_string(_awardChooseFormParams->SelectCount)}));
    ShowItems(true);
}

void Form::ShowItems(bool isShow) {
    std::vector<toolkit::CommonItemDataPtr> items;
    for (const auto& data : _applyData) {
        auto item = toolkit::CommonItemData::Create(data);
        item->OnSelectedAction = [this](int index, bool isSelected, toolkit::CommonItem& entry) {
            if (isSelected) OnSelect(index, static_cast<UIAwardChooseItem&>(entry));
        };
        items.push_back(std::move(item));
    }
    ItemList->ApplyData(std::move(items), -1, true, false, [this, isShow] {
        auto* keys = Owner().GetInChildren<toolkit::HandleKeysConfigList>(true);
        keys->AddHandleKeysRow(toolkit::KeysBelow(ItemList->Owner()), OffersRow, 0);
        keys->Init(0);
        for (const auto& item : ItemList->GetAllItem()) {
            Detach(static_cast<UIAwardChooseItem&>(*item).PlayScaleAnim(isShow));
        }
    });
}

// A choice ---------------------------------------------------------------------------------------------------------

void Form::OnSelect(int index, UIAwardChooseItem& entry) {
    constexpr int PocketsAreFull = 20012;
    UIAwardChooseItemData& data = *_applyData[static_cast<std::size_t>(index)];
    if (m_GoesOn || data.IsSelect || _selectCount >= _awardChooseFormParams->SelectCount) return;
    const config::Item_Config& item = *data.ItemConfig;
    if (item.ItemType == ItemType::Potion && Run().PotionData->IsMaxPotion()) {
        UIExtension::OpenTipsLocalization(PocketsAreFull);
        return;
    }
    data.IsSelect = true;
    ++_selectCount;
    const engine::Ref<UIAwardChooseForm> form(this);
    const std::weak_ptr<game::BattleRoleData> hero = Run().BattleRoleData;
    ++m_Flying;
    battle::FlyToOwner(FlightOf(item.ItemType), entry.GetAnimationObj(), [form, hero, &item] {
        if (form) --form->m_Flying;
        if (hero.expired()) return;  // his run was left meanwhile
        Run().AddItemByItemConfigs({&item});
        const bool isOpen = form && form->Available();
        if (isOpen && form->_selectCount >= form->_awardChooseFormParams->SelectCount) form->Next();
    });
    ShowItems(false);
}

void Form::Next() {
    if (std::exchange(m_GoesOn, true)) return;
    m_Btn_Next->interactable = false;
    const engine::Scope::Use inside(WhileAwake());
    Detach(GoOn());
}

engine::Task<> Form::GoOn() {
    co_await engine::Delay(500);
    while (m_Flying > 0) co_await engine::NextFrame();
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
