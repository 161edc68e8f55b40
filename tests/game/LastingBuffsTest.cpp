/*
 * Plays battles in a row and checks which buffs are still at work in the later ones. The
 * constructor clears the saved data, sets up tables and a run, and starts the first battle; from
 * there Give applies a buff, EndBattle reports the end, and NextBattle starts another one. Limit
 * reads the player's card limit, which is 21 without a buff, so a lasting point shows as 22. Two
 * cases also read the run back from storage between battles, as after a restart.
 */
#include <gmock/gmock.h>

#include <numeric>
#include <optional>

#include "game/Game.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "online/LoginManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/DuelScene.h"
#include "support/Logged.h"

using namespace game;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

/// One battle after the other.
class LastingBuffsTest : public testing::Test {
protected:
    LastingBuffsTest() {
        // Whatever an earlier case has saved would otherwise be read back by InitPersistenceData
        // below.
        runtime::LocalDataSaveUtil::DeleteAllData();
        // The scene is built here and not along with the members, so that the saved data is gone
        // by then. DurationAmount counts battles, including the one in which the buff is given:
        // 9000 with its 3 holds in that battle and in two more. Buff 9000 and skill 9000 stand in
        // different tables and don't clash.
        duel.emplace(R"(
[TbBuff]
_limit like=_received BuffType=ChangePlayerAttribute Attribute1=SelfPointMax AttributeAmount1=1 DurationType=Game
       Amount1RatioType=Const Amount1Ratio=1
9000:three     like=_limit DurationAmount=3
9001:higher    like=_limit DurationAmount=2 StackType=Add
9002:covers    like=_limit DurationAmount=3 StackType=Cover
9003:one       like=_limit DurationAmount=1
9004:soldiers  like=_bearer DurationType=Game DurationAmount=3 Attribute1=CreatureAttack AttributeAmount1=2
[TbSkill: SkillTypeEnums NameId DescId Buffs]
9000:granted  RolePassiveSkill  "Granted | 得到"  "+1 | +1"
    [{like=_own_hero Attribute1=SelfPointMax AttributeAmount1=1 DurationAmount=3 Amount1RatioType=Const Amount1Ratio=1}]
)");
        game::Run().InitPersistenceData(false);
        game::Hero().InitMainLineRole(1);
        m_Node.MainlineType = config::MainlineType::Monster;
        m_Node.TypeId = 25;
        NextBattle();
    }
    // Ends the scene while the log, its list and m_Node still exist. Left to itself it would go
    // after them, because members are destroyed in reverse order.
    ~LastingBuffsTest() override { duel.reset(); }

    /// The hero and his cards are there.
    void NextBattle() {
        // The run keeps a pointer to the member, so m_Node has to live as long as the battles do.
        game::Way().SelectedMainlineConfig = &m_Node;
        duel->Begin();
        GameEntry::Messenger().SendEventNotReturn(AZorvEventName::EVENT_ON_CHARACTER_AND_POKER_LOADED);
        for (int i = 0; i < 5; ++i) app.Frame();
    }
    void EndBattle() { duel->Send(AZorvEventName::EVENT_ON_GAME_OVER); }
    void Give(int id, Observer& target) {
        // Waits until the buff is applied, so callers can read its effect on their next line.
        duel->Await(CustomGameEntry::Get<BuffManager>().AddBuff(id, &target, &target, nullptr, 0));
    }
    int Limit() { return Duel().player->MaxCardPoint(); }
    const GameBuffData::Records& Kept() { return game::Run().GameBuffData->GameBuffLocalizationDatas; }

    engine::Application app{{}};
    std::optional<tests::DuelScene> duel;
    std::vector<std::string> problems;
    // Listens before the constructor's body runs, so the making of the first battle is heard, too.
    tests::Logged logged{problems};

private:
    config::Mainline_Config m_Node;
};

}  // namespace

TEST_F(LastingBuffsTest, TheyLastForTheirBattles) {
    const struct {
        int id, times;
        std::vector<int> limits;  ///< in this battle and in those that follow
    } cases[] = {{9000, 1, {22, 22, 22, 21, 21}},
                 {9001, 2, {24, 24, 24, 21}},  // after two battles it loses a level with each
                 {9002, 2, {22, 22, 22, 21}},
                 {9003, 1, {22, 21}}};
    // The first limit is read in the battle in which the buff is given. 9002 is given twice and
    // still adds 1, since one that covers takes the place of the one before.
    for (const auto& wanted : cases) {
        SCOPED_TRACE(wanted.id);
        for (int i = 0; i < wanted.times; ++i) Give(wanted.id, duel->Hero());
        std::vector<int> limits{Limit()};
        while (limits.size() < wanted.limits.size()) {
            EndBattle();
            // Comes between the second battle and the third, so what is left of the duration has
            // to survive saving and reading. 9003 is over before it gets here.
            if (limits.size() == 2) game::Run().InitPersistenceData(false);  // the player was away
            NextBattle();
            limits.push_back(Limit());
        }
        EXPECT_EQ(limits, wanted.limits);
        EXPECT_THAT(Kept(), IsEmpty());
        NextBattle();
    }
    EXPECT_THAT(problems, IsEmpty());
}

