#pragma once

#include "engine/text/LocalizationComponent.h"

namespace tests {

/// Brings a fresh application to where the game stands once it has loaded: its components, its tables, its pictures.
void LoadGame();
/// All texts of its tables are in that language from now on.
void Speak(engine::Language language);

}  // namespace tests
