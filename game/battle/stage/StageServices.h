#pragma once

namespace game {

/// What the stage gives to those who ask for it without knowing it: skins of the run, floating gold, the clips of hits
/// as assets.
struct StageServices {
    /// Once in each run; the game does it when it begins.
    static void Offer();
};

}  // namespace game
