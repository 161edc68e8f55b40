#pragma once

#include "engine/core/Flow.h"
#include "game/util/LootRolls.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace game {

/// The form with the id `UIBossAwardForm`, as the duel's form sees it: the player chooses one thing that the boss
/// leaves behind.
///
///     const engine::Ref<BossAward> award = co_await BossAward::Open(items);
///     co_await award->WaitClose();
///     award->Close();
///     co_await award->FlyItem();
class BossAward : public runtime::UIFixBaseForm {
public:
    /// Without items it finds some itself. Empty when it can't be opened.
    static engine::Task<engine::Ref<BossAward>> Open(Util::Items items);

    /// Ends with his choice, or when the form has closed because there was none.
    virtual engine::Task<> WaitClose() = 0;
    /// What he chose flies to its place and is his at once. Also while the form closes.
    virtual engine::Task<> FlyItem() = 0;
};

/// The form of duels, `EUIFormId::UIBattleForm`, shows how the hero goes on from a boss. It calls
/// `SceneManager::DropBeforeBossAward`, then offers what that gives on `BossAward`.
struct IBossWin {
    virtual ~IBossWin() = default;
    virtual engine::Task<> PlayBossWinAnim() = 0;
};

}  // namespace game
