#include "game/flow/ProcedureSDKInit.h"

#include "game/flow/ProcedureLogin.h"
#include "game/flow/StoreLogin.h"
#include "runtime/GameProcedures.h"

namespace game {

static const runtime::GameProcedures<ProcedureSDKInit> Known;

void ProcedureSDKInit::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    const engine::Scope::Use inside(WhileCurrent());
    engine::Detach(Init(fsm));
}

engine::Task<> ProcedureSDKInit::Init(engine::FsmPtr fsm) {
    co_await StoreLogin::SDKInit();
    NextHandle(fsm);
}

void ProcedureSDKInit::NextHandle(const engine::FsmPtr& fsm) {
    fsm->ChangeState<ProcedureLogin>();
}

}  // namespace game
