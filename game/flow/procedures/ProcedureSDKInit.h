#pragma once

#include "game/flow/procedures/BusinessProcedureBase.h"

namespace game {

/// Gets achievements and the store ready, then goes on to the login.
class ProcedureSDKInit : public BusinessProcedureBase {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;

private:
    engine::Task<> Init(engine::FsmPtr fsm);
    void NextHandle(const engine::FsmPtr& fsm);
};

}  // namespace game
