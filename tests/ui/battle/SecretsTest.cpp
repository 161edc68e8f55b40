// What the screen of a duel keeps to itself: which cards come next, and what the other one holds.
#include <gmock/gmock.h>

#include <algorithm>

#include "engine/ui/Remote.h"
#include "game/Game.h"
#include "support/AppTest.h"
#include "support/DuelOnScreen.h"
#include "ui/battle/popups/CardChoiceForm.h"
#include "ui/toolkit/focus/HandleKey.h"
#include "ui/toolkit/tips/HoverTipViewManage.h"

using namespace game;
using engine::Remote;

namespace {

class SecretsTest : public tests::AppTest {
protected:
    // Stops at the opening list, with its button ready but not yet pressed, so that a test can
    // still look at the list.
    void Begin() {
        duel.Open();
        ASSERT_TRUE(Until([] { return Remote::CanPress("UIBattlePokerSelectForm/Btn_Confirm"); }));
        Frames(30);
    }

    template <class Item>
    static Pokers CardsOf(const char* form) {
        // The cards come in the order in which their items lie in the form, which is the order
        // these tests compare.
        Pokers cards;
        for (const Item* item : Remote::Need(form).GetAllInChildren<Item>()) cards.push_back(item->Poker());
        return cards;
    }

    tests::DuelOnScreen duel;
};

TEST_F(SecretsTest, CardsLeaveTheOpeningListAsTheyLieInIt) {
    ASSERT_NO_FATAL_FAILURE(Begin());
    const auto items = Remote::Need("UIBattlePokerSelectForm").GetAllInChildren<battle::ChoiceItem>();
    const Pokers listed = CardsOf<battle::ChoiceItem>("UIBattlePokerSelectForm");
    std::vector<float> places;
    // Taken before the press: afterwards a card counts as gone as soon as its x differs from the
    // one kept here.
    for (const auto* item : items) places.push_back(item->Owner().WorldPosition().x);
    Pokers left;
    Remote::Press("UIBattlePokerSelectForm/Btn_Confirm");
    // The condition collects while it waits: each call adds the cards that have moved since the
    // last one, and the count keeps a card from being added twice.
    ASSERT_TRUE(Until([&] {
        for (std::size_t i = 0; i < items.size(); ++i) {
            const bool hasLeft = items[i]->Owner().WorldPosition().x != places[i];
            if (hasLeft && std::ranges::count(left, listed[i]) == 0) left.push_back(listed[i]);
        }
        return left.size() == listed.size();
    }));
    Pokers expected = listed;
    const auto sleeve = duel.Piles(CampType::Player).PalmingPile->GetPokers().front();
    // The sleeve card moves to the front and the others keep their order: A B C D with C up his
    // sleeve becomes C A B D.
    std::ranges::stable_partition(expected, [&](const auto& card) { return card == sleeve; });
    EXPECT_EQ(left, expected) << "first the one that goes up his sleeve";
}

TEST_F(SecretsTest, TheListOfThePileDoesNotTellHowItLies) {
    constexpr int Imp = 1003, Crab = 1203;
    ASSERT_NO_FATAL_FAILURE(Begin());
    Remote::Press("UIBattlePokerSelectForm/Btn_Confirm");
    ASSERT_TRUE(Until([] { return Duel().Controls.CanDraw(); }));
    Frames(60);
    PokerPile& pile = *duel.Piles(CampType::Player).DrawPile;
    // Two kinds of cards in an uneven order. Turned round they lie as Imp, Crab, Crab, Imp, Crab,
    // Imp, so a list that followed the pile would change.
    Pokers cards = duel.Stack(pile, {Imp, Crab, Imp, Crab, Crab, Imp});
    const auto list = [&] {
        Remote::Press("PlayerArea/darwPileBtn");
        Frames(60);
        const Pokers listed = CardsOf<battle::PokerPileItem>("UIPokerPileForm");
        Remote::Press("UIPokerPileForm/Btn_mask");
        Frames(60);
        return listed;
    };
    const Pokers listed = list();
    EXPECT_EQ(listed.size(), 6);
    std::ranges::reverse(cards);
    // The very same cards in the opposite order; the list must not show any difference.
    pile.InitPokers(cards);
    EXPECT_EQ(list(), listed);
}

TEST_F(SecretsTest, KeysDoNotTellWhoLiesFaceDown) {
    ASSERT_NO_FATAL_FAILURE(Begin());
    Remote::Press("UIBattlePokerSelectForm/Btn_Confirm");
    ASSERT_TRUE(Until([] { return Duel().Controls.CanDraw(); }));
    Frames(60);
    // Lets the focus of the keys rest on a card long enough for a tip to open. It leaves the card
    // again, so that an open tip isn't taken for that of the next card.
    const auto hasTip = [&](const char* card) {
        auto* key = Remote::Need(card).Get<toolkit::HandleKey>();
        key->OnHoverEnter();
        Frames(30);
        const auto* view = runtime::CustomGameEntry::Get<toolkit::HoverTipViewManage>().HoverTipView();
        const bool isOpen = view && view->Owner().IsActive();
        key->OnHoverExit();
        Frames(2);
        return isOpen;
    };
    // The first card of the enemy lies face down, the second one open. The second check also
    // proves that a tip would have been noticed.
    EXPECT_FALSE(hasTip("enemyCardDeck/0"));
    EXPECT_TRUE(hasTip("enemyCardDeck/1"));
}

}  // namespace
