#pragma once

#include "ui/battle/duel/SkillItem.h"
#include "ui/toolkit/looks/SkillCardFlip3D.h"

namespace battle {

/// What a beaten boss taught: a card that lies on its face unless it may be used. Some are used while the player may
/// draw, others only before he has drawn; what its effects are says which.
class BossSkillItem : public SkillItem {
public:
    engine::Ref<engine::Picture> bossIconDiableImg;
    engine::Ref<toolkit::SkillCardFlip3D> skillFlip3D;

    void SetSkillItem(game::CampType campType, const config::Skill_Config& skillConfig) override;
    void ShowFlip(bool isFront) { isFront ? skillFlip3D->FlipToFront() : skillFlip3D->FlipToBack(); }

protected:
    void Listen(boot::Listening to) override;
    void OnSkillBtnClick() override;

private:
    void Refresh();
};

}  // namespace battle
