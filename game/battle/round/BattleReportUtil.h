#pragma once

#include <string>
#include <vector>

namespace game {

/// What happened in the present round of a battle, line by line, for the log.
struct BattleReportUtil {
    static void AddBattleReport(std::string report) { reportList.push_back(std::move(report)); }
    static void ClearReport() { reportList.clear(); }
    static std::string GetReportStr();
    /// Writes the report to the log and begins a new one.
    static std::string LogAndClearReport();

    static inline std::vector<std::string> reportList;
};

}  // namespace game
