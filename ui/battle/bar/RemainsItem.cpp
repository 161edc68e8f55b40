#include "ui/battle/bar/RemainsItem.h"

#include <algorithm>

#include "engine/ui/Parts.h"
#include "game/battle/effects/UIEffectManager.h"
#include "game/buff/BuffBase.h"
#include "game/duel/skills/SkillBase.h"
#include "game/util/HoverTips.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"
#include "ui/toolkit/looks/Flash.h"

namespace battle {

using boot::Listening;

static const engine::Part<RemainsItem> Known("RemainsItem", [](auto& part) {
    part("Icon", &RemainsItem::Icon)("IconEffect", &RemainsItem::IconEffect);
});

void RemainsItem::Listen(Listening to) {
    to.Event<game::BuffStartExcuteEventArgs>(engine::On<&RemainsItem::OnBuffStart>(this));
}

void RemainsItem::SetRemainsItem(const config::Remains_Config& row, game::CampType camp) {
    RemainsConfig = &row;
    CampType = camp;
    for (const auto& picture : {Icon, IconEffect}) {
        game::UtilExtensionsSetSprite::SetSpriteByPrefix(*picture, row.ValidResourceName());
    }
    IconEffect->Owner().SetActive(false);
    game::Util::CreateHoverByHoverType(row.Id, game::Util::HoverType::Remains, &Owner());
}

void RemainsItem::ShowRemainsSkillEffect() {
    toolkit::Flash(*IconEffect);
}

void RemainsItem::OnBuffStart(const engine::Value&, const std::shared_ptr<game::BuffStartExcuteEventArgs>& event) {
    const auto& skill = event->Buff->SkillBase;
    if (!RemainsConfig || !skill || skill->SkillType() != config::SkillType::RemainsPassiveSkill ||
        skill->SkillOwnerCamp() != CampType) {
        return;
    }
    const std::vector<int> own = RemainsConfig->GetSkillIds();
    if (std::ranges::find(own, skill->SkillId()) == own.end()) return;
    ShowRemainsSkillEffect();

    const std::string effect = std::string(runtime::BusinessConstants::AssetGroup::BusinessUIEffectPath) +
                               (event->Buff->IsDebuff() ? "RemainsExcuteDebuff.prefab" : "RemainsExcute.prefab");
    for (const game::ObserverRef& target : event->Effecters) {
        if (!target) continue;
        engine::Object* place = target->GetTransform(false);
        for (std::size_t i = 0; place && i < event->Buff->BuffCustomTypes().size(); ++i) {
            Detach(runtime::CustomGameEntry::Get<game::UIEffectManager>().SpawnUIParticleEffect(
                effect, 1, 1.5f, Owner().WorldPosition(), place));
        }
    }
}

}  // namespace battle
