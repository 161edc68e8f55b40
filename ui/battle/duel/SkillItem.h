#pragma once

#include <memory>

#include "boot/events/Listening.h"
#include "boot/forms/UIButtonSuper.h"
#include "config/rows/SkillRows.h"
#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/base/CampType.h"

namespace game {
class SkillBase;
class SkillExcuteDoneEventArgs;
class SkillStartExcuteEventArgs;
}  // namespace game

namespace battle {

/// What a hero or an enemy can do, with its price and its tip. In a duel it also shows its cool-down, flashes when it
/// acts by itself, and a click uses it, if it is the player's and can be used.
///
///     <use src="SkillItem" name="SkillItem1"/>                 in a layout
///     item.SetSkillItem(game::CampType::Player, row);          whose ability it is
class SkillItem : public engine::Component {
public:
    /// Null before `SetSkillItem`.
    const config::Skill_Config* SkillConfig = nullptr;
    game::CampType CampType{};

    engine::Ref<boot::UIButtonSuper> Button;
    engine::Ref<engine::Picture> Icon, IconEffect, CoolDownImage, CostIcon;
    engine::Ref<engine::Object> CoolDownTransform, CostBadge, CostGoShadow, Glow;
    engine::Ref<engine::Label> CostText;

    virtual void SetSkillItem(game::CampType campType, const config::Skill_Config& skillConfig);
    /// What acts by itself can't be barred.
    void BtnInteractive(bool isInteractive) { Button->interactable = isInteractive || !IsUsed(); }
    void RefreshCoolDown();
    void ShowSkillEffect();
    /// Lights up if it can be used now to bring down a hand that has too many points.
    void ShowWhetherItSaves(bool isSpilled) const;

    /// What the layout sets, of derived classes too.
    static void Describe(auto& part) {
        part("Button", &SkillItem::Button)("Icon", &SkillItem::Icon)("IconEffect", &SkillItem::IconEffect);
        part("CoolDownTransform", &SkillItem::CoolDownTransform)("CoolDownImage", &SkillItem::CoolDownImage);
        part("CostGoShadow", &SkillItem::CostGoShadow)("CostBadge", &SkillItem::CostBadge);
        part("CostIcon", &SkillItem::CostIcon)("CostText", &SkillItem::CostText);
        part("Glow", &SkillItem::Glow).Optional();
    }

    void Created() override;
    void Enabled() override { Listen({true}); }
    void Disabled() override { Listen({false}); }

protected:
    virtual void OnSkillBtnClick();
    virtual void Listen(boot::Listening to);
    /// As it is in the running duel; null when its owner hasn't come yet.
    game::SkillBase* CommonSkillBase() const;
    bool IsCoolDownOver() const;

private:
    /// The player uses it, by a click.
    bool IsUsed() const;
    void OnSkillStartExecute(const engine::Value& sender,
                             const std::shared_ptr<game::SkillStartExcuteEventArgs>& event);
    void OnSkillExecuteDone(const engine::Value& sender, const std::shared_ptr<game::SkillExcuteDoneEventArgs>& event);
    void ShowWhetherItCanBePaid();

    engine::Color _costTextInitColor;
};

}  // namespace battle
