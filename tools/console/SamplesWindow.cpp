/*
 * Draws buttons that open forms and, beside them, fields for what the samples read from the
 * settings. The score is kept in the window, the rest in the settings.
 */
#include "tools/console/SamplesWindow.h"

#include <imgui.h>

#include "engine/debug/DebuggerComponent.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "tools/console/Controls.h"
#include "tools/cube/UICubeForm.h"
#include "tools/samples/UISamplesForm.h"

namespace tools {

void SamplesWindow::OnDrawScrollableWindow() {
    // Opens the form first and then closes the console, which would otherwise stay open over it.
    const auto open = [](auto form) {
        form();
        runtime::GameEntry::Debugger().SetOpen(false);
    };
    if (Press("Play the cubes' game")) open([] { cube::UICubeForm::Open(); });
    // Reads the score when pressed, so the field drawn after the button counts with its value from
    // the frame before.
    if (Press("Play it in a video, for a score of")) open([this] { cube::UICubeForm::Open(m_WinScore); });
    ImGui::SetNextItemWidth(130);
    ImGui::InputInt("##score", &m_WinScore, 100);
    // InputInt is called directly, so it needs the SameLine that the page's own controls bring
    // along.
    ImGui::SameLine();
    EndRow();

    if (Press("Sit down at a table without rules")) {
        open([] { runtime::UIExtension::OpenUI(runtime::EUIFormId::UIPokerDemoForm); });
    }
    EndRow();

    if (Press("Open the stage of samples")) open([] { UISamplesForm::Open(); });
    KeptField("Its web requests ask", HttpRequestDemo::AddressKey, "", 500);
    KeptField("about", HttpRequestDemo::WordKey, "Brimtal");
    EndRow();
    KeptField("Its socket's port", SocketConnectDemo::PortKey, "8080");
    KeptField("who logs in there", SocketConnectDemo::CredentialKey);
    EndRow();
}

}  // namespace tools
