/*
 * Wraps ImGui's widgets so that pages can be written as rows. Each control ends with SameLine,
 * which keeps the next one beside it, and EndRow breaks that chain. Nothing is stored here: text
 * belongs to the caller or to the settings.
 */
#include "tools/console/Controls.h"

#include <imgui.h>
#include <imgui_stdlib.h>

#include "engine/files/SettingComponent.h"
#include "runtime/entry/GameEntry.h"

namespace tools {

void Label(const char* text) {
    ImGui::AlignTextToFramePadding();
    ImGui::TextUnformatted(text);
    ImGui::SameLine();
}

bool Field(const char* label, std::string& text, float width) {
    Label(label);
    ImGui::SetNextItemWidth(width);
    // The part after ## is hidden but identifies the field, so two fields of one window need
    // different labels.
    const bool isChanged = ImGui::InputText((std::string("##") + label).c_str(), &text);
    ImGui::SameLine();
    return isChanged;
}

void KeptField(const char* label, const std::string& setting, const char* otherwise, float width) {
    // Read anew on each draw, so a change made elsewhere shows up; it is written back only after
    // an edit.
    std::string text = runtime::GameEntry::Setting().GetText(setting, otherwise);
    if (!Field(label, text, width)) return;
    runtime::GameEntry::Setting().SetText(setting, text);
    runtime::GameEntry::Setting().SaveSoon();
}

bool Press(const char* label) {
    const bool isPressed = ImGui::Button(label);
    ImGui::SameLine();
    return isPressed;
}

void Barred(const char* label) {
    ImGui::BeginDisabled();
    Press(label);
    ImGui::EndDisabled();
}

void EndRow() {
    ImGui::NewLine();
    ImGui::Separator();
}

}  // namespace tools
