#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Flow.h"

namespace tools {

/// The console's page "Tools": what helps to build the rules and the tables.
class ToolsWindow {
public:
    void OnDrawScrollableWindow();

private:
    void Check();

    std::optional<engine::Task<>> m_Check;
    std::vector<std::string> m_Missing;  // as it was told so far
    std::shared_ptr<void> m_Listening;
    std::string m_Written;  // the last file
};

}  // namespace tools
