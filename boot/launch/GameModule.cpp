/*
 * Keeps a registry of named operations by module, which GameModule objects fill as they are
 * constructed and the static lookups read.
 */
#include "boot/launch/GameModule.h"

#include <algorithm>
#include <map>

namespace boot {

namespace {

// Made on first use, because static GameModule objects in other source files may register before
// this file's own statics are ready.
std::map<std::string, std::vector<GameModule::Operation>>& Modules() {
    static std::map<std::string, std::vector<GameModule::Operation>> modules;
    return modules;
}

}  // namespace

GameModule::GameModule(std::string name, std::vector<Operation> operations) {
    auto& known = Modules()[std::move(name)];
    // Objects with the same module name add to one list; of two operations with the same name,
    // Find returns the earlier.
    known.insert(known.end(), operations.begin(), operations.end());
}

std::vector<std::string> GameModule::All() {
    std::vector<std::string> names;
    for (const auto& [name, operations] : Modules()) names.push_back(name);
    return names;
}

// The added dot ends the class name: "AppMain" fits "AppMain.Entrance", "App" doesn't.
bool GameModule::HasClass(const std::string& module, const std::string& className) {
    return std::ranges::any_of(Modules()[module],
                               [&](const Operation& each) { return each.name.starts_with(className + "."); });
}

GameModule::Entrance GameModule::Find(const std::string& module, const std::string& operation) {
    const auto& operations = Modules()[module];
    const auto found = std::ranges::find(operations, operation, &Operation::name);
    return found == operations.end() ? nullptr : found->call;
}

}  // namespace boot
