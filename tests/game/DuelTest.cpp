#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include "engine/fsm/FsmComponent.h"
#include "game/Game.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "support/DuelScene.h"

using namespace game;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

/// Draws up to a number of points, then stands.
struct PlainPlayer {
    GameLogic& duel;
    PokerManager& cards;
    int enough = 16;

    void Play() {
        if (!duel.Controls.IsInteractive()) return;
        if (duel.Controls.CanDraw() && cards.GetCurrentCardPointByCamp(CampType::Player) < enough) {
            duel.OnClickDrawCard();
        } else {
            duel.OnClickEndTurn();
        }
    }
};

/// Whatever the player is asked, he takes the first cards.
void Begin(tests::DuelScene& scene) {
    scene.Begin();
    auto& chooser = scene.Table().Chooser;
    chooser.Asked.Add(engine::On([&](const CardChoice& question) {
        for (const auto& card : question.Cards) {
            if (!question.IsComplete()) chooser.Press(*card);
        }
        chooser.Confirm();
    }));
    scene.Await(scene.Phases().OpeningPhase());
    Duel().StartFsm();
}

class DuelTest : public testing::Test {
protected:
    DuelTest() {
        const auto listener = [this] {
            if (std::exchange(fails, false)) throw engine::Error("a listener");
        };
        GameEntry::Messenger().RegisterEvent(AZorvEventName::EVENT_ENEMY_OR_PLAYER_CHANGE, engine::On(listener));
        Begin(scene);
    }

    bool fails = false;
    engine::Application app{{}};
    tests::DuelScene scene;
};

TEST_F(DuelTest, ItIsPlayedToItsEnd) {
    PlainPlayer player{Duel(), Cards()};
    int frames = 0;
    while (Duel().CheckValid() && frames++ < 200'000) {
        player.Play();
        app.Frame();
    }
    EXPECT_FALSE(Duel().CheckValid()) << "nobody has won yet, cycle " << Duel().GameInningData.CurCycle;
}

TEST_F(DuelTest, AFightThatGoesWrongInOneStepComesToItsEnd) {
    const std::vector<boot::EventIdNotReturn> steps{
        AZorvEventName::EVENT_ON_GAME_BATTLE_ROUND_START, AZorvEventName::EVENT_ON_GAME_BATTLE_CREATE_MONSTER,
        AZorvEventName::EVENT_ON_GAME_BATTLE_PREPARE,     AZorvEventName::EVENT_ON_GAME_BATTLE_ATTACK_START,
        AZorvEventName::EVENT_ON_GAME_BATTLE_ATTACK_END,  AZorvEventName::EVENT_ON_GAME_BATTLE_ATTACK_ROLE};
    std::uint32_t wrong = 0;
    for (const auto step : steps) {
        GameEntry::Messenger().RegisterEventNotReturn(step, engine::On([&wrong, step] {
                                                          if (wrong != step.value) return;
                                                          wrong = 0;
                                                          throw engine::Error("a step");
                                                      }));
    }
    PlainPlayer player{Duel(), Cards()};
    const auto playUntil = [&](const auto& condition) {
        return app.FrameUntil(
            [&] {
                player.Play();
                for (Character* hero :
                     {Heroes().GetPlayerRole(CampType::Player), Heroes().GetPlayerRole(CampType::Enemy)}) {
                    hero->Data()->SetCurHp(hero->Data()->ExportMaxHp());
                }
                return condition();
            },
            60 * 600);
    };
    for (const auto step : steps) {
        SCOPED_TRACE(step.value);
        wrong = step.value;
        ASSERT_TRUE(playUntil([&] { return wrong == 0; }));
        const int cycle = Duel().GameInningData.CurCycle;
        EXPECT_TRUE(playUntil([&] { return Duel().GameInningData.CurCycle > cycle && Duel().Controls.CanDraw(); }));
    }
}

