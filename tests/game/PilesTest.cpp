#include <gmock/gmock.h>

#include "boot/events/MessengerInfo.h"
#include "game/Game.h"
#include "game/buff/BuffManager.h"
#include "game/duel/events/TriggerEventArgs.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/Cards.h"
#include "support/DuelScene.h"

using namespace game;
using config::SkillTriggerType;
using config::TargetRangeType;
using config::TargetSelectType;
using config::TargetType;
using engine::Value;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using testing::ElementsAre;
using tests::MakeCards;
using tests::PointsOf;

namespace {

constexpr auto Player = CampType::Player, Enemy = CampType::Enemy;

class PilesTest : public testing::Test {
protected:
    PilesTest() {
        runtime::GameConfig::SettingData::Data().IsTutorIsFinished = true;
        game::Run().PokerDeckData->ClearPokerDeck();
        for (const int id : {1002, 1003, 1004, 1005, 1006, 1007, 1008}) game::Run().PokerDeckData->AddPoker(id);
        duel.Begin();
    }

    PokerPile& Pile(EDeckName name) { return *Cards().GetPokerPileInfoByName(name); }
    std::string In(EDeckName name) { return PointsOf(Pile(name).GetPokers()); }
    PokerPileInfo& Own() { return *Cards().GetPokerPileInfo(Player); }

