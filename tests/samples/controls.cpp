// Draws every control, in both languages: sample_controls FOLDER [LAYOUT.xml...]
// With layouts, draws those instead.
#include <cstdio>
#include <map>
#include <string>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/files/Files.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Remote.h"
#include "engine/ui/Ui.h"
#include "engine/window/Window.h"

namespace {

struct Both {
    const char *english, *chinese;
};
const std::map<int, Both> Texts{
    {1, {"All controls", "所有控件"}},
    {2, {"Continue", "继续"}},
    {3, {"New run", "新的旅程"}},
    {4, {"Duel", "对决"}},
    {5, {"Palm", "藏牌"}},
    {6, {"Settings", "设置"}},
    {7, {"Your name", "你的名字"}},
    {8, {"Third", "第三个"}},
    {9, {"When the fight starts, your soldiers gain <color=#583F80>2 attack</color>. <b>Bold</b>, <u>underlined</u>, "
         "and a coin <sprite=1> in the middle.",
         "战斗开始时,你的士兵获得 <color=#583F80>2 点攻击力</color>。<b>粗体</b>,<u>下划线</u>,中间有一枚硬币 <sprite=1>。"}},
    {10, {"A long text that is cut where its room ends, with dots", "一段很长的文字,在空间用完的地方被截断并加上省略号"}},
    {11, {"Text over pictures", "图片上的文字"}},
    {12, {"Tilted", "倾斜"}},
    {13, {"Half seen", "半透明"}},
};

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
    auto& ui = engine::Get<engine::Ui>();
    bool chinese = false;
    ui.SetTexts([&](int id) {
        const auto found = Texts.find(id);
        return found == Texts.end() ? std::string() : std::string(chinese ? found->second.chinese : found->second.english);
    });
    auto& layouts = engine::Get<engine::Layouts>();
    auto& screen = engine::Get<engine::Screen>();
    for (int i = 2; i < count; ++i) {
        auto& form = layouts.Read(engine::Files::Read(words[i]), words[i])->Make(&ui.Root());
        application.Frame();
        screen.Save(folder + "/" + form.Name() + ".png");
        application.Frame();
        form.Destroy();
    }
    if (count > 2) return 0;

    const std::string path = BRIMTAL_SAMPLES "/layouts/ControlsForm.xml";
    layouts.Read(engine::Files::Read(path), path)->Make(&ui.Root());
    const auto picture = [&](const std::string& name) {
        application.Frame();
        application.Frame();
        screen.Save(folder + "/" + name + ".png");
        application.Frame();
    };
    picture("controls-en");
    chinese = true;
    ui.LanguageChanged();
    picture("controls-zh");
    engine::Remote::Press("Drop_Language");
    application.Frame();
    engine::Remote::Hover("Btn_Gold");
    picture("controls-open");
    engine::Remote::Press("Drop_Language/Option_0");
    application.Frame();
    auto typing = engine::Remote::Type("Input_Name", "Marlow 林");
    application.FrameUntil([&] { return typing.Done(); });
    engine::Remote::Hold("Btn_Paper");
    picture("controls-held");
    engine::Remote::Release();
    screen.SetSize(2340, 1080);
    picture("controls-phone");
}
