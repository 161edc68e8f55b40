/*
 * Checks which targets each way of selecting finds, among the cards of a hand and among the
 * soldiers they became. Both kinds are passed as lists of observers, and the results are turned
 * into strings of card points, so one table of expectations can hold them side by side. Random
 * choices are drawn repeatedly and checked for what must hold in each draw.
 */
#include <gmock/gmock.h>

#include "game/battle/soldiers/SoldierManager.h"
#include "game/util/TargetSelection.h"
#include "support/Cards.h"
#include "support/DuelScene.h"

using namespace game;
using config::TargetSelectType;
using runtime::CustomGameEntry;
using testing::AllOf;
using testing::IsSubsetOf;
using testing::SizeIs;

namespace {

class TargetsTest : public testing::Test {
protected:
    TargetsTest() { duel.Begin(); }

    // The candidates are bare pointers, so the cards passed in have to outlive the list.
    static Candidates Among(const Pokers& cards) {
        Candidates all;
        for (const auto& card : cards) all.push_back(card.get());
        return all;
    }
    Candidates Soldiers() {
        const auto& line = CustomGameEntry::Get<SoldierManager>().GetSoldiersByCamp(CampType::Player);
        return {line.begin(), line.end()};
    }
    // A soldier is traced back to the card he came from, so cards and soldiers give the same kind
    // of string: ids 1002 and 1003 read "2 3".
    static std::string PointsOf(const Candidates& found) {
        Pokers cards;
        for (Observer* who : found) {
            auto* soldier = dynamic_cast<Soldier*>(who);
            cards.push_back(soldier ? soldier->Data()->Poker : dynamic_cast<Poker*>(who)->shared_from_this());
        }
        return tests::PointsOf(cards);
    }

    engine::Application app{{}};
    tests::DuelScene duel;
};

TEST_F(TargetsTest, RowsChooseAmongCardsAndSoldiers) {
    const Pokers hand = duel.Deal(CampType::Player, {1002, 1003, 1004, 1005, 1006});
    const Candidates cards = Among(hand), soldiers = Soldiers();
    ASSERT_EQ(PointsOf(soldiers), "6 5 4 3 2") << "the newest stands in front";
    // Index 2 is the middle of both lists, so card and soldier both belong to 1004, although the
    // lists run in opposite directions.
    Observer *card = cards[2], *soldier = soldiers[2];

    struct Case {
        TargetSelectType select;
        int amount;
        const char *cards, *soldiers;
    };
    using enum TargetSelectType;
    for (const auto& [select, amount, ofCards, ofSoldiers] : {
             Case{All, 1, "2 3 4 5 6", "6 5 4 3 2"},
             Case{Sequential, 0, "", ""},
             Case{Sequential, 2, "2 3", "6 5"},
             Case{Sequential, 9, "2 3 4 5 6", "6 5 4 3 2"},
             Case{First, 0, "2", "6"},
             Case{Last, 0, "6", "2"},
             Case{Front, 0, "5", "5"},
             Case{Front, 9, "6 5", "6 5"},
             Case{Back, 1, "3", "3"},
             Case{Back, 9, "3 2", "3 2"},
             Case{SelfCreatureCard, 0, "4", "4"},
             Case{NewCreature, 0, "", "6"},
         }) {
        SCOPED_TRACE(engine::NameOf(select) + " " + std::to_string(amount));
        // Asking as the card or as its soldier must make no difference.
        for (const Observer* seenFrom : {card, soldier}) {
            EXPECT_EQ(PointsOf(Util::GetArrayByTargetSelectType(cards, select, amount, seenFrom)), ofCards);
            EXPECT_EQ(PointsOf(Util::GetArrayByTargetSelectType(soldiers, select, amount, seenFrom)), ofSoldiers);
        }
    }
    EXPECT_EQ(PointsOf(Util::GetArrayByTargetSelectType(cards, AllEx, 0, card)), "2 3 5 6");

    // By chance: none twice, and never the one who asks
    const Candidates others{soldiers[0], soldiers[1], soldiers[3], soldiers[4]};
    // One draw could be right by luck, so thirty are made. The set drops duplicates, and its size
    // of 3 shows that nobody was chosen twice.
    for (int i = 0; i < 30; ++i) {
        const Candidates some = Util::GetArrayByTargetSelectType(soldiers, Random, 3, soldier);
        EXPECT_EQ(std::set(some.begin(), some.end()).size(), 3u);
        for (const Observer* seenFrom : {card, soldier}) {
            const Candidates found = Util::GetArrayByTargetSelectType(soldiers, RandomEx, 2, seenFrom);
            EXPECT_THAT(found, AllOf(SizeIs(2), IsSubsetOf(others)));
        }
    }
    // With the last argument set, the amount of 1 is ignored and all who might be drawn are
    // returned, in the order of the line.
    EXPECT_EQ(Util::GetArrayByTargetSelectType(soldiers, RandomEx, 1, soldier, true), others) << "who could be it";

    // A hero stands beside the line.
    EXPECT_EQ(PointsOf(Util::GetArrayByTargetSelectType(soldiers, Front, 1, &duel.Hero())), "");
    // The hero isn't in the line, so leaving out the asker takes nobody away.
    EXPECT_EQ(PointsOf(Util::GetArrayByTargetSelectType(soldiers, AllEx, 1, &duel.Hero())), "6 5 4 3 2");
}

TEST_F(TargetsTest, TheNewestSoldierIsTheOneWhoCameLast) {
    const Pokers hand = duel.Deal(CampType::Player, {1002, 1003, 1004});
    auto& soldiers = CustomGameEntry::Get<SoldierManager>();
    // Two of three leave before 1005 arrives. He is then one of two in the line but the fourth to
    // come, so counting those present wouldn't do to find the newest.
    soldiers.RemoveSoldierEntityByPoker(hand[0].get());
    soldiers.RemoveSoldierEntityByPoker(hand[1].get());
    duel.Deal(CampType::Player, {1005});
    EXPECT_EQ(PointsOf(Util::GetArrayByTargetSelectType(Soldiers(), TargetSelectType::NewCreature, 1, nullptr)), "5");
}

}  // namespace
