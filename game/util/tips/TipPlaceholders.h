#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Enum.h"

/// What stands in braces in the texts of abilities: `{trigger}`, `{buff1}`, `{{holyShield}}`.
namespace game::InteractableTipHandle {

/// What the game works out for it.
ENUM(EInteractableTipType, None, Trigger, Buff, Skill, BuffNum, Attributes, Effects, Card, Duration);
/// Two braces name a thing and explain it below; one puts in what it says.
enum class EBraceType { Single, Double };

/// A word in braces, and where it stands with them.
struct ExtractorKeyWordData {
    std::string KeyWord;
    game::InteractableTipHandle::EBraceType BraceType = EBraceType::Single;
    std::size_t StartIndex = 0, StrLength = 0;
};
/// One that the game fills by itself.
struct ExtractorEnumData : ExtractorKeyWordData {
    EInteractableTipType TipType = EInteractableTipType::None;
    /// For `BuffNum`: which of the buffs, from 0 on.
    int BuffIndex = -1;
};

/// "trigger", "buff", "skill", "effects", "attribute", "card", "duration", in any case; all else is `None`.
EInteractableTipType Into(std::string_view word);
/// 1 for "buff2" and for "2"; -1 when it names no buff.
int HandleBuffStrIndex(std::string_view word);

/// Everything in braces, in the order of the text.
std::vector<ExtractorKeyWordData> ExtractorKeyWord(std::string_view descStr);
/// Only what the game fills by itself.
std::vector<ExtractorEnumData> ExtractorEnum(std::string_view descStr);

/// What to put in place of one; nothing when it can't stand there.
using Replacement = std::function<std::optional<std::string>(const ExtractorEnumData&)>;
/// The text with all of them filled. When one can't be, that is logged and the text stays as it is.
std::string Replace(const std::string& descStr, const Replacement& replacement);

/// A text with "{0}" in it, filled with one value; doubled braces become single ones.
std::string Fill(std::string_view format, std::string_view value);

}  // namespace game::InteractableTipHandle
