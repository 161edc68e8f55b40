#pragma once

#include <functional>

#include "boot/forms/UIButtonSuper.h"
#include "config/rows/ItemRows.h"
#include "engine/ui/Picture.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace battle {

/// What a `PotionItem` shows.
class PotionItemData : public engine::Shared {
public:
    /// Null for an empty place.
    const config::Potion_Config* PotionConfig;
    /// A click offers to pour it away; else it is drunk.
    bool IsInShop;

    PotionItemData(const config::Potion_Config* config, bool isInShop) : PotionConfig(config), IsInShop(isInShop) {}
    bool IsEmpty() const { return !PotionConfig; }
};

/// A place for a potion. Lists of them are filled with all that the hero has:
///
///     <row name="PotionItemList" parts="CommonItemList" Item="PotionItem"/>
///     ShowPotions(*m_PotionItemList, true);
class PotionItem : public toolkit::CommonItem {
public:
    engine::Ref<boot::UIButtonSuper> btn;
    engine::Ref<engine::Picture> PotionIcon;
    engine::Ref<engine::Object> EmptyIcon, guideItem, TransformDrop;
    engine::Ref<engine::Button> DropMask, Question, Btn_Drop;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    void Select(bool selected) override;
    engine::Button* GetClickButton() override { return btn.Get(); }

    void OnDropMaskClick();
    void OnDropPotionClick();

    void Created() override;

private:
    void ShowByData();
    void RefreshKey();
    engine::Task<> CloseWithScreen();
    toolkit::HandleKeysConfigList* Keys() const;
    void GoTo(const engine::Object& element) const;

    std::shared_ptr<PotionItemData> _data;
    bool m_HasFocus = false;  // of keys and gamepads
};

/// Shows the hero's potions, one a place. `shown` gets what keys reach of them, once they are there.
void ShowPotions(toolkit::CommonItemList& list, bool isInShop,
                 std::function<void(toolkit::HandleKeysRow::Keys keys)> shown = nullptr);

}  // namespace battle
