#include "ui/forms/road/UIBattleResultForm.h"

#include <algorithm>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/PvpTables.h"
#include "config/tables/SkillTables.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/flow/SceneManager.h"
#include "game/flow/forms/BattleResultFormData.h"
#include "game/road/AwardChooseFormParams.h"
#include "game/road/Belongings.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/sound/SoundManager.h"

namespace forms {

using config::ItemType;
using game::Util::Items;
using runtime::GameEntry;

static const engine::Part<AwardDropItem> KnownAward("AwardDropItem",
                                                    [](auto& part) { part("Icon", &AwardDropItem::Icon); });
static const runtime::FormPart<UIBattleResultForm> Known([](auto& part) {
    using Form = UIBattleResultForm;
    part("m_Btn_Bg", &Form::m_Btn_Bg)("m_IMG_En", &Form::m_IMG_En)("m_IMG_Cn", &Form::m_IMG_Cn);
    part("m_TxtM_Coin", &Form::m_TxtM_Coin)("m_TxtM_Diamonds", &Form::m_TxtM_Diamonds);
    part("dropItemListTemplate", &Form::dropItemListTemplate)("dropItemParent", &Form::dropItemParent);
});

void AwardDropItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    CommonItem::BindData(currentIndex, itemData);
    const auto data = itemData ? itemData->GetData<AwardDropItemData>() : nullptr;
    if (!data) return;
    const auto& tables = game::Tables();
    const int id = data->ItemConfig.ReferenceId1;
    const auto show = [this](const std::string& picture) {
        game::UtilExtensionsSetSprite::SetSpriteByPrefix(*Icon, picture);
    };
    switch (data->ItemConfig.ItemType) {
        case ItemType::Potion:
            return show(tables.TBPotion->Get(id).ResourceName);
        case ItemType::Remains:
            return show(tables.TbRemains->Get(id).ValidResourceName());
        case ItemType::Card:
            return show("icon_poker_back");
        case ItemType::Skill:
            return show(tables.TbSkill->Get(id).Img);
        case ItemType::None:
            return;
    }
}

void UIBattleResultForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_Btn_Bg->Clicked.Add(engine::On<&UIBattleResultForm::Btn_BgEvent>(this));
}

void UIBattleResultForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    const auto* data = m_UIFormData ? m_UIFormData->UserData.Find<game::BattleResultFormData>() : nullptr;
    if (!data) {
        Close();
        return;
    }
    m_IsOver = false;
    m_IsBossLevel = data->IsBossLevel;
    const engine::Language language = GameEntry::Localization().Language;
    m_IMG_En->SetActive(language == engine::Language::English);
    m_IMG_Cn->SetActive(language == engine::Language::ChineseSimplified ||
                        language == engine::Language::ChineseTraditional);
    runtime::SoundManager::PlaySound(runtime::BusinessConstants::SoundId::Victory);
    const auto& tables = game::Tables();
    if (game::Scenes().InnerPvp()) {
        Show(tables.TBPvpMainLine->GetOrDefault(data->MainLineId));
        return;
    }
    const auto* stop = tables.TBMainline->GetOrDefault(data->MainLineId);
    Show(stop);
    if (stop) game::TakePurse(stop->GoldDrop, stop->DiamondDrop);
}

template <class Row>
void UIBattleResultForm::Show(const Row* row) {
    for (const auto& drops : _dropItemListTemplates) drops->SetActive(false);
    _awardsQueue = {};
    if (!row) {
        boot::Logger::Error("mainlineConfig is null !!");
        Btn_BgEvent();
        return;
    }
    m_TxtM_Coin->SetText(std::to_string(row->GoldDrop));
    m_TxtM_Diamonds->SetText(std::to_string(row->DiamondDrop));
    _selectCount = row->SelectCount;
    for (const int pool : row->LootId) {
        Items items = game::Util::GetItemsByPoolId(pool, row->LootCount);
        if (items.empty()) continue;  // there is nothing more for him in it
        AddRow(_awardsQueue.size(), items);
        _awardsQueue.push(std::move(items));
    }
}

void UIBattleResultForm::AddRow(std::size_t index, const Items& items) {
    if (index == _dropItemListTemplates.size()) {
        _dropItemListTemplates.emplace_back(&dropItemListTemplate->Make(dropItemParent.Get()));
    }
    engine::Object& drops = *_dropItemListTemplates[index];
    std::vector<toolkit::CommonItemDataPtr> records;
    for (const auto* item : items) {
        records.push_back(toolkit::CommonItemData::Create(std::make_shared<AwardDropItemData>(*item)));
    }
    drops.SetActive(true);
    drops.GetInChildren<toolkit::CommonItemList>()->ApplyData(std::move(records), -1);
}

/// Tricks of a boss are offered by himself, later. The first offer stays as it is.
Items UIBattleResultForm::GetBossSkillAndRemove() {
    std::queue<Items> others;
    Items award;
    for (; !_awardsQueue.empty(); _awardsQueue.pop()) {
        Items& offer = _awardsQueue.front();
        Items skills;
        std::ranges::copy_if(offer, std::back_inserter(skills),
                             [](const auto* item) { return item->ItemType == ItemType::Skill; });
        if (skills.empty()) {
            others.push(std::move(offer));
        } else if (award.empty()) {
            award = std::move(skills);
        }
    }
    _awardsQueue = std::move(others);
    return award;
}

void UIBattleResultForm::Btn_BgEvent() {
    if (std::exchange(m_IsOver, true)) return;
    Items first;
    if (!_awardsQueue.empty()) {
        first = std::move(_awardsQueue.front());
        _awardsQueue.pop();
    }
    Items bossAward = m_IsBossLevel ? GetBossSkillAndRemove() : Items();
    const auto offers = std::make_shared<game::AwardChooseFormParams>(
        std::move(first), _selectCount, std::exchange(_awardsQueue, {}), m_IsBossLevel, std::move(bossAward));
    runtime::UIExtension::OpenUI(runtime::EUIFormId::UIAwardChooseForm, runtime::FormData(offers));
    Close();
}

}  // namespace forms
