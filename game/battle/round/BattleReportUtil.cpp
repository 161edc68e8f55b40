/*
 * Joins the collected lines into one text, and hands that text to the debug log before the list is
 * emptied.
 */
#include "game/battle/round/BattleReportUtil.h"

#include "boot/log/Logger.h"

namespace game {

std::string BattleReportUtil::GetReportStr() {
    std::string text = "战报:\n";
    for (const std::string& line : reportList) text += line + "\n";
    return text;
}

std::string BattleReportUtil::LogAndClearReport() {
    std::string text = GetReportStr();
    boot::Logger::Debug(text);
    ClearReport();
    return text;
}

}  // namespace game
