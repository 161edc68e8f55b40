/*
 * Plays steps of a run on the game's data container, writes them to disk, loads them again and
 * compares the two as JSON. StartRun picks difficulty and hero, TakeRoad a route, SaveStep ends a
 * step and lets a frame write it, and Load reads the file into new models. Damage is done by
 * editing the file between saving and loading. The last cases stay in memory and check the rules
 * of the way, the hero, his potions and relics.
 */
#include <gmock/gmock.h>

#include <limits>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MainlineTables.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/data/run/SeededRandomManager.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/SceneManager.h"
#include "online/LoginManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/LoadedGame.h"
#include "support/Logged.h"

using namespace game;
using config::ResourceType;
using engine::Files;
using engine::Json;
using runtime::CustomGameEntry;
using runtime::LocalDataSaveUtil;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using SettingData = runtime::GameConfig::SettingData;

namespace {

constexpr const char* Runs = "GamePersistenceData";
constexpr const char* Duels = "PvpGamePersistenceData";

/// The game after its start, without a save; the tutorial is over.
class RunDataTest : public testing::Test {
protected:
    // The order matters: old saves go before the game is loaded, and the tutorial counts as
    // finished before the data is read, because a load without a road would otherwise give the
    // tutorial's deck of 8 cards.
    RunDataTest() {
        LocalDataSaveUtil::DeleteAllData();
        tests::LoadGame();
        CustomGameEntry::Get<online::LoginManager>();
        SettingData::Data().IsTutorIsFinished = true;
        data.InitPersistenceData(false);
    }
    // The hook may hold references to locals of the case that set it, so it must not outlive that
    // case.
    ~RunDataTest() override { Files::BeforeEachStep({}); }

    /// As the hero's choice does it: Marlow, on that difficulty.
    void StartRun(int advanced = 0) {
        data.ResetGameData(false);
        // The difficulty comes before the hero: on difficulty 2 the relics are listed as 2, 1, the
        // difficulty's first.
        data.MainLineData->SetAdvanced(advanced);
        data.BattleRoleData->InitMainLineRole(1);
        // ResetGameData leaves part of its work to the next frame, such as deleting the pictures
        // of merged cards, so a frame runs before the case goes on.
        app.Frame();
    }
    void TakeRoad(const std::vector<int>& nodes) { data.MainLineData->SelectMainLineIds(nodes, 0); }
    void SaveStep() {
        // Ends the step without writing; the file changes in the next frame, so a look at the disk
        // before that would find the previous step.
        data.WriteCacheDataToLocalStorage();
        app.Frame();
    }
    // With false the run's save is read, with true the duel's.
    void Load() { data.InitPersistenceData(false); }

    std::string FileOf(const char* key) const {
        return engine::Program::PersistentFolder() + "/DataType/" + key + ".PersistenceData";
    }
    Json Saved(const char* key = Runs) const {
        return engine::ToJson(*LocalDataSaveUtil::GetData<PersistenceData>(key));
    }
    /// Writes one text of the save anew.
    void Edit(const std::string& from, const std::string& to) {
        // The file wraps its JSON, so the text is taken out and wrapped again. The first match is
        // replaced, and later ones stay as they are.
        std::string text = runtime::ObjectStream::ReadText(Files::Read(FileOf(Runs)));
        const std::size_t place = text.find(from);
        ASSERT_NE(place, std::string::npos) << from << " in " << text;
        text.replace(place, from.size(), to);
        Files::Write(FileOf(Runs), runtime::ObjectStream::Write(text));
    }

    engine::Application app{{}};
    DataContainer& data = game::Run();
    // Declared before logged, which takes it by reference. Both exist before the constructor's
    // body runs, so errors from loading the game are collected too.
    std::vector<std::string> errors;
    tests::Logged logged{errors, engine::LogLevel::Error};
};

}  // namespace

