/*
 * Draws tools for duels and tables, and keeps the results of longer work between frames. A check
 * of the tables runs as a task while its findings arrive through the log, and the page redraws
 * whatever has been collected so far. Card files are written at once, and their path or a failure
 * is remembered for display.
 */
#include "tools/console/ToolsWindow.h"

#include <imgui.h>

#include "boot/launch/GameEntryMain.h"
#include "config/ConfigComponent.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/debug/DebuggerComponent.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/text/LocalizationComponent.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/entry/TestToolsComponent.h"
#include "runtime/forms/UIExtension.h"
#include "tools/console/Controls.h"
#include "tools/forms/DrawPiles.h"
#include "tools/tables/CardDump.h"
#include "tools/tables/CheckTable.h"

namespace tools {

using engine::Files;
using runtime::GameEntry;

/// What it finds goes to the log, and from there to this page.
void ToolsWindow::Check() {
    // Emptied before listening starts, so an earlier check leaves no lines behind.
    m_Missing.clear();
    m_Listening = engine::Log::Listen([this](engine::LogChannel, const std::string& text) {
        const auto begin = text.find("表 ");
        // Takes the text from the mark to the end of its line. Without a line break find gives
        // npos, and substr then stops at the end of the text.
        if (begin != text.npos) m_Missing.push_back(text.substr(begin, text.find('\n', begin) - begin));
    });
    const engine::Scope::Use inside(engine::Application::The().Program());
    m_Check.emplace(CheckTable());
}

void ToolsWindow::OnDrawScrollableWindow() {
    auto& wishes = boot::GameEntryMain::TestToolsComponent();
    ImGui::Checkbox("Each duel begins with the test tools", &wishes.EnterBattleOpenTestTools);
    // Without a draw pile for the player there is nothing to change, so the button is greyed out.
    ImGui::BeginDisabled(!DrawPileOf(game::CampType::Player));
    if (Press("Change the draw pile of this duel")) {
        runtime::UIExtension::OpenUI(runtime::EUIFormId::UIAddPokerToDrawForm);
        GameEntry::Debugger().SetOpen(false);
    }
    ImGui::EndDisabled();
    EndRow();

    const auto tables = GameEntry::Config().Tables;
    // Everything below needs the tables. The row above has already been ended, so leaving here
    // keeps the layout whole.
    if (!tables) return;
    if (Press("Check the tables")) Check();
    if (m_Check) {
        Label(!m_Check->Done()    ? "A row a frame: this takes a while."
              : m_Missing.empty() ? "Nothing is missing."
                                  : "Missing:");
    }
    EndRow();
    for (const std::string& line : m_Missing) ImGui::TextUnformatted(line.c_str());
    if (!m_Missing.empty()) ImGui::Separator();

    Label("Write the cards of");
    for (const auto* race : tables->TBRace->DataList()) {
        // One button for each race; the Id goes into the file's name, so 3 gives cards-3.json.
        if (!Press(GameEntry::Localization().GetString(race->NameId).c_str())) continue;
        const std::string path =
            Files::Join(engine::Program::PersistentFolder(), "cards-" + std::to_string(race->Id) + ".json");
        m_Written = TestAllCard(race->Id, path) ? path : "Not written; the log says why.";
    }
    EndRow();
    // Passed through %s, so a percent sign in the path isn't read as a format.
    if (!m_Written.empty()) ImGui::TextWrapped("%s", m_Written.c_str());
}

}  // namespace tools
