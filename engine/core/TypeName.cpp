/*
 * Turns the runtime's mangled symbols into readable class names and remembers the short ones per
 * thread, so the cache needs no lock.
 */
#include "engine/core/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <unordered_map>

namespace engine {

std::string Demangled(const char* symbol) {
    int status = 0;
    // The demangler allocates its result with malloc, so free has to release it.
    const std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(symbol, nullptr, nullptr, &status),
                                                           &std::free);
    return text ? text.get() : symbol;
}

std::string FullNameOf(const std::type_info& type) {
    return Demangled(type.name());
}

std::string SimpleNameOf(const std::type_info& type) {
    thread_local std::unordered_map<const std::type_info*, std::string> known;
    // An empty entry means the name is not worked out yet.
    std::string& simple = known[&type];
    if (!simple.empty()) return simple;
    const std::string name = FullNameOf(type);
    std::size_t begin = 0;
    int depth = 0;
    for (std::size_t i = 0; i < name.size(); ++i) {
        if (name[i] == '<' || name[i] == '(') ++depth;
        if (name[i] == '>' || name[i] == ')') --depth;
        // Colons inside brackets belong to arguments: "a::B<c::D>" leaves begin at 3 and gives
        // "B<c::D>".
        if (name[i] == ':' && depth == 0) begin = i + 1;
    }
    return simple = name.substr(begin);
}

}  // namespace engine
