#include "engine/art/Cast.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/art/ArtText.h"
#include "engine/core/Error.h"

namespace engine {

std::string_view NameOf(PartKind kind) {
    constexpr std::array<std::string_view, PartKindCount> names{"head", "hair", "body", "arm", "leg", "weapon", "back"};
    return names[static_cast<int>(kind)];
}

PartKind KindAt(Slot slot) {
    switch (slot) {
        case Slot::Back:
            return PartKind::Back;
        case Slot::RearArm:
        case Slot::FrontArm:
            return PartKind::Arm;
        case Slot::FrontLeg:
        case Slot::RearLeg:
            return PartKind::Leg;
        case Slot::Body:
        case Slot::Belt:
            return PartKind::Body;
        case Slot::Weapon:
        case Slot::RearWeapon:
            return PartKind::Weapon;
        case Slot::Head:
            return PartKind::Head;
        case Slot::UnderHair:
        case Slot::Hair:
            return PartKind::Hair;
    }
    return PartKind::Body;
}

PuppetLook Fuse(const PuppetLook& first, const PuppetLook& second, const std::vector<PartKind>& take) {
    PuppetLook fused = first;
    fused.name = first.name + "+" + second.name;
    fused.secondRace = second.race == first.race ? "" : second.race;
    for (const PartKind kind : take) {
        fused[kind] = second[kind];
        if (kind != PartKind::Body) continue;
        fused[PartKind::Arm] = second[PartKind::Arm];
        fused[PartKind::Leg] = second[PartKind::Leg];
    }
    return fused;
}

void Cast::Add(const std::vector<std::string_view>& words) {
    constexpr std::size_t firstPart = 2, firstColour = firstPart + PartKindCount;
    if (words.size() < firstColour)
        throw Error(fmt::format("A figure needs {} words: name, race, seven parts", firstColour));

    PuppetLook look;
    look.name = words[0];
    look.race = words[1];
    const auto base = races.find("base"), race = races.find(words[1]);
    if (race == races.end()) throw Error(fmt::format("There are no colours \"{}\"", words[1]));
    Palette own;
    for (std::size_t i = firstColour; i < words.size(); ++i) own.Set(words[i]);
    const auto colours =
        std::make_shared<const Palette>((base == races.end() ? Palette() : base->second).With(race->second).With(own));

    for (int kind = 0; kind < PartKindCount; ++kind) {
        const std::string_view part = words[firstPart + kind];
        if (part == "-") continue;
        look.parts[kind] = {fmt::format("{}.{}", NameOf(static_cast<PartKind>(kind)), part), colours};
    }
    if (!m_Looks.emplace(look.name, look).second) throw Error(fmt::format("There are two figures \"{}\"", look.name));
    m_Names.push_back(look.name);
}

void Cast::Read(std::string_view file, std::string_view text) {
    ReadArtLines(file, text, [&](const ArtLine& line) { Add(line.words); });
}

const PuppetLook* Cast::Find(std::string_view name) const {
    const auto found = m_Looks.find(name);
    return found == m_Looks.end() ? nullptr : &found->second;
}

}  // namespace engine
