#pragma once

#include <string>

namespace tools {

/// The console's page "Tools": what helps to build the rules and the tables.
class ToolsWindow {
public:
    void OnDrawScrollableWindow();

private:
    std::string m_Written;  // the last file
};

}  // namespace tools
