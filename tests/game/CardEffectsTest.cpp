/*
 * Runs card effects in a simulated duel and checks where the cards end up, which of them got the
 * effect's buff, and which frame each visible step falls in. A case is one table row together with
 * the piles before and after. The fixture appends the rows to a small card table, loads them all
 * at once, and then for each case lays out the piles, queues the effect as a game task and turns
 * frames until the task is over, answering the card chooser on the way. The duel scene is shared
 * by the cases of a test, so each case begins the duel anew and overwrites both sides' piles. A
 * separate test at the end cuts effects off at many different frames by ending the duel.
 */
#include <gmock/gmock.h>

#include <map>
#include <optional>

#include <fmt/format.h>

#include "game/Game.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/table/CardEffectsManager.h"
#include "support/DuelScene.h"
#include "support/TableTrace.h"

using namespace game;
using engine::Application;
using engine::Task;
using runtime::CustomGameEntry;
using enum EDeckName;

namespace game {

// GoogleTest looks for PrintTo in the namespaces of the argument's type, so this stands in game
// and not in the anonymous namespace below. It makes a failed comparison of Piles show deck names
// rather than raw values.
void PrintTo(EDeckName name, std::ostream* out) {
    *out << engine::NameOf(name);
}

}  // namespace game

namespace {

// A card is written as its points, with a "?" when it lies face down; "2?34" are three cards. Their soldiers have no
// abilities. `marked` shows whom an effect has touched.
constexpr const char* Rows = R"(
[TbMonster: MonsterId RaceId ResourceName]
9001:plain   "Plain | 普通"  cinder  imp
[TbCard: CardSet CardFace CardPoint CardRank CardMonster]
9002:two     5  2  2  1  plain
9003:three   5  3  3  1  plain
9004:four    5  4  4  1  plain
9005:five    5  5  5  1  plain
9006:six     5  6  6  1  plain
9007:seven   5  7  7  1  plain
[TbBuff]
9001:marked  like=_card TriggerId=discarded StackType=Stack
[TbEffects]
)";
// Marked and FirstEffect may share a number because one is an id in TbBuff and the other in
// TbEffects. FirstCard is the card id for zero points, so 9005 - 9000 gives the 5 that the cases
// write.
constexpr int Marked = 9001, FirstEffect = 9001, FirstCard = 9000;

using Piles = std::map<EDeckName, std::string>;

// Keeps the order of the pile, so the first character is its top card. A face-down card 9004
// becomes "4?". This is the reverse of Lay, and it relies on ids that differ from FirstCard by a
// single digit.
std::string Written(const Pokers& cards) {
    std::string text;
    for (const auto& card : cards) text += std::to_string(card->CardId() - FirstCard) + (card->IsBack ? "?" : "");
    return text;
}

// The cases fill this by position, so whoever sets `owner` or `self` has to give the fields before
// it too, if only as {}. The first character of a pile is its top: dropping 2, 3 and 4 in turn
// leaves "432".
struct EffectCase {
    const char* what;
    const char* row;
    // A pile that isn't named here is emptied before the effect starts.
    Piles before;
    // Lists only piles that hold cards, as PilesNow does. A pile that should end up empty is left
    // out; writing it with "" would make the comparison fail.
    Piles after;
    /// Who got the row's buff.
    const char* touched = "";
    /// What happened in which frame, and when the effect was over.
    const char* way = "";
    /// What the player picks, one after the other, as places among what he is offered.
    std::vector<int> picks = {};
    // Own and Enemy in a row are seen from this side. With the enemy as owner, "TargetType2=Own
    // TargetRange2=Drop" means EnemyDrop.
    CampType owner = CampType::Player;
    /// The place in his hand of the card whose ability it is; else it is the hero's.
    std::optional<std::size_t> self = {};
};

/// Effects only happen inside tasks.
class EffectTask : public GameTaskStartDataBase {
public:
    explicit EffectTask(CardEffectData data) : m_Data(std::move(data)) {}
    game::ChildTaskHelperType ChildTaskHelperType() const override { return ChildTaskHelperType::None; }
    std::string Cause() const override { return "a test"; }
    // Passes on the effect's own Task, so the game task is over when the effect is. The frame that
    // the cases write as "over" rests on this.
    Task<> DoGameTask() override { return CustomGameEntry::Get<CardEffectsManager>().DoEffect(m_Data); }

private:
    // Held by the task object, so the data is still there in later frames, long after Start has
    // returned.
    const CardEffectData m_Data;
};

