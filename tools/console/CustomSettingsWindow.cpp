/*
 * Draws a page of test values, row by row, from the console's controls. Kept fields read and write
 * the settings directly, while the version and the resolution live in the window's own members.
 * Most buttons are barred, so their fields only store text for now.
 */
#include "tools/console/CustomSettingsWindow.h"

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/files/SettingComponent.h"
#include "runtime/entry/GameEntry.h"
#include "tools/console/Controls.h"

namespace tools {

using runtime::GameEntry;

namespace {

constexpr const char* LoginToken = "Pref_Login_Token";

/// A field whose text stays in the settings under the page's name.
void Kept(const char* label, const std::string& key, const char* otherwise = "") {
    // The prefix keeps the page's keys apart from others. The key can differ from the label, and
    // renaming it loses the text saved so far.
    KeptField(label, "CustomSettingWindow_" + key, otherwise);
}

}  // namespace

void CustomSettingsWindow::ClearTokenAndQuit() {
    GameEntry::Setting().Remove(LoginToken);
    // Saved before quitting, as a removal that isn't stored would leave the token for the next
    // start.
    GameEntry::Setting().Save();
    engine::Application::The().Quit();
}

void CustomSettingsWindow::OnDrawScrollableWindow() {
    Field("版本号", m_GameVersion);
    Label("游戏速度");
    for (const char* speed : {"+", "N", "-"}) Barred(speed);
    Label("同步速度");
    Barred("打印角色坐标");
    EndRow();

    Kept("关卡Id", "快速关卡");
    Barred("快速关卡");
    if (Press("清除用户Token并退出游戏")) ClearTokenAndQuit();
    EndRow();

    if (Press("一键杀怪")) engine::Log::Write(engine::LogLevel::Debug, "一键杀怪");
    Barred("回满弹药");
    EndRow();

    Kept("怪物Id", "怪物Id");
    Kept("怪物标签", "怪物标签", "99");
    Kept("坐标x", "怪物坐标x", "300");
    Kept("坐标y", "怪物坐标y", "0");
    Kept("坐标z", "怪物坐标z", "0");
    Barred("刷怪");
    EndRow();

    for (int i = 1; i <= 6; ++i) {
        const std::string number = std::to_string(i);
        Kept(("参数" + number).c_str(), "m_Param" + number);
        // Breaks the six parameters into two rows of three; the second ends after the loop.
        if (i == 3) EndRow();
    }
    EndRow();
    Kept("脚本类型", "脚本类型");
    Barred("执行上述参数的脚本");
    EndRow();

    Field("分辨率宽", m_SceneWidth);
    Field("分辨率高", m_SceneHigh);
    Barred("设置分辨率");
    EndRow();
}

}  // namespace tools
