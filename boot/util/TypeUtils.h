#pragma once

#include <array>
#include <concepts>
#include <ranges>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

namespace boot {

/// What kind of container a type is, for code that prints any of them.
struct TypeUtils {
    template <class T>
    static constexpr bool IsArray() {
        return std::is_array_v<T> || requires {
            std::tuple_size<T>::value;
            requires std::ranges::range<T>;
        };
    }
    template <class T>
    static constexpr bool IsDictionary() {
        return requires {
            typename T::key_type;
            typename T::mapped_type;
        };
    }
    /// Whatever can be gone through item by item, a text included.
    template <class T>
    static constexpr bool IsEnumerable() {
        return std::ranges::range<T>;
    }
    /// An ordered container that can grow: a text is none.
    template <class T>
    static constexpr bool IsList() {
        return !IsDictionary<T>() && !std::convertible_to<T, std::string_view> && requires(T & list) {
            list.push_back(std::declval<typename T::value_type>());
        };
    }
};

}  // namespace boot
