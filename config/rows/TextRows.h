#pragma once

#include "config/Row.h"

namespace config {

/// A text in both languages. An id stands for one text over all eight tables.
struct LanguageRow {
    RECORD(LanguageRow);
    COLUMN(int, Id);
    COLUMN(std::string, English);
    COLUMN(std::string, Schinese);
    COLUMN(std::string, Harmonious);
};

#define LANGUAGE_ROW(Name)      \
    struct Name : LanguageRow { \
        ROW(Name, LanguageRow); \
    }
LANGUAGE_ROW(Language_Config);
LANGUAGE_ROW(Language_Config_Frontend);
LANGUAGE_ROW(Language_Config_Frontend_2);
LANGUAGE_ROW(Language_Config_Name);  ///< names that merged creatures get by chance
LANGUAGE_ROW(Language_Config_trigger);
LANGUAGE_ROW(Language_Config_trigger_buff);
LANGUAGE_ROW(Language_Config_trigger_effect);
LANGUAGE_ROW(Language_Config_trigger_monster);
#undef LANGUAGE_ROW

/// The text of a message code.
struct CodeData_Config {
    ROW(CodeData_Config);
    COLUMN(int, Id);
    COLUMN(std::string, Code);  ///< the number of its text, in digits
};

/// A word that tips explain; descriptions hold its `Name` in braces.
struct KeyWord_Config {
    ROW(KeyWord_Config);
    COLUMN(int, Id);
    TEXT_ID(NameId);
    TEXT_ID(TitileId);
    TEXT_ID(IconId);
    COLUMN(std::string, Name);
    TEXT_ID(DescribeId);
};

}  // namespace config
