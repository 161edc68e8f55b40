#pragma once

#include "engine/ui/Label.h"
#include "ui/battle/cards/HorizontalCardHolder.h"

namespace battle {

/// The panel over the table in which an ability lets the player choose cards: his below, the enemy's above, and whether
/// he wants to use it at all. Its button ends a choice among the cards of his hand, too, while the panel is shut.
///
/// Keys reach nothing but its cards and the bar as long as it is open.
class GridShowCardDeck : public engine::Component {
public:
    /// For so many cards of each side, with what they are wanted for.
    void Open(std::size_t players, std::size_t enemys, const std::string& text);
    /// It fades, and its cards with it.
    void Close();
    void ShowConfirm(bool isShown);
    HorizontalCardHolder& RowOf(game::CampType side) const;

    // The layout's fields
    engine::Ref<engine::CanvasGroup> uiRoot;
    engine::Ref<engine::Button> btnConfirm, btnBack;
    engine::Ref<engine::Label> descrip, Hint;
    engine::Ref<HorizontalCardHolder> playerLayout, enemyLayout;
    engine::Ref<engine::Object> Ribbon, Mine, Theirs;

    void Created() override;
    void Step() override;

private:
    void Fade(float to);
    void TakeKeys(bool isOpen);
};

}  // namespace battle
