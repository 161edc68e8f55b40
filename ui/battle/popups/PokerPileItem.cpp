#include "ui/battle/popups/PokerPileItem.h"

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Parts.h"
#include "game/util/HoverTips.h"
#include "runtime/entry/CustomGameEntry.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace battle {

using toolkit::CommonItem;
using toolkit::CommonItemList;

static const engine::Part<PokerPileItem> Known("PokerPileItem",
                                               [](auto& part) { part("CardItem", &PokerPileItem::CardItem); });

void PokerPileItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    CommonItem::BindData(currentIndex, itemData);
    const auto data = std::dynamic_pointer_cast<PokerPileItemData>(itemData);
    Show(data ? data->Poker : nullptr);
}

void PokerPileItem::Show(std::shared_ptr<game::Poker> poker) {
    m_Poker = std::move(poker);
    if (!m_Poker) return;
    CardItem->Init(m_Poker);
    game::Util::CreateHoverByHoverType(m_Poker->CardId(), game::Util::HoverType::Card, &Owner(), m_Poker.get());
}

void ShowCards(CommonItemList& list, const game::Pokers& cards, toolkit::HandleKeysConfigList& keys) {
    constexpr int FirstRow = 1, Page = 0;
    const auto* grid = list.Parent().Get<engine::GridGroup>();
    const int columns = grid ? grid->ColumnsFor(static_cast<int>(cards.size())) : static_cast<int>(cards.size());
    keys.ClearAllCustomRow(Page);
    std::vector<toolkit::CommonItemDataPtr> records;
    for (const auto& card : cards) {
        const auto record = std::make_shared<PokerPileItemData>();
        record->Poker = card;
        record->OnBindDataAction = [&list, &keys, columns](int index, CommonItem&) {
            runtime::CustomGameEntry::Get<toolkit::CustomControlManager>().SplitItemListHandleKey(index, columns, list,
                                                                                                  keys, FirstRow, Page);
        };
        records.push_back(record);
    }
    list.ApplyData(std::move(records), -1);
}

}  // namespace battle
