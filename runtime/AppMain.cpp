/*
 * Makes the game's entrance known under a text name and passes its arguments on to GameEntry.
 */
#include "runtime/AppMain.h"

#include "boot/GameModule.h"
#include "boot/UIExtension.h"
#include "boot/UIInitRootForm.h"
#include "runtime/GameEntry.h"

namespace runtime {

static const boot::GameModule Known("HotfixFramework.Runtime", {{"AppMain.Entrance", &AppMain::Entrance}});

engine::Task<> AppMain::Entrance(std::vector<std::string> objects) {
    // Entrance is no coroutine itself, so this runs at the call, before GameEntry's entrance.
    if (auto* screens = boot::UIExtension::ZorvUIInitRootForm()) screens->OnOpenLoadingForm(true);
    return GameEntry::Entrance(std::move(objects));
}

}  // namespace runtime
