#pragma once

#include <queue>
#include <set>

#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "game/road/Deal.h"
#include "game/util/LootRolls.h"

namespace game {

/// What the player may take along, one offer after the other. The form in which he does,
/// `EUIFormId::UIAwardChooseForm`, is opened with it.
class AwardChooseFormParams : public engine::Shared {
public:
    std::queue<Util::Items> ItemConfigsQueue;  ///< still to come
    Util::Items ItemConfigs;                   ///< the present offer
    Util::Items BossSkillAward;                ///< set aside for the boss's own award
    /// How many of each offer he may take.
    int SelectCount;
    bool IsBossLevel;
    engine::Source<> Seen;  ///< the last thing has landed: what follows takes the form's place

    AwardChooseFormParams(Util::Items itemConfigs, int selectCount, std::queue<Util::Items> itemConfigsQueue = {},
                          bool isBossLevel = false, Util::Items bossSkillAward = {})
        : ItemConfigsQueue(std::move(itemConfigsQueue)),
          ItemConfigs(std::move(itemConfigs)),
          BossSkillAward(std::move(bossSkillAward)),
          SelectCount(selectCount),
          IsBossLevel(isBossLevel) {}

    /// How many of the present offer he may still take.
    int Left() const { return SelectCount - static_cast<int>(m_Taken.size()); }
    bool HasAll() const { return Left() <= 0 || m_Taken.size() == ItemConfigs.size(); }
    bool IsTaken(int index) const { return m_Taken.contains(index); }
    /// That one of the present offer is his.
    Deal Take(int index);
    /// He leaves the rest: the next offer takes its place. False when there is none.
    bool GoOn();
    /// Ends with his last choice, inside that call.
    engine::Task<> Over() const { return m_Over.Wait(); }

private:
    std::set<int> m_Taken;
    engine::Source<> m_Over;
};

}  // namespace game
