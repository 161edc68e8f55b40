#include "ui/battle/duel/SkillItem.h"

#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/skills/SkillManager.h"
#include "game/util/HoverTips.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/looks/Flash.h"
#include "ui/toolkit/tips/HoverTipTrigger.h"

namespace battle {

using boot::Listening;
using config::ResourceType;
using config::SkillType;
using engine::On;
using game::UtilExtensionsSetSprite;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;

static const engine::Part<SkillItem> Known("SkillItem", [](auto& part) { SkillItem::Describe(part); });

namespace {

/// What the hero has of that.
int Purse(ResourceType resource) {
    const game::BattleRoleData& hero = game::Hero();
    switch (resource) {
        case ResourceType::Diamond:
            return hero.Diamond;
        case ResourceType::HP:
            return game::Heroes().GetRoleCurHpByCampType(game::CampType::Player);
        default:
            return hero.Gold;
    }
}

const char* PictureOf(ResourceType resource) {
    if (resource == ResourceType::Diamond) return "icon.gem";
    return resource == ResourceType::HP ? "icon.heart" : "icon.coin";
}

}  // namespace

void SkillItem::Created() {
    _costTextInitColor = CostText->color;
    Button->Clicked.Add(On(this, [this] { OnSkillBtnClick(); }));
}

void SkillItem::Listen(Listening to) {
    to.Event<game::SkillStartExcuteEventArgs>(On<&SkillItem::OnSkillStartExecute>(this));
    to.Event<game::SkillExcuteDoneEventArgs>(On<&SkillItem::OnSkillExecuteDone>(this));
    to(AZorvEventName::EVENT_ON_CYCLE_OVER, On<&SkillItem::RefreshCoolDown>(this));
    to(AZorvEventName::EVENT_ON_ROLE_GOLD_CHANGE, On<&SkillItem::ShowWhetherItCanBePaid>(this));
    to(AZorvEventName::EVENT_ON_ROLE_DIAMOND_CHANGE, On<&SkillItem::ShowWhetherItCanBePaid>(this));
    to(AZorvEventName::EVENT_ON_ROLE_HP_CHANGE, On<&SkillItem::ShowWhetherItCanBePaid>(this));
}

void SkillItem::SetSkillItem(game::CampType campType, const config::Skill_Config& skillConfig) {
    CampType = campType;
    SkillConfig = &skillConfig;
    for (const auto& picture : {Icon, IconEffect}) {
        UtilExtensionsSetSprite::SetSpriteByPrefix(*picture, skillConfig.Img);
    }
    IconEffect->Owner().SetActive(false);
    Button->moves = IsUsed();
    Owner().GetInChildren<toolkit::HandleKey>(true)->IsOnlyShow = !IsUsed();
    game::Util::CreateHoverByHoverType(skillConfig.Id, game::Util::HoverType::SKill, &Owner());
    for (const auto& part : {CostBadge, CostGoShadow}) part->SetActive(skillConfig.CostAmount > 0);
    CostText->SetText(std::to_string(skillConfig.CostAmount));
    CostIcon->Show(PictureOf(skillConfig.CostType));
    ShowWhetherItCanBePaid();
    RefreshCoolDown();
}

bool SkillItem::IsUsed() const {
    const SkillType type = SkillConfig ? SkillConfig->SkillTypeEnums : SkillType::None;
    return CampType == game::CampType::Player &&
           (type == SkillType::RoleActiveSkill || type == SkillType::BossActiveSkill);
}

void SkillItem::ShowWhetherItCanBePaid() {
    if (!SkillConfig) return;
    const bool isTooDear = CampType == game::CampType::Player && Purse(SkillConfig->CostType) < SkillConfig->CostAmount;
    CostText->color = isTooDear ? engine::Color{1, 0, 0, 1} : _costTextInitColor;
}

game::SkillBase* SkillItem::CommonSkillBase() const {
    const game::Character* owner = game::Heroes().GetPlayerRole(CampType);
    if (!owner || !SkillConfig) return nullptr;
    return CustomGameEntry::Get<game::SkillManager>().SkillObserverHasSkill(owner, SkillConfig->Id).get();
}

bool SkillItem::IsCoolDownOver() const {
    const game::SkillBase* skill = CommonSkillBase();
    return !skill || skill->SkillCoolDownIsOver();
}

void SkillItem::RefreshCoolDown() {
    const bool isCooling = !IsCoolDownOver();
    CoolDownTransform->SetActive(isCooling);
    CoolDownImage->amount = 0;
    if (!isCooling) return;
    const game::SkillBase& skill = *CommonSkillBase();
    CoolDownImage->amount =
        1 - static_cast<float>(skill.SkillCurrentCoolDownAmount()) / static_cast<float>(skill.CoolDownAmount());
}

void SkillItem::ShowWhetherItSaves(bool isSpilled) const {
    const game::SkillBase* skill = isSpilled ? CommonSkillBase() : nullptr;
    Glow->SetActive(skill && game::Duel().Controls.CanSaveBy(*skill));
}

void SkillItem::ShowSkillEffect() {
    toolkit::Flash(*IconEffect);
}

void SkillItem::OnSkillStartExecute(const engine::Value&,
                                    const std::shared_ptr<game::SkillStartExcuteEventArgs>& event) {
    if (!SkillConfig || event->Skill->SkillOwnerCamp() != CampType || event->Skill->SkillId() != SkillConfig->Id)
        return;
    const SkillType type = event->Skill->SkillType();
    if (type == SkillType::RolePassiveSkill || type == SkillType::RemainsPassiveSkill) ShowSkillEffect();
    if (CampType == game::CampType::Player || type != SkillType::BossActiveSkill) return;
    // Another player's trick may change the hand of this one, who hasn't pressed anything.
    constexpr int Read = 5000;  // milliseconds
    const engine::Scope::Use inside(WhileAwake());
    Detach(Owner().GetInChildren<toolkit::HoverTipTrigger>(true)->Tell(Read));
}

void SkillItem::OnSkillExecuteDone(const engine::Value&, const std::shared_ptr<game::SkillExcuteDoneEventArgs>& event) {
    if (SkillConfig && event->Skill->SkillOwnerCamp() == CampType) RefreshCoolDown();
}

void SkillItem::OnSkillBtnClick() {
    if (!IsUsed()) return;
    // After a choice the focus is back where it was.
    auto* keys = Owner().GetInParents<toolkit::HandleKeysConfigList>();
    if (keys && keys->HasHandleKey()) keys->BeginWith(&keys->GetCurSelect()->Owner());
    Detach(game::Duel().Controls.UseSkill(SkillConfig->Id));
}

}  // namespace battle
