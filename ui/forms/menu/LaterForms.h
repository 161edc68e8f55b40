#pragma once

#include "runtime/forms/UIFormData.h"

namespace forms {

/// Opens a form, or tells the player and the log that the game doesn't have it yet.
void OpenOrTell(runtime::EUIFormId formId, runtime::UIFormDataPtr userData = nullptr);

}  // namespace forms