/// A card that he draws isn't the only one that can be too much.
TEST(SpillTest, WhoeverSpillsByAnAbilityCanStillSaveHisHand) {
    constexpr int ThumbOnThePip = 101, SureThing = 2005, Switcheroo = 2003, DriedMushrooms = 33;
    constexpr int Ten = 1010, Eight = 1008, Five = 1005, Three = 1003;
    const struct {
        const char* what;
        int skill, potion;
        std::vector<int> cards;
        bool isTheirTurn = false;
    } ways[] = {
        {"a card is drawn", SureThing, 0, {Ten, Eight, Five}},
        {"a card counts more", Switcheroo, 0, {Ten, Ten}},
        {"cards join the hand", 0, DriedMushrooms, {Ten, Eight}},
        {"it happens in the enemy's turn", 0, DriedMushrooms, {Ten, Five, Three}, true},
    };
    for (const auto& way : ways) {
        SCOPED_TRACE(way.what);
        engine::Application app{{}};
        tests::DuelScene scene;
        if (way.skill) game::Run().BossSkillData->AddSkills(way.skill);
        if (way.potion) game::Run().PotionData->AddPotion(way.potion);
        game::Hero().Diamond = 1;
        scene.Begin();
        auto& chooser = scene.Table().Chooser;
        chooser.Asked.Add(engine::On([&](const CardChoice& question) {
            if (question.Place != EChoicePlace::BattleDeck) chooser.Press(*question.Cards.front());
            chooser.Confirm();
        }));
        scene.Await(scene.Phases().OpeningPhase());
        std::vector<int> pile = way.cards;
        pile.insert(pile.end(), 4, Five);
        scene.Stack(*scene.Piles(CampType::Player).DrawPile, pile);
        GameLogic& duel = Duel();
        PlayerControls& controls = duel.Controls;
        bool isTold = false;
        GameEntry::Messenger().RegisterEventNotReturn(AZorvEventName::EVENT_ON_DARW_STATE_BOOM,
                                                      engine::On([&] { isTold = true; }));
        duel.StartFsm();
        ASSERT_TRUE(app.FrameUntil([&] { return controls.CanDraw(); }, 6000));

        if (way.isTheirTurn) {
            duel.OnClickDrawCard();
            ASSERT_TRUE(app.FrameUntil(
                [&] { return duel.GameInningData.CurEnemyState() == GameLogicState::EnemyDrawing; }, 6000));
        }
        const engine::Task<> use = way.skill ? controls.UseSkill(way.skill) : controls.Drink(0);
        ASSERT_TRUE(app.FrameUntil([&] { return use.Done() && controls.IsInteractive(); }, 6000));
        ASSERT_TRUE(Cards().IsBoom(CampType::Player));
        for (int frame = 0; frame < 60; ++frame) {
            ASSERT_FALSE(controls.CanDraw() || controls.CanPalm());
            duel.OnClickPalmingCard();  // a finger that was quicker
            app.Frame();
        }
        EXPECT_TRUE(isTold);
        EXPECT_EQ(duel.player->CurrentPalmingTimes(), 3);

        if (way.isTheirTurn) {
            const engine::Task<> saves = controls.UseSkill(ThumbOnThePip);
            EXPECT_TRUE(app.FrameUntil([&] { return saves.Done() && controls.CanDraw(); }, 6000));
            continue;
        }
        // The other one has stood. He is saved, and stands in the next moment.
        duel.GameInningData.SetCurEnemyState(GameLogicState::EnemyWaitingBattle);
        Cards().GetPokerPileInfo(CampType::Player)->HandPile->Clear();
        app.Frame();
        duel.OnClickEndTurn();
        const auto fights = [&] { return duel.GameInningData.CurPlayerState() == GameLogicState::Battling; };
        ASSERT_TRUE(app.FrameUntil(fights, 6000));
        EXPECT_FALSE(controls.IsInteractive()) << "he plays on in the fight";
    }
}

TEST_F(DuelTest, WhoeverFallsByTheAnswerToHisLastBlowHasLost) {
    bool isWon = false;
    GameEntry::Messenger().RegisterEventNotReturn(AZorvEventName::EVENT_ON_GAME_BATTLE_ENEMY_DIE,
                                                  engine::On([&] { isWon = true; }));
    ASSERT_TRUE(app.FrameUntil([] { return Duel().Controls.CanDraw(); }, 6000));
    constexpr int ThrownGlass = 402;  // his third wound costs the other one 2 hit points
    CustomGameEntry::Get<SkillManager>().InitSkill(SkillConfigType::GameSkill, {ThrownGlass}, &scene.Enemy(), false);
    for (int wound = 0; wound < 2; ++wound) scene.Await(scene.Enemy().OnHit(1, &scene.Hero(), false, 1, false, false));
    scene.Hero().Data()->SetCurHp(2);
    Detach(scene.Enemy().OnHit(999, &scene.Hero(), false, 1, false, false));
    EXPECT_TRUE(app.FrameUntil([] { return !Duel().CheckValid(); }, 6000));
    EXPECT_FALSE(isWon);
}

