#pragma once

#include <vector>

#include "engine/ui/Picture.h"
#include "game/duel/cards/Poker.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace battle {

/// The places for abilities on a card, and which of them hold one.
class SkillSlotComponent : public engine::Component {
public:
    struct SlotData : engine::Shared {
        SlotData(bool isActive, int rank) : IsActive(isActive), Rank(rank) {}
        bool IsActive;  ///< it holds an ability
        int Rank;       ///< of the card
    };

    /// One for each rank of the card.
    std::vector<engine::Ref<engine::Object>> SlotBgs;
    engine::Ref<toolkit::CommonItemList> SkillSlotList;

    void ApplyData(const game::Poker& card);
};

class SkillSlotItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Picture> slotImg;
    engine::Ref<engine::Object> Active;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    void OnPointerEnter(engine::PointerEvent&) override {}
};

}  // namespace battle