TEST_F(RunDataTest, ARunComesBackAsItWasSaved) {
    StartRun(2);
    // Pool ids are made of difficulty, level and step: 211 is difficulty 2, level 1, step 1.
    EXPECT_EQ(data.MainLineData->CurrentMainLinePoolId, 211);
    EXPECT_THAT(data.RemainsData->Remains, ElementsAre(2, 1)) << "the difficulty's, then the hero's";
    EXPECT_THAT(data.RoleSkillData->SkillIds(), ElementsAre(101, 102));
    ASSERT_EQ(data.PokerDeckData->PokerIds().size(), 14u);
    // A card's name is its id, an underscore and a negative serial, as in 1005_-1, so the last of
    // 14 cards ends in -14.
    EXPECT_THAT(data.PokerDeckData->GetLocalizationIdByIndex(13), testing::EndsWith("_-14"));
    EXPECT_TRUE(data.HeroData->HasUnlockHero(1));

    // Something in each model
    TakeRoad({1103, 1121, 1141});
    data.MainLineData->AddTempExp();
    EXPECT_TRUE(data.MainLineData->AutoChooseNextMainLine());
    data.BattleRoleData->UpdateHp(61, 80);
    // The start gives 30, so 42 must come back. The gold changes during the call, and the returned
    // task needn't be awaited.
    engine::Detach(data.BattleRoleData->AddGold(12, ResourceChangeType::MainLineAdd));
    EXPECT_TRUE(data.BattleRoleData->RemoveSacrificeResource(ResourceType::Hand));
    data.BattleRoleData->AchievementData.SetPveKillEnemys(25);
    data.BossSkillData->AddSkills(2001);
    const auto& items = *Tables().TBItem;
    const auto* potion = items.DataList().at(0);
    for (const auto* item : items.DataList()) {
        if (item->ItemType == config::ItemType::Potion) potion = item;
    }
    data.AddItemByItemConfigs({potion, potion});
    data.PokerDeckData->AddPoker(1005);
    data.PokerDeckData->RemovePokerByLocalizationId(data.PokerDeckData->GetLocalizationIdByIndex(0));
    ComposePokerSerData merged{.CardData = config::CardDataProperty{.Id = -1, .CardFace = "5", .CardPoint = 5},
                               .LocalizationId = "-1_-16"};
    data.ComposePokerData->AddComposePoker(merged);
    data.ComposePokerData->PvpSerId = -1;
    data.GameBuffData->GameBuffLocalizationDatas.push_back({.BuffId = 3, .BuffObserverUniqueID = "Player+Poker+x"});
    data.HeroData->AddExp(1, 150, false);
    data.CardSetUnlockData->AddUnlock("104");
    SaveStep();

    const Json saved = engine::ToJson(data.PersistenceData);
    EXPECT_EQ(Saved(), saved);
    // A load replaces the models instead of filling them, so a pointer kept from before it still
    // shows the old run.
    const auto before = data.BattleRoleData;
    Load();
    EXPECT_NE(data.BattleRoleData, before);
    EXPECT_EQ(engine::ToJson(data.PersistenceData), saved);
    EXPECT_EQ(data.BattleRoleData->CurrentCurHp(), 61);
    EXPECT_EQ(data.BattleRoleData->Gold, 42);
    EXPECT_EQ(data.MainLineData->CurrentMainLineId(), 1121);
    EXPECT_EQ(data.PotionData->PotionCount(), 2);
    EXPECT_EQ(data.ItemConfigData->GetItemConfigCount(potion->Id), 2);
    EXPECT_TRUE(Tables().TbCard);
    EXPECT_THAT(errors, IsEmpty());

    // A new run keeps what the player has reached, and nothing else.
    data.ResetGameData(false);
    app.Frame();
    EXPECT_FALSE(data.BattleRoleData->HasRole);
    EXPECT_THAT(data.PokerDeckData->PokerIds(), IsEmpty());
    EXPECT_THAT(data.ComposePokerData->ComposePokerSerDataList, IsEmpty());
    EXPECT_EQ(data.HeroData->GetExp(1), 150);
    EXPECT_TRUE(data.CardSetUnlockData->GetIsUnlock("104"));
    EXPECT_TRUE(data.HandbookUnlockData->GetIsUnlock(EHandbookUnlockType::Card, 1005));
}

