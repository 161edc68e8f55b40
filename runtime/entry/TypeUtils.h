#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace runtime {

/// Finds the concrete classes of a base class, module by module, to be made by name: procedures, forms, managers.
///
/// Each module lists its classes once, with `Register`; their order there is the order in which they are found.
struct TypeUtils {
    static constexpr const char* BootModule = "Main.Runtime";

    template <class Base>
    struct Type {
        std::string fullName;
        std::function<std::unique_ptr<Base>()> create;
    };

    template <class Base, std::derived_from<Base> T>
    static void Register(const std::string& module, std::string fullName) {
        std::vector<Type<Base>>& types = Modules<Base>()[module];
        for (const Type<Base>& known : types) {
            if (known.fullName == fullName) return;
        }
        types.push_back({std::move(fullName), [] { return std::make_unique<T>(); }});
    }

    /// In the order of the modules; one that is unknown is skipped.
    template <class Base>
    static std::vector<Type<Base>> GetTypeNames(const std::vector<std::string>& assemblys) {
        std::vector<Type<Base>> found;
        for (const std::string& module : assemblys) {
            const auto types = Modules<Base>().find(module);
            if (types == Modules<Base>().end()) continue;
            found.insert(found.end(), types->second.begin(), types->second.end());
        }
        return found;
    }
    /// The boot module's first, then those of the listed modules.
    template <class Base>
    static std::vector<Type<Base>> GetRuntimeTypeNames(std::vector<std::string> assemblys) {
        assemblys.insert(assemblys.begin(), BootModule);
        return GetTypeNames<Base>(assemblys);
    }

private:
    template <class Base>
    static std::map<std::string, std::vector<Type<Base>>>& Modules() {
        static std::map<std::string, std::vector<Type<Base>>> modules;
        return modules;
    }
};

}  // namespace runtime
