/*
 * Times the config tables in two ways: parsing rows that already lie in memory, and the whole load
 * that runs across frames. The first benchmark builds one buffer per table through the tables' own
 * type descriptions, before the timed loop, and reads them all into a new Tables object in each
 * pass. The second builds an application in each pass and drives its frames, first until the
 * version lists are done and then until the tables are.
 */
#include <benchmark/benchmark.h>

#include "boot/updates/TableConfigComponent.h"
#include "config/ConfigComponent.h"
#include "config/rows/MainlineRows.h"
#include "config/rows/PvpRows.h"
#include "config/tables/CardTables.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"

using namespace config;

namespace {

/// A table file of that many rows that differ in their keys only.
ByteBuf MakeFile(const Tables::Info& table, int rows) {
    ByteBuf buf;
    buf.WriteSize(rows);
    const auto row = table.row->Make();
    // One row object serves for all rows and only its key is set anew, so the text keys run from
    // "key1" to "key300" when 300 rows are asked for.
    for (int key = 1; key <= rows; ++key) {
        void* place = table.key->In(row.get());
        if (table.key->type().kind == engine::Type::Kind::Text) {
            *static_cast<std::string*>(place) = "key" + std::to_string(key);
        } else {
            static_cast<const engine::IntType&>(table.key->type()).Set(place, key);
        }
        if (table.name == "TBPvpEnemy") static_cast<PvpEnemy_Config*>(row.get())->WinRound = key;
        if (table.name == "TBPool") static_cast<PoolData_Config*>(row.get())->WorldStep = key;
        buf.Write(*table.row, row.get());
    }
    return buf;
}

}  // namespace

/// All tables with 300 rows each, more than the game has, from memory.
static void ReadTables(benchmark::State& state) {
    engine::Application app{{.headless = true}};
    std::vector<ByteBuf> files;
    for (const auto& table : Tables::All()) files.push_back(MakeFile(table, 300));
    for (auto _ : state) {
        config::Tables tables;  // not game::Tables()
        // The index pairs a name with its buffer, because the buffers were made in the order of
        // Tables::All().
        for (std::size_t i = 0; i < files.size(); ++i) tables.Read(Tables::All()[i].name, files[i]);
        benchmark::DoNotOptimize(tables.TbCard);
    }
}
BENCHMARK(ReadTables)->Unit(benchmark::kMillisecond);

/// What the start of the game does: version list, 49 files, texts.
static void LoadGameTables(benchmark::State& state) {
    engine::Log::SetLevel(engine::LogLevel::Error);
    for (auto _ : state) {
        engine::Application app{{.headless = true}};
        const auto lists = engine::Get<boot::TableConfigComponent>().InitConfigVersion();
        app.FrameUntil([&] { return lists.Done(); });
        const auto load = engine::Get<ConfigComponent>().LoadAllUserConfig();
        // FrameUntil comes first, so Failed() is asked only once the load is done.
        if (!app.FrameUntil([&] { return load.Done(); }) || load.Failed()) state.SkipWithError("the tables don't load");
    }
}
BENCHMARK(LoadGameTables)->Unit(benchmark::kMillisecond);
