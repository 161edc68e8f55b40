#pragma once

#include <string>
#include <vector>

#include "engine/core/Log.h"

namespace game {

/// What happened in the present round of a battle, line by line, for the log.
struct BattleReportUtil {
    /// Whether anybody reads it: the lines of each blow needn't be put together else.
    static bool IsRead() { return engine::Log::Keeps(engine::LogLevel::Debug); }
    static void AddBattleReport(std::string report) { reportList.push_back(std::move(report)); }
    static void ClearReport() { reportList.clear(); }
    static std::string GetReportStr();
    /// Writes the report to the log and begins a new one.
    static std::string LogAndClearReport();

    static inline std::vector<std::string> reportList;
};

}  // namespace game
