#pragma once

#include "support/DuelScene.h"

namespace tests {

/// A duel as the player sees it: the place, the heroes, the table and all that lies on it. It needs a fresh
/// application, and draws only if that has a window.
class DuelOnScreen : public DuelScene {
public:
    using DuelScene::DuelScene;
    ~DuelOnScreen();

    /// It is the player's first one, which teaches him. To be said before it opens.
    void Teach();
    /// Gives the hero potions, relics and what bosses teach. To be said before it opens.
    void Enrich();
    /// Opens the place and the form. The duel plays by itself from now on, as far as it can without the player.
    void Open();
};

}  // namespace tests
