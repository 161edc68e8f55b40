#include "engine/ui/LayoutNode.h"

#include <algorithm>
#include <cmath>

#include <fmt/format.h>

#include "engine/core/Error.h"
#include "engine/data/Text.h"

namespace engine {

const std::string* LayoutNode::Find(std::string_view attribute) const {
    for (const auto& [name, value] : attributes) {
        if (name == attribute) return &value;
    }
    return nullptr;
}

void LayoutNode::Set(const std::string& attribute, std::string value) {
    for (auto& [name, old] : attributes) {
        if (name == attribute) {
            old = std::move(value);
            return;
        }
    }
    attributes.emplace_back(attribute, std::move(value));
}

std::string LayoutNode::Name() const {
    const std::string* name = Find("name");
    return name ? *name : std::string();
}

const LayoutNode* LayoutNode::Named(std::string_view name) const {
    if (const std::string* own = Find("name"); own && *own == name) return this;
    for (const LayoutNode& child : children) {
        if (const LayoutNode* found = child.Named(name)) return found;
    }
    return nullptr;
}

void LayoutNode::Fail(const std::string& message) const {
    const std::string name = Name();
    throw Error(
        fmt::format("{}:{}: <{}{}> {}", file ? *file : "layout", line, tag, name.empty() ? "" : " " + name, message));
}

std::optional<Color> ColorNames::Find(std::string_view text) const {
    for (const auto& [name, color] : m_Colors) {
        if (name == text) return color;
    }
    return Color::Parse(text);
}

const std::string* AttributeReader::Raw(std::string_view name) {
    const std::string* value = m_Node.Find(name);
    if (value) m_Read.push_back(value);
    return value;
}

std::string AttributeReader::Text(std::string_view name, std::string otherwise) {
    const std::string* value = Raw(name);
    return value ? *value : std::move(otherwise);
}

std::vector<float> AttributeReader::Numbers(std::string_view name) {
    std::vector<float> numbers;
    const std::string* value = Raw(name);
    if (!value) return numbers;
    for (const std::string_view part : Split(*value, ", ")) {
        const auto number = ReadNumber<float>(part);
        if (!number) Fail(fmt::format("{}=\"{}\" is no number", name, *value));
        numbers.push_back(*number);
    }
    return numbers;
}

float AttributeReader::Number(std::string_view name, float otherwise) {
    if (!Has(name)) return otherwise;
    const auto numbers = Numbers(name);
    if (numbers.size() != 1) Fail(fmt::format("{} wants one number", name));
    return numbers[0];
}

int AttributeReader::Integer(std::string_view name, int otherwise) {
    const float number = Number(name, static_cast<float>(otherwise));
    if (number != std::round(number)) Fail(fmt::format("{} wants a whole number", name));
    return static_cast<int>(number);
}

Vector2 AttributeReader::Pair(std::string_view name, Vector2 otherwise) {
    if (!Has(name)) return otherwise;
    const auto numbers = Numbers(name);
    if (numbers.empty() || numbers.size() > 2) Fail(fmt::format("{} wants two numbers", name));
    return {numbers.front(), numbers.back()};
}

bool AttributeReader::Flag(std::string_view name, bool otherwise) {
    return Choice(name, {"false", "true"}, otherwise) == 1;
}

Color AttributeReader::Tint(std::string_view name, Color otherwise) {
    const std::string* value = Raw(name);
    if (!value) return otherwise;
    const auto color = m_Palette.Find(*value);
    if (!color) Fail(fmt::format("{}=\"{}\" is no colour", name, *value));
    return *color;
}

std::vector<std::string> AttributeReader::Words(std::string_view name) {
    const std::string* value = Raw(name);
    const auto words = Split(value ? *value : std::string_view(), ", ");
    return std::vector<std::string>(words.begin(), words.end());
}

int AttributeReader::Choice(std::string_view name, std::initializer_list<const char*> allowed, int otherwise) {
    const std::string* value = Raw(name);
    if (!value) return otherwise;
    const auto found = std::ranges::find(allowed, *value);
    if (found == allowed.end()) {
        Fail(fmt::format("{}=\"{}\" is none of: {}", name, *value, fmt::join(allowed, ", ")));
    }
    return static_cast<int>(found - allowed.begin());
}

void AttributeReader::CheckAllRead() const {
    for (const auto& [name, value] : m_Node.attributes) {
        if (std::ranges::find(m_Read, &value) == m_Read.end()) Fail(fmt::format("has no attribute \"{}\"", name));
    }
}

}  // namespace engine
