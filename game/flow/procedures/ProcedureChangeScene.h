#pragma once

#include <memory>

#include "game/flow/SceneManager.h"
#include "game/flow/procedures/BusinessProcedureBase.h"

namespace engine {
struct SceneLoadFailed;
}

namespace game {

/// Between any two scenes: clears away all of the old one, loads the new one, and hands over to the procedure of its
/// kind. The curtain, which is down by now, is lifted by that one.
class ProcedureChangeScene : public BusinessProcedureBase {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;
    void OnLeave(const engine::FsmPtr& fsm, bool isShutdown) override;

private:
    engine::Task<> Change(engine::FsmPtr fsm);
    engine::Task<> OnStartLoadScene(engine::FsmPtr fsm);
    void OnHandleLoadSceneFailure(const engine::Value& sender, const std::shared_ptr<engine::SceneLoadFailed>& event);

    bool m_LoadSceneComplete = false;
    SceneType m_SceneType{};
    /// The last music that a change of scenes has begun.
    int m_BackgroundMusicId = 0;
};

}  // namespace game