TEST_F(LastingBuffsTest, TheHerosStayHisWhicheverAccountIsLoggedIn) {
    auto& login = CustomGameEntry::LoginManager();
    Give(9000, duel->Hero());
    EndBattle();
    login.SetUserId(7);
    NextBattle();
    EXPECT_EQ(Limit(), 22);
    EndBattle();
    // Saved while 7 is logged in, and read back while 0 is.
    game::Run().WriteCacheDataToLocalStorage();
    login.SetUserId(0);  // as at each start
    game::Run().InitPersistenceData(false);
    NextBattle();
    // This is the third battle, the last one that 9000 covers. One battle too many counted off on
    // the way would show as 21.
    EXPECT_EQ(Limit(), 22);
    EXPECT_THAT(problems, IsEmpty());
}

TEST_F(LastingBuffsTest, WhatIsPawnedIsSeenFromTheFirstMoment) {
    constexpr int Hat = 901;
    Give(Hat, duel->Hero());
    EndBattle();
    duel->Leave();
    NextBattle();
    EXPECT_EQ(duel->Hero().Data()->ExportMaxHp(), 70);
    // One entry: the buff is carried over without being listed a second time.
    EXPECT_THAT(duel->Hero().Panel().BuffItemList->GetAllItem(), SizeIs(1));
}

TEST_F(LastingBuffsTest, ACardThatTheEnemyHasTakenComesBackWithItsLesson) {
    constexpr int Lesson = 901;  // +2 attack for good
    PokerPileInfo& piles = duel->Piles(CampType::Player);
    const auto card = piles.Pokers.front();
    GameBuffData& kept = *game::Run().GameBuffData;
    duel->Await(kept.AddGameBuffOutBattle(card.get(), Lesson));
    // Read after the lesson, so its 2 points are included. In the end 2 less would mean a lost
    // lesson, and 2 more one that was applied twice.
    const int attack = card->ExportAttack();
    Cards().SendPoker(*piles.DrawPile, *duel->Piles(CampType::Enemy).HandPile, CampType::Enemy, card);
    kept.SetSingleGameCrossBuffData(*CustomGameEntry::Get<BuffManager>().GetCrossGameBuffs().front());  // it acts there
    EndBattle();
    NextBattle();
    EXPECT_EQ(duel->Piles(CampType::Player).FindByLocalizationId(card->PokerLocalizationId)->ExportAttack(), attack);
}

TEST_F(LastingBuffsTest, LessonsTakeNoCardOutOfTheStatistics) {
    constexpr int TakenIn = 915, LetOut = 916;  // 2 points less, or more
    const Pokers& deck = duel->Piles(CampType::Player).Pokers;
    // Pushes the points apart towards both ends. Wherever a card lands, it has to be counted in
    // one of the entries, so their sum is the size of the deck.
    for (const auto& card : deck) {
        duel->Await(
            game::Run().GameBuffData->AddGameBuffOutBattle(card.get(), card->CardPoint() < 6 ? TakenIn : LetOut));
    }
    std::vector<int> points;
    int most = 0;
    game::Run().PokerDeckData->GetStatisticsPoint(points, most);
    EXPECT_EQ(std::accumulate(points.begin(), points.end(), 0), std::ssize(deck));
}

TEST_F(LastingBuffsTest, WhatAnEventGrantsActsOnce) {
    game::Hero().AddRoleEventSkillId(9000);
    NextBattle();
    EXPECT_EQ(Limit(), 22);
    EXPECT_THAT(game::Hero().RoleEventSkillIds, IsEmpty());
    EndBattle();
    NextBattle();
    // What holds here is the buff from the battle before, which lasts for three, and not a second
    // grant.
    EXPECT_EQ(Limit(), 22);
    EXPECT_THAT(problems, IsEmpty());
}

TEST_F(LastingBuffsTest, EnemiesKeepNothingAndSoldiersGetTheirsBack) {
    Give(9000, duel->Enemy());
    EXPECT_THAT(Kept(), IsEmpty());

    const std::string name = Cards().GetAllBattlePokersByCamp(CampType::Player).front()->PokerLocalizationId;
    // Looks the card up by its lasting id each time, since a pointer from the battle before may no
    // longer belong to the piles.
    const auto play = [&]() -> Soldier& {
        PokerPileInfo& piles = duel->Piles(CampType::Player);
        const auto card = piles.FindByLocalizationId(name);
        Cards().SendPoker(*piles.DrawPile, *piles.HandPile, CampType::Player, card);
        duel->Await(duel->Table().PlayerHand.Spawn({{card}}));
        // ASSERT_TRUE can't be used in a function that returns a value, so an exception ends the
        // case.
        if (!card->Soldier()) throw engine::Error("he didn't come");
        return *card->Soldier();
    };
    Soldier& soldier = play();
    const int attack = soldier.ExportAttack();
    Give(9004, soldier);
    EXPECT_EQ(soldier.ExportAttack(), attack + 2);
    EXPECT_THAT(Kept(), SizeIs(1));
    EndBattle();
    NextBattle();
    // The soldier of the new battle has the 2 points again, and has them once.
    EXPECT_EQ(play().ExportAttack(), attack + 2);
    EXPECT_THAT(problems, IsEmpty());
}
