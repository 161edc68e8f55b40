#pragma once

#include <array>
#include <atomic>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <typeinfo>

namespace engine {

/// `dynamic_cast`, for what is asked thousands of times a second: the standard one compares the names of classes each
/// time, this one remembers for each class where its T lies.
template <class T, class From>
T* CastTo(From* from) {
    if constexpr (std::convertible_to<From*, T*>) {
        return from;
    } else {
        if (!from) return nullptr;
        struct Place {
            const std::type_info* type;
            std::ptrdiff_t offset;
            const Place* next;
        };
        constexpr std::ptrdiff_t nowhere = std::numeric_limits<std::ptrdiff_t>::min();
        static constinit std::array<std::atomic<const Place*>, 32> places{};  // of all threads, each for some classes
        const std::type_info* const type = &typeid(*from);
        const auto start = reinterpret_cast<std::uintptr_t>(from);
        auto& first = places[reinterpret_cast<std::uintptr_t>(type) / alignof(std::type_info) % places.size()];
        const Place* place = first.load(std::memory_order_acquire);
        while (place && place->type != type) place = place->next;
        if (!place) {
            T* found = dynamic_cast<T*>(from);
            const auto offset = static_cast<std::ptrdiff_t>(reinterpret_cast<std::uintptr_t>(found) - start);
            // Should two threads do this at once, one of the places is lost and found again later.
            place = new Place{type, found ? offset : nowhere, first.load(std::memory_order_acquire)};
            first.store(place, std::memory_order_release);
        }
        return place->offset == nowhere ? nullptr : reinterpret_cast<T*>(start + place->offset);
    }
}

}  // namespace engine
