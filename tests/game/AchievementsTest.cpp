#include <gmock/gmock.h>

#include <set>

#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Application.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/data/progress/AchievementManager.h"
#include "online/SDKManager.h"
#include "online/store/SDKHolmar.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/LoadedGame.h"

using namespace game;
using config::AchievementCondition;
using runtime::CustomGameEntry;
using testing::Contains;
using testing::IsEmpty;
using testing::Not;

namespace {

/// A store that remembers.
struct Store : online::SDKHolmar {
    std::set<std::string> unlocked;
    // Counts every request, repeated ones too. The set alone couldn't show that something was
    // unlocked a second time.
    int asked = 0;

    bool HasAchieved(const std::string& id) override { return unlocked.contains(id); }
    void SetAchievement(const std::string& id) override {
        ++asked;
        unlocked.insert(id);
    }
    void ClearAchievement(const std::string& id) override { unlocked.erase(id); }
};

class AchievementsTest : public testing::Test {
protected:
    // The saves are deleted before the game loads, so that progress from an earlier test can't
    // unlock anything. The role is created last, and Counted() reads its counters from there.
    AchievementsTest() {
        runtime::LocalDataSaveUtil::DeleteAllData();
        tests::LoadGame();
        runtime::GameConfig::SettingData::Data().IsTutorIsFinished = true;
        CustomGameEntry::Get<online::SDKManager>().UseSDK(store);
        manager.Init();
        data.InitPersistenceData(false);
        data.BattleRoleData->InitMainLineRole(1);
    }
    AchievementData& Counted() { return data.BattleRoleData->AchievementData; }

    // Members are built in this order, so the application exists before game::Run() and the
    // manager are fetched, and it is destroyed after the store.
    engine::Application app{{}};
    DataContainer& data = game::Run();
    AchievementManager& manager = CustomGameEntry::Get<AchievementManager>();
    std::shared_ptr<Store> store = std::make_shared<Store>();
};

// Taken from the first PoisonKillEnemy row, so the table may change its number without breaking
// the test. At least one such row must exist, as front() needs it.
int PoisonBuff() {
    return Tables()
        .TbAchievement->GetAchievementList(AchievementCondition::PoisonKillEnemy)
        .front()
        ->UnlockConditionValue;
}

}  // namespace

