#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <typeinfo>
#include <unordered_map>

namespace engine {

/// `dynamic_cast`, for what is asked thousands of times a second: the standard one compares the names of classes each
/// time, this one remembers for each class where its T lies.
template <class T, class From>
T* CastTo(From* from) {
    if constexpr (std::convertible_to<From*, T*>) {
        return from;
    } else {
        if (!from) return nullptr;
        constexpr std::ptrdiff_t nowhere = std::numeric_limits<std::ptrdiff_t>::min();
        thread_local std::unordered_map<const std::type_info*, std::ptrdiff_t> places;
        const auto start = reinterpret_cast<std::uintptr_t>(from);
        const auto [known, isNew] = places.try_emplace(&typeid(*from), nowhere);
        if (isNew) {
            T* found = dynamic_cast<T*>(from);
            if (found) known->second = static_cast<std::ptrdiff_t>(reinterpret_cast<std::uintptr_t>(found) - start);
        }
        return known->second == nowhere ? nullptr : reinterpret_cast<T*>(start + known->second);
    }
}

}  // namespace engine
