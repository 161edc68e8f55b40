// Opens the game's forms and draws them, in both languages and on two screens: sample_forms FOLDER [FORM...]
// A form is opened by its name, in a run of the first hero. "UIGameEventForm=101" and "UIHelpForm:11031" give it a
// number or a text; what a form needs otherwise is made of that number: see `Records` below.
// "UIDomainForm+UISettingForm+key Down" opens one over the other and then does a step of a script
// (see Remote.h); "BattleScene+UIDialogueForm=9101" opens one over that scene. "at 1141 500+UIShopForm" leads the hero
// to that stop of the road first, where there is a shop, with so much gold. Without names it draws the launch screens,
// questions and messages.
#include <cstdio>
#include <functional>
#include <sstream>
#include <string>
#include <vector>

#include "boot/forms/UIExtension.h"
#include "boot/forms/UIInitRootForm.h"
#include "config/ConfigComponent.h"
#include "config/tables/MainlineTables.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Remote.h"
#include "engine/window/Input.h"
#include "engine/window/Window.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "online/LoginManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/util/StringUtils.h"
#include "support/Forms.h"
#include "support/LoadedGame.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace {

using engine::Application;
using engine::Language;
using runtime::GameEntry;
using runtime::UIExtension;

// The event goes out after the language has been set, so that whoever answers it by asking for
// texts finds the new one.
void Speak(Language language) {
    tests::Speak(language);
    GameEntry::Messenger().SendEvent(runtime::EventName::EVENT_LANGUAGE_CHANGE);
}

/// What is seen behind the forms.
void ShowScene(const std::string& name) {
    // Kept from call to call, so that the scene before is destroyed when another is asked for and
    // two never lie over each other.
    static engine::Ref<engine::Object> scene;
    if (scene) scene->Destroy();
    scene = &engine::Get<engine::Layouts>().Make(name, nullptr);
}

/// A form as `tests::OpenForm` takes it, or a scene
void Open(const std::string& name) {
    // The first two letters decide: "UIShopForm" goes to OpenForm, "BattleScene" is made as a
    // layout.
    if (name.starts_with("UI")) return tests::OpenForm(name);
    ShowScene(name);
}

/// "at 1141 500"; "at 0 500" has no road yet
void Lead(std::istringstream step) {
    std::string at;
    int node = 0, gold = 0;
    // The word "at" is read only to get past it. From "at 1141 500" node becomes 1141 and gold
    // 500; a number left out stays 0, and node 0 gives an empty road.
    step >> at >> node >> gold;
    auto& run = game::Run();
    run.MainLineData->SetMainLine(game::Tables().TBPool->GetFirstPoolId(0), 0,
                                  node ? std::vector{node} : std::vector<int>());
    run.BattleRoleData->Gold = gold;
}

// The name becomes part of the picture's file name. The function is called anew for each language
// and screen size, six times in all, so it must not count on what an earlier call left open.
struct Scene {
    std::string name;
    std::function<void()> show;
};

// Lets forms and messages move on by so many frames; 0 or less runs none.
void Frames(int count) {
    for (; count > 0; --count) Application::The().Frame();
}

// Puts a dialog, the click form and two messages over each other. It runs its own frames, and main
// adds none for the scene called "stack", so the picture shows the moment 12 frames after the
// press. Whoever renames that scene has to change the test in main as well.
void ShowStack() {
    UIExtension::OpenCommonDialog("The first question lies below.");
    UIExtension::OpenUI(runtime::EUIFormId::UIClickForm);
    UIExtension::OpenTips("You can't do that now. 现在不行。", true);
    Frames(18);
    UIExtension::OpenTips("The second message, over the first one");
    engine::Get<engine::Input>().PressPointer({500, 300});
    Frames(12);
}

}  // namespace

