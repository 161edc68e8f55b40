#pragma once

#include <string>

#include "engine/core/Flow.h"
#include "engine/scene/Object.h"
#include "game/flow/scenes/Timeline.h"

namespace game {

/// A scene between two others, in which the hero of the run plays a part: he takes the place of the figure that the
/// layout has there.
class HeroOnTheWay : public engine::Component {
public:
    engine::Ref<game::Timeline> Timeline;
    engine::Ref<engine::Object> DrovelPlayerInScene;

    /// For controls of the scene: the run goes on with its present node.
    void OnSelectEvent(int index);

protected:
    engine::Task<> BindHero();

    std::string _palyerRootName = "UnitRoot";
};

class TransitionScene : public HeroOnTheWay {
public:
    void Started() override;

private:
    engine::Task<> Play();
};

}  // namespace game