// The step is repeated with an exception thrown at the first write step, then at the second and so
// on, until Flush gets through. Whatever the point of death, the save must equal the state before
// the step or the one after it, with no mixture.
TEST_F(RunDataTest, AStepIsOnDiskAsAWholeOrNotAtAll) {
    struct Died {};
    StartRun();
    TakeRoad({1103, 1121});
    SaveStep();
    const Json old = Saved();
    const auto step = [&] {
        data.BattleRoleData->UpdateHp(61, 80);
        data.MainLineData->AutoChooseNextMainLine();
        data.PokerDeckData->AddPoker(1005);
        data.WriteCacheDataToLocalStorage();
    };
    int writes = 0;
    // Counting Create alone gives the number of files written, not of write steps. Changes to
    // three models end up in one write, and the second frame adds none.
    Files::BeforeEachStep([&](Files::WriteStep done) { writes += done == Files::WriteStep::Create; });
    step();
    EXPECT_EQ(writes, 0) << "the step isn't over";
    app.Frame();
    app.Frame();
    EXPECT_EQ(writes, 1);
    const Json after = Saved();
    EXPECT_NE(after, old);

    bool finished = false;
    for (int deadStep = 1; !finished; ++deadStep) {
        ASSERT_LT(deadStep, 20);
        // The hook goes first, since restoring the old save writes as well and must neither die
        // nor be counted.
        Files::BeforeEachStep({});
        LocalDataSaveUtil::SetData(Runs, engine::FromJson<PersistenceData>(old));
        Load();
        app.Frame();
        step();
        int done = 0;
        Files::BeforeEachStep([&](Files::WriteStep) {
            // Equality makes the throw happen once. If a save took four steps, passes 1 to 4 would
            // die and pass 5 would get through, which ends the loop.
            if (++done == deadStep) throw Died();
        });
        finished = true;
        try {
            data.Flush();
        } catch (const Died&) {
            finished = false;
        }
        const Json left = Saved();
        EXPECT_TRUE(left == old || left == after) << deadStep;
        EXPECT_TRUE(!finished || left == after);
    }
}

TEST_F(RunDataTest, ADamagedSaveOpensAsFarAsItCan) {
    const auto deckSize = [&] { return data.PokerDeckData->PokerIds().size(); };
    // A row replaces from by to in a good save; lost is the part that has to be reported, or empty
    // if none is named. Damage stays local: a bad Gold becomes 0 while Diamond is kept, index 9 on
    // a road of two falls back to the last node 1121, and eight potion slots are cut to six,
    // leaving one of three potions. A key cut out of the middle breaks the JSON, and then the run
    // is lost.
    const struct {
        const char *what, *from, *to, *lost;
        std::function<bool()> isMended;
    } cases[] = {
        {"a text for a number", R"("Gold":30)", R"("Gold":"much")", "GamePersistenceData.BattleRoleDataPersistenceData",
         [&] { return data.BattleRoleData->Gold == 0 && data.BattleRoleData->Diamond == 1; }},
        {"a number beyond all", R"("MaxHp":80)", R"("MaxHp":99999999999)",
         "GamePersistenceData.BattleRoleDataPersistenceData", [&] { return data.BattleRoleData->MaxHp == 80; }},
        {"a missing list", R"("SinglePokerDeckDatas":)", R"("Other":)", "",
         [&] { return deckSize() == 14 && data.BattleRoleData->HasRole; }},
        {"nothing for a list", R"("RoleSkills":[101,102])", R"("RoleSkills":null)", "",
         [&] { return data.RoleSkillData->SkillIds().empty(); }},
        {"an index beyond the road", R"("CurrentMainLineIdIndex":0)", R"("CurrentMainLineIdIndex":9)", "",
         [&] { return data.MainLineData->CurrentMainLineId() == 1121; }},
        {"too many potions", R"("Potions":[0,0,0,0,0,0])", R"("Potions":[1,0,0,0,0,0,1,1])", "",
         [&] { return data.PotionData->PotionCount() == 1; }},
        {"two cards of one name", "_-2", "_-1", "",
         [&] {
             const auto names = data.PokerDeckData->PokerLocalizationIds();
             return std::set(names.begin(), names.end()).size() == 14;
         }},
        {"half a file", R"("BossSkillPersistenceData")", "", Runs, [&] { return !data.BattleRoleData->HasRole; }},
    };
    for (const auto& damage : cases) {
        SCOPED_TRACE(damage.what);
        StartRun();
        TakeRoad({1103, 1121});
        SaveStep();
        Edit(damage.from, damage.to);
        // Read before the load, because the next save overwrites it; the copy beside it must have
        // the very same content.
        const std::string damaged = Files::Read(FileOf(Runs));
        Load();
        EXPECT_TRUE(damage.isMended());
        if (*damage.lost) {
            EXPECT_THAT(LocalDataSaveUtil::TakeDamaged(), ElementsAre(damage.lost));
            EXPECT_EQ(Files::Read(FileOf(Runs) + ".damaged"), damaged);
            Files::Delete(FileOf(Runs) + ".damaged");
        }
        app.Frame();
        Load();
        EXPECT_TRUE(damage.isMended()) << "so it is saved";
        EXPECT_THAT(LocalDataSaveUtil::TakeDamaged(), IsEmpty());
    }
}

