#pragma once

#include <set>
#include <string>

#include "boot/procedures/ProcedureBase.h"
#include "engine/core/Flow.h"

namespace game {

/// The first procedure of the game: loads all tables, then applies the player's settings.
class ProcedurePreload : public boot::ProcedureBase {
public:
    void OnEnter(const engine::FsmPtr& fsm) override;
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;

    /// Fails when a table can't be read.
    engine::Task<> PreloadConfig();
    bool IsPreloadFinish() const { return m_LoadConfigFlag.empty(); }
    void ReadLocalSetting();

private:
    engine::Task<> Preload();
    void OnLoadConfigComplete(bool result, const std::string& resultMessage);

    /// What is still being loaded.
    std::set<std::string> m_LoadConfigFlag;
};

}  // namespace game
