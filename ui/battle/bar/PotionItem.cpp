#include "ui/battle/bar/PotionItem.h"

#include <algorithm>

#include "engine/ui/Parts.h"
#include "engine/ui/UIForm.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/road/Belongings.h"
#include "game/util/HoverTips.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "ui/battle/bar/FlyToOwner.h"
#include "ui/toolkit/focus/CustomControlManager.h"
#include "ui/toolkit/tips/HoverTipViewManage.h"

namespace battle {

using toolkit::CommonItemList;
using toolkit::HandleKey;
using toolkit::HandleKeysRow;

static const engine::Part<PotionItem> Known("PotionItem", [](auto& part) {
    part("btn", &PotionItem::btn)("PotionIcon", &PotionItem::PotionIcon)("EmptyIcon", &PotionItem::EmptyIcon);
    part("guideItem", &PotionItem::guideItem)("TransformDrop", &PotionItem::TransformDrop);
    part("DropMask", &PotionItem::DropMask)("Question", &PotionItem::Question)("Btn_Drop", &PotionItem::Btn_Drop);
});

void PotionItem::Created() {
    CommonItem::Created();
    DropMask->Clicked.Add(engine::On<&PotionItem::OnDropMaskClick>(this));
    Btn_Drop->Clicked.Add(engine::On<&PotionItem::OnDropPotionClick>(this));
    auto& key = *Owner().Get<HandleKey>();
    key.HoverEnter = [this] { m_HasFocus = true; };
    key.HoverExit = [this] {
        m_HasFocus = false;
        RefreshKey();
    };
    // Keys begin on the question, so that A only closes it, and go on to its answer.
    const auto leave = [this] {
        GoTo(Owner());
        OnDropMaskClick();
    };
    Question->Clicked.Add(engine::On(this, leave));
    for (const auto& inner : {Question, Btn_Drop}) inner->Owner().Get<HandleKey>()->Back = leave;
}

void PotionItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    CommonItem::BindData(currentIndex, itemData);
    _data = itemData ? itemData->GetData<PotionItemData>() : nullptr;
    if (!_data) return;
    ShowByData();
    guideItem->SetActive(!runtime::GameConfig::SettingData::IsTutorIsFinished() && !_data->IsEmpty());
}

/// Keys pass by empty pockets, but whoever has just emptied one still stands there.
void PotionItem::RefreshKey() {
    const bool isInUse = m_HasFocus || game::Duel().Controls.IsUsing();
    Owner().Get<HandleKey>()->SetEnabled(isInUse || (_data && !_data->IsEmpty()));
}

void PotionItem::ShowByData() {
    RefreshKey();
    btn->Owner().SetActive(!_data->IsEmpty());
    TransformDrop->SetActive(false);
    if (_data->IsEmpty()) {
        toolkit::HoverTipTrigger::Create(&Owner(), toolkit::HoverTipEntries());
        return;
    }
    const engine::Ref<engine::Picture> icon = PotionIcon;
    icon->SetEnabled(false);  // until it is the right one
    game::UtilExtensionsSetSprite::SetSpriteByPrefix(*icon, _data->PotionConfig->ResourceName, [icon] {
        if (icon) icon->SetEnabled(true);
    });
    game::Util::CreateHoverByHoverType(_data->PotionConfig->Id, game::Util::HoverType::Potion, &Owner());
}

void PotionItem::Select(bool selected) {
    OnDropMaskClick();  // he may have clicked another one
    if (!selected || !_data || _data->IsEmpty()) return;
    if (!_data->IsInShop) {
        if (auto* keys = Keys()) keys->BeginWith(&Owner());  // and not with Draw, if it asks for a card
        Detach(game::Duel().Controls.Drink(Index()));
        return;
    }
    TransformDrop->SetActive(true);
    GoTo(Question->Owner());
    const engine::Scope::Use inside(WhileAwake());
    Detach(CloseWithScreen());
}

/// The question lies above all forms and tips, so it goes when another one comes, or when he reads about another
/// potion.
engine::Task<> PotionItem::CloseWithScreen() {
    const auto* own = Owner().GetInParents<engine::UIForm>();
    const auto isAlone = [own] {
        const auto* tip = runtime::CustomGameEntry::Get<toolkit::HoverTipViewManage>().HoverTipView();
        return toolkit::CustomControlManager::TopForm() == own && !(tip && tip->Owner().IsActive());
    };
    while (TransformDrop->IsActive() && isAlone()) co_await engine::NextFrame();
    OnDropMaskClick();
}

toolkit::HandleKeysConfigList* PotionItem::Keys() const {
    return Owner().GetInParents<toolkit::HandleKeysConfigList>();
}

void PotionItem::GoTo(const engine::Object& element) const {
    if (auto* keys = Keys()) keys->GoTo(*element.Get<HandleKey>());
}

void PotionItem::OnDropMaskClick() {
    TransformDrop->SetActive(false);
}

void PotionItem::OnDropPotionClick() {
    GoTo(Owner());
    game::GiveUp(config::ItemType::Potion, {Index()});
}

void ShowPotions(CommonItemList& list, bool isInShop, std::function<void(HandleKeysRow::Keys)> shown) {
    auto potions = game::Run().PotionData->PotionConfigs();
    for (const int coming : InTheAir(config::ItemType::Potion)) {
        const auto isIt = [&](const config::Potion_Config* potion) { return potion && potion->Id == coming; };
        const auto place = std::find_if(potions.rbegin(), potions.rend(), isIt);
        if (place != potions.rend()) *place = nullptr;
    }
    std::vector<toolkit::CommonItemDataPtr> records;
    for (const auto* potion : potions) {
        records.push_back(toolkit::CommonItemData::Create(std::make_shared<PotionItemData>(potion, isInShop)));
    }
    list.ApplyData(std::move(records), -1, false, false, [&list, shown = std::move(shown)] {
        if (shown) shown(toolkit::KeysBelow(list.Owner()));
    });
}

}  // namespace battle
