// What a form costs: an idle frame without a window, one with a pointer that moves, one that is drawn, and its making.
#include <benchmark/benchmark.h>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"
#include "engine/window/Window.h"

namespace {

using namespace engine;

/// Twenty boards with ten buttons each: more than any screen of the game has.
std::string Large() {
    std::string xml = R"(<form name="Large"><grid name="GGroup_All" cell="380,200" gap="4,4">)";
    for (int i = 0; i < 20; ++i) {
        xml += R"(<image board="paper"><grid cell="70,70" gap="5,5" padding="5">)";
        for (int k = 0; k < 10; ++k) xml += R"(<button name="Btn_A" text="A" icon="icon.coin" text-letters="20"/>)";
        xml += "</grid></image>";
    }
    return xml + "</grid></form>";
}

void IdleFrame(benchmark::State& state) {
    Application application({});
    Get<Layouts>().Add("Large", Large());
    Get<Layouts>().Make("Large", &Get<Ui>().Root());
    Vector2 place{100, 100};
    for (auto _ : state) {
        if (state.range(0)) Get<Input>().MovePointer(place = {place.x + 1 > 1900 ? 0 : place.x + 1, 500});
        application.Frame();
    }
}
BENCHMARK(IdleFrame)->Arg(0)->Arg(1)->ArgName("pointer");

void MakingAForm(benchmark::State& state) {
    Application application({});
    Get<Layouts>().Add("Large", Large());
    for (auto _ : state) {
        Get<Layouts>().Make("Large", &Get<Ui>().Root()).Destroy();
        application.Frame();
    }
}
BENCHMARK(MakingAForm)->Unit(benchmark::kMillisecond);

void DrawnFrame(benchmark::State& state) {
    Application application({});
    Window::Options options;
    options.picturesOnly = true;
    options.width = 1280;
    options.height = 720;
    Get<Window>().Open(options);
    Get<Layouts>().Add("Large", Large());
    Get<Layouts>().Make("Large", &Get<Ui>().Root());
    for (auto _ : state) {
        Get<Screen>().Capture([](const Image&) {});
        application.Frame();
    }
}
BENCHMARK(DrawnFrame)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
