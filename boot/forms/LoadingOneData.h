#pragma once

#include <string>

#include "engine/core/Value.h"

namespace boot {

/// What the single loading form is opened with.
struct LoadingOneData : engine::Shared {
    LoadingOneData(bool isCanClose, std::string des) : Des(std::move(des)), IsCanClose(isCanClose) {}

    std::string Des;
    bool IsCanClose;  ///< by the player
};

}  // namespace boot
