#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string_view>
#include <tuple>
#include <vector>

#include "boot/log/Logger.h"
#include "engine/core/Handle.h"
#include "engine/data/Record.h"

/// Fields by their numbers, and copies that share nothing with what they were made from.
namespace game::Util {

// Numbered fields
/// The fields "Skill1", "Skill2" ... by their numbers: one for each key, null where only the others have that number.
/// Only the first key that begins a field's name reads it: "Skill" keeps "SkillDesc1" from "SkillDesc".
std::map<int, std::vector<const engine::Field*>> NumberedFields(const engine::RecordType& type,
                                                                const std::vector<std::string_view>& keyNames);
/// Nothing without a field; throws when it isn't a T.
template <class T, class R>
std::optional<T> ValueOf(const R& record, const engine::Field* field) {
    if (!field) return std::nullopt;
    if (&field->type() != &engine::TypeOf<T>()) throw engine::Error("Another type was expected of " + field->name);
    return *static_cast<const T*>(field->In(&record));
}

/// The values of the fields "Skill1", "Skill2" ..., the lowest number first. Numbers may be missing.
template <class T, class R>
std::vector<T> GetContinuousProperty(const R& configData, std::string_view keyName) {
    std::vector<T> values;
    for (const auto& [number, fields] : NumberedFields(engine::RecordTypeOf<R>(), {keyName})) {
        values.push_back(*ValueOf<T>(configData, fields.front()));
    }
    return values;
}
/// The same with two or more keys: for each number the values of all of them.
template <class... T, class R, class... Key>
requires(sizeof...(T) > 1 && sizeof...(T) == sizeof...(Key))
    std::vector<std::tuple<std::optional<T>...>> GetContinuousProperty(const R& configData, const Key&... keyNames) {
    std::vector<std::tuple<std::optional<T>...>> values;
    for (const auto& [number, fields] : NumberedFields(engine::RecordTypeOf<R>(), {keyNames...})) {
        auto field = fields.begin();
        values.push_back(std::tuple<std::optional<T>...>{ValueOf<T>(configData, *field++)...});
    }
    return values;
}

// Copies
/// Whether a plain copy of it still leads to the same thing, as that of a shared pointer or a handle does.
template <class T>
constexpr bool NeedsDeepCopy() {
    return std::is_class_v<T> && std::equality_comparable_with<T, std::nullptr_t>;
}
template <class T>
concept ImplementsICloneable = requires(const T& item) {
    item.Clone();
};
template <class T>
std::shared_ptr<T> DeepCopyViaSerialization(const T& obj) {
    return std::make_shared<T>(engine::FromJson<T>(engine::ToJson(obj)));
}

template <class T>
T DeepCopyItem(const T& item) {
    return item;
}
/// Objects of the scene aren't copied: the line in the log says that both share it.
template <class T>
engine::Ref<T> DeepCopyItem(const engine::Ref<T>& item) {
    if (item) {
        boot::Logger::Warning("Holmar object of type " + engine::SimpleNameOf(typeid(*item)) +
                              " cannot be deep copied automatically. Using reference instead.");
    }
    return item;
}
/// By its own `Clone`, if it has one, else as the record that it is. What is neither is shared, too.
template <class T>
std::shared_ptr<T> DeepCopyItem(const std::shared_ptr<T>& item) {
    if (!item) return nullptr;
    if constexpr (ImplementsICloneable<T>) {
        return item->Clone();
    } else if constexpr (engine::DescribedRecord<T>) {
        return DeepCopyViaSerialization(*item);
    } else {
        boot::Logger::Warning("Failed to deep copy object of type " + engine::SimpleNameOf(typeid(T)) +
                              ": it is no record. Using shallow copy instead.");
        return item;
    }
}
/// A map with copies of all that it points to. One whose values are plain is copied as it is, unless `forceDeepCopy`
/// asks for copies of what its keys point to.
template <class Map>
Map Clone(const Map& dictionary, bool forceDeepCopy = false) {
    if (!forceDeepCopy && !NeedsDeepCopy<typename Map::mapped_type>()) return dictionary;
    Map copy;
    for (const auto& [key, value] : dictionary) copy.emplace(DeepCopyItem(key), DeepCopyItem(value));
    return copy;
}

}  // namespace game::Util