/// A start without an update, or on one that is taken back
TEST_F(RunDataTest, WhatTheTablesLackStaysInTheSaveUntilThePlayerGoesOn) {
    // The edits leave a readable save with ids that the tables don't know: the card's gets a 7 in
    // front, so 1005 would become 71005. In the relic's row the second 1 is dropped as well, since
    // a relic is held once. Here part names what TakeUnknown reports.
    const struct {
        const char *what, *from, *to, *part;
        std::function<bool()> isLeftOut;
    } cases[] = {
        {"a card", R"([{"PokerId":)", R"([{"PokerId":7)", "PokerPersistenceData",
         [&] { return data.PokerDeckData->PokerIds().size() == 13; }},
        {"a relic", R"("Remains":[1])", R"("Remains":[987654,1,1])", "RemainsPersistenceData",
         [&] { return data.RemainsData->Remains == std::vector{1}; }},
        {"a node", R"("SelectedMainlineIds":[1103)", R"("SelectedMainlineIds":[7)", "MainLinePersistenceData",
         [&] { return data.MainLineData->CurrentMainLineId() == 0 && data.MainLineData->WorldLevel == 1; }},
        {"a hero", R"("HeroId":1)", R"("HeroId":77)", "BattleRoleDataPersistenceData",
         [&] { return !data.BattleRoleData->HasRole && data.HeroData->HasUnlockHero(1); }},
    };
    const std::string file = FileOf(Runs), copy = file + ".damaged";
    for (const auto& lack : cases) {
        SCOPED_TRACE(lack.what);
        StartRun();
        TakeRoad({1103, 1121});
        SaveStep();
        Edit(lack.from, lack.to);
        const std::string whole = Files::Read(file);
        // Two starts, because the first must not save the shortened data: the file stays the same
        // to the byte, and the second start reports the same part.
        for (int start = 0; start < 2; ++start) {
            Load();
            app.Frame();
            EXPECT_TRUE(lack.isLeftOut());
            EXPECT_THAT(data.TakeUnknown(), ElementsAre(std::string(Runs) + "." + lack.part));
            EXPECT_EQ(Files::Read(file), whole);
        }
        data.HeroData->AddExp(1, 10, true);  // what isn't the run's is saved without touching it
        app.Frame();
        Load();
        EXPECT_THAT(data.TakeUnknown(), ElementsAre(std::string(Runs) + "." + lack.part));
        Files::Delete(copy);

        // Going on writes the run without the unknown ids, so the reports end here and the full
        // text lives on in the copy.
        SaveStep();
        Load();
        EXPECT_TRUE(lack.isLeftOut());
        EXPECT_THAT(data.TakeUnknown(), IsEmpty());
        EXPECT_TRUE(Files::Exists(copy));
        Files::Delete(copy);
        EXPECT_THAT(LocalDataSaveUtil::TakeDamaged(), IsEmpty()) << "nothing was";
    }
}

