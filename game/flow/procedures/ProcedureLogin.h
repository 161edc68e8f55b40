#pragma once

#include "boot/procedures/ProcedureBase.h"
#include "engine/core/Flow.h"

namespace game {

/// Logs the player in. Whatever there was before is cleared away: the main menu leads back here, too.
class ProcedureLogin : public boot::ProcedureBase {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;
    void OnLeave(const engine::FsmPtr& fsm, bool isShutdown) override;

    /// The login succeeded and the player may play now.
    bool IsLogin = false;

private:
    engine::Task<> ShowLogin();
    engine::Value LoginSuccess(const engine::Value& sender);

    bool m_IsOnTrial = false;  ///< the version, when the player goes on from the title
};

}  // namespace game
