#include "ui/battle/skills/BossSkillItem.h"

#include <algorithm>

#include "config/ConfigComponent.h"
#include "config/tables/RuleTables.h"
#include "engine/ui/Parts.h"
#include "game/duel/GameLogic.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"

namespace battle {

using config::EffectType;
using engine::On;
using game::GameLogic;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;

static const engine::Part<BossSkillItem> Known("BossSkillItem", [](auto& part) {
    SkillItem::Describe(part);
    part("bossIconDiableImg", &BossSkillItem::bossIconDiableImg)("skillFlip3D", &BossSkillItem::skillFlip3D);
});

namespace {

/// Of several kinds the last one here decides.
constexpr EffectType Kinds[] = {EffectType::Bet, EffectType::SuperBet, EffectType::PalmN, EffectType::AddPoint,
                                EffectType::Compare};

std::optional<EffectType> KindOf(const config::Skill_Config& skill) {
    std::optional<EffectType> last;
    for (const EffectType kind : Kinds) {
        const auto isIt = [kind](int id) {
            const auto* effect = runtime::GameEntry::Config().Tables->TbEffects->GetOrDefault(id);
            return effect && effect->EffectType == kind;
        };
        if (std::ranges::any_of(skill.Effects, isIt)) last = kind;
    }
    return last;
}

}  // namespace

void BossSkillItem::Listen(Listening to) {
    SkillItem::Listen(to);
    to(AZorvEventName::EVENT_ON_EFFECTS_BET, On<&BossSkillItem::Refresh>(this));
    to(AZorvEventName::EVENT_ON_PLAYER_ARAE_INTERACTIVE_CHANGE, On<&BossSkillItem::Refresh>(this));
}

void BossSkillItem::SetSkillItem(game::CampType campType, const config::Skill_Config& skillConfig) {
    SkillItem::SetSkillItem(campType, skillConfig);
    Button->moves = true;
    for (const auto& picture : {bossIconDiableImg, CoolDownImage}) {
        game::UtilExtensionsSetSprite::SetSpriteByPrefix(*picture, skillConfig.Img);
    }
    _effectType = KindOf(skillConfig);
    _IsClicked = false;
    skillFlip3D->SetToBack();
}

void BossSkillItem::Refresh() {
    const GameLogic& duel = CustomGameEntry::Get<GameLogic>();
    const game::GameInningData& words = duel.GameInningData;
    if (!SkillConfig) return;
    if (words.curCampType() != game::CampType::Player || words.IsDealNCardStarting) _IsClicked = false;
    const bool isBet = _effectType == EffectType::Bet || _effectType == EffectType::SuperBet;
    const bool isForDrawing = _effectType == EffectType::AddPoint || _effectType == EffectType::Compare;
    const bool isReady = !_IsClicked && IsCoolDownOver();
    const bool isOpen = (isBet && duel.Controls.CanBet()) || (isForDrawing && duel.Controls.IsInteractive());
    BtnInteractive(isReady && isOpen);
    // While others have their turn it keeps its face.
    if (isReady && isOpen) ShowFlip(true);
    if (!isReady || (isBet && words.IsFirstDraw)) ShowFlip(false);
}

void BossSkillItem::OnSkillBtnClick() {
    if (!Button->interactable) return;
    _IsClicked = true;
    SkillItem::OnSkillBtnClick();
}

}  // namespace battle