// The public entry for a test is Play with a list; it calls the private Play for one case, which
// uses Begin, Start, PilesNow, TouchedNow and Way in that order.
class CardEffectsTest : public testing::Test {
protected:
    /// Plays them one after the other, each in a new duel.
    void Play(const std::vector<EffectCase>& cases) {
        // Rows ends with the TbEffects header, so lines appended to it become rows of that table.
        // Another table added to Rows has to go before that header.
        std::string rows = Rows;
        // Gives the first case the id 9001, the second 9002 and so on. The loop that plays them
        // counts in the same way, and the two have to stay in step or a case would run another
        // one's row. Each row also gets the buff `marked`, by which TouchedNow recognises the
        // cards.
        for (int id = FirstEffect; const EffectCase& one : cases)
            rows += fmt::format("{} {} Buffs=[marked]\n", id++, one.row);
        // The table text is complete by now: all rows are loaded with the scene, and the cases
        // then only begin new duels in it.
        duel.emplace(rows);
        game::Run().PokerDeckData->ClearPokerDeck();
        for (int id = FirstEffect; const EffectCase& one : cases) {
            // Puts the name of the case into each failure message. The checks are EXPECTs, so a
            // failed case doesn't keep the next ones from running.
            SCOPED_TRACE(one.what);
            Play(one, id++);
        }
    }

    // The duel has to begin first, because whatever it deals is then replaced pile by pile.
    // Afterwards both sides hold just what the case says.
    void Begin(const Piles& piles) {
        duel->Begin();
        Cards().InitRandomPokerToBattleAndLeft(100);  // none is left out, so none is offered
        for (const CampType side : {CampType::Player, CampType::Enemy}) {
            for (PokerPile* pile : duel->Piles(side).Piles()) {
                const auto cards = piles.find(pile->GetName());
                // Lay is called for piles without an entry as well, since the empty text is what
                // clears them.
                Lay(*pile, side, cards == piles.end() ? "" : cards->second);
            }
        }
    }

    // Needs the hands that Begin has laid, as the ability may belong to one of those cards.
    void Start(const EffectCase& one, int effect) {
        ObserverRef who = Heroes().GetPlayerRole(one.owner);
        // The place isn't checked, so `self` has to lie within the hand. With the hand "222" and
        // self 1 it is the middle card.
        if (one.self) who = duel->Piles(one.owner).HandPile->GetPokers()[*one.self].get();
        CustomGameEntry::Get<GameTaskManager>().AddGameTask(
            std::make_shared<EffectTask>(CardEffectData(effect, who, one.owner, nullptr, 0)));
    }

    // Both sides fit into one map because their piles have different names, such as OwnHand and
    // EnemyHand.
    Piles PilesNow() {
        Piles now;
        for (const CampType side : {CampType::Player, CampType::Enemy}) {
            for (const PokerPile* pile : duel->Piles(side).Piles()) {
                // Skips empty piles, so that the map equals an `after` that doesn't mention them.
                if (pile->GetCount() > 0) now[pile->GetName()] = Written(pile->GetPokers());
            }
        }
        return now;
    }

    // Declared before the duel, and so destroyed after it: the scene is gone before the
    // application it runs in.
    Application app{{}};
    std::optional<tests::DuelScene> duel;

private:
    // Reads the notation in two passes: the first collects the card ids, the second turns cards
    // over once they exist.
    void Lay(PokerPile& pile, CampType side, const std::string& cards) {
        std::vector<int> ids;
        for (const char c : cards) {
            // The digit is the distance from FirstCard: '4' gives 9000 + '4' - '0' = 9004.
            if (c != '?') ids.push_back(FirstCard + c - '0');
        }
        // A card in a hand must have a soldier, which Play checks at the end, so hands are dealt
        // while the other piles are just stacked.
        const bool isHand = pile.GetDeckType() == EDeckType::Hand;
        pile.Clear();
        const Pokers laid = isHand ? duel->Deal(side, ids) : duel->Stack(pile, ids);
        // `i` walks through the text and `card` counts the cards seen so far, so a "?" turns over
        // the card before it. In "2?34" the "?" comes when card is 1 and hits laid[0], the 2; the
        // 3 and 4 stay face up. A text must not start with "?", because card - 1 would then wrap
        // around.
        for (std::size_t i = 0, card = 0; i < cards.size(); ++i) {
            if (cards[i] == '?') laid[card - 1]->IsBack = true;
            if (cards[i] != '?') ++card;
        }
    }

