#pragma once

namespace tools {

/// The console's page "Samples": opens what the game itself never shows.
class SamplesWindow {
public:
    void OnDrawScrollableWindow();

private:
    int m_WinScore = 1500;
};

}  // namespace tools
