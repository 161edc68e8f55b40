#pragma once

#include <string>
#include <vector>

namespace tests {

/// Opens a form of the game, or of its developers, by its name, with something to show: "UIShopForm",
/// "UIGameEventForm=101", "UIHelpForm:11031". What a form is opened with is made of that number.
void OpenForm(const std::string& form);

/// What the topmost form covers, and what can be pressed or tells a tip all the same: a line each, with one of the
/// places. Forms that lie beside the others count as their parts.
std::vector<std::string> Leaks();

}  // namespace tests
