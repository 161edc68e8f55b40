// How long a frame of drawing takes: 600 turned pictures and 150 labels, of which 10 change in each frame.
#include <benchmark/benchmark.h>

#include "engine/core/Application.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/window/Window.h"
#include "support/DrawingScene.h"

namespace {

using namespace engine;

// Members are built in the order they stand here, so the application exists before the scene and
// the camera's object are made.
struct Stage {
    Application application{{}};
    tests::DrawingScene scene;
    Camera& camera = Object::Create("Eye").Add<Camera>();

    Stage() { camera.Owner().SetPosition({0, 0, -10}); }

    // Takes the window's width from the first argument and the samples from the second. The height
    // follows as 16:9, multiplied before it is divided so that whole numbers lose nothing: 1280
    // gives 720.
    void Open(const benchmark::State& state) {
        Window::Options options;
        options.picturesOnly = true;
        options.width = static_cast<int>(state.range(0));
        options.height = options.width * 9 / 16;
        options.samples = static_cast<int>(state.range(1));
        Get<Window>().Open(options);
    }
    void Frame() {
        Get<Screen>().Capture([](const Image&) {});
        application.Frame();
    }
};

// Consecutive labels get scattered numbers: from 10 on they read 370, 407, 444. As 37 and 1000
// share no factor, a number comes back only after 1000 labels.
std::vector<std::unique_ptr<TextLayout>> Labels(int from, int count) {
    std::vector<std::unique_ptr<TextLayout>> labels;
    TextStyle style;
    style.size = 24;
    for (int i = from; i < from + count; ++i) {
        labels.push_back(
            std::make_unique<TextLayout>("攻击 " + std::to_string(i * 37 % 1000) + " <b>Attack</b>", style));
    }
    return labels;
}

void Pictures(benchmark::State& state) {
    Stage stage;
    stage.Open(state);
    const auto painting = stage.camera.Paints([&](DrawList& list) {
        // The area is the same for both window widths, so only the size of the output differs
        // between the runs.
        stage.scene.Crowd(list, 600, {-960, -540, 1920, 1080}, 1);
    });
    // One frame ahead of the loop keeps first-time work out of the measurement.
    stage.Frame();
    for (auto _ : state) stage.Frame();
}
BENCHMARK(Pictures)->ArgNames({"width", "samples"})->ArgsProduct({{1280, 1920}, {0, 4}})->Unit(benchmark::kMillisecond);

void LabelsOnly(benchmark::State& state) {
    Stage stage;
    stage.Open(state);
    auto labels = Labels(0, 150);
    int changes = 0;
    const auto painting = stage.camera.Paints([&](DrawList& list) {
        auto fresh = Labels(changes += 10, 10);
        // Replaces slots 0, 15, 30 up to 135, the same ones in each frame; the other 140 keep
        // their layouts. The first frame brings in the labels made from 10 to 19.
        for (int i = 0; i < 10; ++i) labels[i * 15] = std::move(fresh[i]);
        for (int i = 0; i < 150; ++i) {
            // Six columns 300 apart and 25 rows 40 apart. Label 15 stands in column 3 and row 2,
            // at (0, -420).
            list.Text(tests::At({i % 6 * 300.0f - 900, i / 6 * 40.0f - 500}), *labels[i]);
        }
    });
    stage.Frame();
    for (auto _ : state) stage.Frame();
}
BENCHMARK(LabelsOnly)->ArgNames({"width", "samples"})->Args({1920, 0})->Unit(benchmark::kMillisecond);

/// The processor's part of it alone.
void LabelsWithoutCard(benchmark::State& state) {
    Application application({});
    auto labels = Labels(0, 150);
    int changes = 0;
    DrawList list;
    for (auto _ : state) {
        auto fresh = Labels(changes += 10, 10);
        for (int i = 0; i < 10; ++i) labels[i * 15] = std::move(fresh[i]);
        for (int i = 0; i < 150; ++i) list.Text(tests::At({i % 6 * 300.0f - 900, i / 6 * 40.0f - 500}), *labels[i]);
        benchmark::DoNotOptimize(list.Finish());
        list.Clear();
    }
}
BENCHMARK(LabelsWithoutCard)->Unit(benchmark::kMillisecond);

}  // namespace
