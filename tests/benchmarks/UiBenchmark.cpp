// What a form costs: a frame of one with 600 pictures and 150 labels, without a window and drawn, and opening one.
#include <benchmark/benchmark.h>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"
#include "engine/window/Window.h"
#include "support/SampleForm.h"

namespace {

using namespace engine;

constexpr int PictureCount = 600, LabelCount = 150, Changing = 10;

std::string Crowd() {
    constexpr const char* icons[] = {"coin", "gem", "heart", "bell", "hat", "star", "lock", "map"};
    std::string xml = R"(<form name="Crowd"><felt/>)";
    for (int i = 0; i < PictureCount; ++i) {
        xml += fmt::format(R"(<image at="{},{},60,60" picture="icon.{}" turn="0,0,{}"/>)", i % 30 * 62 + 20,
                           i / 30 * 52 + 10, icons[i % 8], i * 7 % 40 - 20);
    }
    for (int i = 0; i < LabelCount; ++i) {
        xml += fmt::format(R"(<text at="{},{},300,40" style="sentence" color="light" text="攻击 {} Attack"/>)",
                           i % 6 * 310 + 20, i / 6 * 42 + 10, i);
    }
    return xml + "</form>";
}

/// Ten of the labels change in each frame. Without a width there is no window.
void Frame(benchmark::State& state) {
    Application application({});
    const auto width = static_cast<int>(state.range(0));
    if (width > 0) {
        Window::Options options;
        options.picturesOnly = true;
        options.width = width;
        options.height = width * 9 / 16;
        Get<Window>().Open(options);
    }
    Get<Layouts>().Add("Crowd", Crowd());
    const auto labels = Get<Layouts>().Make("Crowd", &Get<Ui>().Root()).GetAllInChildren<Label>();
    int number = 0;
    const auto frame = [&] {
        for (int i = 0; i < Changing; ++i)
            labels[i * LabelCount / Changing]->SetText(fmt::format("攻击 {}", ++number % 1000));
        if (width > 0) Get<Screen>().Capture([](const Image&) {});
        application.Frame();
    };
    frame();  // makes the pictures
    for (auto _ : state) frame();
}
BENCHMARK(Frame)->ArgName("width")->Arg(0)->Arg(1280)->Arg(1920)->Unit(benchmark::kMillisecond)->UseRealTime();

/// Nothing happens but that the pointer moves over it, or not even that.
void IdleFrame(benchmark::State& state) {
    Application application({});
    Get<Layouts>().Add("Crowd", Crowd());
    Get<Layouts>().Make("Crowd", &Get<Ui>().Root());
    float x = 0;
    for (auto _ : state) {
        if (state.range(0)) Get<Input>().MovePointer({x = x > 1900 ? 0 : x + 1, 500});
        application.Frame();
    }
}
BENCHMARK(IdleFrame)->ArgName("pointer")->Arg(0)->Arg(1);

/// One with every kind of control, anew each time.
void OpeningAForm(benchmark::State& state) {
    Application application({});
    tests::SampleForm::Speak(Language::English);
    tests::SampleForm::Open();
    for (int i = 0; i < 3; ++i) application.Frame();
    for (auto _ : state) {
        Get<Layouts>().Make("SampleForm", &Get<Ui>().Root()).Destroy();
        application.Frame();
    }
}
BENCHMARK(OpeningAForm)->Unit(benchmark::kMillisecond);

}  // namespace
