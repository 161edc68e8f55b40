#pragma once

#include <string>

namespace toolkit {

/// The text as a label should show it in the player's language. Chinese lines may break anywhere, also around a blank:
/// a narrow space keeps both sides together.
std::string GetStringByLocalization(const std::string& text);

}  // namespace toolkit
