// Draws the form that has every control, as the script beside this file says: sample_controls FOLDER
// With layouts, draws those instead: sample_controls FOLDER LAYOUT.xml...
#include <cstdio>
#include <filesystem>
#include <string>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/files/Files.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"
#include "engine/window/Window.h"
#include "support/SampleForm.h"

// Each layout given is read, built under the Ui root, drawn and saved in FOLDER under its form's
// name, then destroyed before the next one. Without layouts the sample form is opened instead, and
// a script presses through it while the loop below runs the frames until one returns false.
int main(int count, char** words) {
    if (count < 2) return std::puts("sample_controls FOLDER [LAYOUT.xml...]"), 1;
    engine::Application application({});
    engine::Window::Options options;
    options.picturesOnly = true;
    options.width = 1920;
    options.height = 1080;
    engine::Get<engine::Window>().Open(options);
    for (int i = 2; i < count; ++i) {
        auto& layouts = engine::Get<engine::Layouts>();
        auto& form = layouts.Read(engine::Files::Read(words[i]), words[i])->Make(&engine::Get<engine::Ui>().Root());
        application.Frame();
        engine::Get<engine::Screen>().Save(std::string(words[1]) + "/" + form.Name() + ".png");
        // The form stays up through the frame that follows Save and is destroyed only then.
        application.Frame();
        form.Destroy();
    }
    if (count > 2) return 0;

    std::filesystem::create_directories(words[1]);
    // From here relative paths start in FOLDER. It is created first because current_path throws
    // when the folder does not exist.
    std::filesystem::current_path(words[1]);
    tests::SampleForm::Speak(engine::Language::English);
    tests::SampleForm::Open();
    Detach(engine::PlayScriptAndQuit(BRIMTAL_SAMPLES "/controls.txt"));
    while (application.Frame()) {
    }
    return application.ExitCode();
}
