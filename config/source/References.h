#pragma once

#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "config/Tables.h"
#include "engine/data/Record.h"

namespace config {

/// The table that a column's numbers are keys of, or nothing. Of items and nodes, that depends on the row's type.
std::string TableOf(const engine::Field& column, const engine::RecordType& type, const void* row);

/// A row that another one names, or a text, as which the table is "text".
struct Reference {
    std::string column, table, key;
};
/// All that a row names, whether it is there or not.
std::vector<Reference> ReferencesOf(const engine::RecordType& type, const void* row);

/// The rows of all tables by their keys, and all texts by their ids: `Find("text", "20008")`.
class RowIndex {
public:
    explicit RowIndex(const Tables& tables);
    /// Null when there is none.
    const void* Find(const std::string& table, const std::string& key) const;

private:
    std::map<std::string, std::unordered_map<std::string, const void*>, std::less<>> m_Rows;
};

/// An enum of the tables by its name, or null.
const engine::EnumTable* EnumOf(const std::string& name);

}  // namespace config
