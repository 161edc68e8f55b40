#pragma once

#include <functional>
#include <utility>

#include "engine/core/Value.h"

namespace runtime {

/// A callback that travels in an `engine::Value`.
struct VarAction : engine::Shared {
    VarAction(std::function<void()> value) : value(std::move(value)) {}
    operator const std::function<void()>&() const { return value; }

    std::function<void()> value;
};

}  // namespace runtime
