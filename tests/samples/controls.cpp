// Draws every control, in both languages and on three screens: sample_controls FOLDER [LAYOUT.xml...]
// With layouts, draws those instead.
#include <cstdio>
#include <string>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/files/Files.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"
#include "engine/window/Window.h"
#include "support/SampleForm.h"

namespace {

using engine::Language;
using engine::Remote;

void Frames(int count) {
    for (; count > 0; --count) engine::Application::The().Frame();
}

void Draw(const std::string& path) {
    engine::Get<engine::Screen>().Save(path);
    Frames(1);
}

void DrawAll(const std::string& folder) {
    constexpr engine::Window::Resolution Screens[] = {{1280, 720}, {1920, 1080}, {2400, 1080}};
    tests::SampleForm::Speak(Language::English);
    tests::SampleForm::Open();
    Frames(400);
    for (const bool isEnglish : {true, false}) {
        Remote::Press("Drop_Language");
        Frames(3);
        Remote::Press(isEnglish ? "Drop_Language/Option_0" : "Drop_Language/Option_1");
        Frames(400);
        for (const auto& [width, height] : Screens) {
            engine::Get<engine::Screen>().SetSize(width, height);
            Frames(3);
            Draw(folder + "/controls-" + (isEnglish ? "en-" : "zh-") + std::to_string(width) + ".png");
        }
        engine::Get<engine::Screen>().SetSize(1920, 1080);
        Frames(3);
        for (const char* page : {"Shelf", "Rack", "Prizes", "Guests"}) {
            Remote::Press(std::string("Btn_") + page);
            Frames(30);
            if (isEnglish) Draw(folder + "/controls-" + page + ".png");
        }
        Remote::Press("Btn_Ask");
        Frames(30);
        engine::Get<engine::Input>().PressKey(engine::Key::Enter);
        Frames(4);
        Draw(folder + "/controls-dialog-" + (isEnglish ? "en" : "zh") + ".png");
        Remote::Press("Btn_Sure");
        Frames(30);
        Draw(folder + "/controls-tip-" + (isEnglish ? "en" : "zh") + ".png");
        Frames(60);
    }
}

}  // namespace

int main(int count, char** words) {
    if (count < 2) return std::puts("sample_controls FOLDER [LAYOUT.xml...]"), 1;
    const std::string folder = words[1];
    engine::Application application({});
    engine::Window::Options options;
    options.picturesOnly = true;
    options.width = 1920;
    options.height = 1080;
    engine::Get<engine::Window>().Open(options);
    for (int i = 2; i < count; ++i) {
        auto& layouts = engine::Get<engine::Layouts>();
        auto& form = layouts.Read(engine::Files::Read(words[i]), words[i])->Make(&engine::Get<engine::Ui>().Root());
        Frames(1);
        Draw(folder + "/" + form.Name() + ".png");
        form.Destroy();
    }
    if (count == 2) DrawAll(folder);
}
