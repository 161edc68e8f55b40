/*
 * Draws a soldier's badges and his row of buffs from what he exports at the moment of the call.
 * Show writes numbers, icons and the health bar, then ends in ShowColors, which tints the numbers
 * against the creature's own values. Two opacities work separately: Hide and Show switch
 * AlphaGroup, while Appear and Disappear fade the owner's group together with the shield.
 * BuffItemsOf gathers buffs into one entry per kind, and BuffItem displays such an entry.
 */
#include "game/battle/soldiers/SoldierPanel.h"

#include <algorithm>

#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Pointers.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/buff/BuffManager.h"
#include "game/util/HoverTips.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using engine::Color;
using engine::Tween;

namespace {

/// Red and green as they can be read on a badge: the heart is dark, all others are light.
struct Inks {
    Color less, more;
    // With an own value of 5, a 3 gets less, an 8 gets more, and a 5 keeps the plain colour.
    Color Compared(int number, int own, const Color& plain) const {
        return number < own ? less : number > own ? more : plain;
    }
};
constexpr Inks OnDark{Color::Hex(0xFFB08F), Color::Hex(0xC6F08E)}, OnLight{Color::Hex(0xB92F2A), Color::Hex(0x3F7A1E)};

struct BuffItemData : engine::Shared {
    explicit BuffItemData(std::shared_ptr<BuffBase> buff) : Buff(std::move(buff)) {}
    std::shared_ptr<BuffBase> Buff;
    int Count = 1;
};

}  // namespace

// Text that already matches is left alone, so an unchanged number doesn't jump. After Show has put
// a question mark there, the number counts as changed.
void SoldierPanel::Write(Number& label, int number, engine::Object& jumps, bool pulses) {
    const std::string text = std::to_string(number);
    if (label->Text() == text) return;
    if (pulses) {
        Tween::CompleteAll(jumps);
        // The callback runs after this call has returned, when the object may be gone, hence the
        // reference and its check.
        const engine::Ref<engine::Object> object(&jumps);
        Tween::Scale(jumps, 2.5f, 0.18f).Ease(engine::Ease::OutBack).ForShow().OnEnd([object] {
            if (object) Tween::Scale(object, 1, 0.18f).ForShow();
        });
    }
    label->SetText(text);
}

void SoldierPanel::Show(const Soldier& soldier, bool isHidden, bool pulses) {
    // Read once, before anything is changed: a later Show would find swapped places and tinted
    // colours and take them for the originals.
    if (!m_IsBound) {
        m_OwnHP = HP->Position().x, m_OwnAttack = Attack->Position().x;
        m_PlainHP = TxtM_HP->color, m_PlainAttack = TxtM_Attack->color, m_PlainCombo = TxtM_Combo->color;
        m_IsBound = true;
    }
    // The entity of the player's side is mirrored; the panel isn't, but its badges change places.
    const bool isPlayer = soldier.CampType() == CampType::Player;
    const auto moveTo = [](Element& element, float x) {
        element->SetPosition({x, element->Position().y, element->Position().z});
    };
    // If HP was bound at x 10 and Attack at 50, an enemy's HP stands at 50 and his Attack at 10.
    moveTo(HP, isPlayer ? m_OwnHP : m_OwnAttack);
    moveTo(Attack, isPlayer ? m_OwnAttack : m_OwnHP);

    Write(TxtM_HP, std::max(soldier.ExportHp(), 0), TxtM_HP->Owner(), pulses);
    Write(TxtM_Attack, soldier.ExportAttack(), TxtM_Attack->Owner(), pulses);
    // A combo of 1 reads 2; at 0 the badge is switched off below.
    Write(TxtM_Combo, soldier.ExportHitCombo() + 1, *AttackComb, pulses);
    Write(TxtM_ReduceDamage, soldier.ExportDamageReduce(), *ReduceDamage, pulses);
    // Must follow the calls of Write, which put the real numbers into the labels.
    if (isHidden) {
        TxtM_HP->SetText("?");
        TxtM_Attack->SetText("?");
    }
    ReduceDamage->SetActive(!isHidden && soldier.ExportDamageReduce() != 0);
    AttackComb->SetActive(!isHidden && soldier.ExportHitCombo() > 0);
    buff_holyshield->Owner().SetActive(soldier.ExportHolyShield());
    namespace words = runtime::BusinessConstants::SpriteNames;
    const std::string attackIcon = soldier.ExportAttackFirst() ? words::FirstAttackIcon : words::NormalAttackIcon;
    if (attackIcon != m_AttackIcon) UtilExtensionsSetSprite::SetSpriteByPrefix(*AttackIcon, attackIcon);
    m_AttackIcon = attackIcon;

    // At least 1, so that the division never meets a zero. 3 of 4 gives 0.75, and 7 of 5 is
    // clamped to 1.
    const int most = std::max(soldier.ExportMaxHp(), 1);
    const float share = std::clamp(static_cast<float>(soldier.ExportHp()) / static_cast<float>(most), 0.0f, 1.0f);
    // A fill still running is brought to its end first, so that the comparison below sees its
    // target and not a value halfway.
    m_HPMoves.Complete();
    if (isHidden) {
        HPIcon->amount = 1;
    } else if (share != HPIcon->amount) {
        const auto fill = [icon = HPIcon](float now) { icon->amount = now; };
        m_HPMoves = Tween::Value(HPIcon, HPIcon->amount, share, 0.1f, fill).ForShow();
    }
    AlphaGroup->opacity = 1;
    ShowColors(soldier);
}

