#pragma once

#include <gtest/gtest.h>

#include "config/source/TableCompiler.h"

/// Tables written in a test as in the content's sources.
inline std::shared_ptr<config::Tables> MakeTables(std::string_view source) {
    config::TableCompiler compiler;
    compiler.Read("test", source);
    compiler.Compile();
    auto tables = compiler.Load();
    for (const config::Finding& finding : compiler.Problems()) ADD_FAILURE() << finding.Line();
    return tables;
}

/// The ids of rows, to compare.
template <class Rows>
std::vector<int> IdsOf(const Rows& rows) {
    std::vector<int> ids;
    for (const auto* row : rows) ids.push_back(row->Id);
    return ids;
}
