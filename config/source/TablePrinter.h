#pragma once

#include <string>

#include "config/Tables.h"
#include "config/rows/TextRows.h"

/// Tables as people want to read them.
namespace config {

/// A row with its columns that are in use, each with the name or the texts that it stands for. The table can also be
/// "text", the row then a text id. Throws when there is no such table or row.
std::string DescribeRow(const Tables& tables, const std::string& table, const std::string& key);

/// The columns of a table and what they take.
std::string DescribeColumns(const std::string& table);

/// The text of that id in both languages; null when there is none.
const LanguageRow* FindText(const Tables& tables, int id);

/// The key of a row as it is written in the sources.
std::string KeyOf(const Tables::Info& table, const void* row);
/// The row with that key, or null.
const void* FindRow(const Tables& tables, const std::string& table, const std::string& key);

}  // namespace config
