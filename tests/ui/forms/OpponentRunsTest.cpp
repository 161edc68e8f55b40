// Duels begin against the runs of others: those that come with the game, and those that somebody changed on their way.
#include <gmock/gmock.h>

#include <cstdlib>

#include "config/tables/HeroTables.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Random.h"
#include "game/Game.h"
#include "game/data/records/PvpRecords.h"
#include "game/flow/SceneManager.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/AppTest.h"
#include "support/DuelScene.h"

using namespace game;
using engine::Json;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Leads the run into Pvp and loads the opponents that come with the game. The duel is declared
// before data, so the scene exists when the reference to the run is bound.
class OpponentRunsTest : public tests::AppTest {
protected:
    OpponentRunsTest() {
        runtime::LocalDataSaveUtil::DeleteAllData();
        Scenes().CurrentSceneType = SceneType::Pvp;
        data.IntiPvpPersistenceData();
        data.BattleRoleData->InitPvpRole(3);
        const auto loading = runtime::GameEntry::Resource().LoadAsync<engine::TextAsset>(
            runtime::BusinessConstants::Prefab::PvpOfflineLocalDataPath);
        // The asset loads while frames pass; the result is read only after the wait of at most 60
        // frames.
        app.FrameUntil([&] { return loading.Done(); }, 60);
        builtIn = engine::FromJson<std::vector<OffLineGameServerData>>(Json::Parse(loading.Result()->text));
    }

    /// False when he is refused.
    bool Meet(const OffLineGameServerData& opponent, const Json& run) {
        // Opponents from this list go by their negated id: user_id 5 would become UUID -5. The
        // first test finds the same number in EnemyConfig().
        PvpEnemyPersistenceData enemy{.UUID = static_cast<int>(-opponent.user_id)};
        enemy.WinCount = opponent.win_num;
        enemy.LoseCount = opponent.lose_num;
        enemy.GameData = engine::FromJson<PvpUploadData>(run).GetPersistenceData();
        data.SetEnemyData(std::move(enemy));
        // Zero stands for no opponent. The run is shared by all passes, so a refusal has to leave
        // 0 even where an earlier opponent was set.
        return data.EnemyUUID() != 0;
    }
    /// The duel begins, and the last of the other's cards come to the table: merged ones are there.
    void Fight() {
        duel.Begin();
        std::vector<int> cards;
        for (const auto& card : data.PvpEnemyData->EnemyPokerDeckDatas()) cards.push_back(card.PokerId);
        // Takes the last three cards, or fewer if the deck is smaller: of 5 ids the third to
        // fifth, of 2 both, of an empty deck none.
        duel.Deal(CampType::Enemy, {cards.end() - std::min<std::ptrdiff_t>(3, std::ssize(cards)), cards.end()});
        duel.Leave();
    }

    tests::DuelScene duel;
    DataContainer& data = game::Run();
    std::vector<OffLineGameServerData> builtIn;
};

/// The same with something else in one place, mostly of the same kind; or something is missing there, or twice.
Json Changed(const Json& json, engine::Random& random) {
    // An index from 0 to count - 1; count must not be 0, so empty objects and arrays are kept from
    // change below.
    const auto among = [&](std::size_t count) { return random.Range(0, static_cast<int>(count)); };
    // Works on a copy and goes down one branch only, so a call makes a single change somewhere in
    // the tree. At each level 1 in 20 drops the chosen element, 1 in 20 doubles it, and the other
    // 18 go deeper.
    const auto change = [&](auto things) -> Json {
        const auto one = things.begin() + among(things.size());
        const int kind = among(20);
        if (kind == 0) {
            things.erase(one);
        } else if (kind == 1) {
            things.push_back(*one);
        } else if constexpr (std::is_same_v<decltype(things), Json::Object>) {
            // An object's elements are pairs of key and value, and only the value is changed; an
            // array's elements are the values themselves.
            one->value = Changed(one->value, random);
        } else {
            *one = Changed(*one, random);
        }
        return things;
    };
    // Among them are both ends of the 32-bit range, and 1LL << 40, which lies beyond it.
    const std::vector<Json> numbers{0,        -1, 1, 7, 12, 1005, 2001, -450'000'501, 2'147'483'647, -2'147'483'648,
                                    1LL << 40};
    const std::vector<Json> texts{"", "1005", "../x", "<b>", "7001_-1", std::string(5'000, 'a')};
    const std::vector<Json> others{nullptr, true, 0.5, Json::Array(), Json::Object()};
    if (json.IsObject() && !json.AsObject().empty()) return change(json.AsObject());
    if (json.IsArray() && !json.AsArray().empty()) return change(json.AsArray());
    // Nine times in ten a number stays a number and a text stays a text; otherwise, and for the
    // remaining kinds, something of another type is put in.
    if (json.IsInt() && among(10) > 0) return numbers[among(numbers.size())];
    if (json.IsText() && among(10) > 0) return texts[among(texts.size())];
    return others[among(others.size())];
}

}  // namespace

TEST_F(OpponentRunsTest, WhoComesWithTheGameCanBeFought) {
    std::set<std::pair<int, int>> met;
    for (const OffLineGameServerData& opponent : builtIn) {
        SCOPED_TRACE(opponent.user_id);
        ASSERT_TRUE(Meet(opponent, Json::Parse(opponent.user_data)));
        EXPECT_EQ(data.MainLineData->EnemyConfig()->Id, -opponent.user_id);
        Fight();
        met.emplace(opponent.win_num, opponent.lose_num);
    }
    // Five numbers of wins times three of losses make 15 pairs, and each has to occur.
    EXPECT_THAT(met, SizeIs(15)) << "0 to 4 wins, 0 to 2 losses";
    EXPECT_THAT(errors, IsEmpty());
}

/// They are refused, or can be fought. BRIMTAL_CHANGED_RUNS tries more of them.
TEST_F(OpponentRunsTest, ChangedRunsDoNoHarm) {
    const char* wanted = std::getenv("BRIMTAL_CHANGED_RUNS");
    const int count = wanted ? std::atoi(wanted) : 200;
    // The count is also the seed, so the same count repeats the same changes.
    engine::Random random(static_cast<std::uint32_t>(count));
    int fought = 0;
    for (int i = 0; i < count; ++i) {
        const OffLineGameServerData& opponent = builtIn[i % builtIn.size()];
        Json run = Json::Parse(opponent.user_data);
        for (int changes = random.Range(1, 4); changes > 0; --changes) run = Changed(run, random);
        // A failure prints the whole changed run, enough to try that one again.
        SCOPED_TRACE(run.Write());
        try {
            if (!Meet(opponent, run)) continue;
        } catch (const engine::Error&) {
            continue;
        }
        // Outside the try block on purpose: an engine::Error is a refusal while the opponent is
        // being read, but a failure once he was accepted.
        Fight();
        ++fought;
        ASSERT_THAT(errors, IsEmpty());
    }
    // Some must be fought and some refused; otherwise the changes would have tested only one of
    // the two outcomes.
    EXPECT_GT(fought, 0);
    EXPECT_LT(fought, count);
}
