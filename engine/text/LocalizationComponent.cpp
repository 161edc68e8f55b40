#include "engine/text/LocalizationComponent.h"

namespace engine {

std::string LocalizationComponent::GetString(const std::string& key) const {
    const auto found = m_Texts.find(key);
    return found == m_Texts.end() ? "<NoKey>" + key : found->second;
}

std::string LocalizationComponent::GetFormatStr(const std::string& key,
                                                const std::vector<std::string>& replaceStrs) const {
    const std::string pattern = GetString(key);
    std::string text;
    for (std::size_t at = 0; at < pattern.size();) {
        const std::size_t end = pattern[at] == '{' ? pattern.find('}', at) : std::string::npos;
        std::size_t index = 0;
        bool isNumber = end != std::string::npos && end > at + 1 && end - at < 6;
        for (std::size_t i = at + 1; isNumber && i < end; ++i) {
            isNumber = pattern[i] >= '0' && pattern[i] <= '9';
            index = index * 10 + (pattern[i] - '0');
        }
        if (isNumber && index < replaceStrs.size()) {
            text += replaceStrs[index];
            at = end + 1;
        } else {
            text += pattern[at++];
        }
    }
    return text;
}

}  // namespace engine
