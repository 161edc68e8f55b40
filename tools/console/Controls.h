#pragma once

#include <string>

/// What the console's pages are made of. Controls stand beside each other until `EndRow`.
namespace tools {

void Label(const char* text);
/// A label and a field behind it. True when the text was changed.
bool Field(const char* label, std::string& text, float width = 130);
/// A field whose text stays in the settings.
void KeptField(const char* label, const std::string& setting, const char* otherwise = "", float width = 130);
/// True when it was pressed.
bool Press(const char* label);
/// The same for what nobody has built yet: it can't be pressed.
void Barred(const char* label);
void EndRow();

}  // namespace tools