    void Play(const EffectCase& one, int effect) {
        Begin(one.before);
        auto& chooser = duel->Table().Chooser;
        // Begun after the piles are laid and before the effect starts, so the dealing isn't
        // recorded and the frame numbers count from the start of the effect.
        const auto trace = tests::TableTrace::Begin();
        Start(one, effect);
        auto& tasks = CustomGameEntry::Get<GameTaskManager>();
        // The task has to count as running as soon as it is added, or the loop would not turn a
        // single frame. The limit keeps an effect that never ends from hanging the test; the check
        // for running tasks below then fails instead.
        for (int frame = 0; tasks.IsTaskRunning() && frame < 3000; ++frame) {
            const CardChoice* question = chooser.Question();
            // Once cards are chosen the question is left alone, even if it stays open for some
            // frames, so the picks aren't pressed twice. Without picks nothing gets chosen, and
            // each frame in which the question is open confirms again.
            if (question && question->Chosen().empty()) {
                // A copy, so that the places in `picks` mean the same cards throughout, whatever a
                // press does to the question.
                const Pokers offered = question->Cards;
                for (const int pick : one.picks) chooser.Press(*offered[static_cast<std::size_t>(pick)]);
                chooser.Confirm();
            }
            app.Frame();
        }
        // Read before the extra frames, as the trace's clock runs on. Steps in those frames are
        // still listed, so a line may carry a later number than the end: a won comparison has "193
        // to PlayerHand 5, over 187".
        const int over = trace->Now();
        for (int frame = 0; frame < 150; ++frame) app.Frame();  // who has won a comparison takes his time
        EXPECT_FALSE(tasks.IsTaskRunning());
        EXPECT_EQ(PilesNow(), one.after);
        EXPECT_EQ(TouchedNow(), one.touched);
        EXPECT_EQ(Way(*trace, over), one.way);
        // What lies in a hand is seen there, and has its soldier.
        for (const CampType side : {CampType::Player, CampType::Enemy}) {
            const Pokers& hand = duel->Piles(side).HandPile->GetPokers();
            // Compares without order, since only the presence of the same cards matters here and
            // not their places on the table.
            EXPECT_THAT(duel->Table().HandOf(side).GetPokers(), testing::UnorderedElementsAreArray(hand));
            for (const auto& card : hand) EXPECT_TRUE(card->Soldier());
            // Each card has a soldier by the check above, so equal numbers mean that no soldier is
            // left behind by a card that has gone from the hand.
            EXPECT_EQ(CustomGameEntry::Get<SoldierManager>().GetSoldierCountByCamp(side), hand.size());
        }
    }

    // Joins the trace into the one line that a case expects, ending with the frame in which the
    // effect was over. If nothing was seen, that end is all there is, as in "over 2".
    static std::string Way(const tests::TableTrace& trace, int over) {
        std::string way;
        // Taken by value because the line is shortened below, while the trace itself stays as it
        // is.
        for (std::string line : trace.Lines()) {
            // Buffs are left out because TouchedNow checks them.
            if (line.find("appear") != std::string::npos || line.find("OnGetBuff") != std::string::npos) continue;
            // Shortens a card id to its points: "to OwnDrop 9002" becomes "to OwnDrop 2". The
            // space in the search keeps the frame number at the start of a line from being taken
            // for a card.
            const std::size_t card = line.find(" 900");
            if (card != std::string::npos) line.erase(card + 1, 3);
            way += line + ", ";
        }
        return way + fmt::format("over {}", over);
    }

