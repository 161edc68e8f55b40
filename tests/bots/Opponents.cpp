#include "bots/Opponents.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <optional>
#include <set>

#include "bots/Runs.h"
#include "bots/Traveller.h"
#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/ui/Remote.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/data/records/PvpRecords.h"
#include "game/duel/GameLogic.h"
#include "game/flow/SceneManager.h"
#include "online/LoginManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/GameServer.h"

namespace tests {

using engine::Json;
using engine::Remote;
using engine::Type;
using runtime::CustomGameEntry;

namespace {

constexpr int FirstPlayer = 900'001;        // far from real accounts
constexpr int LongestDuels = 60 * 60 * 60;  // frames
constexpr int MostWins = 4, MostLosses = 2;
constexpr int Costumes[]{4, 5, 3};  // heroes of the duel mode; of them, an opponent has only his looks

int Wanted(int wins, int losses) {
    return wins + losses == 0 ? 4 : 2;
}

/// The bot wins too often to have lost as often as it should: some give away their first duels.
void LoseSome(int losses) {
    auto& duel = game::Duel();
    const bool isEnough = game::Way().LoseCount >= losses;
    if (isEnough || !duel.CheckValid() || !duel.Controls.IsInteractive()) return;
    game::Scenes().MapNodeComplete(false);
}

void PlayOne(const GameServer& server, std::uint64_t seed, int number) {
    runtime::LocalDataSaveUtil::DeleteAllData();
    engine::Application app({.headless = true, .seed = seed});
    StartToMenu(app);
    auto& config = CustomGameEntry::GameConfig();
    config.OpensDuels = true;
    config.testControlServerUrl = config.testGameServerHostUrlInner = server.Address();
    CustomGameEntry::LoginManager().SDKAccessToken = fmt::format("player {}", number);
    runtime::UIExtension::GetUI(runtime::EUIFormId::UIDomainForm)->OnOpen({});
    const Traveller traveller;
    const auto isPlaying = [] { return game::Run().IsPvp(); };
    app.FrameUntil(isPlaying, 3600);
    const auto gives = app.During(engine::Phase::Input, [number] { LoseSome(number % (MostLosses + 1)); });
    if (!app.FrameUntil([&] { return !isPlaying(); }, LongestDuels)) fmt::print("It hangs:\n{}\n", Remote::List());
}

/// Without what is as in a new record.
Json Short(const Type& type, const void* value) {
    if (type.kind == Type::Kind::Record) {
        const auto& record = static_cast<const engine::RecordType&>(type);
        Json::Object members;
        for (const engine::Field& field : record.Fields()) {
            const void* own = field.In(value);
            const bool isUsual =
                engine::ToJson(field.type(), own) == engine::ToJson(field.type(), field.In(record.Sample()));
            if (!isUsual) members.push_back({field.name, Short(field.type(), own)});
        }
        return members;
    }
    if (type.kind == Type::Kind::List) {
        const auto& list = static_cast<const engine::ListType&>(type);
        Json::Array items;
        list.Each(value, [&](const void* item) { items.push_back(Short(list.Item(), item)); });
        return items;
    }
    if (type.kind == Type::Kind::Optional) {
        const auto& optional = static_cast<const engine::OptionalType&>(type);
        if (const void* item = optional.Get(value)) return Short(optional.Item(), item);
    }
    return engine::ToJson(type, value);
}

using Chosen = std::vector<const GameServer::Run*>;

/// Nothing while some are missing.
std::optional<Chosen> Choose(const std::vector<GameServer::Run>& runs) {
    std::map<std::pair<int, int>, Chosen> byCounts;
    for (const GameServer::Run& run : runs) byCounts[{run.wins, run.losses}].push_back(&run);
    std::vector<std::pair<int, int>> all;
    for (int wins = 0; wins <= MostWins; ++wins) {
        for (int losses = 0; losses <= MostLosses; ++losses) all.emplace_back(wins, losses);
    }
    // The rarest choose first.
    std::ranges::stable_sort(all, {}, [&](const auto& counts) { return byCounts[counts].size(); });
    std::set<std::int64_t> players;
    Chosen chosen;
    for (const auto& counts : all) {
        Chosen& from = byCounts[counts];
        // Merged cards are something to look at.
        std::ranges::stable_partition(
            from, [](const auto* run) { return run->text.find("CardPicName") != std::string::npos; });
        int missing = Wanted(counts.first, counts.second);
        for (const GameServer::Run* run : from) {
            if (missing == 0 || !players.insert(run->userId).second) continue;
            chosen.push_back(run);
            --missing;
        }
        if (missing > 0) return {};
    }
    std::ranges::sort(chosen, {}, [](const auto* run) { return std::tuple(run->wins, run->losses, run->userId); });
    return chosen;
}

}  // namespace

void Opponents::Play(const std::string& folder) const {
    GameServer server(FirstPlayer);
    std::optional<Chosen> chosen;
    std::vector<GameServer::Run> runs;
    for (int number = 0; !chosen; ++number) {
        PlayOne(server, m_Seed * 1'000'003ull + static_cast<std::uint64_t>(number), number);
        runs = server.Runs();
        chosen = Choose(runs);
        fmt::print("{} players, {} runs\n", number + 1, runs.size());
        std::fflush(stdout);
    }
    for (const std::string& file : engine::Files::List(folder)) {
        if (file.ends_with(".json")) engine::Files::Delete(file);
    }
    int id = 0;
    for (const GameServer::Run* run : *chosen) {
        auto data = engine::FromJson<game::PvpUploadData>(Json::Parse(run->text));
        data.BattleRoleDataPersistenceData->AchievementData = {};
        data.BattleRoleDataPersistenceData->HeroId = Costumes[(id + run->wins) % 3];
        Json opponent;
        opponent.Set("id", ++id);
        opponent.Set("user_id", run->userId);
        opponent.Set("win_num", run->wins);
        opponent.Set("lose_num", run->losses);
        opponent.Set("user_data", Short(engine::TypeOf<game::PvpUploadData>(), &data));
        const std::string name = fmt::format("{}-{}_{}.json", run->wins, run->losses, run->userId);
        engine::Files::Write(engine::Files::Join(folder, name), opponent.Write(1) + "\n");
    }
}

}  // namespace tests
