#pragma once

#include <string>
#include <vector>

#include "engine/data/Record.h"

namespace engine {

/// As `FromJson`, for what is worth more than one bad value in it: whatever has a wrong type stays as it is, and its
/// path joins `lost`, "Cards[3].Id". Throws only when the whole is of a wrong type.
void Salvage(const Json& json, const Type& type, void* value, std::vector<std::string>& lost);

template <class T>
T Salvage(const Json& json, std::vector<std::string>& lost) {
    T value{};
    Salvage(json, TypeOf<T>(), &value, lost);
    return value;
}

}  // namespace engine