    // Goes through the player's piles, then the enemy's, each from its first card, so `touched`
    // lists cards by where they lie at the end and not by when they were touched.
    std::string TouchedNow() {
        std::string touched;
        const auto& buffs = CustomGameEntry::Get<BuffManager>();
        for (const CampType side : {CampType::Player, CampType::Enemy}) {
            for (const PokerPile* pile : duel->Piles(side).Piles()) {
                for (const auto& card : pile->GetPokers()) {
                    // A card is written once however often it has the buff, and with its "?" if it
                    // lies face down.
                    if (!buffs.FindBuffByBuffId(card.get(), Marked).empty()) touched += Written({card});
                }
            }
        }
        return touched;
    }
};

// Insert makes new cards if the row has a CardId; otherwise the player picks existing ones. The
// picks {2, 0} from the hand "234" move the 4 before the 2. Without TargetAmount2 nothing is
// inserted, and where a pick would be needed an enemy owner inserts nothing.
TEST_F(CardEffectsTest, CardsAreInserted) {
    Play({
        {"new ones on top of a pile",
         "EffectType=Insert TargetType2=Own TargetRange2=Draw TargetAmount2=2 TargetSelect2=First CardId=five",
         {{OwnDraw, "23"}},
         {{OwnDraw, "5523"}},
         "55",
         "2 fly in 5, 14 fly in 5, 63 flip 5, 75 flip 5, 141 to OwnDraw 5, 141 to OwnDraw 5, over 179"},
        {"a new one into the enemy's hand",
         "EffectType=Insert TargetType2=Enemy TargetRange2=Hand TargetAmount2=1 TargetSelect2=Last CardId=five",
         {{EnemyHand, "2"}},
         {{EnemyHand, "25"}},
         "5",
         "2 fly in 5, 2 flip 5, 50 soldier 5, 55 to EnemyHand 5, 56 OnSoldieBeSummon, over 75"},
        {"no new one", "EffectType=Insert TargetType2=Own TargetRange2=Hand CardId=five", {}, {}, "", "over 2"},
        {"cards of the hand, which he picks and confirms",
         "EffectType=Insert TargetType1=Own TargetRange1=Hand TargetType2=Own TargetRange2=Draw TargetAmount2=2",
         {{OwnHand, "234"}, {OwnDraw, "5"}},
         {{OwnHand, "3"}, {OwnDraw, "524"}},
         "24",
         "2 to OwnDraw 4, 2 to OwnDraw 2, over 142",
         {2, 0}},
        {"fewer than he should insert",
         "EffectType=Insert TargetType1=Own TargetRange1=Hand TargetType2=Own TargetRange2=Drop TargetAmount2=2",
         {{OwnHand, "2"}},
         {{OwnDrop, "2"}},
         "2",
         "2 to OwnDrop 2, over 142",
         {0}},
        {"a card changes its place in the hand",
         "EffectType=Insert TargetType1=Own TargetRange1=Hand TargetType2=Own TargetRange2=Hand TargetAmount2=1",
         {{OwnHand, "234"}},
         {{OwnHand, "342"}},
         "2",
         "2 to PlayerHand 2, 99 soldier 2, 103 OnSoldieBeSummon, over 103",
         {0}},
        {"the enemy picks none",
         "EffectType=Insert TargetType1=Own TargetRange1=Hand TargetType2=Own TargetRange2=Draw TargetAmount2=1",
         {{EnemyHand, "2"}},
         {{EnemyHand, "2"}},
         "",
         "over 2",
         {},
         CampType::Enemy},
    });
}

