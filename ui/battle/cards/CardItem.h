#pragma once

#include <memory>

#include "engine/core/Flow.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Triangle.h"
#include "game/duel/cards/Poker.h"
#include "ui/battle/cards/SkillSlotComponent.h"

namespace battle {

/// The face of one card, wherever a card is seen. It measures 240 x 336; `scale` makes it larger or smaller:
///
///     <widget name="ShopCardItem" size="180,252">
///       <use src="CardItem" anchor="center" scale="0.75"/>
///     </widget>
///
/// In a list it is a field of the entry, which tells it its card:
///
///     class ShopCardItem : public toolkit::CommonItem { engine::Ref<battle::CardItem> CardItem; … };
///     part("CardItem", &ShopCardItem::CardItem);                                  // in the entry's `Part`
///     CardItem->Init(poker);                                                      // in its `BindData`
///
/// Where cards are large, `<set name="raceTextBgImg" active="true"/>` also tells the race in words.
///
/// It shows what the card is now, and goes on showing it: what changes is drawn a frame later.
class CardItem : public engine::Component {
public:
    /// A card without a row is logged and changes nothing.
    void Init(std::shared_ptr<game::Poker> poker);
    /// A card that nobody has, as it stands in the table.
    void Init(const config::CardData_Config& card);
    const std::shared_ptr<game::Poker>& Poker() const { return m_Poker; }
    /// Only the creature of a card, in any picture: a merged one as it was painted.
    static void ShowCreature(engine::Picture& picture, const game::Poker& card);

    /// Shows its face or its back.
    void TurnUp(bool isFaceUp);
    bool IsFaceUp() const { return m_IsFaceUp; }

    /// With `withAnim`, numbers that have changed pop.
    void Refresh(bool withAnim);
    /// A new number of points is there at once. Animated, the card jumps 200 ms later, which is waited for.
    engine::Task<> ChangeCardPoint(int newCardPoint, bool withAnim);

    // Short movements of the face. Those that give a task last as long as it does.
    void Idle();
    void Shine();
    void Hit();
    engine::Task<> Death();
    engine::Task<> ShinyMarine();
    /// Also of a card that lies face down. It stands still for as long again.
    engine::Task<> Glow();

    // For whoever fades it away, and wants it back
    void ResetAnimation();
    void PlayHideAnimation();

    engine::Ref<engine::Picture> icon, frontImage, backImage, pokerLevel, raceTextBgImg, raceIconBgImg, raceIconImg;
    engine::Ref<engine::Label> raceText, numberText, attackText, hpText, creatureText;
    /// Beside a number that was raised or lowered, which takes their colour.
    engine::Ref<engine::Triangle> numberUp, numberDown, attackUp, attackDown, hpUp, hpDown;
    engine::Ref<engine::Object> merged;
    engine::Ref<battle::SkillSlotComponent> SkillSlotComponent;
    /// On the face and on the back, of which one is seen.
    engine::Ref<engine::Animator> fontAnimator, backAnimator;
    // Marks that a layout may leave out
    engine::Ref<engine::Picture> attackIcon;
    engine::Ref<engine::Object> damageReduceObj, AttackCombo, HolySheid;
    engine::Ref<engine::Label> damageReduceText, CombText;

    void Created() override;

private:
    static engine::Task<> AsyncRefresh(engine::Ref<CardItem> view, bool withAnim);
    void CardChanged() { Refresh(true); }
    void KeepLook();
    void Draw(bool withAnim);
    void DrawCreature();

    std::shared_ptr<game::Poker> m_Poker;
    engine::Color numberTextInitColor, attackTextInitColor, hpTextInitColor;
    engine::Vector3 m_Scale;
    bool m_HasLook = false, m_IsFaceUp = true;
};

}  // namespace battle
