#pragma once

#include <string>

#include "engine/core/Reference.h"
#include "engine/data/Enum.h"

namespace boot {

ENUM(TipsType, Common, Shop);

/// A short message that floats up. Errors are red, but not in the shop.
class TipsParams : public engine::Reference {
public:
    std::string Content;
    bool IsError = false;
    boot::TipsType TipsType = boot::TipsType::Common;

    void Clear() override { *this = {}; }
};

}  // namespace boot
