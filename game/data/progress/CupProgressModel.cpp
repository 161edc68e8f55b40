#include "game/data/progress/CupProgressModel.h"

#include <algorithm>
#include <tuple>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/PvpTables.h"
#include "game/Game.h"

namespace game {

CupProgressModel CupProgressModel::CreateByTotalCups(int totalCups) {
    CupProgressModel model{.totalCups = totalCups};
    std::tie(model.currentLevel, model.currentCup, model.maxCupInLevel) =
        Tables().TbPvpUpgrade->GetLevel_Current_MaxCups(totalCups);
    return model;
}

int CupProgressModel::GetFinalCupsInPvp(int winCups, int loseHp) const {
    const auto& ladder = *Tables().TbPvpUpgrade;
    const auto* rank = ladder.GetOrDefault(currentLevel);
    const float discountRatio = rank ? rank->DiscountRatio : 1;
    const int safe = rank ? ladder.GetLastProtectLevel(currentLevel).second : 0;
    const int loseCups = static_cast<int>(discountRatio * static_cast<float>(loseHp));
    const int finalCups = std::max(winCups - loseCups, safe - totalCups);
    boot::Logger::Info(
        fmt::format("pvp最终结束的奖杯数: winCups:{0} loseHp:{1} discountRatio:{2} finalCups:{3} loseCups:{4}", winCups,
                    loseHp, discountRatio, finalCups, loseCups));
    return finalCups;
}

}  // namespace game