// The moment of the reshuffle matters. Asked for 3 with 2 in the pile, the effect draws both and
// only then brings back the discards, without drawing a third. With an empty pile the discards
// come back first and one of them is drawn. Cards mixed by a shuffle are alike, so chance can't
// change the expected text.
TEST_F(CardEffectsTest, CardsAreDrawn) {
    Play({
        {"as many as there are; then the discard pile comes back",
         "EffectType=Draw TargetType1=Own TargetRange1=Draw TargetType2=Own TargetRange2=Hand TargetAmount2=3",
         {{OwnDraw, "23"}, {OwnDrop, "44"}},
         {{OwnHand, "32"}, {OwnDraw, "44"}},
         "32",
         "2 fly in 3, 2 flip 3, 14 fly in 2, 14 flip 2, 50 soldier 3, 55 to PlayerHand 3, 56 OnSoldieBeSummon, 56 "
         "OnPokerDraw 3, 56 OnDrawedOut 3, 62 soldier 2, 67 to PlayerHand 2, 68 OnSoldieBeSummon, 68 OnPokerDraw 2, 68 "
         "OnDrawedOut 2, 86 backs, 175 OnCharShuffle, over 175"},
        {"by the enemy",
         "EffectType=Draw TargetType1=Enemy TargetRange1=Draw TargetType2=Enemy TargetRange2=Hand TargetAmount2=1",
         {{EnemyDraw, "23"}, {EnemyHand, "4?"}},
         {{EnemyDraw, "3"}, {EnemyHand, "4?2"}},
         "2",
         "2 fly in 2, 2 flip 2, 38 soldier 2, 44 OnSoldieBeSummon, 44 OnPokerDraw 2, 44 OnDrawedOut 2, over 44"},
        {"out of the enemy's discard pile",
         "EffectType=Draw TargetType1=Enemy TargetRange1=Drop TargetType2=Own TargetRange2=Hand TargetAmount2=1 "
         "TargetSelect2=Random",
         {{EnemyDrop, "22"}, {OwnDraw, "3"}},
         {{EnemyDrop, "2"}, {OwnDraw, "3"}, {OwnHand, "2"}},
         "2",
         "2 fly in 2, 2 flip 2, 50 soldier 2, 55 to PlayerHand 2, 56 OnSoldieBeSummon, 56 OnPokerDraw 2, 56 "
         "OnDrawedOut 2, over 75"},
        {"from an empty pile: the discards come back first",
         "EffectType=Draw TargetType1=Own TargetRange1=Draw TargetType2=Own TargetRange2=Hand TargetAmount2=1",
         {{OwnDrop, "22"}},
         {{OwnHand, "2"}, {OwnDraw, "2"}},
         "2",
         "1 backs, 90 OnCharShuffle, 90 fly in 2, 90 flip 2, 138 soldier 2, 143 to PlayerHand 2, 144 OnSoldieBeSummon, "
         "144 OnPokerDraw 2, 144 OnDrawedOut 2, over 163"},
        {"nothing left to draw",
         "EffectType=Draw TargetType1=Own TargetRange1=Draw TargetType2=Own TargetRange2=Hand TargetAmount2=1",
         {},
         {},
         "",
         "over 2"},
    });
}

// In the case with picks {1, 1, 0, 2} the 3 is pressed twice and then the 2 and the 4, which are
// the two that go. In each case the effect is over 79 frames after the cards drop: 1 and 80, 52
// and 131, 76 and 155.
TEST_F(CardEffectsTest, CardsAreDropped) {
    Play({
        {"all",
         "EffectType=Drop TargetType2=Own TargetRange2=Hand TargetSelect2=All",
         {{OwnHand, "234"}},
         {{OwnDrop, "432"}},
         "432",
         "1 to OwnDrop 2, 1 to OwnDrop 3, 1 to OwnDrop 4, over 80"},
        {"any of the enemy's, as many as there are",
         "EffectType=Drop TargetType2=Enemy TargetRange2=Hand TargetAmount2=2 TargetSelect2=Random",
         {{EnemyHand, "2"}, {OwnHand, "3"}, {EnemyDraw, "4"}},
         {{EnemyDrop, "2"}, {OwnHand, "3"}, {EnemyDraw, "4"}},
         "2",
         "1 to EnemyDrop 2, over 80"},
        {"the card whose ability it is",
         "EffectType=Drop TargetType2=Own TargetRange2=Hand TargetSelect2=Self",
         {{OwnHand, "222"}},
         {{OwnHand, "22"}, {OwnDrop, "2"}},
         "2",
         "1 to OwnDrop 2, over 80",
         {},
         CampType::Player,
         1},
        {"the last ones that he picked",
         "EffectType=Drop TargetType2=Own TargetRange2=Hand TargetAmount2=2 TargetSelect2=Specified",
         {{OwnHand, "234"}},
         {{OwnHand, "3"}, {OwnDrop, "42"}},
         "42",
         "2 fly in 2, 14 fly in 3, 26 fly in 4, 46 fade 2, 46 fade 3, 46 fade 4, 76 to OwnDrop 2, 76 to OwnDrop 4, "
         "over 155",
         {1, 1, 0, 2}},
        {"fewer than he should drop",
         "EffectType=Drop TargetType2=Own TargetRange2=Hand TargetAmount2=2 TargetSelect2=Specified",
         {{OwnHand, "2"}},
         {{OwnDrop, "2"}},
         "2",
         "2 fly in 2, 22 fade 2, 52 to OwnDrop 2, over 131",
         {0}},
        {"the enemy needs nobody to pick for him",
         "EffectType=Drop TargetType2=Own TargetRange2=Hand TargetAmount2=1 TargetSelect2=Specified",
         {{EnemyHand, "22"}, {EnemyDraw, "3"}},
         {{EnemyHand, "2"}, {EnemyDrop, "2"}, {EnemyDraw, "3"}},
         "2",
         "1 to EnemyDrop 2, over 80",
         {},
         CampType::Enemy},
    });
}

