#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/draw/View.h"
#include "engine/scene/Object.h"

namespace engine {

/// An eye in the world, at the place of its object. Cameras are drawn one over another in the order of `depth`.
///
/// What it shows is added by painters, which are only called for frames that are really drawn.
class Camera : public Component {
public:
    using Painter = std::function<void(DrawList&)>;

    float depth = 0;
    bool perspective = false;
    // As seen on a screen of 16 : 9 or wider. Narrower ones see the same width and more height.
    float size = 5.4f;       ///< half the height that is seen, in world units
    float fieldOfView = 60;  ///< from bottom to top, in degrees
    /// Moves the picture by that much without moving the camera: for shakes.
    Vector2 offset;
    /// Fills the screen before it draws; nothing is cleared when its opacity is 0.
    Color background{0, 0, 0, 0};

    /// How it sees the screen at this moment.
    engine::View View() const;

    Vector3 ToScreen(Vector3 world) const { return View().ToScreen(world); }
    Vector3 ToWorld(Vector3 screen) const { return View().ToWorld(screen); }

    /// Adds to what it shows, until the returned handle is dropped. Painters run in the order in which they came; what
    /// they draw is sorted by `DrawList::SetOrder`.
    [[nodiscard]] std::shared_ptr<void> Paints(Painter painter);
    void Collect(DrawList& list) const;

    /// All enabled cameras, the lowest first.
    static std::vector<Camera*> All();

    void Enabled() override;
    void Disabled() override;

private:
    std::vector<std::weak_ptr<Painter>> m_Painters;
};

}  // namespace engine
