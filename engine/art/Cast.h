#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/Palette.h"
#include "engine/art/Pose.h"

namespace engine {

/// What a puppet is made of, in the order in which a figure's line names it.
enum class PartKind { Head, Hair, Body, Arm, Leg, Weapon, Back };
constexpr int PartKindCount = static_cast<int>(PartKind::Back) + 1;
std::string_view NameOf(PartKind kind);  ///< "head" …
PartKind KindAt(Slot slot);

/// One part as somebody wears it: a drawing and the colours of the puppet it was made for.
struct WornPart {
    std::string drawing;  ///< "hair.horns"; empty = no such part
    std::shared_ptr<const Palette> colours;
};

/// How a puppet looks: a value, cheap to copy and to mix.
struct PuppetLook {
    std::string name;              ///< "soot_cat"; of a fused one both names with a "+"
    std::string race, secondRace;  ///< the second one only of a fused puppet with parents of two races
    std::array<WornPart, PartKindCount> parts;

    const WornPart& operator[](PartKind kind) const { return parts[static_cast<int>(kind)]; }
    WornPart& operator[](PartKind kind) { return parts[static_cast<int>(kind)]; }
};

/// The kinds that `take` names come from the second puppet, all others from the first. Arms and legs follow the body.
/// Each part keeps its colours.
PuppetLook Fuse(const PuppetLook& first, const PuppetLook& second, const std::vector<PartKind>& take);

/// Everybody who can stand on the stage, by name.
class Cast {
public:
    /// Palettes: "base" holds for all, one of a race's name for those of the race.
    std::map<std::string, Palette, std::less<>> races;

    /// "NAME race head hair body arm leg weapon back [colour=#RRGGBB …]"; "-" = no such part. Throws `Error` with file
    /// and line. The palettes must be there already.
    void Read(std::string_view file, std::string_view text);
    /// Such a line without the file around it.
    void Add(const std::vector<std::string_view>& words);

    /// Null when nobody has that name.
    const PuppetLook* Find(std::string_view name) const;
    /// All names, in the order of the file.
    const std::vector<std::string>& Names() const { return m_Names; }

private:
    std::map<std::string, PuppetLook, std::less<>> m_Looks;
    std::vector<std::string> m_Names;
};

}  // namespace engine