// Relies on the plain colours that Show binds. For a card lying face down the numbers stay plain,
// since a tint would tell whether the hidden value is raised or lowered.
void SoldierPanel::ShowColors(const Soldier& soldier) {
    const SoldiersData& data = *soldier.Data();
    if (data.Poker->IsBack) {
        TxtM_HP->color = m_PlainHP;
        TxtM_Attack->color = m_PlainAttack;
        return;
    }
    TxtM_HP->color = OnDark.Compared(soldier.ExportHp(), data.BasicHealth(), m_PlainHP);
    TxtM_Attack->color = OnLight.Compared(soldier.ExportAttack(), data.BasicAttack(), m_PlainAttack);
    TxtM_ReduceDamage->color = soldier.ExportDamageReduce() < 0 ? OnLight.less : OnLight.more;
    TxtM_Combo->color = OnLight.Compared(soldier.ExportHitCombo(), data.MonsterDataConfig().HitCombo, m_PlainCombo);
}

void SoldierPanel::ShowBuffs(const ObserverRef& who) {
    Buff_Container->ApplyData(BuffItemsOf(who), -1);
}

// Hides through AlphaGroup and leaves the owner's group opaque, so the next Show is enough to
// bring the panel back, without Appear.
void SoldierPanel::Hide() {
    Buff_Container->ApplyData({}, -1);
    AlphaGroup->opacity = 0;
    buff_holyshield->Owner().SetActive(false);
    m_Fades.Kill();
    Fade(1);
}

void SoldierPanel::Fade(float opacity) {
    Owner().Get<engine::CanvasGroup>()->opacity = buff_holyshield->opacity = opacity;
}

// Starts from 1 - opacity, so it suits the targets 0 and 1. While the screen isn't seen, the
// result is set at once.
void SoldierPanel::FadeTo(float opacity, float seconds, float after) {
    m_Fades.Kill();
    if (!engine::Screen::IsSeen()) return Fade(opacity);
    m_Fades = Tween::Value(this, 1 - opacity, opacity, seconds, [this](float now) { Fade(now); });
    m_Fades.Delay(after);
    // The tween first waits for its delay; without this line the panel would keep its old opacity
    // until then, for Appear 0.45 seconds.
    Fade(1 - opacity);
}

void SoldierPanel::Appear() {
    FadeTo(1, 0.15f, 0.45f);
}

