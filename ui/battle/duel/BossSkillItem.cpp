#include "ui/battle/duel/BossSkillItem.h"

#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/duel/GameLogic.h"
#include "game/duel/skills/SkillBase.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/constants/EventNames.h"

namespace battle {

using boot::Listening;
using engine::On;
using runtime::AZorvEventName;

static const engine::Part<BossSkillItem> Known("BossSkillItem", [](auto& part) {
    SkillItem::Describe(part);
    part("bossIconDiableImg", &BossSkillItem::bossIconDiableImg)("skillFlip3D", &BossSkillItem::skillFlip3D);
});

void BossSkillItem::Listen(Listening to) {
    SkillItem::Listen(to);
    to(AZorvEventName::EVENT_ON_EFFECTS_BET, On<&BossSkillItem::Refresh>(this));
    to(AZorvEventName::EVENT_ON_PLAYER_ARAE_INTERACTIVE_CHANGE, On<&BossSkillItem::Refresh>(this));
}

void BossSkillItem::SetSkillItem(game::CampType campType, const config::Skill_Config& skillConfig) {
    SkillItem::SetSkillItem(campType, skillConfig);
    for (const auto& picture : {bossIconDiableImg, CoolDownImage}) {
        game::UtilExtensionsSetSprite::SetSpriteByPrefix(*picture, skillConfig.Img);
    }
    skillFlip3D->SetToBack();
}

void BossSkillItem::Refresh() {
    const game::PlayerControls& controls = game::Duel().Controls;
    const game::SkillBase* skill = CommonSkillBase();
    const bool canUse = skill && controls.CanUse(*skill);
    BtnInteractive(canUse);
    const bool isSpilled = controls.IsInteractive() && controls.HitBtnNoninteractive();
    Glow->SetActive(skill && (isSpilled ? controls.CanSaveBy(*skill) : controls.IsReady(*skill)));
    // While others have their turn it keeps its face.
    if (canUse || controls.IsInteractive()) ShowFlip(canUse);
}

void BossSkillItem::OnSkillBtnClick() {
    ShowFlip(false);
    SkillItem::OnSkillBtnClick();
}

}  // namespace battle
