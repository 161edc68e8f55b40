#pragma once

#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Vector.h"

namespace engine {

/// One element of a layout file as it was written, with its place in the file for those who have to correct it.
struct LayoutNode {
    std::string tag;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<LayoutNode> children;
    std::shared_ptr<const std::string> file;
    int line = 0;

    const std::string* Find(std::string_view attribute) const;
    void Set(const std::string& attribute, std::string value);
    std::string Name() const;
    /// This element or one below it.
    const LayoutNode* Named(std::string_view name) const;
    LayoutNode* Named(std::string_view name) { return const_cast<LayoutNode*>(std::as_const(*this).Named(name)); }
    /// Throws an `Error` that begins with file and line.
    [[noreturn]] void Fail(const std::string& message) const;
};

/// Colours by the names that the style file gives them.
class ColorNames {
public:
    void Add(const std::string& name, Color color) { m_Colors.emplace_back(name, color); }
    /// A name, or "RRGGBB" or "RRGGBBAA" with or without "#".
    std::optional<Color> Find(std::string_view text) const;

private:
    std::vector<std::pair<std::string, Color>> m_Colors;
};

/// Reads the attributes of an element and remembers which, so that a misspelt one is found.
class AttributeReader {
public:
    AttributeReader(const LayoutNode& node, const ColorNames& palette) : m_Node(node), m_Palette(palette) {}

    bool Has(std::string_view name) const { return m_Node.Find(name); }
    /// Null when it isn't there.
    const std::string* Raw(std::string_view name);
    std::string Text(std::string_view name, std::string otherwise = {});
    float Number(std::string_view name, float otherwise = 0);
    int Integer(std::string_view name, int otherwise = 0);
    /// "true" or "false".
    bool Flag(std::string_view name, bool otherwise = false);
    Color Tint(std::string_view name, Color otherwise = {});
    /// Numbers with commas between them, as many as there are.
    std::vector<float> Numbers(std::string_view name);
    /// Two numbers, or one for both.
    Vector2 Pair(std::string_view name, Vector2 otherwise = {});
    std::vector<std::string> Words(std::string_view name);
    /// The place of the value among the allowed ones.
    int Choice(std::string_view name, std::initializer_list<const char*> allowed, int otherwise = 0);

    /// Fails for the first attribute that nobody read.
    void CheckAllRead() const;
    [[noreturn]] void Fail(const std::string& message) const { m_Node.Fail(message); }

private:
    const LayoutNode& m_Node;
    const ColorNames& m_Palette;
    std::vector<const std::string*> m_Read;  // their values
};

}  // namespace engine