TEST_F(RunDataTest, RunsAndDuelsHaveSavesOfTheirOwn) {
    StartRun();
    data.HeroData->AddExp(1, 150, true);
    data.CardSetUnlockData->AddUnlock("104");
    app.Frame();
    const Json runs = Saved();

    // Whatever scene there is: what is loaded says where it belongs.
    data.IntiPvpPersistenceData();
    app.Frame();
    EXPECT_FALSE(LocalDataSaveUtil::DataExist(Duels));
    EXPECT_TRUE(data.CardSetUnlockData->GetIsUnlock("104"));
    data.BattleRoleData->InitPvpRole(3);
    data.HeroData->AddCups(30);
    const auto opponent = std::make_shared<PersistenceData>(data.PersistenceData);
    opponent->BattleRoleDataPersistenceData.HeroId = 3;
    opponent->PokerPersistenceData.SinglePokerDeckDatas = {{.PokerId = 1005, .PokerLocalizationId = "1005_-1"}};
    data.SetEnemyData({.UUID = -5, .GameData = opponent});
    app.Frame();
    EXPECT_EQ(Saved(), runs);
    EXPECT_EQ(data.EnemyUUID(), -5);
    // An opponent is saved without an opponent of his own; otherwise saves could nest deeper with
    // further duels.
    EXPECT_TRUE(
        (*Saved(Duels).Find("PvpEnemyPersistenceData")->Find("GameData")).Find("PvpEnemyPersistenceData")->IsNull());

    // Pictures of merged cards go with their run, once that is gone.
    const std::string folder = engine::Program::PersistentFolder();
    Files::Write(folder + "/UnitPics/-1_-16.png", "");
    Files::Write(folder + "/PvpUnitPics/-501_-502.png", "");
    data.ResetGameData(false);
    EXPECT_TRUE(Files::FolderExists(folder + "/UnitPics"));
    app.Frame();
    EXPECT_FALSE(Files::FolderExists(folder + "/UnitPics"));
    EXPECT_TRUE(Files::FolderExists(folder + "/PvpUnitPics"));
    EXPECT_EQ(data.HeroData->GetExp(1), 150);
    EXPECT_EQ(data.HeroData->GetPvpProgressModel().totalCups, 30) << "from the other save";
    app.Frame();
    data.InitPersistenceData(true);
    EXPECT_EQ(data.BattleRoleData->HeroId, 3);
}

TEST_F(RunDataTest, ADuelRunThatIsTakenUpAgainFindsTheSame) {
    auto& chance = CustomGameEntry::Get<SeededRandomManager>();
    // Drawing moves the generator on. Two draws out of a million each make an equal pair by chance
    // next to impossible.
    const auto draws = [&] { return std::vector{chance.Range(0, 1000000), chance.Range(0, 1000000)}; };
    Scenes().CurrentSceneType = SceneType::Pvp;
    data.IntiPvpPersistenceData();
    SaveStep();
    const auto first = draws();
    // This save holds the generator as it stands after first, so a load leads to second again,
    // however often it is repeated without saving.
    SaveStep();
    const auto second = draws();
    EXPECT_NE(first, second);
    for (int i = 0; i < 2; ++i) {
        data.InitPersistenceData(true);
        app.Frame();
        EXPECT_EQ(draws(), second);
    }
    SaveStep();
    EXPECT_NE(draws(), second);
}

TEST_F(RunDataTest, WhoWasOnARoadKnowsHowToPlay) {
    StartRun();
    TakeRoad({1103, 1121});
    SaveStep();
    SettingData::Data().IsTutorIsFinished = false;  // the settings were lost
    Load();
    // A saved road is proof that the tutorial is over, so the load sets the flag again. Without
    // one, as below, the flag stays false and the load gives the tutorial's one potion and 8
    // cards.
    EXPECT_TRUE(SettingData::IsTutorIsFinished());
    EXPECT_EQ(data.PokerDeckData->PokerIds().size(), 14u);

    StartRun();
    SettingData::Data().IsTutorIsFinished = false;
    Load();
    EXPECT_FALSE(SettingData::IsTutorIsFinished()) << "the tutorial has no road";
    EXPECT_EQ(data.PotionData->PotionCount(), 1);
    EXPECT_EQ(data.PokerDeckData->PokerIds().size(), 8u);
    SettingData::Data().IsTutorIsFinished = true;
    data.PokerDeckData->ReplaceInTutorFinished();
    EXPECT_EQ(data.PokerDeckData->PokerIds().size(), 14u);
}

