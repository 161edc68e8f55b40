#include "game/util/Records.h"

#include <algorithm>
#include <charconv>

namespace game {

std::map<int, std::vector<const engine::Field*>> Util::NumberedFields(const engine::RecordType& type,
                                                                      const std::vector<std::string_view>& keyNames) {
    std::map<int, std::vector<const engine::Field*>> found;
    if (std::ranges::count(keyNames, "")) return found;
    for (const engine::Field& field : type.Fields()) {
        const auto key = std::ranges::find_if(keyNames, [&](auto name) { return field.name.starts_with(name); });
        if (key == keyNames.end()) continue;
        const char *digits = field.name.data() + key->size(), *end = field.name.data() + field.name.size();
        int number = 0;
        const auto read = std::from_chars(digits, end, number);
        if (read.ec != std::errc{} || read.ptr != end) continue;
        auto& fields = found[number];
        fields.resize(keyNames.size());
        fields[static_cast<std::size_t>(key - keyNames.begin())] = &field;
    }
    return found;
}

}  // namespace game
