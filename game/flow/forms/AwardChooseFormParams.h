#pragma once

#include <queue>

#include "engine/core/Value.h"
#include "game/util/LootRolls.h"

namespace game {

/// What the form in which the player picks his award, `EUIFormId::UIAwardChooseForm`, is opened with: one offer after
/// the other.
class AwardChooseFormParams : public engine::Shared {
public:
    std::queue<Util::Items> ItemConfigsQueue;  ///< still to come
    Util::Items ItemConfigs;                   ///< the present offer
    Util::Items BossSkillAward;                ///< set aside for the boss's own award
    /// How many of the present offer he may take.
    int SelectCount;
    bool IsBossLevel;

    AwardChooseFormParams(Util::Items itemConfigs, int selectCount, std::queue<Util::Items> itemConfigsQueue = {},
                          bool isBossLevel = false, Util::Items bossSkillAward = {})
        : ItemConfigsQueue(std::move(itemConfigsQueue)),
          ItemConfigs(std::move(itemConfigs)),
          BossSkillAward(std::move(bossSkillAward)),
          SelectCount(selectCount),
          IsBossLevel(isBossLevel) {}
};

}  // namespace game
