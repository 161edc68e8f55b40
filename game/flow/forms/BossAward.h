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
    /// Empty when it can't be opened.
    static engine::Task<engine::Ref<BossAward>> Open(Util::Items items);

    /// Ends when something is his, or when the form has closed because there was nothing.
    virtual engine::Task<> WaitClose() = 0;
    /// That flies to its place. Also while the form closes. Ends when it has landed.
    virtual engine::Task<> FlyItem() = 0;
};

/// The form of duels, `EUIFormId::UIBattleForm`, shows how the hero goes on from a boss. It calls
/// `SceneManager::DropBeforeBossAward`, offers what that gives on `BossAward`, and tells the scene manager when the
/// player has it: `SetPlayerSelectAwardComplete`.
struct IBossWin {
    virtual ~IBossWin() = default;
    virtual engine::Task<> PlayBossWinAnim() = 0;
};

}  // namespace game
