#pragma once

#include "engine/ui/Label.h"
#include "game/duel/cards/PokerPile.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace battle {

/// The cards of a pile, sorted by their points, as they are when it opens. A click beside them closes it.
///
///     UIPokerPileForm::Open(*piles->DiscardPile);
class UIPokerPileForm : public runtime::UIFixBaseForm {
public:
    using Element = engine::Ref<engine::Object>;

    /// Nothing happens for an empty pile.
    static void Open(const game::PokerPile& pile);

    engine::Ref<engine::Button> m_Btn_mask;
    engine::Ref<toolkit::CommonItemList> m_ItemList_PokerPileList;
    Element m_Trans_discard, m_Trans_draw, m_Trans_remove;
    engine::Ref<engine::Label> m_TxtM_Discard, m_TxtM_draw, m_TxtM_remove;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

private:
    void OnClickBeside();
    void SetTip(game::EDeckName pile, std::size_t count);
};

}  // namespace battle
