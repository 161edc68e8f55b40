#include "ui/battle/cards/PopCardItem.h"

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/util/HoverTips.h"
#include "game/util/Lookups.h"
#include "ui/toolkit/lists/SpawnChildren.h"

namespace battle {

using game::Util::HoverType;
using toolkit::HoverTipDetailData;

static const engine::Part<PopCardItem> Known("PopCardItem", [](auto& part) {
    part("CardItem", &PopCardItem::CardItem)("Rows", &PopCardItem::Rows);
    part("primaryTextPrefab", &PopCardItem::primaryTextPrefab);
});

std::string PopCardItem::RenderCard(int cardId) {
    if (const auto* row = game::Tables().TbCard->GetOrDefault(cardId)) CardItem->Init(*row);
    auto entries = game::Util::HoverEntries(cardId, HoverType::Card);
    std::erase_if(entries,
                  [](const HoverTipDetailData& entry) { return entry.Level != toolkit::EHoverLevel::Primary; });
    toolkit::SpawnChildren(*Rows, *primaryTextPrefab, static_cast<int>(entries.size()), [&](int index, auto& item) {
        // The first one is the creature, whose name stands above: it only speaks when there is nothing else to say.
        const HoverTipDetailData& entry = entries[static_cast<std::size_t>(index)];
        item.template Get<toolkit::PrimaryTextItem>()->SetText(
            index == 0 ? "" : entry.Title, entries.size() == 1 ? entry.ExtraCardDes : entry.Content);
    });
    return game::Util::MonsterNameByCardId(cardId);
}

}  // namespace battle
