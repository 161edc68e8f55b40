#pragma once

#include "config/rows/HeroRows.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/bar/RemainsItem.h"
#include "ui/forms/duels/CupProgress.h"
#include "ui/forms/road/HeroShow.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// What a `PvpSkinItem` shows.
struct PvpSkinItemData : engine::Shared {
    const config::IHeroConfig* HeroDataConfig;
    bool IsUnlock;  ///< the player's rank is high enough

    PvpSkinItemData(const config::IHeroConfig& hero, int currentLevel)
        : HeroDataConfig(&hero), IsUnlock(currentLevel >= hero.UnlockPvpLevel) {}
};

/// One hero of the duels with other players.
class PvpSkinItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Picture> m_Img_Icon;
    engine::Ref<engine::Object> m_SelectGo, m_LockGo;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    void Select(bool selected) override;
};

/// Who goes on stage in the duels, what he brings along, and the player's rank.
class UIPvpSkinSelectForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Label> m_TxtM_HeroName, m_TxtM_UnlockTip, m_GoldTmp, m_DiamondTmp, m_HpTmp, m_DesTmp;
    engine::Ref<engine::Button> m_Btn_Back, m_Btn_Start;
    engine::Ref<toolkit::CommonItemList> m_ItemList;
    engine::Ref<HeroShow> m_HeroShowComp;
    engine::Ref<CupProgress> m_CupProgress;
    engine::Ref<engine::Object> GoldTransform, DiamondTransform, m_InitCardList;
    std::shared_ptr<engine::Template> m_InitCardPrefab;
    engine::Ref<battle::RemainsItem> m_RemainsItem;
    engine::Ref<engine::CanvasGroup> m_MaskGo;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

private:
    void Refresh();
    void OnSelectSkin(int index, const PvpSkinItemData& skin);
    void ShowLuggage(const config::IHeroConfig& hero);
    void Btn_BackEvent();
    void Btn_StartEvent();
    engine::Task<> FadeClose();

    const config::IHeroConfig* m_Chosen = nullptr;
    int _selectIndex = 0;
};

}  // namespace forms
