#pragma once

#include <vector>

#include "engine/art/Puppet.h"

namespace tests {

/// Two heroes with a line of soldiers each before the hills, seen by a main camera of its own: for the eye and to
/// measure. It needs an application; a window only if somebody shall see it.
class FightScene {
public:
    explicit FightScene(int soldiersOnEachSide);

    /// The soldiers in front exchange a blow, one behind them falls, the others run.
    void Strike();
    /// That many cards below the stage, as a hand has them.
    void DealHand(int cards);

    std::vector<engine::Puppet*> left, right;  ///< the hero last

private:
    engine::Puppet* Add(const engine::PuppetLook& look, float x, float size, bool mirrored);

    engine::Ref<engine::Object> m_Stage;
};

}  // namespace tests