TEST_F(AchievementsTest, EachKindUnlocksAtItsMoment) {
    const auto times = [](int count, const std::function<void()>& what) {
        for (int i = 0; i < count; ++i) what();
    };
    // `almost` stops just short of the threshold and `now` crosses it: 299 gold, then 300, or six
    // PvP games, then a seventh. Where one event is enough, `almost` does nothing. The rows share
    // one role and run in order, so counters carry over: beaten level 1 from the first row is
    // followed by 2 and 3 in the second.
    const struct {
        const char* id;
        std::function<void()> almost, now;
    } cases[] = {
        {"mind_the_moths", [&] { Counted().SetPveMaxBeatLevel(0); }, [&] { Counted().SetPveMaxBeatLevel(1); }},
        {"clean_chimney", [&] { Counted().SetPveMaxBeatLevel(2); }, [&] { Counted().SetPveMaxBeatLevel(3); }},
        {"lights_out", [&] { Counted().SetPveKillEnemys(7); },
         [&] { Counted().SetPveKillEnemys(manager.GetAchievementCfg("lights_out")->UnlockConditionValue); }},
        {"deep_pockets", [&] { Counted().SetGold(299); }, [&] { Counted().SetGold(300); }},
        {"daylight_robbery", [] {}, [&] { Counted().SetIsCostGoldKillEnemy(); }},
        {"bad_mouth", [] {}, [&] { Counted().SetIsPoisonKillEnemy(); }},
        {"double_trouble", [&] { Counted().SetMaxHitCombo(0); }, [&] { Counted().SetMaxHitCombo(1); }},
        {"nothing_to_wear", [&] { times(2, [&] { Counted().AddPveSacrificeMaxCountOneGame(false); }); },
         [&] { Counted().AddPveSacrificeMaxCountOneGame(false); }},
        {"big_family", [&] { Counted().SetPveBeatHandCount(30); }, [&] { Counted().SetPveBeatHandCount(31); }},
        {"no_thanks", [] {}, [&] { Counted().SetIsRejectRevive(); }},
        {"both_sides", [&] { Counted().SetPveRaces(2); }, [&] { data.HeroData->TryAddHero(2, false); }},
        {"show_off", [] {}, [&] { Counted().AddPvpWinCount(); }},
        {"regular", [&] { times(6, [&] { Counted().AddOnePvpCount(); }); }, [&] { Counted().AddOnePvpCount(); }},
        {"good_loser", [&] { times(2, [&] { Counted().AddPvpFailCount(); }); }, [&] { Counted().AddPvpFailCount(); }},
        {"critics_choice", [&] { data.HeroData->AddCups(1); }, [&] { data.HeroData->AddCups(1'000'000); }},
        {"veteran", [&] { Counted().SetPveLevel(4); }, [&] { Counted().SetPveLevel(5); }},
    };
    // Collects the condition types that were tried. The loop over the table then fails for a row
    // whose type has no case here, so a new kind of achievement needs a new case.
    std::set<AchievementCondition> kinds;
    for (const auto& wanted : cases) {
        SCOPED_TRACE(wanted.id);
        // Asserted, because the next line dereferences the row.
        ASSERT_TRUE(manager.GetAchievementCfg(wanted.id));
        kinds.insert(manager.GetAchievementCfg(wanted.id)->UnlockConditionType);
        wanted.almost();
        EXPECT_THAT(store->unlocked, Not(Contains(wanted.id)));
        wanted.now();
        EXPECT_THAT(store->unlocked, Contains(wanted.id));
    }
    for (const auto* row : Tables().TbAchievement->DataList()) {
        EXPECT_THAT(kinds, Contains(row->UnlockConditionType)) << row->AchievementId;
    }

    // What is unlocked isn't unlocked again. A store that comes late, or has forgotten, gets all that holds.
    const int asked = store->asked;
    // 500 gold is still over the 300 that unlocked deep_pockets, so the condition holds again, yet
    // the store mustn't be asked.
    Counted().SetGold(500);
    EXPECT_EQ(store->asked, asked);
    const std::set<std::string> all = store->unlocked;
    manager.ClearAllAchievement();
    EXPECT_THAT(store->unlocked, IsEmpty());
    // Clearing touches the store but not the counters, so the same set can be worked out again as
    // soon as the store reports that it is ready.
    store->OnInitSuccess();
    EXPECT_EQ(store->unlocked, all);
}

TEST_F(AchievementsTest, SignsCompare) {
    // Each sign is tried with 2, 3 and 4 on the left of 3. With ">=" that gives false, true, true.
    // The incomplete signs "=" and "!" match nothing.
    const struct {
        const char* sign;
        bool less, same, more;
    } cases[] = {{">", false, false, true},  {">=", false, true, true},  {"<", true, false, false},
                 {"<=", true, true, false},  {"==", false, true, false}, {"", false, true, false},
                 {"=", false, false, false}, {"!", false, false, false}};
    for (const auto& wanted : cases) {
        EXPECT_EQ(AchievementManager::Compare(2, 3, wanted.sign), wanted.less) << wanted.sign;
        EXPECT_EQ(AchievementManager::Compare(3, 3, wanted.sign), wanted.same) << wanted.sign;
        EXPECT_EQ(AchievementManager::Compare(4, 3, wanted.sign), wanted.more) << wanted.sign;
    }
    EXPECT_TRUE(manager.HasBuffId(PoisonBuff()));
    // An id next to a known one and a name without an achievement are both answered with false,
    // not with a failure.
    EXPECT_FALSE(manager.HasBuffId(PoisonBuff() + 1));
    EXPECT_FALSE(manager.CheckCondition("nothing"));
}
