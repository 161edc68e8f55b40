#include "game/util/HoverTips.h"

#include "boot/log/Logger.h"
#include "config/rows/ItemRows.h"

namespace game {

void Util::CreateHoverByHoverType(int /*id*/, HoverType /*hoverType*/, engine::Object* self,
                                  ObserverRef /*buffObserver*/) {
    // That a tip tells nothing stands in for its entries.
    toolkit::HoverTipTrigger::Create(self, toolkit::HoverTipEntries());
}

void Util::CreateHover(const config::Item_Config* itemConfig, engine::Object* self) {
    if (!itemConfig) {
        boot::Logger::Error(" itemConfig is null");
        return;
    }
    if (!self) {
        boot::Logger::Error("CreateHover: the object is null");
        return;
    }
    using config::ItemType;
    const HoverType type = itemConfig->ItemType == ItemType::Potion    ? HoverType::Potion
                           : itemConfig->ItemType == ItemType::Remains ? HoverType::Remains
                           : itemConfig->ItemType == ItemType::Card    ? HoverType::Card
                                                                       : HoverType::None;
    if (type != HoverType::None) CreateHoverByHoverType(itemConfig->ReferenceId1, type, self);
}

}  // namespace game
