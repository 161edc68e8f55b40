#include "runtime/entry/AppMain.h"

#include "boot/forms/UIExtension.h"
#include "boot/forms/UIInitRootForm.h"
#include "boot/launch/GameModule.h"
#include "runtime/entry/GameEntry.h"

namespace runtime {

static const boot::GameModule Known("HotfixFramework.Runtime", {{"AppMain.Entrance", &AppMain::Entrance}});

engine::Task<> AppMain::Entrance(std::vector<std::string> objects) {
    if (auto* screens = boot::UIExtension::ZorvUIInitRootForm()) screens->OnOpenLoadingForm(true);
    return GameEntry::Entrance(std::move(objects));
}

}  // namespace runtime
