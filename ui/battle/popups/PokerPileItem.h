#pragma once

#include "ui/battle/cards/CardItem.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace battle {

/// A card in a list, with its tip. Whatever else an entry has, it gets from a class of its own.
class PokerPileItem : public toolkit::CommonItem {
public:
    engine::Ref<battle::CardItem> CardItem;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;

    /// Null when there is nothing here.
    std::shared_ptr<game::Poker> Poker() const { return m_Poker; }

protected:
    virtual void Show(std::shared_ptr<game::Poker> poker);

private:
    std::shared_ptr<game::Poker> m_Poker;
};

/// What a `PokerPileItem` shows.
class PokerPileItemData : public toolkit::CommonItemData {
public:
    std::shared_ptr<game::Poker> Poker;
};

/// Fills such a list. Keys reach its entries row by row, as they lie there.
void ShowCards(toolkit::CommonItemList& list, const game::Pokers& cards, toolkit::HandleKeysConfigList& keys);

}  // namespace battle
