#pragma once

#include <string>

#include "engine/data/Record.h"

namespace config {

/// The table that a column's numbers are keys of, or nothing. Of items and nodes, that depends on the row's type.
std::string TableOf(const engine::Field& column, const engine::RecordType& type, const void* row);

/// An enum of the tables by its name, or null.
const engine::EnumTable* EnumOf(const std::string& name);

}  // namespace config
