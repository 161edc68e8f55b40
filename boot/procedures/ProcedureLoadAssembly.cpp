/*
 * Finds the game's main module and the modules to hand it, then calls its entrance. `Work` only
 * fills the two fields; `OnUpdate` starts `Enter` each frame until something fails or the state is
 * left. A missing module, class or entrance is thrown in `Enter` and reaches the player through
 * `Guard`.
 */
#include "boot/procedures/ProcedureLoadAssembly.h"

#include <algorithm>

#include "boot/forms/UIExtension.h"
#include "boot/launch/GameEntryMain.h"
#include "boot/launch/GameModule.h"
#include "boot/launch/ZorvSettingsUtils.h"
#include "engine/ui/UIComponent.h"

namespace boot {

engine::Task<> ProcedureLoadAssembly::Work() {
    m_MainLogicAssembly = GetMainLogicAssembly();
    co_return;
}

std::string ProcedureLoadAssembly::GetMainLogicAssembly() {
    m_HotfixAssemblys.clear();
    const auto names =
        ZorvSettingsUtils::GetHotUpdateAssemblies(ZorvSettingsUtils::ZorvGlobalSettings().BaseAssetsRootName);
    std::string main;
    for (const std::string& module : GameModule::All()) {
        const std::string file = module + ZorvTolvaneSettings::ModuleExtension;
        if (file == ZorvSettingsUtils::ZorvTolvaneSettings().LogicMainDllName) main = module;
        // Adds the module once for each time its file is listed, and not at all if it isn't. So
        // the sizes compared below can become equal even when a name is listed twice.
        m_HotfixAssemblys.insert(m_HotfixAssemblys.end(), std::ranges::count(names, file), module);
        if (!main.empty() && m_HotfixAssemblys.size() == names.size()) break;
    }
    // Empty when no module has the configured file name; `Enter` turns that into an error.
    return main;
}

void ProcedureLoadAssembly::OnUpdate(const engine::FsmPtr&, float, float) {
    // Doesn't wait for the call of the frame before, so an entrance that takes several frames is
    // called again meanwhile. After a failure no further call is made, as each would only fail and
    // be logged again.
    if (!HasFailed()) engine::Detach(Guard(Enter()));
}

engine::Task<> ProcedureLoadAssembly::Enter() {
    if (m_MainLogicAssembly.empty()) throw engine::Error("Main logic assembly missing.");
    if (!GameModule::HasClass(m_MainLogicAssembly, "AppMain")) {
        throw engine::Error("Main logic type 'AppMain' missing.");
    }
    const GameModule::Entrance entrance = GameModule::Find(m_MainLogicAssembly, "AppMain.Entrance");
    if (!entrance) throw engine::Error("Main logic entry method 'Entrance' missing.");
    co_await entrance(m_HotfixAssemblys);
}

// Clears the launch's forms away on leaving, both those still loading and those open in the group
// "Default".
void ProcedureLoadAssembly::OnLeave(const engine::FsmPtr& fsm, bool isShutdown) {
    GameEntryMain::UI().CloseAllLoadingUIForms();
    UIExtension::CloseUIWithUIGroup("Default");
    BootProcedure::OnLeave(fsm, isShutdown);
}

}  // namespace boot
