#pragma once

#include <string>

#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/base/Observer.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace game {

class Soldier;

/// The numbers below a soldier's feet, and the buffs that he carries. It shows what `Show` finds, and nothing before.
class SoldierPanel : public engine::Component {
public:
    /// Hidden: he stands for a card that lies face down. With `pulses`, numbers that have changed jump.
    void Show(const Soldier& soldier, bool isHidden, bool pulses);
    /// Green what is more than his creature has of its own, red what is less.
    void ShowColors(const Soldier& soldier);
    void ShowBuffs(const ObserverRef& who);
    void Hide();
    /// They come when he nearly stands there, and go before he does.
    void Appear();
    void Disappear();
    /// Where numbers rise of what befalls him.
    engine::Vector3 NumberPlace() const { return TxtM_HP->Owner().WorldPosition(); }

private:
    friend struct SoldierPanelPart;

    using Element = engine::Ref<engine::Object>;
    using Number = engine::Ref<engine::RichLabel>;

    void Fade(float opacity);
    void FadeTo(float opacity, float seconds, float after);
    void Write(Number& label, int number, engine::Object& jumps, bool pulses);

    engine::Ref<engine::CanvasGroup> AlphaGroup, buff_holyshield;  // the latter hangs on the soldier himself
    Element HP, Attack, ReduceDamage, AttackComb;
    Number TxtM_HP, TxtM_Attack, TxtM_ReduceDamage, TxtM_Combo;
    engine::Ref<engine::Picture> HPIcon, AttackIcon;
    engine::Ref<toolkit::CommonItemList> Buff_Container;

    float m_OwnHP = 0, m_OwnAttack = 0;  // their places for the player's side
    engine::Color m_PlainHP, m_PlainAttack, m_PlainCombo;
    bool m_IsBound = false;
    std::string m_AttackIcon;  // what it shows
    engine::Tween m_HPMoves, m_Fades;
};

/// One buff in such a row, and in that of a hero: the first of its kind, and how many there are. It is much smaller
/// than a finger, which reads the nearest one.
class BuffItem : public toolkit::CommonItem, public engine::PointerFilter {
public:
    using CommonItem::BindData;
    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    bool Accepts(engine::Vector2 screen, engine::Vector2 local) const override;

    engine::Ref<engine::Picture> Icon;
    engine::Ref<engine::RichLabel> m_TextCount;
};

/// What such a row shows of somebody: one entry a kind of buff, in the order in which they came.
std::vector<toolkit::CommonItemDataPtr> BuffItemsOf(const ObserverRef& who);

}  // namespace game