/// A duel that goes on until somebody is felled, whoever has spilled and whoever hasn't.
class EndlessDuel {
public:
    explicit EndlessDuel(engine::Application& app) : app(app) {
        game::Run().PotionData->AddPotion(HeartWarmer);
        Begin(scene);
    }

    /// What goes on: the states of both machines, and the step of the fight.
    static std::vector<std::string> Moments() {
        std::vector<std::string> now;
        for (const char* name : {"PlayerFsm", "EnemyFsm"}) {
            const engine::FsmPtr machine = engine::Get<engine::FsmComponent>().Find(name);
            if (machine) now.push_back(engine::SimpleNameOf(typeid(*machine->CurrentState())));
        }
        const auto& fight = CustomGameEntry::Get<GameBattleLogic>();
        if (fight.IsStarted()) {
            now.push_back("step " + std::to_string(static_cast<int>(fight.GameBattleLogicData.CurState)));
        }
        return now;
    }
    bool PlayUntil(const std::function<bool()>& condition) {
        return app.FrameUntil(
            [&] {
                player.enough = Duel().GameInningData.CurCycle % 2 == 0 ? 16 : 100;
                player.Play();
                for (Character* hero : Heroes()) hero->Data()->SetCurHp(hero->Data()->ExportMaxHp());
                return condition();
            },
            60 * 600);
    }
    std::vector<Character*> Heroes() const { return {&scene.Hero(), &scene.Enemy()}; }

    static constexpr int HeartWarmer = 1;
    engine::Application& app;
    tests::DuelScene scene;
    PlainPlayer player{Duel(), Cards()};
};

TEST(FallTest, WhoeverIsFelledFallsThenAndNoPotionBringsHimBack) {
    constexpr int Longest = 600;  // frames
    std::set<std::string> moments;
    {
        engine::Application app{{}};
        EndlessDuel duel(app);
        ASSERT_TRUE(duel.PlayUntil([&] {
            for (const std::string& moment : EndlessDuel::Moments()) moments.insert(moment);
            return Duel().GameInningData.CurCycle == 4;
        }));
    }
    EXPECT_THAT(moments, testing::IsSupersetOf({"PlayerBoomState", "PlayerWaitBattleState", "EnemyDrawState"}));
    for (const std::string& moment : moments) {
        for (const std::size_t side : {0, 1}) {
            SCOPED_TRACE(moment + (side == 0 ? ", the player" : ", the enemy"));
            engine::Application app{{}};
            EndlessDuel duel(app);
            ASSERT_TRUE(duel.PlayUntil([&] { return std::ranges::count(EndlessDuel::Moments(), moment) > 0; }));
            const ObserverRef felled(duel.Heroes()[side]);
            const int enough = felled.As<Character>()->Data()->CurHp();  // any healing would raise him
            Detach(felled.As<Character>()->OnHit(enough, nullptr, false, 1, false, false));
            int frames = 0;
            while (Duel().CheckValid() && !Duel().IsDecided && frames < Longest) {
                Detach(Duel().Controls.Drink(0));
                app.Frame();
                ++frames;
                ASSERT_TRUE(!felled || felled.As<Character>()->CheckDead());
            }
            EXPECT_LT(frames, Longest);
        }
    }
}

TEST_F(DuelTest, AnOpeningDealThatIsCutShortLeavesTheNextOneAlone) {
    GameLogic& duel = Duel();
    const GameInningData& words = duel.GameInningData;
    const auto hand = [&] { return Cards().GetHandPokersByCampType(CampType::Player).size(); };
    ASSERT_TRUE(app.FrameUntil([&] { return hand() == 1 && words.curCampType() == CampType::Enemy; }));
    duel.ForceEndTurn();
    EXPECT_TRUE(app.FrameUntil([&] { return words.CurCycle == 1 && duel.Controls.IsInteractive(); }, 60 * 600));
    EXPECT_EQ(hand(), 2);
    EXPECT_TRUE(duel.Controls.CanBet());
}

TEST_F(DuelTest, AListenerThatFailsDoesNotStopIt) {
    const GameInningData& words = Duel().GameInningData;
    ASSERT_TRUE(app.FrameUntil([&] { return words.CurEnemyState() == GameLogicState::EnemyWaitingNextRound; }));
    fails = true;
    EXPECT_TRUE(app.FrameUntil([&] { return Duel().Controls.IsInteractive(); }));
    EXPECT_FALSE(fails);
}

}  // namespace
