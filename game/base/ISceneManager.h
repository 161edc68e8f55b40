#pragma once

namespace game {

/// A manager that holds something only while a battle or a cut-scene is on the stage.
struct ISceneManager {
    virtual ~ISceneManager() = default;
    virtual void OnEnterScene() = 0;
    virtual void OnLeaveScene() = 0;
};

}  // namespace game
