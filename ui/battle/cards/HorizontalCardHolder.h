#pragma once

#include <vector>

#include "ui/battle/cards/Card.h"

namespace battle {

/// A row of cards on the screen. It gives each card its place, closer together the more there are, and lets the player
/// sort them by dragging: a card that is crossed gives way at once, and the rules hear of it in the end.
///
///     <box name="playerCardDeck" parts="HorizontalCardHolder" cardScale="0.8" spacing="94" fixedWidth="590"/>
class HorizontalCardHolder : public engine::Component {
public:
    /// In the order in which they are seen.
    const std::vector<engine::Ref<Card>>& Cards() const { return cards; }
    /// At its end.
    void Add(Card& card);
    void Remove(Card& card);
    /// Gives all cards their places.
    void Arrange();
    /// So many will lie there: none that is there makes way for the next.
    void Expect(std::size_t count) { m_Expected = count; }
    /// Below these hang the areas that can be touched, and what is seen.
    engine::Object& Slots() const { return *m_Slots; }
    engine::Object& Visuals() const { return *m_Visuals; }

    // The player sorts, one card at a time
    Card* SelectedCard() const { return selectedCard.Get(); }
    void BeginDrag(Card& card);
    /// It changes places with a card that it has crossed.
    void Cross();
    /// One place to the left (-1) or to the right (1).
    void Move(int way);
    void EndDrag();

    // The layout's fields
    /// Of a single card, of two, and so on; the last one holds for more.
    std::vector<float> cardScale{1};
    /// Between the middles of two cards, and at most between those of the first and the last.
    float spacing = 250, fixedWidth = 1000;
    /// How much larger a card gets under the pointer, and how far it rises there, and once it is chosen.
    float hoverScale = 1.08f, hoverHeight = 0, selectionOffset = 0;
    /// So high over the lower edge of the screen their tips end, to leave free what else is read.
    float lowestTip = 336;
    /// A chosen card gets a ring.
    bool marksChosen = true;
    /// The cards lie in a fan.
    bool isFan = false;
    /// There are a few that are read at once: their tips stand beside all of them.
    bool tipsBesideRow = false;

    void Created() override;

private:
    void Swap(int index);
    int ParentIndex(const Card& card) const;
    void OnControlsChanged();
    void LetGo();

    std::vector<engine::Ref<Card>> cards;
    engine::Ref<engine::Object> m_Slots, m_Visuals;
    engine::Ref<Card> selectedCard;
    std::size_t m_Expected = 0;
    bool m_HasSwapped = false;
};

}  // namespace battle