// Loads the game once, gathers a list of scenes, either from the words or the built-in ones, and
// then draws that list for each language and each screen size. The scenes are only described while
// the list is built; nothing of them is opened before the loops at the end.
int main(int count, char** words) try {
    if (count < 2) return std::puts("sample_forms FOLDER [FORM...]"), 1;
    engine::Log::SetLevel(engine::LogLevel::Warning);
    const std::string folder = words[1];
    Application application({});
    engine::Window::Options options;
    options.picturesOnly = true;
    options.width = 1920;
    options.height = 1080;
    engine::Get<engine::Window>().Open(options);

    tests::LoadGame();
    Speak(Language::English);
    ShowScene("MainScene");
    runtime::CustomGameEntry::Get<toolkit::CustomControlManager>();
    runtime::CustomGameEntry::Get<online::LoginManager>();
    runtime::GameConfig::SettingData::SetIsTutorIsFinished(true);
    const auto& run = game::Run();
    run.HeroData->CheckAndAddDefaultUnlockHeroData();
    run.BattleRoleData->InitMainLineRole(1);
    game::Heroes().OnEnterScene();
    boot::UIInitRootForm::Place();
    boot::UIExtension::OpenUIInitRootForm();
    // Place and OpenUIInitRootForm have to come before this, since the instance is taken by
    // reference here. The built-in scenes and the loop at the end all use it.
    auto& launch = *boot::UIInitRootForm::Instance();

    std::vector<Scene> scenes;
    for (int i = 2; i < count; ++i) {
        constexpr std::size_t longestFileName = 80;
        const std::string name = words[i];
        // Only the last 80 characters go into the file name, as a long script would make one that
        // file systems refuse. A word of 100 characters is cut from position 20, a shorter one
        // from 0 and so stays whole.
        const std::string end = name.substr(name.size() - std::min(name.size(), longestFileName));
        // A slash would be read as a folder, so it becomes a dot. The lambda takes name by value
        // because it runs long after this turn of the loop is over.
        scenes.push_back({runtime::StringUtils::Replace(end, "/", "."), [name] {
                              std::istringstream all(name);
                              // The parts are done from left to right: "at 1141 500+UIShopForm"
                              // first leads the hero to the stop and then opens the shop, which
                              // finds its stop and the gold set.
                              for (std::string one; std::getline(all, one, '+');) {
                                  if (one.starts_with("at ")) {
                                      Lead(std::istringstream(one));
                                  } else if (one.find(' ') == std::string::npos) {
                                      Open(one);
                                  } else {
                                      // A part with a space that does not begin with "at " is a
                                      // step of a script. The forms opened before it get 50 frames
                                      // first, so that the step meets them on the screen.
                                      Frames(50);
                                      const auto step = engine::PlayScript(one, "the command line");
                                      // The next part, or the picture, has to wait until the step
                                      // is done.
                                      Application::The().FrameUntil([&] { return step.Done(); });
                                  }
                              }
                          }});
    }
    if (scenes.empty()) {
        scenes.push_back({"loading", [&] {
                              launch.OnOpenLoadingForm(true);
                              // The language is asked for when the scene is shown, not when the
                              // list is built, so the tip changes with the loop over the
                              // languages.
                              const std::string tip = GameEntry::Localization().Language == Language::English
                                                          ? "A full glass is worth more than a big card."
                                                          : "满杯比大牌更值钱。";
                              launch.OnRefreshLoadingProgress(62, 100, tip);
                          }});
        scenes.push_back({"update", [&] {
                              launch.OnOpenLoadingForm(true);
                              launch.OnRefreshLoadingProgress(3, 100, "12.5 MB / 416 MB");
                              const auto question = std::make_shared<boot::DialogParams>();
                              question->Title = "更新";
                              question->Message =
                                  "需要下载 416 MB 的资源，建议在 Wi-Fi 下进行。A download of 416 MB "
                                  "is needed; better do it where it costs nothing.";
                              question->ConfirmText = "确认";
                              question->CancelText = "取消";
                              launch.OnOpenUIDialogForm(question);
                          }});
        scenes.push_back({"launch", [&] { launch.OnOpenLaunchView(true); }});
        scenes.push_back({"waiting", [&] { launch.OpenLoadingUI(); }});
        scenes.push_back({"dialog", [] { UIExtension::OpenCommonDialog("Give up this run? 放弃这次旅程吗？"); }});
        scenes.push_back({"stack", ShowStack});
    }
    auto& screen = engine::Get<engine::Screen>();
    for (const Language language : {Language::English, Language::ChineseSimplified}) {
        Speak(language);
        // The first pair spells out its type, and the plain braces after it are converted to the
        // same.
        for (const auto& [width, height] : {std::pair{1280, 720}, {1920, 1080}, {2400, 1080}}) {
            screen.SetSize(width, height);
            for (const Scene& scene : scenes) {
                // Clears what the scene before may have left: the launch views are closed, the run
                // is reset and the first hero is set up again. So a picture does not depend on its
                // place in the list.
                launch.OnOpenLoadingForm(false);
                launch.CloseLoadingUI();
                launch.UIDialogForm->CloseView();
                game::Run().ResetGameData(false);
                game::Hero().InitMainLineRole(1);
                scene.show();
                if (scene.name != "stack") Frames(50);
                // For example "dialog-zh-2400.png". Only the width is in the name, so two screen
                // sizes with the same width would write over each other's pictures.
                screen.Save(folder + "/" + scene.name + (language == Language::English ? "-en-" : "-zh-") +
                            std::to_string(width) + ".png");
                // One frame runs between Save and the closing of the forms, and another after it,
                // before the next scene opens.
                application.Frame();
                GameEntry::UI().CloseAllLoadedUIForms();
                application.Frame();
            }
        }
    }
    return 0;
} catch (const std::exception& why) {
    std::fprintf(stderr, "%s\n", why.what());
    return 1;
}
