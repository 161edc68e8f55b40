#pragma once

#include <functional>
#include <string>
#include <vector>

#include "boot/events/Listening.h"
#include "config/rows/ItemRows.h"
#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"
#include "ui/toolkit/lists/ItemGenerator.h"

namespace battle {

/// The bar across the top of every screen of a run: hit points, gold, diamonds, relics, potions, and the buttons for
/// speed, deck, map and settings. Its layout is RunBar, and a form has it so:
///
///     <use src="RunBar" name="TitleBar"/>                     in its layout, after all that it shall cover
///     engine::Ref<battle::TitleBar> m_TitleBar;               in its class, and in its FormPart
///     m_TitleBar->Init(false, true);                          when it opens: no duel, with the map
///
/// From then on it follows the run by itself. Keys reach all of it when the form's `pages` name `TitleBar*`.
class TitleBar : public engine::Component {
public:
    using Keys = toolkit::HandleKeysRow::Keys;

    /// What keys reach of the potions, or of the relics, whenever these have been shown anew.
    std::function<void(Keys keys)> CustomRowAction, OnRemainListRowAction;

    /// In a duel it offers the speed, and the duel's form shows the potions itself.
    void Init(bool isInBattle, bool isShowMap);
    void Refresh();
    void UpdatePotions();

    // Where in the world things fly that the hero gains
    engine::Vector2 GetCardDeckPos() const;
    engine::Vector2 GetRemainsFirstEmptySlotPos() const;
    engine::Vector2 GetPotionPos() const;
    engine::Vector2 GetRemainsItemSize() const;

    // The layout's fields
    std::vector<std::string> BattleSpeedSprites;
    engine::Ref<engine::Label> TxtM_Health, TxtM_Gold, TxtM_Diamond, TxtM_World, TxtM_Cup, TxtM_BattleCardNum;
    engine::Ref<engine::Object> HealthTransform, GoldTransform, DiamondTransform;
    engine::Ref<engine::Object> Trans_BattleSpeed, Trans_World, Trans_Cup, Flag, Relics;
    engine::Ref<engine::Button> Btn_Setting, Btn_Lose, Btn_ShowAllCard, Btn_RouteMap, Btn_BattleSpeed;
    engine::Ref<toolkit::ItemGenerator> RemainsItemGenerator;
    engine::Ref<toolkit::CommonItemList> PotionItemList;

    void Btn_SettingEvent();
    void Btn_ShowAllCardEvent();
    void Btn_RouteMapEvent();
    void OnClickBattleSpeedChange();

    void Created() override;
    void Enabled() override { Listen({true}); }
    void Disabled() override;

private:
    void Listen(boot::Listening to);
    void UpdateResource();
    void UpdateDiamondResource();
    void UpdateRoleHp(const engine::Value& sender);
    void InitRemains();
    void RefreshCardNum();
    void OnPlayerCycleStart();
    void OnGameBattleStartCreateMonster();
    void ShowSpeed();
    engine::Task<> ShowRemains();
    engine::Task<> SetUpRemainsFunc(engine::Ref<engine::Object> item, int index);

    bool IsInBattle = false, IsShowMap = false;
    std::vector<const config::Remains_Config*> hasRemainsConfigs, m_Shown;
};

}  // namespace battle
