// The game's own pages of the developer's console.
#include <memory>

#include "engine/debug/DebuggerComponent.h"
#include "runtime/entry/GameEntry.h"
#include "tools/console/CustomSettingsWindow.h"
#include "tools/console/GMNetWindow.h"
#include "tools/console/SamplesWindow.h"
#include "tools/console/ToolsWindow.h"

namespace tools {

using runtime::GameEntry;

// The page's callback shares ownership of the window, so what was typed into it lasts as long as
// the page does.
template <class Window>
static void Add(const char* name) {
    const auto window = std::make_shared<Window>();
    GameEntry::Debugger().SetPage(name, [window] { window->OnDrawScrollableWindow(); });
}

// Registered by a static object, so no other code has to name these pages.
static const GameEntry::AtEntrance InitCustomDebuggers([] {
    Add<ToolsWindow>("Tools");
    Add<SamplesWindow>("Samples");
    Add<CustomSettingsWindow>("Custom");
    Add<GMNetWindow>("GMNetTools");
});

}  // namespace tools
