#include "config/tables/MonsterTables.h"

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "engine/core/Random.h"

namespace config {

using engine::Log;
using engine::LogLevel;

namespace {

/// Why this can't have come from a merge, or nothing. The name of the figure ends up in a path.
std::string WrongIn(const MonsterData_Config& row) {
    if (row.Id > HighestComposeId) return "id";
    if (row.ResourceName.find_first_not_of("-_0123456789") != std::string::npos) return "figure";
    if (!NamesOf(row.RatioTypeAddAttr).Find(static_cast<std::int64_t>(row.RatioTypeAddAttr))) return "ratio";
    for (const int mutation : {row.MutationType1, row.MutationType2, row.MutationType3, row.MutationType4}) {
        if (!NamesOf(config::MutationType()).Find(std::int64_t{mutation})) return "mutation";
    }
    return "";
}

}  // namespace

bool TbMonster::AddComposed(const MonsterData_Config& row) {
    if (Add(row)) return true;
    Log::Write(LogLevel::Error, fmt::format("添加Monster失败，Monster ID重复，ID为{0}", row.Id));
    return false;
}

const MonsterData_Config& TbMonster::LoginLoadComposeData(std::shared_ptr<MonsterDataProperty> monsterDataProperty) {
    const auto& row = Keep(MonsterData_Config::SpawnComposeData(std::move(monsterDataProperty)));
    if (const std::string wrong = WrongIn(row); !wrong.empty()) {
        Log::Write(LogLevel::Error, fmt::format("the merged creature {} has a wrong {}", row.Id, wrong));
    } else {
        AddComposed(row);
    }
    return row;
}

const MonsterData_Config& TbMonster::SpawnTempComposeData(std::shared_ptr<MonsterDataProperty> monsterDataProperty) {
    const auto& row = Keep(MonsterData_Config::SpawnComposeData(std::move(monsterDataProperty)));
    if (AddComposed(row)) {
        TempComposeMonsterIdList.Add(row.Id);
        OnGameTempComposeMonsterIdList.Add(row.Id);
    }
    return row;
}

void TbMonster::Revert(PendingIds& ids) {
    RemoveIf([&](const MonsterData_Config& monster) { return ids.Contains(monster.Id); });
    ids.Clear();
}

void TbMonster::ClearComposeConfig() {
    RemoveIf([](const MonsterData_Config& monster) { return monster.IsCompose; });
}

void TbMonster::ClearAllEnemyComposeConfig(int uuid, int playerMaxComposePokerCount) {
    RemoveIf([&](const MonsterData_Config& monster) {
        return monster.IsCompose && !IsOwnCompose(monster.Id, uuid, playerMaxComposePokerCount);
    });
}

const MonsterSkill_Config* TBMonsterSkill::GetRandomSkill() const {
    if (DataList().empty()) return nullptr;
    return DataList()[engine::RandomOf(engine::RandomStream::General).Range(0, static_cast<int>(Count()))];
}

TBMonsterSkill::Skills TBMonsterSkill::GetAllUsefulSkill() const {
    return RowsWhere<Row>(DataList(), [](const Row& row) { return row.MutationType == MutationType::Good; });
}

TBMonsterSkill::Skills TBMonsterSkill::GetAllHarmfulSkill() const {
    return RowsWhere<Row>(DataList(), [](const Row& row) { return row.MutationType == MutationType::Bad; });
}

}  // namespace config
