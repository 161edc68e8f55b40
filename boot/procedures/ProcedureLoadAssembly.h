#pragma once

#include <memory>
#include <string>
#include <vector>

#include "boot/procedures/BootProcedure.h"

namespace boot {

/// Hands over to the game: calls `AppMain.Entrance` of the main module in every frame, until the game has put its own
/// procedures in place of the launch.
class ProcedureLoadAssembly : public BootProcedure {
public:
    void OnUpdate(const engine::FsmPtr& fsm, float elapsed, float realElapsed) override;
    void OnLeave(const engine::FsmPtr& fsm, bool isShutdown) override;

protected:
    engine::Task<> Work() override;
    std::shared_ptr<DialogParams> TellFailure(const std::string& why) const override { return GameFailed(why); }

private:
    /// The main module, or nothing; `m_HotfixAssemblys` gets all modules of the base group that there are.
    std::string GetMainLogicAssembly();
    engine::Task<> Enter();

    std::string m_MainLogicAssembly;
    std::vector<std::string> m_HotfixAssemblys;
};

}  // namespace boot
