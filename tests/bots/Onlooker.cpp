/*
 * Checks the game at the end of each frame while somebody else plays, and logs each finding once.
 * Look asks the accounts and the reader every time, but the screen only when its forms have stayed
 * the same for a while. LookAtRest is separate and must be called when no pointer is down.
 */
#include "bots/Onlooker.h"

#include <algorithm>

#include <fmt/format.h>

#include "config/ConfigComponent.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/UIComponent.h"
#include "engine/ui/UIForm.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "support/Forms.h"

namespace tests {

// m_Looking is declared last, so the members that Look uses exist before it and are destroyed
// after it.
Onlooker::Onlooker() : m_Looking(engine::Application::The().During(engine::Phase::End, [this] { Look(); })) {}

void Onlooker::Tell(const std::string& what) {
    if (std::ranges::count(m_Told, what) > 0) return;
    m_Told.push_back(what);
    engine::Log::Write(engine::LogLevel::Error, "The onlooker: " + what);
}

void Onlooker::Look() {
    const auto* config = engine::Find<config::ConfigComponent>();
    if (!config || !config->Tables) return;  // the game is only loading
    LookAtScreen();
    for (const std::string& wrong : m_Accounts.Check()) Tell(wrong);
    for (const std::string& misprint : m_Reader.Misprints()) Tell(misprint);
}

/// Once it stands
void Onlooker::LookAtScreen() {
    constexpr int Stands = 60;
    std::string screen;
    for (const engine::UIForm* form : runtime::GameEntry::UI().GetAllLoadedUIForms()) {
        const auto* logic = dynamic_cast<runtime::UIFixBaseForm*>(&form->Logic());
        screen += form->Owner().Name() + (logic && logic->IsClosing() ? " closes, " : ", ");
    }
    // A form that opens, closes or begins to close changes the text and starts the count again.
    if (std::exchange(m_Screen, screen) != screen) m_Stands = 0;
    // Equal only once, in the 60th unchanged frame, so a screen that stays longer isn't searched
    // again.
    if (++m_Stands != Stands) return;
    // The part from the last " at " on is cut off, so that Tell knows the same leak again.
    for (const std::string& leak : Leaks()) Tell(leak.substr(0, leak.rfind(" at ")));
}

void Onlooker::LookAtRest() {
    for (const int pointer : {-1, 0, 1, 2}) {
        const engine::Object* held = engine::Get<engine::Pointers>().Pressed(pointer);
        if (held) Tell(fmt::format("{} is held by nobody", held->Name()));
    }
}

}  // namespace tests
