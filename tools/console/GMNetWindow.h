#pragma once

#include <string>

namespace tools {

/// The console's page "GMNetTools": a command to be typed. No server takes any, so it can't be sent.
class GMNetWindow {
public:
    void OnDrawScrollableWindow();

private:
    std::string m_SendCommand;
};

}  // namespace tools
