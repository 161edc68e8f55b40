#pragma once

#include <map>
#include <string>
#include <string_view>

namespace engine {

struct Drawing;

/// Colours by the names that drawings use for them: "skin", "cloth2". "none" leaves out what has that colour.
///
/// Drawings never hold a colour value of their own, so one head serves a red imp and a green one.
class Palette {
public:
    Palette() = default;

    /// "#RRGGBB" or "none". Throws `Error` for anything else.
    void Set(std::string_view name, std::string_view colour);
    /// Reads "name=#RRGGBB".
    void Set(std::string_view assignment);
    /// This one with all colours of `changes` in place of its own.
    Palette With(const Palette& changes) const;

    /// Throws `Error` when it has no such colour.
    const std::string& Get(std::string_view name) const;
    bool Has(std::string_view name) const { return m_Colours.contains(name); }
    const std::map<std::string, std::string, std::less<>>& Colours() const { return m_Colours; }
    bool operator==(const Palette&) const = default;

private:
    std::map<std::string, std::string, std::less<>> m_Colours;
};

}  // namespace engine
