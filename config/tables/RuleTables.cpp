#include "config/tables/RuleTables.h"

#include <algorithm>

namespace config {

int TBAdvanced::GetMaxAdvance() const {
    int highest = 0;
    for (const auto* row : DataList()) highest = std::max(highest, row->Advanced);
    return highest;
}

TbAchievement::TbAchievement(ByteBuf& buf) : Table(buf) {
    for (const auto* row : DataList()) m_AchievementDict[row->UnlockConditionType].push_back(row);
}

const std::vector<const Achievement_Config*>& TbAchievement::GetAchievementList(
    AchievementCondition unlockConditionType) const {
    static const std::vector<const Achievement_Config*> none;
    const auto found = m_AchievementDict.find(unlockConditionType);
    return found == m_AchievementDict.end() ? none : found->second;
}

TBTutor::TBTutor(ByteBuf& buf) : Table(buf) {
    for (const auto* step : DataList()) {
        if (step->Mainline >= 1) _mainlinGuideDic[step->Mainline].push_back(step);
    }
    for (auto& [mainline, steps] : _mainlinGuideDic) {
        std::stable_sort(steps.begin(), steps.end(),
                         [](const Tutor_Config* a, const Tutor_Config* b) { return a->Step < b->Step; });
    }
}

const TBTutor::Steps* TBTutor::GetMainlineGuides(int mainline) const {
    const auto found = _mainlinGuideDic.find(mainline);
    return found == _mainlinGuideDic.end() ? nullptr : &found->second;
}

}  // namespace config