// Copy multiplies its amounts: two cards with two copies each make four, "2233" on top of the 5.
// The copies get the buff and the originals don't, or `touched` would begin with the hand's 2 and
// 3. A shuffle of the player's discards ends at frame 90, the enemy's at frame 2.
TEST_F(CardEffectsTest, PilesAreShuffledAndCardsCopied) {
    Play({
        {"the discard pile",
         "EffectType=Shuffle TargetType2=Own TargetRange2=Drop",
         {{OwnDrop, "22"}, {OwnDraw, "2"}, {EnemyDrop, "3"}, {EnemyDraw, "4"}},
         {{OwnDraw, "222"}, {EnemyDrop, "3"}, {EnemyDraw, "4"}},
         "22",
         "1 backs, 90 OnCharShuffle, over 90"},
        {"the enemy's, unseen",
         "EffectType=Shuffle TargetType2=Own TargetRange2=Drop",
         {{EnemyDrop, "22"}},
         {{EnemyDraw, "22"}},
         "22",
         "2 OnCharShuffle, over 2",
         {},
         CampType::Enemy},
        {"two copies of two cards",
         "EffectType=Copy TargetType1=Own TargetRange1=Hand TargetSelect1=Sequential TargetAmount1=2 TargetType2=Own "
         "TargetRange2=Draw TargetSelect2=First TargetAmount2=2",
         {{OwnHand, "234"}, {OwnDraw, "5"}},
         {{OwnHand, "234"}, {OwnDraw, "22335"}},
         "2233",
         "2 fly in 2, 14 fly in 2, 26 fly in 3, 38 fly in 3, 63 flip 2, 75 flip 2, 87 flip 3, 99 flip 3, 165 to "
         "OwnDraw 2, 165 to OwnDraw 2, 165 to OwnDraw 3, 165 to OwnDraw 3, over 203"},
        {"a copy of the player's front soldier for the enemy",
         "EffectType=Copy TargetType1=Enemy TargetRange1=Creature TargetSelect1=First TargetAmount1=1 TargetType2=Own "
         "TargetRange2=Hand TargetSelect2=Last TargetAmount2=1",
         {{OwnHand, "23"}, {EnemyHand, "4"}},
         {{OwnHand, "23"}, {EnemyHand, "43"}},
         "3",
         "2 fly in 3, 2 flip 3, 50 soldier 3, 55 to EnemyHand 3, 56 OnSoldieBeSummon, over 105",
         {},
         CampType::Enemy},
        {"his hidden card stays hidden",
         "EffectType=Copy TargetType1=Own TargetRange1=Hand TargetSelect1=First TargetType2=Own TargetRange2=Hand "
         "TargetSelect2=Last TargetAmount2=1",
         {{EnemyHand, "4?"}},
         {{EnemyHand, "4?4?"}},
         "4?",
         "2 fly in 4, 14 soldier 4, 19 to EnemyHand 4, 20 OnSoldieBeSummon, over 69",
         {},
         CampType::Enemy},
    });
}