    engine::Application app{{}};
    tests::DuelScene duel;
};

TEST_F(PilesTest, MovesTellWhatTheyMove) {
    std::string told;
    for (const auto& [event, name] : {std::pair(AZorvEventName::EVENT_WILL_CARD_MOVE, "will"),
                                      {AZorvEventName::EVENT_DID_CARD_MOVE, "did"},
                                      {AZorvEventName::EVENT_CARD_ZERO, "empty"}}) {
        GameEntry::Messenger().RegisterEvent(event, engine::On([&told, name = name](const Value& sender) {
                                                 const Value moved = sender.Find<boot::MessengerInfo>()->param3;
                                                 const Pokers& cards = moved.As<engine::Boxed<Pokers>>()->value;
                                                 told += name + (" " + PointsOf(cards)) + ";";
                                                 return Value();
                                             }));
    }
    PokerManager& cards = Cards();
    using enum EDeckName;
    struct Case {
        EDeckName from, to;
        const char* start;
        std::function<void()> move;
        const char *stay, *land, *told;
    };
    const Case cases[] = {
        {OwnDraw, OwnHand, "2 3 4", [&] { Own().DrawToHand(2); }, "4", "9 2 3", "will 2 3;did 2 3;"},
        {OwnDraw, OwnHand, "2 3", [&] { Own().DrawToHand(5); }, "", "9 2 3", "will 2 3;did 2 3;empty ;"},
        {OwnDraw, OwnHand, "", [&] { Own().DrawToHand(1); }, "", "9", "will ;did ;empty ;"},
        {OwnDraw, OwnPalming, "2 3* 4", [&] { Own().DrawToPalming(2); }, "4", "9 3 2", "will 3 2;did 3 2;"},
        {OwnHand, OwnDrop, "2 3 4", [&] { Own().HandToDiscard(); }, "", "9 4 3 2", "did 4 3 2;empty ;"},
        {OwnDraw, OwnHand, "2 3 4",
         [&] { cards.Draw(Pile(OwnDraw), Pile(OwnHand), 2, Player, TargetSelectType::Sequential); }, "4", "9 3 2",
         "did 3 2;"},
        {OwnHand, EnemyHand, "2 3 4",
         [&] {
             const Pokers wanted{Pile(OwnHand).GetPokers()[1], MakeCards("5").front()};
             cards.PushPoker(Pile(OwnHand), Pile(EnemyHand), wanted, Enemy);
         },
         "2 4", "9 3", "did 3;"},
        {OwnHand, OwnDrop, "2", [&] { Own().HandToDiscard({}); }, "2", "9", ""},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(engine::NameOf(one.from) + " " + one.start + " to " + engine::NameOf(one.to));
        Pile(one.from).InitPokers(MakeCards(one.start));
        Pile(one.to).InitPokers(MakeCards("9"));
        told.clear();
        one.move();
        EXPECT_EQ(In(one.from), one.stay);
        EXPECT_EQ(In(one.to), one.land);
        EXPECT_EQ(told, one.told);
        const Poker& last = *Pile(one.to).GetPokers().back();
        EXPECT_EQ(last.DestPokerPileName, one.to);
        if (PointsOf({Pile(one.to).GetPokers().back()}) == "9") continue;
        EXPECT_EQ(last.SrcPokerPileName, one.from);
        EXPECT_EQ(last.CampType, one.to == EnemyHand ? Enemy : Player);
    }

    Pile(OwnDraw).InitPokers(MakeCards("2 3 4"));
    EXPECT_EQ(cards.Draw(Pile(OwnDraw), Pile(OwnHand), 3, Player, TargetSelectType::Random).size(), 3u)
        << "by chance, but none twice";
}

TEST_F(PilesTest, CardsComeWhereTheyAreWanted) {
    PokerPile& pile = Pile(EDeckName::OwnDraw);
    for (const auto& [how, places, order] : {std::tuple(TargetSelectType::Sequential, std::vector<int>{}, "2 3 8 9"),
                                             {TargetSelectType::Last, {}, "8 9 2 3"},
                                             {TargetSelectType::Specified, {1, 7}, "8 2 9 3"},
                                             {TargetSelectType::Specified, {1}, "8 9"}}) {
        pile.InitPokers(MakeCards("8 9"));
        pile.AddPokersByTargetSelectType(how, MakeCards("2 3"), places);
        EXPECT_EQ(PointsOf(pile.GetPokers()), order);
    }
    for (int i = 0; i < 50; ++i) {
        pile.InitPokers(MakeCards("8 9"));
        pile.AddPokersByTargetSelectType(TargetSelectType::Random, MakeCards("2"));
        ASSERT_EQ(pile.GetPokers().back()->CardPoint(), 9) << "never at the very bottom";
    }

    // Whose pile a row means depends on who asks.
    for (const auto& [whose, range, side, name] :
         {std::tuple(TargetType::Own, TargetRangeType::Hand, Player, EDeckName::OwnHand),
          {TargetType::Own, TargetRangeType::Palming, Enemy, EDeckName::EnemyPalming},
          {TargetType::Enemy, TargetRangeType::Drop, Enemy, EDeckName::OwnDrop},
          {TargetType::Enemy, TargetRangeType::Draw, Player, EDeckName::EnemyDraw}}) {
        EXPECT_EQ(Cards().GetPokerPileByCampType(whose, range, side), &Pile(name));
    }
    EXPECT_EQ(Cards().GetPokerPileByCampType(TargetType::Enemy, TargetRangeType::Creature, Player), nullptr);
    Pile(EDeckName::OwnHand).InitPokers(MakeCards("2 3"));
    Pile(EDeckName::EnemyHand).InitPokers(MakeCards("4"));
    EXPECT_EQ(PointsOf(Cards().GetPokersByCampType(TargetType::Both, TargetRangeType::Hand, Enemy)), "2 3 4");
}

TEST_F(PilesTest, ADestroyedCardLeavesEveryPile) {
    auto& buffs = CustomGameEntry::Get<BuffManager>();
    for (const PokerPile* pile : Own().Piles()) {
        SCOPED_TRACE(engine::NameOf(pile->GetName()));
        const auto card = MakeCards("2").front();
        card->SetPokerIsConsume(true);
        Pile(pile->GetName()).InitPokers({card});
        EXPECT_FALSE(buffs.FindAllBuff(card.get()).empty());
        card->RemoveFromPokerPile();
        for (const PokerPile* other : Own().Piles()) {
            EXPECT_EQ(other->GetPokerIndex(card.get()) >= 0, other->GetName() == EDeckName::OwnRemove);
        }
        EXPECT_TRUE(card->HasDestroyed() && !card->IsBuffObserverActive());
        EXPECT_TRUE(buffs.FindAllBuff(card.get()).empty());
    }
}

TEST_F(PilesTest, TheNextDuelHasNewCards) {
    const ObserverRef old = Own().Pokers.front().get();
    auto& skills = CustomGameEntry::Get<SkillManager>();
    skills.InitSkill(SkillConfigType::GameSkill, {2001}, old, false);
    Cards().EnterBattleInitPlayerPokerPile();
    EXPECT_FALSE(old) << "nobody keeps it";
    EXPECT_EQ(skills.SkillObserverHasSkill(old, 2001), nullptr) << "and nothing waits for it";
}

engine::Task<> Show(int* times) {
    ++*times;
    co_return;
}

TEST_F(PilesTest, TheDiscardPileBecomesTheDrawPile) {
    std::vector<ObserverRef> shuffling;
    GameEntry::Event().Subscribe<TriggerEventArgs>(
        engine::On([&](const Value&, const std::shared_ptr<TriggerEventArgs>& args) {
            if (args->TriggerType == SkillTriggerType::OnCharShuffle) shuffling.push_back(args->TriggerObserver);
        }));
    int shown = 0;
    const auto refill = [&](const char* draw, const char* discard) {
        Pile(EDeckName::OwnDraw).InitPokers(MakeCards(draw));
        Pile(EDeckName::OwnDrop).InitPokers(MakeCards(discard));
        duel.Await(Own().DiscardToDraw([&] { return Show(&shown); }));
        return In(EDeckName::OwnDraw);
    };
    EXPECT_EQ(refill("2", "3 4"), "2");
    EXPECT_EQ(refill("", ""), "");
    EXPECT_EQ(shown, 0);

    runtime::GameConfig::SettingData::Data().IsTutorIsFinished = false;
    EXPECT_EQ(refill("", "2 3 4 5 6 7 8 9"), "9 8 7 6 5 4 3 2") << "the tutorial knows what comes";
    runtime::GameConfig::SettingData::Data().IsTutorIsFinished = true;
    EXPECT_NE(refill("", "2 3 4 5 6 7 8 9"), "9 8 7 6 5 4 3 2");
    EXPECT_EQ(Pile(EDeckName::OwnDraw).GetCount(), 8);
    EXPECT_EQ(shown, 2);
    EXPECT_THAT(shuffling, ElementsAre(&duel.Hero(), &duel.Hero()));
}

/// Whatever their order.
std::string Sorted(Pokers cards) {
    std::ranges::sort(cards, {}, [](const auto& card) { return card->CardPoint(); });
    return PointsOf(cards);
}

TEST_F(PilesTest, SomeCardsAreLeftOutOfADuel) {
    PokerManager& cards = Cards();
    const Pokers &battle = cards.PlayerBattleDeckPokerDatas(), &left = cards.PlayerLeftPokerDatas();
    const char* const deck = "2 3 4 5 6 7 8";
    const auto isConsistent = [&] {
        Pokers all = battle;
        all.insert(all.end(), left.begin(), left.end());
        return Sorted(all) == deck && Sorted(Pile(EDeckName::OwnDraw).GetPokers()) == Sorted(battle);
    };
    EXPECT_EQ(PointsOf(left), deck) << "as the deck lies, not as it will be drawn";
    EXPECT_EQ(Sorted(Pile(EDeckName::OwnDraw).GetPokers()), deck);

    const Pokers pile = Pile(EDeckName::OwnDraw).GetPokers();
    cards.InitRandomPokerToBattleAndLeft(9);
    EXPECT_EQ(PointsOf(battle), deck) << "all come when there are no more";
    EXPECT_EQ(Pile(EDeckName::OwnDraw).GetPokers(), pile) << "as it was";

    cards.InitRandomPokerToBattleAndLeft(5);
    EXPECT_EQ(left.size(), 2u);
    EXPECT_TRUE(isConsistent());

    const Pokers before = battle;
    const Pokers came = cards.RandomExchangeLeftPokerBySelectIndex({0, 3, 9});  // more than there are
    cards.SetPlayerDrawPileToBattleDeckPokers();
    EXPECT_EQ(PointsOf(came), PointsOf({battle[0], battle[3]}));
    EXPECT_EQ(Sorted(left), Sorted({before[0], before[3]}));
    EXPECT_TRUE(isConsistent());

    EXPECT_THAT(cards.GetIndexFormLeftPoker(3), ElementsAre(0, 1));
    const auto joins = left[1];
    cards.Left2BattleAndInsertToDrawPile({7, 1});
    EXPECT_EQ(battle.back(), joins);
    EXPECT_TRUE(isConsistent());
}

}  // namespace
