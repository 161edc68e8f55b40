#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Flow.h"

namespace boot {

/// The modules that the game's code consists of, by their names: "HotfixBusiness". All of them are part of the program;
/// the launch can't include them, so it finds its way into the game by name.
///
///     static const boot::GameModule Known("HotfixFramework.Runtime", {{"AppMain.Entrance", &AppMain::Entrance}});
class GameModule {
public:
    /// Gets the names of the modules that the game consists of. An error ends the launch.
    using Entrance = std::function<engine::Task<>(std::vector<std::string> hotfixAssemblys)>;
    struct Operation {
        std::string name;  ///< with its class
        Entrance call;
    };

    explicit GameModule(std::string name, std::vector<Operation> operations = {});

    /// In the order of their names, each once.
    static std::vector<std::string> All();
    static bool HasClass(const std::string& module, const std::string& className);
    /// Nothing when the module has no operation of that name.
    static Entrance Find(const std::string& module, const std::string& operation);
};

}  // namespace boot
