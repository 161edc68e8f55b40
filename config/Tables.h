#pragma once

#include <functional>
#include <memory>
#include <string>

#include "config/Table.h"
#include "engine/core/Flow.h"

/// Every table, in the order in which they are read and linked. A new table is one new line here.
#define CONFIG_TABLES(TABLE)                 \
    TABLE(TbLanguage_Config)                 \
    TABLE(TbLanguage_Config_Frontend)        \
    TABLE(TbLanguage_Config_Frontend_2)      \
    TABLE(TbLanguage_Config_Name)            \
    TABLE(TbLanguage_Config_trigger)         \
    TABLE(TbLanguage_Config_trigger_buff)    \
    TABLE(TbLanguage_Config_trigger_effect)  \
    TABLE(TbLanguage_Config_trigger_monster) \
    TABLE(TbSounds_Config)                   \
    TABLE(TbCode)                            \
    TABLE(TbBaseConfig)                      \
    TABLE(TbHero)                            \
    TABLE(TbMonster)                         \
    TABLE(TbCard)                            \
    TABLE(TbEnemy)                           \
    TABLE(TbBuff)                            \
    TABLE(TbSkill)                           \
    TABLE(TbEffects)                         \
    TABLE(TbTrigger)                         \
    TABLE(TbRemains)                         \
    TABLE(TBMonsterSkill)                    \
    TABLE(TBMainline)                        \
    TABLE(TBPotion)                          \
    TABLE(TBShop)                            \
    TABLE(TBLootPool)                        \
    TABLE(TBItem)                            \
    TABLE(TBScene)                           \
    TABLE(TBEntity)                          \
    TABLE(TBRace)                            \
    TABLE(TBEvent)                           \
    TABLE(TBDialog)                          \
    TABLE(TBPool)                            \
    TABLE(TBAdvanced)                        \
    TABLE(TBTutor)                           \
    TABLE(TBBaseCard)                        \
    TABLE(TBCardMerg)                        \
    TABLE(TBPvpEnemy)                        \
    TABLE(TBPvpMainLine)                     \
    TABLE(TbPvpUpgrade)                      \
    TABLE(TbCardUnlock)                      \
    TABLE(TbCardUnlockReview)                \
    TABLE(TbHeroUpgrade)                     \
    TABLE(TbHeroDataReview)                  \
    TABLE(TbAttribute)                       \
    TABLE(TbKeyWord)                         \
    TABLE(TbMapTemplate)                     \
    TABLE(TbPathMap)                         \
    TABLE(TbMapNode)                         \
    TABLE(TbAchievement)

namespace config {

// Only their names: who reads a table includes its family from config/tables/, and pays for no other.
#define TABLE(Name) class Name;
CONFIG_TABLES(TABLE)
#undef TABLE

/// Gives the bytes of a table file, named without its extension: "zorv_tbcard".
using TableLoader = std::function<engine::Task<ByteBuf>(std::string file)>;

/// All tables. After a load none is missing, and they stay as long as this does.
class Tables {
public:
#define TABLE(Name) config::Name* Name = nullptr;
    CONFIG_TABLES(TABLE)
#undef TABLE

    /// Asks for all files at once and makes each table when its file arrives. Fails with the first error, whatever is
    /// still under way; the tables are of no use then.
    static engine::Task<std::shared_ptr<Tables>> LoadAsync(TableLoader loader);

    /// Null while a table isn't loaded, or for an unknown name.
    TableBase* Find(const std::string& name) const;
    /// Makes one table of its file's bytes, as a load does.
    void Read(const std::string& name, ByteBuf buf);
    void TranslateText(const Translator& translator);

    struct Info {
        std::string name;               ///< "TbCard"
        std::string file;               ///< "zorv_tbcard"
        const engine::RecordType* row;  ///< its columns
        const engine::Field* key;       ///< the column that a row is found by
    };
    /// In load order.
    static const std::vector<Info>& All();
    /// Null for an unknown name.
    static const Info* InfoOf(const std::string& name);

private:
    std::vector<std::unique_ptr<TableBase>> m_Read;
};

}  // namespace config
