#pragma once

#include <string>
#include <vector>

#include "engine/data/Enum.h"

namespace toolkit {

/// Primary entries tell of the thing itself. Secondary ones explain what those speak of, in blocks of their own.
ENUM(EHoverLevel, Primary, Secondary);

/// One entry of a tip. Title and content may hold tags.
struct HoverTipDetailData {
    std::string Title{}, Content{};
    /// The picture beside the title; that of the first entry counts.
    std::string RaceIcon{};
    EHoverLevel Level = EHoverLevel::Primary;
    /// Shows this card in place of the content; 0 is none.
    int CardId = 0;
    /// What the first entry says when it is the only primary one and has no content.
    std::string ExtraCardDes{};

    bool operator==(const HoverTipDetailData&) const = default;
};
using HoverTipEntries = std::vector<HoverTipDetailData>;

}  // namespace toolkit
