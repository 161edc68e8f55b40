#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Flow.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "game/data/records/ComposeRecords.h"
#include "game/flow/forms/UIComposeFormData.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/cards/CardItem.h"

namespace forms {

/// Two cards are pinned together, and one comes out. As soon as both are chosen, the creature that they make is seen:
/// it is this one that the player pays for. What it can do he learns afterwards.
///
/// Opened with `game::UIComposeFormData`. The two leave the deck, and the new card joins it, before the animation
/// begins: that only shows it.
class UIComposeForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_ComposeItem1, m_Btn_ComposeItem2, m_Btn_Tips, m_Btn_Back, m_Btn_Fusion;
    engine::Ref<engine::Label> m_TxtM_ComposeCount, HadDiamondText, CostDiamondText, Name;
    engine::Ref<battle::CardItem> cardItem1, cardItem2, cardItem3;
    engine::Ref<engine::CanvasGroup> canvas3Group;
    engine::Ref<engine::Object> blackHole, composeEffect, Made, Words, Invites1, Invites2, Inherited, Foreseen;
    engine::Ref<engine::RawPicture> composeImage;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;

    /// Offers the cards for a place, 0 or 1. After a fusion it begins anew.
    void OpenSelectForm(int slot);
    /// The cards in the two places, by their names in the deck.
    const std::array<std::string, 2>& Chosen() const { return selectedLocalizationIdList; }
    void Btn_FusionEvent();
    void Btn_TipsEvent();
    void Btn_BackEvent();

private:
    void SelectedListClear();
    void Refresh();
    void RefreshCost();
    void SpawnCard(const std::shared_ptr<game::Poker>& poker, battle::CardItem& view, engine::Object& place);
    void Choose(int slot, const game::Pokers& chosen);
    bool IsFull() const { return !selectedLocalizationIdList[0].empty() && !selectedLocalizationIdList[1].empty(); }

    engine::Task<> Compose();
    engine::Task<> Fuse();
    bool Buy();
    engine::Task<> ComposeAnim();
    engine::Task<> PlayComposeToast();

    std::shared_ptr<game::UIComposeFormData> _uiComposeFormData;
    std::array<std::string, 2> selectedLocalizationIdList;
    /// What they make.
    std::shared_ptr<const game::ComposePokerSerData> composePokerSerData;
    int _currentComposeCount = 0;
    bool _isNonvalidCompose = false;
    bool m_IsFusing = false;              ///< nothing else may be pressed
    std::shared_ptr<game::Poker> m_Made;  ///< the new card, as long as it is shown
    engine::Vector3 CardInitPos;
    engine::Color _initRemoveColor;
    std::optional<engine::Scope> m_Animation;
};

}  // namespace forms
