#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "boot/log/Logger.h"
#include "engine/data/Record.h"

/// Lists, maps and enums.
namespace game::Util {

/// Each element of both once, in the order in which they first occur.
template <class T>
std::vector<T> MergedAndDistinctList(const std::vector<T>& list1, const std::vector<T>& list2) {
    std::vector<T> merged;
    for (const auto* list : {&list1, &list2}) {
        for (const T& element : *list) {
            if (std::find(merged.begin(), merged.end(), element) == merged.end()) merged.push_back(element);
        }
    }
    return merged;
}

template <class Set>
Set MergedAndDistinctHashSet(Set set1, const Set& set2) {
    set1.insert(set2.begin(), set2.end());
    return set1;
}

/// Takes the elements at those places out of the list, the last place first, and returns them in that order. Places
/// beyond the list are passed over; `removeIndex` is sorted the same way.
template <class T>
std::vector<T> RemoveElementByListIndex(std::vector<T>& list, std::vector<int>& removeIndex) {
    std::vector<T> removed;
    if (list.empty()) return removed;
    std::sort(removeIndex.begin(), removeIndex.end(), std::greater());
    for (const int index : removeIndex) {
        if (index < 0 || index >= static_cast<int>(list.size())) continue;
        const auto place = list.begin() + index;
        removed.push_back(std::move(*place));
        list.erase(place);
    }
    return removed;
}

/// Takes the first element of each of those values out of the list.
template <class T>
std::vector<T>& RemoveElementByListValue(std::vector<T>& list, const std::vector<T>& removeList) {
    for (const T& value : removeList) {
        const auto found = std::find(list.begin(), list.end(), value);
        if (found != list.end()) list.erase(found);
    }
    return list;
}

/// Whether a handle or pointer leads to something.
template <class T>
bool Some(const T& obj) {
    return static_cast<bool>(obj);
}
template <class T>
bool None(const T& obj) {
    return !obj;
}
template <class Handles>
bool NoNull(const Handles& objs) {
    return std::ranges::all_of(objs, [](const auto& obj) { return Some(obj); });
}

/// Also when the bounds are the wrong way round: then `min` holds.
constexpr int Clamp(int value, int min, int max) {
    return std::max(min, std::min(max, value));
}

/// The keys of both; a key that both have gets the sum.
inline std::map<std::string, float> GetNewUnionDict(const std::map<std::string, float>& inputDict1,
                                                    const std::map<std::string, float>& inputDict2) {
    std::map<std::string, float> sums = inputDict1;
    for (const auto& [key, value] : inputDict2) sums[key] += value;
    return sums;
}

/// As JSON, for log lines.
template <class Map>
std::string DictionaryToString(const Map& dictionary) {
    return engine::ToJson(dictionary).Write();
}

/// Empty when no member has that value.
template <engine::NamedEnum E>
std::string GetEnumName(E value) {
    const auto* member = NamesOf(value).Find(static_cast<std::int64_t>(value));
    return member ? member->name : "";
}

/// Case counts. The member 0, with an error line, when there is none of that name.
template <engine::NamedEnum E>
E GetEnumValue(const std::string& name) {
    const auto value = engine::FindEnum<E>(name);
    if (!value) boot::Logger::Error("Enum.TryParse failed, name: " + name);
    return value.value_or(E{});
}

}  // namespace game::Util
