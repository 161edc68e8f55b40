#include "engine/draw/Camera.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"

namespace engine {

namespace {

std::vector<Camera*> Cameras;

}  // namespace

void Camera::Enabled() {
    Cameras.push_back(this);
}

void Camera::Disabled() {
    std::erase(Cameras, this);
}

std::vector<Camera*> Camera::All() {
    auto sorted = Cameras;
    std::stable_sort(sorted.begin(), sorted.end(), [](auto* a, auto* b) { return a->depth < b->depth; });
    return sorted;
}

View Camera::View() const {
    engine::View view;
    const Affine& world = Owner().World();
    // Its directions without its scale.
    const Vector3 x = world.x / std::max(world.x.Length(), 1e-9f), y = world.y / std::max(world.y.Length(), 1e-9f);
    const Vector3 z = x.Cross(y);
    view.rotation = Quaternion::FromAxes(x, y, z);
    view.place = world.place + x * offset.x + y * offset.y;
    view.perspective = perspective;
    auto& screen = Get<Screen>();
    view.size = size * screen.Narrowness();
    view.fieldOfView = std::atan(std::tan(fieldOfView * Pi / 360) * screen.Narrowness()) * 360 / Pi;
    view.pixels = {static_cast<float>(screen.Width()), static_cast<float>(screen.Height())};
    return view;
}

std::shared_ptr<void> Camera::Paints(Painter painter) {
    auto kept = std::make_shared<Painter>(std::move(painter));
    m_Painters.push_back(kept);
    return kept;
}

void Camera::Collect(DrawList& list) const {
    const auto painters = m_Painters;
    for (const auto& painter : painters) {
        if (const auto call = painter.lock()) (*call)(list);
    }
}

}  // namespace engine