// One pass of the loop is one stage of two stops. The way has 3 levels of 2 steps, six stages in
// all, and a new stage must begin with no nodes selected.
TEST_F(RunDataTest, TheWayLeadsThroughAllStages) {
    StartRun(1);
    auto& way = *data.MainLineData;
    const auto& nodes = Tables().TBMainline;
    const auto* top = nodes->GetOrDefault(1103);
    const auto* bottom = nodes->GetOrDefault(1101);
    way.SetSelectRoutes({{top}, {bottom, top}});
    EXPECT_THAT(way.GetSelectRoutes(), ElementsAre(ElementsAre(top), ElementsAre(bottom, top)));
    EXPECT_FALSE(way.HasSelectedMainline());

    std::vector<std::vector<int>> stages;
    do {
        EXPECT_THAT(way.SelectedMainlineIds, IsEmpty());
        way.SelectMainLineIds({1101, 1103}, 1);
        // Noted at the first stop: pool, level, step and the index within the level, which is 2 on
        // the second step since the first took two stops, and 0 again on a new level.
        stages.push_back({way.CurrentMainLinePoolId, way.WorldLevel, way.WorldStep, way.CurrentMainlLineWorldIndex});
        EXPECT_TRUE(way.IsFirstMainLineInPool());
        EXPECT_TRUE(way.Heal());
        EXPECT_FALSE(way.IsLastWorldStep());
        EXPECT_TRUE(way.AutoChooseNextMainLine());
        EXPECT_EQ(way.CurrentMainLineId(), 1103);
        EXPECT_FALSE(way.Heal()) << "only at the first fight";
        EXPECT_EQ(way.IsLastWorldStep(), way.WorldStep == 2);
    } while (!way.IsEndingMainline() && way.AutoChooseNextMainLine());
    EXPECT_THAT(stages, ElementsAre(ElementsAre(111, 1, 1, 0), ElementsAre(112, 1, 2, 2), ElementsAre(121, 2, 1, 0),
                                    ElementsAre(122, 2, 2, 2), ElementsAre(131, 3, 1, 0), ElementsAre(132, 3, 2, 2)));
    EXPECT_THAT(way.GetUnSelectedMainlineIds(), ElementsAre(1103));
    // No pool is left at the end, so the call fails and logs it. The loop avoided that by asking
    // IsEndingMainline first, hence a single error.
    EXPECT_FALSE(way.AutoChooseNextMainLine());
    EXPECT_THAT(errors, ElementsAre(HasSubstr("没有找到下一个pool")));
}

TEST_F(RunDataTest, TheHeroPaysAndHeals) {
    StartRun();
    auto& role = *data.BattleRoleData;
    const auto paid = [&](int gold, ResourceChangeType why) {
        const auto paying = role.ConsumeGold(gold, why);
        EXPECT_TRUE(app.FrameUntil([&] { return paying.Done(); }, 100));
        return paying.Result();
    };
    EXPECT_FALSE(paid(31, ResourceChangeType::ShopBuy));
    EXPECT_FALSE(paid(31, ResourceChangeType::PlayerBuffLost)) << "nobody is there to bleed for it";
    EXPECT_EQ(role.CumSpend, 0);
    EXPECT_TRUE(paid(30, ResourceChangeType::ShopBuy));
    EXPECT_EQ(role.CumSpend, 30);
    EXPECT_EQ(role.Gold, 0);
    // 10 * 1.5 is 15, while the factor 0.5 doesn't lessen the second 10, so 0 + 15 + 10 = 25.
    engine::Detach(role.AddGold(10, ResourceChangeType::EventCost, 1.5f));
    engine::Detach(role.AddGold(10, ResourceChangeType::EventCost, 0.5f));
    EXPECT_EQ(role.Gold, 25) << "at once";
    // The 30 he started with would be more, but the record counts gold added later.
    EXPECT_EQ(role.AchievementData.MaxGoldCount, 25);

    role.UpdateHp(70, 80);
    EXPECT_TRUE(role.CheckConsumeHp(70));
    EXPECT_FALSE(role.CheckConsumeHp(71));
    // A negative cost heals, up to the maximum: 70 + 20 stops at 80.
    role.ConsumedHp(-20);
    EXPECT_EQ(role.CurrentCurHp(), 80);
    EXPECT_FALSE(role.ConsumeHpMax(81));
    EXPECT_TRUE(role.ConsumeHpMax(10));
    EXPECT_EQ(role.CurrentCurHp(), 70);

    // With the factor 1.25: 10, 13, 16 ...
    role.Gold = 40;
    EXPECT_EQ(role.GetDeleteMaxCountConsumeGold(10), 3);
    // Before this, 10 + 13 + 16 = 39 fitted into 40. One deletion done moves the start of the
    // series to 13: 13 + 16 = 29, and 20 more would exceed 40.
    role.AddWholeGameDeleteCardCount();
    EXPECT_EQ(role.GetDeleteMaxCountConsumeGold(10), 2);
    EXPECT_EQ(role.GetDeleteMaxCountConsumeGold(41), 0);
    EXPECT_EQ(role.GetDeleteMaxCountConsumeGold(0), std::numeric_limits<int>::max());
    EXPECT_EQ(role.PredictMaxCountByConsumeDiamond(0), std::numeric_limits<int>::max());

    // The rate falls with the number of resources given up, from none to three; after that
    // CanSacrifice is false, so the count ends at 3.
    for (const float rate : {1.0f, 0.6f, 0.5f, 0.0f}) {
        EXPECT_EQ(role.SacrificeWinRate(), rate);
        if (role.CanSacrifice()) role.RemoveSacrificeResource(role.SacrificeResources.front());
    }
    EXPECT_EQ(role.AchievementData.PveSacrificeMaxCountOneGame, 3);
}