// These effects move no cards, so the piles stay equal and only `touched` tells who was picked.
// With both hands offered, places 0 and 1 are the player's 2 and 3, places 2 and 3 the enemy's 4
// and 5; the picks {1, 3} therefore give "35".
TEST_F(CardEffectsTest, CardsArePickedForABuff) {
    Play({
        {"of both hands, the player's first",
         "EffectType=CardChange TargetType2=Both TargetRange2=Hand TargetAmount2=2",
         {{OwnHand, "23"}, {EnemyHand, "45"}},
         {{OwnHand, "23"}, {EnemyHand, "45"}},
         "35",
         "2 fly in 2, 14 fly in 3, 26 fly in 4, 38 fly in 5, 58 fade 2, 58 fade 3, 58 fade 4, 58 fade 5, over 89",
         {1, 3}},
        {"fewer than he should pick",
         "EffectType=AddPoint TargetType2=Enemy TargetRange2=Hand TargetAmount2=2",
         {{OwnHand, "23"}, {EnemyHand, "4"}},
         {{OwnHand, "23"}, {EnemyHand, "4"}},
         "4",
         "2 fly in 4, 22 fade 4, over 53",
         {0}},
        {"no card to pick",
         "EffectType=AddPoint TargetType2=Own TargetRange2=Hand TargetAmount2=1",
         {},
         {},
         "",
         "over 2"},
        {"the enemy takes any",
         "EffectType=AddPoint TargetType2=Enemy TargetRange2=Hand TargetAmount2=3",
         {{OwnHand, "23"}, {EnemyHand, "4"}},
         {{OwnHand, "23"}, {EnemyHand, "4"}},
         "23",
         "over 2",
         {},
         CampType::Enemy},
    });
}

// A peeked card goes back to its place and still lies face down, hence "2?" among the touched. In
// a hand the face-up cards are offered too but don't count: the picks {1, 0} from "2?34" press the
// 3 and then the 2, and only the 2 is turned and gets the buff.
TEST_F(CardEffectsTest, HiddenCardsAreLookedAt) {
    Play({
        {"the next ones",
         "EffectType=Peek TargetType2=Own TargetRange2=Draw TargetAmount2=3",
         {{OwnDraw, "23"}},
         {{OwnDraw, "23"}},
         "23",
         "2 fly in 2, 14 fly in 3, 63 flip 2, 75 flip 3, 291 to OwnDraw 2, 291 to OwnDraw 3, over 353"},
        {"the enemy's, as many as are hidden",
         "EffectType=Peek TargetType2=Enemy TargetRange2=Hand TargetAmount2=2",
         {{EnemyHand, "2?34"}},
         {{EnemyHand, "2?34"}},
         "2?",
         "2 fly in 2, 14 fly in 3, 26 fly in 4, 45 flip 2, 201 fade 2, 201 fade 3, 201 fade 4, over 232",
         {1, 0}},
        {"none is hidden",
         "EffectType=Peek TargetType2=Enemy TargetRange2=Hand TargetAmount2=1",
         {{EnemyHand, "23"}},
         {{EnemyHand, "23"}},
         "",
         "2 fly in 2, 14 fly in 3, 154 fade 2, 154 fade 3, over 185"},
        {"the enemy doesn't look",
         "EffectType=Peek TargetType2=Own TargetRange2=Draw TargetAmount2=1",
         {{EnemyDraw, "2"}},
         {{EnemyDraw, "2"}},
         "",
         "over 2",
         {},
         CampType::Enemy},
    });
}

