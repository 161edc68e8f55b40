#include "tools/tables/CheckTable.h"

#include <algorithm>
#include <set>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/ConfigComponent.h"
#include "config/source/References.h"
#include "runtime/entry/GameEntry.h"

namespace tools {

using boot::Logger;

namespace {

/// What the log says of a row that is missing.
struct Words {
    const char *table, *key, *what;
};
constexpr Words Missing[] = {
    {"text", "ID", "本地化字符串"},           {"TbCard", "CardId", "卡牌配置"},
    {"TbMonster", "MonsterId", "怪物配置"},   {"TBMonsterSkill", "MonsterSkillId", "怪物技能配置"},
    {"TBRace", "RaceId", "种族配置"},         {"TbSkill", "SkillId", "技能配置"},
    {"TbTrigger", "Triggerid", "触发器配置"}, {"TbEffects", "EffectId", "Effect配置"},
    {"TbBuff", "BuffId", "Buff配置"},         {"TbRemains", "RemainsId", "遗物配置"},
    {"TBPotion", "PotionId", "药水配置"},     {"TBItem", "ItemId", "物品配置"}};

class Walk {
public:
    explicit Walk(const config::Tables& tables) : m_Rows(tables) {}

    void Check(const config::Tables::Info& table, const void* row) {
        if (!m_Seen.insert(row).second) return;
        for (const config::Reference& named : config::ReferencesOf(*table.row, row)) {
            const void* found = m_Rows.Find(named.table, named.key);
            if (!found) {
                Report(table.name, named);
            } else if (const auto* next = config::Tables::InfoOf(named.table)) {
                Check(*next, found);
            }
        }
    }

private:
    static void Report(const std::string& table, const config::Reference& named) {
        const auto* words = std::ranges::find(Missing, named.table, &Words::table);
        const bool isKnown = words != std::end(Missing);
        Logger::Error(fmt::format("表 {} 中的{} {} 的{}未找到或未设置", table, isKnown ? words->key : named.column,
                                  named.key, isKnown ? words->what : named.table));
    }

    const config::RowIndex m_Rows;
    std::set<const void*> m_Seen;
};

}  // namespace

engine::Task<> CheckTable() {
    Logger::Info("开始检查表。。。");
    const std::shared_ptr<const config::Tables> tables = runtime::GameEntry::Config().Tables;
    Walk walk(*tables);
    for (const auto& [name, done] :
         {std::pair{"TbCard", "所有卡牌配置检查完成。"}, std::pair{"TbRemains", "所有遗物配置检查完成。"},
          std::pair{"TBPotion", "所有药水配置检查完成。"}, std::pair{"TBLootPool", "所有Item配置检查完成。"}}) {
        const config::TableBase& table = *tables->Find(name);
        for (std::size_t i = 0; i < table.Count(); ++i) {
            co_await engine::NextFrame();
            walk.Check(*config::Tables::InfoOf(name), table.RowAt(i));
        }
        Logger::Info(done);
    }
    Logger::Info("检查表结束。");
}

}  // namespace tools
