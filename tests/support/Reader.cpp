/*
 * Looks for misprints and cut texts on the screen while a test runs. At the end of every twelfth
 * frame `Look` goes over labels and tips, and `Read` hands each text that is new to `MisprintIn`.
 * `m_Known` holds the name of the object with the text, so that a text which stays on the screen
 * is checked once.
 */
#include "support/Reader.h"

#include <regex>
#include <utility>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/text/RichText.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "ui/toolkit/tips/HoverTipTrigger.h"

namespace tests {

namespace {

// The name of the root is left out: the path begins with its child.
std::string PathOf(const engine::Object& element) {
    const engine::Object* around = element.Parent();
    return (around && around->Parent() ? PathOf(*around) + "/" : "") + element.Name();
}

}  // namespace

std::string MisprintIn(const std::string& text) {
    // A lone number of five digits such as 90001 is caught, but 123456 and 3/90001 are not. A
    // small letter before a capital one, as in cardName, gives away a name of the code.
    static const std::regex Raw(
        R"([{}<>]|####|NoKey|[0-9],[A-Za-z]|[A-Z][A-Za-z]+:[+-]|[a-z][A-Z]|_|(^|[^0-9/.])[1-9][0-9]{4}([^0-9]|$))");
    // Tags that the engine understands are gone after this, so a bracket that is left over is a
    // misprint.
    const std::string plain = engine::PlainText(text);
    std::smatch found;
    return std::regex_search(plain, found, Raw) ? "\"" + found.str() + "\" in: " + plain : "";
}

Reader::Reader()
    : m_Reading(engine::Application::The().During(engine::Phase::End, [this] {
          constexpr int Glance = 12;  // frames; numbers that float by are seen for some 50
          if (++m_Frames % Glance == 0) Look();
      })) {}

void Reader::Look() {
    engine::Object& root = engine::Application::The().Root();
    const int width = engine::Get<engine::Screen>().Width();
    // `exchange` stores the new width and returns the old one. The first call differs from 0 and
    // clears a set that is still empty.
    if (std::exchange(m_Width, width) != width) m_Known.clear();  // what had room may be cut now
    for (const auto* label : root.GetAllInChildren<engine::Label>()) {
        const engine::Object& where = label->Owner();
        if (label->Text().empty() || m_Known.contains(where.Name() + label->Text())) continue;
        if (where.GetInParents<engine::InputField>()) continue;
        if (where.Name() == "TxtM_Version") continue;  // named after the shop that sells it
        Read(label->Text(), where);
        // This is reached only for texts that were unknown above, so a cut is looked for once per
        // text and width.
        if (label->Layout().WasCut()) m_Misprints.insert(PathOf(where) + " is cut: " + label->Text());
    }
    for (const auto* trigger : root.GetAllInChildren<toolkit::HoverTipTrigger>()) {
        for (const auto& entry : trigger->Entries()) {
            // The entries are read from the trigger itself, so a tip needn't be open.
            for (const auto* text : {&entry.Title, &entry.Content, &entry.ExtraCardDes}) Read(*text, trigger->Owner());
        }
    }
}

void Reader::Read(const std::string& text, const engine::Object& where) {
    if (!m_Known.insert(where.Name() + text).second) return;
    if (const std::string misprint = MisprintIn(text); !misprint.empty()) {
        m_Misprints.insert(PathOf(where) + " says " + misprint);
    }
}

}  // namespace tests
