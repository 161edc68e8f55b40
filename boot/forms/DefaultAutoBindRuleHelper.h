#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Object.h"

namespace boot {

/// Which controls the name of an object stands for: "Btn_Img_Close" is Btn_Close, a button, and Img_Close, an image.
class DefaultAutoBindRuleHelper {
public:
    DefaultAutoBindRuleHelper();

    /// Adds a field's name and the kind of its control for each prefix. False for a name that binds nothing, and at the
    /// first prefix that is unknown, which is told on the console; what was added before stays.
    bool IsValidBind(const engine::Object& target, std::vector<std::string>& filedNames,
                     std::vector<std::string>& componentTypeNames) const;

    /// Prefixes and their kinds, in their order.
    const std::vector<std::pair<std::string, std::string>>& Prefixes() const { return m_PrefixesDict; }

private:
    std::vector<std::pair<std::string, std::string>> m_PrefixesDict;
};

}  // namespace boot
