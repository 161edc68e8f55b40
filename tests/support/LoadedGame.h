#pragma once

namespace tests {

/// Brings a fresh application to where the game stands once it has loaded: its components, its tables, its pictures.
void LoadGame();

}  // namespace tests
