#pragma once

#include <string>

#include "runtime/forms/UIFormData.h"

namespace tools {

/// Opens a form that only developers know, over all others of the game, by the name of its class. One that is open
/// stays as it is.
void OpenToolForm(const std::string& name, runtime::UIFormDataPtr data = nullptr);

}  // namespace tools
