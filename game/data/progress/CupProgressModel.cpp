#include "game/data/progress/CupProgressModel.h"

#include <tuple>

#include "config/ConfigComponent.h"
#include "config/tables/PvpTables.h"
#include "runtime/entry/GameEntry.h"

namespace game {

CupProgressModel CupProgressModel::CreateByTotalCups(int totalCups) {
    CupProgressModel model{.totalCups = totalCups};
    std::tie(model.currentLevel, model.currentCup, model.maxCupInLevel) =
        runtime::GameEntry::Config().Tables->TbPvpUpgrade->GetLevel_Current_MaxCups(totalCups);
    return model;
}

}  // namespace game
