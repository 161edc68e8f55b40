#pragma once

#include <initializer_list>
#include <vector>

#include "boot/events/Listening.h"
#include "boot/forms/UIButtonSuper.h"
#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/battle/bar/TitleBar.h"
#include "ui/battle/duel/BossSkillItem.h"
#include "ui/battle/duel/DeckAnim.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"
#include "ui/toolkit/looks/FlyAnimComp.h"

namespace battle {

/// The player's half of the duel: what he draws, stands and palms with, his piles, abilities and potions. It only shows
/// what `PlayerControls` allows, and hands his choices to the duel.
///
/// The sleeve: a press on it puts Palm and Back in Draw's place. Two cards come out of it first, and he picks one.
class UIPlayerArea : public engine::Component {
public:
    using Button = engine::Ref<boot::UIButtonSuper>;
    using Element = engine::Ref<engine::Object>;

    /// Once for each duel, before the heroes come: his cards lie in their piles then.
    void Init();

    // The panels of the table; the first two end when they stand.
    engine::Task<> ShowDeckAnim();
    engine::Task<> HideDeckAnim();
    void SetHidePoint();
    /// Only the table, without what belongs on it.
    void RaiseTable();

    /// Palm and Back give way to Draw, or the other way round.
    void SetHitAndPalmingBtnState(bool isHitEnable);
    void OnPalmingPileBtnClick();
    /// The sleeve, if it lies there, below what got the press: its card, one that was dropped on it, or an open pile.
    static void PressSleeve(engine::Vector2 place);
    /// Card backs fly from the discard pile to the draw pile.
    engine::Task<> PlayerShuffleAnim();
    /// Where the next boss's skill goes.
    BossSkillItem* GetBossSkillItem() const;

    // The layout's fields
    std::vector<engine::Ref<DeckAnim>> deckAnim;
    Element handTf, handInPoint, handOutPoint, DrawPile, RemovePile, DrawBtnEffectGo, StartBtnEffectGo, tipPoint,
        palmingCardDeck;
    float handMoveDuration = 0.5f;
    Button standBtn, hitBtn, darwPileBtn, dropPileBtn, removePileBtn, addCardBtn, PalmingPileBtn, palmingBtn,
        palmingHideBtn, shuffleBtn, StatisticsBtn;
    engine::Ref<engine::Label> drawText, discardText, removeText, palmingLeftCountText;
    std::vector<engine::Ref<engine::Picture>> darwPileBtnImage;
    engine::Ref<SkillItem> skillItem1, skillItem2;
    engine::Ref<BossSkillItem> bossSkillItem1, bossSkillItem2;
    engine::Ref<toolkit::CommonItemList> PotionItemList;
    engine::Ref<toolkit::FlyAnimComp> flyAnimComp;

    void Created() override;
    void Enabled() override;
    void Step() override;
    void Disabled() override { Listen({false}); }

private:
    void Listen(boot::Listening to);
    void RefreshUI();
    void RefreshControls();
    void RefreshEffectBtns();
    toolkit::HandleKeysConfigList& Keys() const;
    /// Keys begin with that from now on, and the focus goes there if it stands on one of those.
    void LeadOn(std::initializer_list<Button> from, const Button& to);
    void GoTo(const engine::Button& button);
    void RefreshSkills();
    void OnRefreshBossSkills();
    void RefreshPotions();

    void OnStandBtnClick();
    void OnHitBtnClick();
    void OnPalmingBtnClick();
    void OnPalmingHideBtnClick();
    void OnStatisticsBtnClick();
    engine::Task<> OpenStatistics();
    void SlideHand(const Element& to);
    void OnControlsChanged();
    void LetHimSeeHisPoints();
    void OnPlayerCycleStart();
    void ReachUpSleeve();
    bool HasPicked() const;

    bool _palmingPileNotShow = false;  ///< Palm and Back stand in Draw's place
    bool m_IsEarly = false;            ///< the sleeve was last pressed while cards flew
    bool m_BringsNews = false;         ///< his next turn does: new cards
    bool m_IsSafe = false;             ///< no card can be too much
    bool m_HasPalmed = false;          ///< Draw has come where Palm lay
};

}  // namespace battle
