#include "ui/battle/cards/SkillSlotComponent.h"

#include <fmt/format.h>

#include "engine/ui/Parts.h"
#include "game/util/UtilExtensionsSetSprite.h"

namespace battle {

static const engine::Part<SkillSlotComponent> Known("SkillSlotComponent", [](auto& part) {
    part("SlotBgs", &SkillSlotComponent::SlotBgs)("SkillSlotList", &SkillSlotComponent::SkillSlotList);
});
static const engine::Part<SkillSlotItem> KnownItem("SkillSlotItem", [](auto& part) {
    part("slotImg", &SkillSlotItem::slotImg)("Active", &SkillSlotItem::Active);
});

void SkillSlotComponent::ApplyData(const game::Poker& card) {
    const int rank = card.CardDataConfig()->CardRank;
    for (std::size_t i = 0; i < SlotBgs.size(); ++i) SlotBgs[i]->SetActive(static_cast<int>(i) < rank);
    std::vector<toolkit::CommonItemDataPtr> slots;
    for (int i = 0; i < card.MonsterSKillSlotCount(); ++i) {
        slots.push_back(toolkit::CommonItemData::Create(
            engine::Value(std::make_shared<SlotData>(i < card.MonsterHasSkillCount(), rank))));
    }
    SkillSlotList->ApplyData(std::move(slots), -1, true);
}

void SkillSlotItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    CommonItem::BindData(currentIndex, itemData);
    const auto slot = itemData ? itemData->GetData<SkillSlotComponent::SlotData>() : nullptr;
    if (!slot) return;
    Active->SetActive(slot->IsActive);
    game::UtilExtensionsSetSprite::SetSpriteByPrefix(*slotImg,
                                                     fmt::format("rank_bg_cao_{}", slot->Rank == 4 ? 2 : slot->Rank));
}

}  // namespace battle
