/*
 * Names the calls that led here. `backtrace` gives the return addresses, `NameOf` finds and
 * demangles their symbols, and `Split` cuts each into type and method. A static map keeps the
 * results, empty ones included.
 */
#include "engine/core/CallStack.h"

#include <dlfcn.h>
#include <execinfo.h>

#include <string_view>
#include <unordered_map>

#include "engine/core/TypeName.h"

namespace engine {

namespace {

/// Splits "void game::Deck::Draw<int>(int) const" into "game::Deck" and "Draw<int>".
StackFrame Split(const std::string& call) {
    std::size_t begin = 0, method = 0;
    int depth = 0;
    std::size_t end = 0;
    for (; end < call.size(); ++end) {
        const char c = call[end];
        if (c == '(' && depth == 0 && !std::string_view(call).substr(end).starts_with("(anonymous")) break;
        if (c == '<' || c == '(') ++depth;
        if (c == '>' || c == ')') --depth;
        if (depth > 0) continue;
        // A space outside brackets ends the return type. In the example above, `begin` becomes 5
        // and `method` ends at 17, which leaves 10 characters for "game::Deck".
        if (c == ' ') begin = method = end + 1;
        if (c == ':') method = end + 1;
    }
    // Without a "::" there is no type, and the empty frame is left out later.
    if (method < begin + 2) return {};
    return {call.substr(begin, method - 2 - begin), call.substr(method, end - method)};
}

StackFrame NameOf(void* place) {
    Dl_info info{};
    // The place is where the call returns to, which may already lie behind its function.
    if (!dladdr(static_cast<char*>(place) - 1, &info) || !info.dli_sname) return {};
    StackFrame frame = Split(Demangled(info.dli_sname));
    // The added "::" keeps a namespace that merely begins with "std" from matching.
    for (const char* machinery : {"std", "engine::flow"}) {
        if ((frame.type + "::").starts_with(std::string(machinery) + "::")) return {};
    }
    return frame;
}

}  // namespace

std::vector<const StackFrame*> CallStack() {
    static std::unordered_map<void*, StackFrame> known;
    void* places[64];
    const int count = backtrace(places, 64);
    std::vector<const StackFrame*> frames;
    for (int i = 1; i < count; ++i) {
        auto found = known.find(places[i]);
        if (found == known.end()) found = known.emplace(places[i], NameOf(places[i])).first;
        // Pointers to the map's elements outlive its growth.
        if (!found->second.type.empty()) frames.push_back(&found->second);
    }
    return frames;
}

}  // namespace engine