TEST_F(RunDataTest, TheHeroCarriesSixPotionsAndEachRelicOnce) {
    StartRun();
    auto& potions = *data.PotionData;
    for (const int id : {1, 1, 2, 3, 4, 5}) EXPECT_TRUE(potions.AddPotion(id));
    EXPECT_FALSE(potions.AddPotion(6));
    EXPECT_TRUE(potions.IsMaxPotion());
    // Slots run from 0 to 5, so both indexes are out of range and must change nothing.
    potions.RemovePotion(6);
    potions.RemovePotion(-1);
    EXPECT_EQ(potions.PotionCount(), 6);
    const int gone = potions.RandomDropPotion();
    EXPECT_EQ(potions.GetPotionCountById(gone), gone == 1 ? 1 : 0);
    // A dropped potion leaves a 0 in its slot and the others don't move up. From 1, 1, 2, 3, 4, 5
    // the loss of a 1 gives 0, 1, 2, 3, 4, 5, while the loss of the 3 gives 1, 1, 2, 0, 4, 5.
    const std::vector<int> both{0, 1, 2, 3, 4, 5};
    EXPECT_EQ(potions.PotionIds() == both, gone == 1) << "of two, the first goes";

    auto& relics = *data.RemainsData;
    ASSERT_THAT(relics.Remains, ElementsAre(1));
    EXPECT_FALSE(relics.AddRemains(1));
    EXPECT_THAT(errors, ElementsAre(HasSubstr("RemainsData AddRemains Error: 1 already exists")));
    for (const auto* relic : Tables().TbRemains->DataList()) {
        if (!relics.HasRemains(relic->Id)) relics.AddRemains(relic->Id);
    }
    EXPECT_LT(data.BattleRoleData->PurchaseDiscount(), 1);
    while (const int id = relics.RandomDropRemainsWithoutResident()) EXPECT_FALSE(relics.HasRemains(id));
    // The loop above ends when the drop returns 0, with the resident relics left over.
    for (const auto* relic : relics.RemainsConfigs()) EXPECT_GT(relic->IsResident, 0) << relic->Id;
    EXPECT_FALSE(data.BossSkillData->AddSkills(101)) << "a hero's";
}

TEST_F(RunDataTest, ARunOpensHeroesAndDifficulties) {
    auto& heroes = *data.HeroData;
    EXPECT_THAT(heroes.HeroUnlockModels, testing::SizeIs(1)) << "the others wait, or play duels";
    StartRun(2);
    TakeRoad({1103});
    data.MainLineData->AddTempExp();
    const int exp = data.MainLineData->GetTempExp();
    EXPECT_GT(exp, 0);
    data.HeroData->CaculateExp();
    EXPECT_EQ(data.HeroData->GetCurrentHeroExp(), exp);
    data.HeroData->AddPass();
    EXPECT_EQ(data.HeroData->GetMaxAdvance(1), 3);
    // The pass on difficulty 2 opened 3; one on 0 must not lower what is open.
    data.MainLineData->CurrentAdvanced = 0;
    data.HeroData->AddPass();
    EXPECT_EQ(data.HeroData->GetMaxAdvanceForAllHero(), 3) << "it stays open";
    data.HeroData->AddHeroUnlock();
    EXPECT_TRUE(data.HeroData->HasUnlockHero(2));
    EXPECT_FALSE(data.HeroData->HasUnlockHero(3));
    data.HeroData->AddCups(30);
    // 30 - 50 would be -20, but cups stop at 0.
    data.HeroData->AddCups(-50);
    EXPECT_EQ(data.HeroData->PvpCups, 0);
}