void SoldierPanel::Disappear() {
    FadeTo(0, 0.15f, 0);
}

// Buffs with the ids 7, 9, 7 give two entries: 7 with a Count of 2, then 9 with 1. An entry keeps
// the first buff of its kind.
std::vector<toolkit::CommonItemDataPtr> BuffItemsOf(const ObserverRef& who) {
    std::vector<std::shared_ptr<BuffItemData>> kinds;
    for (const auto& buff : runtime::CustomGameEntry::Get<BuffManager>().FindAllBuff(who)) {
        if (buff->BuffDataConfig().IsShowIcon != 1) continue;
        const auto same =
            std::ranges::find(kinds, buff->BuffId(), [](const auto& kind) { return kind->Buff->BuffId(); });
        if (same != kinds.end()) {
            ++(*same)->Count;
        } else {
            kinds.push_back(std::make_shared<BuffItemData>(buff));
        }
    }
    std::vector<toolkit::CommonItemDataPtr> items;
    for (const auto& kind : kinds) items.push_back(toolkit::CommonItemData::Create(kind));
    return items;
}

void BuffItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    // Must come before _itemData is read; the parameter has been moved from afterwards.
    CommonItem::BindData(currentIndex, std::move(itemData));
    const auto data = _itemData ? _itemData->GetData<BuffItemData>() : nullptr;
    if (!data) return;
    const config::BuffData_Config& row = data->Buff->BuffDataConfig();
    UtilExtensionsSetSprite::SetSpriteByPrefix(*Icon, row.Icon);
    // For buffs that add up, the level is the number; others use the Count from BuffItemsOf. A 3
    // reads x3, and a 1 leaves the text empty.
    const int count = row.StackType == config::StackType::Add ? data->Buff->CurrentLevel() : data->Count;
    m_TextCount->SetText(count > 1 ? "x" + std::to_string(count) : "");
    Util::CreateHoverByHoverType(row.Id, Util::HoverType::Buff, &Owner());
}

bool BuffItem::Accepts(engine::Vector2, engine::Vector2 local) const {
    if (!engine::Get<engine::Pointers>().IsByFinger())
        return Owner().Get<engine::RectTransform>()->Local().Contains(local);
    // With the finger at 30 and a neighbour at 50, both measured from this item, the neighbour is
    // only 20 away, so this one refuses. The item itself is among the children, but at a way of 0
    // it is never strictly nearer. Height doesn't count.
    return std::ranges::none_of(Owner().Parent()->Children(), [&](const auto& other) {
        const float way = other->Position().x - Owner().Position().x;
        return other->IsActive() && std::abs(local.x - way) < std::abs(local.x);
    });
}

// A friend of the panel, because the fields named here are private; those of BuffItem are public
// and need no such struct.
struct SoldierPanelPart {
    static inline const engine::Part<SoldierPanel> Known{
        "SoldierPanel", [](auto& part) {
            using Panel = SoldierPanel;
            part("AlphaGroup", &Panel::AlphaGroup)("HP", &Panel::HP)("Attack", &Panel::Attack);
            part("ReduceDamage", &Panel::ReduceDamage)("AttackComb", &Panel::AttackComb);
            part("buff_holyshield", &Panel::buff_holyshield)("TxtM_HP", &Panel::TxtM_HP);
            part("TxtM_Attack", &Panel::TxtM_Attack)("TxtM_ReduceDamage", &Panel::TxtM_ReduceDamage);
            part("TxtM_Combo", &Panel::TxtM_Combo)("HPIcon", &Panel::HPIcon)("AttackIcon", &Panel::AttackIcon);
            part("Buff_Container", &Panel::Buff_Container);
        }};
};

static const engine::Part<BuffItem> KnownItem("BuffItem", [](auto& part) {
    part("Icon", &BuffItem::Icon)("m_TextCount", &BuffItem::m_TextCount);
});

}  // namespace game
