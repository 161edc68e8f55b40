#pragma once

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "config/Enums.h"

namespace game {

/// What a buff changes, and by how much, in the order of its columns.
class AttributeAmounts {
public:
    AttributeAmounts() = default;
    AttributeAmounts(std::initializer_list<std::pair<config::Attributes, int>> amounts) : m_Amounts(amounts) {}

    auto begin() const { return m_Amounts.begin(); }
    auto end() const { return m_Amounts.end(); }

    std::optional<int> Find(config::Attributes attribute) const {
        const auto found = std::ranges::find(m_Amounts, attribute, &std::pair<config::Attributes, int>::first);
        return found == m_Amounts.end() ? std::nullopt : std::optional(found->second);
    }
    int Get(config::Attributes attribute) const { return Find(attribute).value_or(0); }
    void Add(config::Attributes attribute, int amount) { Place(attribute) += amount; }
    void Set(config::Attributes attribute, int amount) { Place(attribute) = amount; }
    void Add(const AttributeAmounts& others) {
        for (const auto& [attribute, amount] : others) Add(attribute, amount);
    }
    void Negate() {
        for (auto& [attribute, amount] : m_Amounts) amount = -amount;
    }

    void Clear() { m_Amounts.clear(); }
    bool Empty() const { return m_Amounts.empty(); }
    friend bool operator==(const AttributeAmounts&, const AttributeAmounts&) = default;

private:
    int& Place(config::Attributes attribute) {
        const auto found = std::ranges::find(m_Amounts, attribute, &std::pair<config::Attributes, int>::first);
        return found == m_Amounts.end() ? m_Amounts.emplace_back(attribute, 0).second : found->second;
    }

    std::vector<std::pair<config::Attributes, int>> m_Amounts;
};

}  // namespace game
