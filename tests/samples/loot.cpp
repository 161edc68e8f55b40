// What each pool holds for each hero at the beginning of a run, and how likely it comes: sample_loot [POOL …]
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <set>

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/SkillTables.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/util/ConfigBranches.h"
#include "game/util/Lookups.h"
#include "game/util/LootRolls.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/LoadedGame.h"

using namespace game;

static std::string Text(int id) {
    return runtime::GameEntry::Localization().GetString(id);
}

// ReferenceId1 is an id in another table, and ItemType says in which. Whatever is neither card,
// potion nor relic is looked up among the skills, so a new kind of item needs a case of its own
// here.
static std::string NameOf(const config::Item_Config& item) {
    const auto& tables = Tables();
    switch (item.ItemType) {
        case config::ItemType::Card:
            // The rank is shown as that many stars: rank 3 gives "***" after the monster's name.
            return fmt::format(
                "{} {}", Util::MonsterNameByCardId(item.ReferenceId1),
                std::string(static_cast<std::size_t>(tables.TbCard->Get(item.ReferenceId1).CardRank), '*'));
        case config::ItemType::Potion:
            return Text(tables.TBPotion->Get(item.ReferenceId1).NameId);
        case config::ItemType::Remains:
            return Text(tables.TbRemains->Get(item.ReferenceId1).NameId);
        default:
            return Text(tables.TbSkill->Get(item.ReferenceId1).NameId);
    }
}

// The total is taken after the filter, so the shares are those of the rows that are left. Weights
// of 30 and 90 make 120 together and are printed as 25.0 % and 75.0 %. Both loops must ask for the
// weight in the same way, or the shares no longer add up to 100.
static void Print(int pool) {
    auto rows = Util::GetLootPools(pool);
    Util::RaceCardFilter(rows);
    int total = 0;
    for (const auto* row : rows) total += Util::GetWeightWithPseudorandom(*row, true);
    fmt::print("  pool {}: {} things, together {}\n", pool, rows.size(), total);
    for (const auto* row : rows) {
        const auto& item = Tables().TBItem->Get(row->ItemId);
        const int weight = Util::GetWeightWithPseudorandom(*row, true);
        // When all weights are 0, or there is a total of 0 for another reason, the division is by
        // 1 and prints 0.0 instead of no number.
        fmt::print("    {:5} {:8} {:24} {:6} {:5.1f} %\n", item.Id, engine::NameOf(item.ItemType), NameOf(item), weight,
                   100.0 * weight / std::max(1, total));
    }
}

int main(int count, char** words) {
    const std::string folder = (std::filesystem::temp_directory_path() / "brimtal-loot").string();
    // Has to stand before the application and LoadGame, which might otherwise have looked for the
    // folder already. The 1 replaces a value that the variable has from outside.
    setenv("XDG_DATA_HOME", folder.c_str(), 1);  // never the player's own saves
    engine::Log::SetLevel(engine::LogLevel::Warning);
    engine::Application application({});
    tests::LoadGame();
    tests::Speak(engine::Language::English);
    runtime::GameConfig::SettingData::Data().IsTutorIsFinished = true;
    std::set<int> pools;
    // The set sorts and drops repeats: "7 3 7" prints pool 3 and then pool 7, once each.
    for (int i = 1; i < count; ++i) pools.insert(std::atoi(words[i]));
    if (pools.empty()) {
        for (const auto* row : Tables().TBLootPool->DataList()) pools.insert(row->PoolId);
    }
    auto& run = game::Run();
    run.InitPersistenceData(false);
    for (const auto* hero : Hero_ConfigBranch::Instance().GetAllHeroList()) {
        // The run is reset for each hero before the hero is added and the role set up, so nothing
        // gained by the one before changes the weights.
        run.ResetGameData(false);
        run.HeroData->TryAddHero(hero->Id, false);
        run.BattleRoleData->InitMainLineRole(hero->Id);
        fmt::print("{}\n", run.BattleRoleData->HeroName());
        for (const int pool : pools) Print(pool);
    }
}
