#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/Enums.h"

namespace game {

class BuffBase;

/// What buffs in play have changed so far, for the tip of whom they act on.
struct BuffDescUtil {
    /// Buffs of one row together: its own words with the amounts that have come of it, then a line for each attribute
    /// that has no words. Empty for none.
    static std::string GetBuffAttrDesc(const std::vector<std::shared_ptr<BuffBase>>& buffs);
    /// The text that tells of an attribute; 0 when it has none.
    static int GetLanguageCodeByAttributeCode(config::Attributes attribute);
};

}  // namespace game
