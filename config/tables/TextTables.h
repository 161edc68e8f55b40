#pragma once

#include "config/Table.h"
#include "config/rows/TextRows.h"

namespace config {

// The eight text tables share one range of ids. They are only told apart by who writes them.
#define TEXT_TABLE(Suffix)                                                                                  \
    class TbLanguage_Config##Suffix : public Table<Language_Config##Suffix, &Language_Config##Suffix::Id> { \
    public:                                                                                                 \
        using Table::Table;                                                                                 \
    }
TEXT_TABLE();
TEXT_TABLE(_Frontend);
TEXT_TABLE(_Frontend_2);
TEXT_TABLE(_trigger);
TEXT_TABLE(_trigger_buff);
TEXT_TABLE(_trigger_effect);
TEXT_TABLE(_trigger_monster);
#undef TEXT_TABLE

/// The names that merged creatures can get.
class TbLanguage_Config_Name : public Table<Language_Config_Name, &Language_Config_Name::Id> {
public:
    using Table::Table;
    /// Drawn evenly. The table can't be empty.
    int GetRandomId() const;
};

class TbCode : public Table<CodeData_Config, &CodeData_Config::Id> {
public:
    using Table::Table;
};

class TbKeyWord : public Table<KeyWord_Config, &KeyWord_Config::Name> {
public:
    using Table::Table;
};

}  // namespace config
