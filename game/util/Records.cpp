/*
 * Groups the fields of a record type by the number that ends their names, with one place for each
 * key.
 */
#include "game/util/Records.h"

#include <algorithm>

#include "engine/data/Text.h"

namespace game {

std::map<int, std::vector<const engine::Field*>> Util::NumberedFields(const engine::RecordType& type,
                                                                      const std::vector<std::string_view>& keyNames) {
    std::map<int, std::vector<const engine::Field*>> found;
    // An empty key would begin every name and so keep the fields from the keys after it.
    if (std::ranges::count(keyNames, "")) return found;
    for (const engine::Field& field : type.Fields()) {
        const auto key = std::ranges::find_if(keyNames, [&](auto name) { return field.name.starts_with(name); });
        if (key == keyNames.end()) continue;
        const auto number = engine::ReadNumber<int>(std::string_view(field.name).substr(key->size()));
        if (!number) continue;
        auto& fields = found[*number];
        // Fills new places with null and leaves those already found: with the keys "Skill" and
        // "Cost", a lone "Skill2" gives number 2 a field and a null.
        fields.resize(keyNames.size());
        fields[static_cast<std::size_t>(key - keyNames.begin())] = &field;
    }
    return found;
}

}  // namespace game
