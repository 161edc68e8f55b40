/*
 * Starts the achievements and the SDK one after the other, and changes to the login when the SDK's
 * task has ended.
 */
#include "game/flow/procedures/ProcedureSDKInit.h"

#include "game/data/progress/AchievementManager.h"
#include "game/flow/procedures/ProcedureLogin.h"
#include "online/SDKManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameProcedures.h"

namespace game {

using runtime::CustomGameEntry;

static const runtime::GameProcedures<ProcedureSDKInit> Known;

void ProcedureSDKInit::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    const engine::Scope::Use inside(WhileCurrent());
    engine::Detach(Init(fsm));
}

// Takes the pointer by value: the task outlives the call in OnEnter and still needs the state
// machine after its wait.
engine::Task<> ProcedureSDKInit::Init(engine::FsmPtr fsm) {
    CustomGameEntry::Get<AchievementManager>().Init();
    co_await CustomGameEntry::SDKManager().SDK().SDKInit();
    NextHandle(fsm);
}

void ProcedureSDKInit::NextHandle(const engine::FsmPtr& fsm) {
    fsm->ChangeState<ProcedureLogin>();
}

}  // namespace game
