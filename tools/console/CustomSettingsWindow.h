#pragma once

#include <string>

namespace tools {

/// The console's page "Custom": values to try things with, kept in the settings. Of its buttons, two act: one ends the
/// game without the login's token, one writes to the log. The others are barred until somebody needs them.
class CustomSettingsWindow {
public:
    void OnDrawScrollableWindow();

    /// The next start logs in anew.
    static void ClearTokenAndQuit();

private:
    // Gone with the program
    std::string m_GameVersion, m_SceneWidth = "1650", m_SceneHigh = "750";
};

}  // namespace tools