// Each side plays its top card, and the loser gets the buff. When even, both cards go to their
// owners' hands and neither gets it. If a side has no card after the discards have come back,
// nothing is compared and the other side keeps its pile.
TEST_F(CardEffectsTest, TopCardsAreCompared) {
    // The losing card goes to its owner's Remove pile, and the winning one to its owner's hand.
    const char* const forKeeps =
        "EffectType=Compare TargetType1=Own TargetRange1=Draw TargetType2=Enemy TargetRange2=Draw";
    // Here the losing card goes to its owner's hand as well, yet it still gets the buff.
    const char* const friendly =
        "EffectType=OnlyCompare TargetType1=Own TargetRange1=Draw TargetType2=Enemy TargetRange2=Draw";
    Play({
        {"the loser is out of play",
         forKeeps,
         {{OwnDraw, "52"}, {EnemyDraw, "42"}},
         {{OwnDraw, "2"}, {OwnHand, "5"}, {EnemyDraw, "2"}, {EnemyRemove, "4"}},
         "4",
         "2 fly in 5, 2 flip 5, 5 fly in 4, 5 flip 4, 50 soldier 5, 55 win 5, 56 OnSoldieBeSummon, 155 to EnemyRemove "
         "4, 193 to PlayerHand 5, over 187"},
        {"the enemy's ability",
         forKeeps,
         {{OwnDraw, "22"}, {EnemyDraw, "42"}},
         {{OwnDraw, "2"}, {OwnRemove, "2"}, {EnemyDraw, "2"}, {EnemyHand, "4"}},
         "2",
         "2 fly in 2, 2 flip 2, 5 fly in 4, 5 flip 4, 53 soldier 4, 58 win 4, 59 OnSoldieBeSummon, 152 to OwnRemove 2, "
         "196 to EnemyHand 4, over 216",
         {},
         CampType::Enemy},
        {"even",
         forKeeps,
         {{OwnDraw, "42"}, {EnemyDraw, "42"}},
         {{OwnDraw, "2"}, {OwnHand, "4"}, {EnemyDraw, "2"}, {EnemyHand, "4"}},
         "",
         "2 CompareEqual, 2 fly in 4, 2 flip 4, 5 fly in 4, 5 flip 4, 50 soldier 4, 53 soldier 4, 55 win 4, 56 "
         "OnSoldieBeSummon, 58 win 4, 59 OnSoldieBeSummon, 193 to PlayerHand 4, 196 to EnemyHand 4, over 216"},
        {"out of the discard pile; then none is left",
         forKeeps,
         {{OwnDrop, "33"}},
         {{OwnDraw, "33"}},
         "",
         "2 OnCharShuffle, over 2"},
        {"the loser stays",
         friendly,
         {{OwnDraw, "22"}, {EnemyDraw, "42"}},
         {{OwnDraw, "2"}, {OwnHand, "2"}, {EnemyDraw, "2"}, {EnemyHand, "4"}},
         "2",
         "2 fly in 2, 2 flip 2, 5 fly in 4, 5 flip 4, 50 soldier 2, 53 soldier 4, 55 to PlayerHand 2, 56 "
         "OnSoldieBeSummon, 58 win 4, 59 OnSoldieBeSummon, 196 to EnemyHand 4, over 216"},
    });
}

// Ends the duel after 0, 11, 22 and so on up to 220 frames of play, and expects that no task goes
// on and nothing more is seen on the table.
TEST(CardEffectsAtAnyMomentTest, AnEffectEndsWithItsDuel) {
    Application app{{}};
    tests::DuelScene duel(
        "[TbEffects]\n"
        "9001 EffectType=Drop TargetType2=Own TargetRange2=Hand TargetAmount2=1 TargetSelect2=Specified\n"
        "9002 EffectType=Compare TargetType1=Own TargetRange1=Draw TargetType2=Enemy TargetRange2=Draw\n");
    // The odd step lets the cuts fall into different phases of the effects. Where both sides have
    // a card, the comparisons above are over by frame 216, so the range covers one of them from
    // start to end.
    for (int frames = 0; frames < 230; frames += 11) {
        SCOPED_TRACE(frames);
        duel.Begin();
        duel.Deal(CampType::Player, {1003, 1008});
        auto& tasks = CustomGameEntry::Get<GameTaskManager>();
        // The comparison is queued first and the drop second. Nobody answers the chooser here, so
        // a drop that asks for a card would wait until the duel ends.
        for (const int effect : {9002, 9001}) {
            tasks.AddGameTask(
                std::make_shared<EffectTask>(CardEffectData(effect, &duel.Hero(), CampType::Player, nullptr, 0)));
        }
        for (int i = 0; i < frames; ++i) app.Frame();
        Duel().GameEnd();
        app.Frame();  // what has happened before is told a frame later
        const auto trace = tests::TableTrace::Begin();
        // More frames than the longest comparison above takes, so a step left over from the ended
        // duel would still show up in the trace.
        for (int i = 0; i < 300; ++i) app.Frame();
        EXPECT_FALSE(tasks.IsTaskRunning());
        EXPECT_THAT(trace->Lines(), testing::IsEmpty());
        // The same scene serves the next round, so this duel is left before Begin is called again.
        duel.Leave();
    }
}

}  // namespace
