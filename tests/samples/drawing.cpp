// Shows everything that the engine can draw, in a window or as a picture: sample_drawing [PICTURE.png [WIDTH HEIGHT
// [es]]]
#include <cstdlib>
#include <string>

#include "engine/core/Application.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/window/Window.h"
#include "support/DrawingScene.h"

// Without words the scene runs in a window until a frame returns false. With a picture's path the
// application is headless, Save is asked for before the loop, and a single frame runs.
int main(int count, char** words) {
    const bool inWindow = count < 2;
    engine::Application application({.headless = !inWindow});
    engine::Window::Options options;
    options.picturesOnly = !inWindow;
    // The size counts only when both numbers are there: "a.png 800 600" makes count 4, while
    // "a.png 800" makes it 3 and keeps 1920 x 1080.
    options.width = count > 3 ? std::atoi(words[2]) : inWindow ? 1280 : 1920;
    options.height = count > 3 ? std::atoi(words[3]) : inWindow ? 720 : 1080;
    options.embedded = count > 4 && std::string(words[4]) == "es";
    auto& window = engine::Get<engine::Window>();
    window.Open(options);

    const tests::DrawingScene scene;
    auto& eye = engine::Object::Create("Eye");
    eye.SetPosition({0, 0, -engine::View::DistanceFor(5.4f, 40)});
    auto& camera = eye.Add<engine::Camera>();
    camera.background = engine::Color::Hex(0x24514E);
    camera.perspective = true;
    camera.fieldOfView = 40;
    // The lambda refers to scene and application, so both are declared before painting and outlive
    // it.
    const auto painting = camera.Paints([&](engine::DrawList& list) {
        const float width = engine::Get<engine::Screen>().Units().x;
        scene.Crowd(list, 600, {-width / 2, 120, width, 420}, float(application.Clock().Time()));
        scene.Cards(list, {-500, -60});
        scene.Effects(list, {440, -50});
        scene.Texts(list, {0, -390});
    });
    if (!inWindow) engine::Get<engine::Screen>().Save(words[1]);
    // Frame stands first in the condition so that a picture gets its one frame too; the other way
    // round none would run.
    while (application.Frame() && inWindow) {
    }
}
